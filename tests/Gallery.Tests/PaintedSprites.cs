using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Krelo.Engine;
using SkiaSharp;

namespace Krelo.Gallery.Tests;

/// <summary>Summarizes pictures that are painted by code, one of each kind, by their average colours: "toggle True: green green white, green green white" lists
/// three columns of the upper, then of the lower half.</summary>
sealed partial class PaintedSprites
{
    const int Columns = 3, Rows = 2, Dots = 8;
    const float Scale = 0.25f;

    readonly ConcurrentDictionary<string, (string Name, string Look)> seen = [];

    public List<string> All => [.. seen.Select(one => $"{one.Key}: {one.Value.Look}")];

    /// <summary>Returns the kind of the sprite, or null if it isn't painted by code.</summary>
    public string? Look(Sprite sprite)
    {
        if (sprite.PaintMethod == null) return null;
        var kind = Numbers().Replace(sprite.Name, "").Trim();
        if (!seen.TryGetValue(kind, out var known) || string.CompareOrdinal(sprite.Name, known.Name) < 0)
            seen.AddOrUpdate(kind, _ => (sprite.Name, Paint(sprite)),
                (_, known) => string.CompareOrdinal(sprite.Name, known.Name) < 0 ? (sprite.Name, Paint(sprite)) : known);
        return kind;
    }

    static string Paint(Sprite sprite)
    {
        var raster = Raster.Paint(sprite.Frame, Scale, sprite.PaintMethod!);
        var info = new SKImageInfo(raster.Width, raster.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var picture = new SKBitmap(info);
        Marshal.Copy(raster.Pixels, raster.Start, picture.GetPixels(), info.BytesSize);
        using var small = picture.Resize(info.WithSize(Columns * Dots, Rows * Dots), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        return string.Join(", ",
            Enumerable.Range(0, Rows).Select(row => string.Join(' ', Enumerable.Range(0, Columns).Select(column => Mean(small, column * Dots, row * Dots)))));
    }

    static string Mean(SKBitmap picture, int x, int y)
    {
        var dots = Enumerable.Range(0, Dots * Dots).Select(i => picture.GetPixel(x + i % Dots, y + i / Dots)).ToList();
        float all = dots.Sum(dot => dot.Alpha);
        if (all < 255 * 0.2f * dots.Count) return "nothing";
        float Of(Func<SKColor, byte> part) => dots.Sum(dot => part(dot) * dot.Alpha) / all;
        return NameOf(new((byte)Of(dot => dot.Red), (byte)Of(dot => dot.Green), (byte)Of(dot => dot.Blue)));
    }

    public static string NameOf(Colour colour)
    {
        new SKColor(colour.R, colour.G, colour.B).ToHsv(out float hue, out float strong, out float light);
        return light < 27 ? "black" : strong < 17 ? light > 83 ? "white" : "grey"
            : hue switch { < 13 or > 337 => "red", < 43 => light < 67 ? "brown" : "orange",
                < 71 => "yellow", < 163 => "green", < 253 => "blue", _ => "violet" };
    }

    /// <summary>Sizes, colours and positions in the name of a sprite.</summary>
    [GeneratedRegex(@"#\w+|-?\d[\d.]*(E\+\d+)?")]
    private static partial Regex Numbers();
}
