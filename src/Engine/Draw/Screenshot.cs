using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>A screenshot of the whole window.</summary>
public sealed class Screenshot
{
    /// <summary>Counts the photos and keeps the latest print.</summary>
    sealed class PhotoRoll
    {
        public int Taken;
        public Sprite? Print;
    }

    readonly SKImage image;
    readonly int number;

    Screenshot(SKImage image, int number)
    {
        this.image = image;
        this.number = number;
    }

    /// <summary>Renders the current frame into a new photo. Null if there is no graphics device.</summary>
    public static Screenshot? Capture(Stage stage)
    {
        if (stage.ServiceOrNull<GraphicsDevice>() is not { } device) return null;
        var screen = stage.Service<Screen>();
        using var painter = new Painter(device);
        using var target = Painter.Canvas(device, screen.PixelWidth, screen.PixelHeight);
        var before = device.GetRenderTargets();
        device.SetRenderTarget(target);
        try { Renderer.Of(stage).Draw(painter); }
        finally { device.SetRenderTargets(before); }
        var pixels = new byte[target.Width * target.Height * 4];
        target.GetData(pixels);
        return new(SKImage.FromPixelCopy(new(target.Width, target.Height, SKColorType.Rgba8888, SKAlphaType.Opaque), pixels), ++stage.Service<PhotoRoll>().Taken);
    }

    /// <summary>The photo as a print on paper with tape on its corners. The previous print is freed, so that many photos don't fill the memory.</summary>
    public Sprite Print(float width, float height)
    {
        var art = Stage.Current.Service<Art>();
        var roll = Stage.Current.Service<PhotoRoll>();
        var print = art.Paint($"photo {number}", new Vector2(width, height), canvas => PrintOn(canvas, image, width, height), margin: 14);
        if (roll.Print is { } before && before != print) art.Forget(before);
        return roll.Print = print;
    }

    /// <summary>An empty print, for a game without a window.</summary>
    public static Sprite Blank(float width, float height) =>
        Stage.Current.Service<Art>()
            .Paint($"photo {width} {height}", new Vector2(width, height), canvas => PrintOn(canvas, image: null, width, height), margin: 14);

    static void PrintOn(SKCanvas canvas, SKImage? image, float width, float height)
    {
        const float edge = 14;
        new Cutout("photo", weight: 5).Fill(Pigment.White, Brush.Sheet(0, 0, width, height, radius: 6, bend: 1), shade: 6).Draw(canvas);
        var room = new SKRect(edge, edge, width - edge, height - edge - 4);
        if (image != null)
        {
            float scale = Math.Max(room.Width / image.Width, room.Height / image.Height);          // fills the print and crops the rest on both sides
            var part = SKRect.Create((image.Width - room.Width / scale) / 2, (image.Height - room.Height / scale) / 2, room.Width / scale, room.Height / scale);
            using var smooth = new SKPaint { IsAntialias = true };
            canvas.DrawImage(image, part, room, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), smooth);
        }
        foreach (var (x, y, turn) in new[] { (4f, 12f, -38f), (width - 48, -10, 34) })
        {
            canvas.Save();
            canvas.Translate(x, y);
            canvas.RotateDegrees(turn);
            new Cutout("tape", weight: 0).FillOnly(((Colour)"#f0d890").Fade(0.85f), Brush.Sheet(0, 0, 62, 22, radius: 2, bend: 1)).Draw(canvas);
            canvas.Restore();
        }
    }

    /// <summary>Saves the photo as a PNG file named by date and time. Returns its path, or null if it can't be written.</summary>
    public string? Save(string folder, DateTime when)
    {
        try
        {
            Directory.CreateDirectory(folder);
            var name = Path.Combine(folder, when.ToString("yyyy-MM-dd HH.mm.ss", System.Globalization.CultureInfo.InvariantCulture));
            var file = name + ".png";
            for (int i = 2; File.Exists(file); i++) file = $"{name} ({i}).png";
            using var data = image.Encode(SKEncodedImageFormat.Png, 90);
            using var stream = File.Create(file);
            data.SaveTo(stream);
            return file;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Journal.Warn($"The photo can't be saved: {error.Message}");
            return null;
        }
    }
}
