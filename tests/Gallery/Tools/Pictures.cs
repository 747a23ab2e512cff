using Krelo.Core;
using Krelo.Engine;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Krelo.Gallery;

/// <summary>Renders exhibits to pictures without a display.</summary>
static class Pictures
{
    /// <summary>Runs an exhibit and takes one picture at its own moment, or several in a row.</summary>
    /// <param name="from">Second of the first picture; by default that of the exhibit.</param>
    public static List<SKBitmap> Take(GraphicsDevice device, Exhibit exhibit, int count = 1, float every = 0, (int Width, int Height)? size = null,
        float from = -1)
    {
        device.Present();                                  // frees the graphics memory of the previous stage
        var (width, height) = size ?? exhibit.Size;
        using var stage = Open(device, exhibit, width, height);
        using var painter = new Painter(device);
        using var target = Painter.Canvas(device, width, height);
        var pictures = new List<SKBitmap>();
        float time = 0, next = from >= 0 ? from : count > 1 ? 0 : exhibit.PictureTime;
        while (pictures.Count < count)
        {
            exhibit.Play?.Invoke(time);
            stage.Update();
            stage.Service<Art>().Finish();                 // waits for drawings; the exhibit's clock stands still meanwhile
            time += Clock.Tick;
            if (time < next && !(count == 1 && from < 0 && exhibit.Ready?.Invoke() == true))
                continue;
            next += every > 0 ? every : exhibit.FrameInterval;
            device.SetRenderTarget(target);
            Renderer.Of(stage).Draw(painter);
            device.SetRenderTarget(null);
            pictures.Add(Read(target));
        }
        exhibit.Seen?.Invoke(stage);
        return pictures;
    }

    /// <summary>Builds an exhibit on a new stage with fixed clock and random numbers, so that pictures are reproducible. Without a device nothing is
    /// rendered.</summary>
    public static Stage Open(GraphicsDevice? device, Exhibit exhibit, int width, int height)
    {
        var stage = new Stage(new() { Seed = 7, Calendar = () => new(2026, 6, 1, 12, 0, 0) });
        if (device != null) stage.Provide(device);
        stage.Service<Screen>().Resize(width, height);
        stage.Service<Art>().ShowsPreviews = false;
        Localize.CurrentLanguage = LanguageManager.OfDevice;
        stage.Build(exhibit.Build);
        return stage;
    }

    static SKBitmap Read(RenderTarget2D target)
    {
        var pixels = new byte[target.Width * target.Height * 4];
        target.GetData(pixels);
        var picture = new SKBitmap(new(target.Width, target.Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        System.Runtime.InteropServices.Marshal.Copy(pixels, 0, picture.GetPixels(), pixels.Length);
        return picture;
    }

    public static SKBitmap Crop(SKBitmap picture, int x, int y, int width, int height)
    {
        var part = new SKBitmap(width, height);
        picture.ExtractSubset(part, new(x, y, x + width, y + height));
        return part;
    }

    public static SKBitmap Shrink(SKBitmap picture, int width) =>
        picture.Resize(new SKImageInfo(width, width * picture.Height / picture.Width), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));

    /// <summary>Arranges pictures in a grid, each scaled to a width, with an optional name below.</summary>
    public static SKBitmap Sheet(IReadOnlyList<(SKBitmap Picture, string Name)> pictures, int columns, int width)
    {
        const int gap = 8;
        int label = pictures.Any(p => p.Name != "") ? 22 : 0, height = pictures.Max(p => width * p.Picture.Height / p.Picture.Width) + label;
        int rows = (pictures.Count + columns - 1) / columns;
        var sheet = new SKBitmap(columns * (width + gap) + gap, rows * (height + gap) + gap);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(new SKColor(0x1d, 0x18, 0x23));
        using var font = new SKFont(SKTypeface.Default, 14);
        using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };
        for (int i = 0; i < pictures.Count; i++)
        {
            var (picture, name) = pictures[i];
            float x = gap + i % columns * (width + gap), y = gap + i / columns * (height + gap);
            using var image = SKImage.FromBitmap(picture);
            canvas.DrawImage(image, SKRect.Create(x, y, width, width * picture.Height / (float)picture.Width),
                new SKSamplingOptions(SKCubicResampler.Mitchell));
            if (name != "") canvas.DrawText(name, x + 2, y + height - 6, font, ink);
        }
        return sheet;
    }

    public static void Save(SKBitmap picture, string file)
    {
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder) Directory.CreateDirectory(folder);
        using var data = picture.Encode(SKEncodedImageFormat.Png, 90);
        using var stream = File.Create(file);
        data.SaveTo(stream);
    }
}
