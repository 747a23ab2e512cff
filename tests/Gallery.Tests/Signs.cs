using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Krelo.Engine;
using SkiaSharp;

namespace Krelo.Gallery.Tests;

/// <summary>Pictures that code paints, as somebody sees them from afar: of each kind that the exhibits show, the first few.</summary>
sealed partial class Signs
{
    const int OfEach = 4, Columns = 5, Rows = 3;
    const float Scale = 0.25f;

    readonly ConcurrentDictionary<string, string> seen = [];

    public void Look(Sprite sprite)
    {
        if (sprite.Brush != null) seen.GetOrAdd(sprite.Name, static (_, sprite) => Paint(sprite), sprite);
    }

    public Dictionary<string, string> All => seen.OrderBy(one => one.Key, StringComparer.Ordinal).GroupBy(one => Kind().Match(one.Key).Value)
        .SelectMany(kind => kind.Take(OfEach)).ToDictionary(one => one.Key.Replace(' ', '_').ReplaceLineEndings("|"), one => one.Value);

    static string Paint(Sprite sprite)
    {
        var raster = Raster.Paint(sprite.Frame, Scale, sprite.Brush!);
        var info = new SKImageInfo(raster.Width, raster.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var picture = new SKBitmap(info);
        Marshal.Copy(raster.Pixels, raster.Start, picture.GetPixels(), info.BytesSize);
        using var onBlue = new SKBitmap(info);
        using var canvas = new SKCanvas(onBlue);
        canvas.Clear(new(0x60, 0x90, 0xc0));               // on its ground one sees the edge of whatever has no colour
        canvas.DrawBitmap(picture, 0, 0);
        canvas.Flush();
        return PaintedTests.Fields(onBlue, Columns, Rows);
    }

    [GeneratedRegex("^[^0-9#]*")]
    private static partial Regex Kind();
}
