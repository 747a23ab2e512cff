using System.Collections.Concurrent;
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Krelo.Engine;
using SkiaSharp;

namespace Krelo.Gallery.Tests;

/// <summary>Compares one small picture of each kind that code paints with the recorded one, which is in "Painted/paper.png" for "paper/cell2 96 False". Sprites of
/// a kind differ only in sizes and colours. "painted.txt" lists width, height and sprite of each recorded picture, in their order within the files.</summary>
sealed partial class PaintedSprites
{
    /// <summary>Width and height up to which pictures aren't reduced, and the scale of very large ones.</summary>
    const float FullSize = 96, MinScale = 0.25f;
    /// <summary>The files have 16 levels of each colour. A difference by one level, 17 of 255, can come from rounding.</summary>
    const int Tolerance = 17;
    /// <summary>Pictures with fewer different pixels count as equal.</summary>
    const int MinPixels = 4;

    /// <param name="Area">Size of the sprite, to select the largest.</param>
    sealed record Picture(string Name, float Area, SKBitmap Pixels);

    static readonly SKColor background = new(136, 136, 136);
    static readonly string folder = Path.Combine(Folders.Content, "..", "tests", "Gallery.Tests"), listFile = Path.Combine(folder, "painted.txt"),
        changesFolder = Path.Combine(AppContext.BaseDirectory, "changed pictures");

    readonly SortedDictionary<string, Picture> recorded = new(StringComparer.Ordinal);
    readonly ConcurrentDictionary<string, Picture> now = [];

    public PaintedSprites()
    {
        static int Read(string number) => int.Parse(number, CultureInfo.InvariantCulture);
        foreach (var file in (File.Exists(listFile) ? File.ReadAllLines(listFile) : []).Select(line => line.Split(' ', 3)).GroupBy(line => FileOf(line[2])))
        {
            using var all = SKBitmap.Decode(file.Key) ?? new(1, 1);
            foreach (var (line, place) in file.Zip(Arrange(file.Select(line => new SKSizeI(Read(line[0]), Read(line[1]))))))
                recorded[KindOf(line[2])] = new(line[2], 0, Draw(place.Size, canvas => canvas.DrawBitmap(all, -place.Left, -place.Top)));
        }
    }

    static string FileOf(string name) => Path.Combine(folder, "Painted", KindOf(name).Split('/')[0] + ".png");

    /// <summary>The name of a sprite without its sizes and colours.</summary>
    static string KindOf(string name) => FreeNumbers().Replace(name, "").Trim();

    /// <summary>Places pictures in rows.</summary>
    static IEnumerable<SKRectI> Arrange(IEnumerable<SKSizeI> sizes)
    {
        const int mostWide = 1000, gap = 4;
        int x = 0, y = 0, high = 0;
        foreach (var size in sizes)
        {
            if (x > 0 && x + size.Width > mostWide)
            {
                x = 0;
                y = y + high + gap;
                high = 0;
            }
            yield return SKRectI.Create(new(x, y), size);
            x = x + size.Width + gap;
            high = Math.Max(high, size.Height);
        }
    }

    static SKBitmap Draw(SKSizeI size, Action<SKCanvas> draw)
    {
        var picture = new SKBitmap(new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        using var canvas = new SKCanvas(picture);
        canvas.Clear(background);
        draw(canvas);
        return picture;
    }

    /// <summary>If code paints the sprite, keeps its picture if it is better than the others of its kind: the recorded one, otherwise the largest.</summary>
    public void Add(Sprite sprite)
    {
        if (sprite.PaintMethod == null) return;
        var kind = KindOf(sprite.Name);
        var old = recorded.GetValueOrDefault(kind)?.Name;
        (bool, float) Rank(string name, float area) => (name == old, area);
        bool IsBetter(Picture other) => Rank(sprite.Name, sprite.Frame.Width * sprite.Frame.Height).CompareTo(Rank(other.Name, other.Area)) is var order
            && (order > 0 || order == 0 && string.CompareOrdinal(sprite.Name, other.Name) < 0);
        if (now.TryGetValue(kind, out var best) && !IsBetter(best)) return;
        var picture = new Picture(sprite.Name, sprite.Frame.Width * sprite.Frame.Height, Paint(sprite));
        now.AddOrUpdate(kind, picture, (_, other) => IsBetter(other) ? picture : other);
    }

    /// <summary>Paints the sprite at twice its size, then reduces it, so that thin strokes are smooth.</summary>
    static SKBitmap Paint(Sprite sprite)
    {
        float scale = Math.Clamp(FullSize / Math.Max(sprite.Frame.Width, sprite.Frame.Height), MinScale, 1);
        var raster = Raster.Paint(sprite.Frame, 2 * scale, sprite.PaintMethod!);
        using var large = new SKBitmap(new SKImageInfo(raster.Width, raster.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        Marshal.Copy(raster.Pixels, raster.Start, large.GetPixels(), large.ByteCount);
        var small = Draw(new((raster.Width + 1) / 2, (raster.Height + 1) / 2), canvas => Put(canvas, large, raster.Width / 2f, raster.Height / 2f));
        foreach (ref var part in small.GetPixelSpan()) part = (byte)(part >> 4 | part & 0xf0);
        return small;
    }

    static void Put(SKCanvas canvas, SKBitmap picture, float width, float height)
    {
        using var image = SKImage.FromBitmap(picture);
        canvas.DrawImage(image, new SKRect(0, 0, width, height), new SKSamplingOptions(SKFilterMode.Linear));
    }

    /// <summary>Fails if pictures differ from the recorded ones, except for changes to record.</summary>
    public void Compare()
    {
        var changes = new List<string>();
        bool isRecorded = false;
        if (Directory.Exists(changesFolder)) Directory.Delete(changesFolder, true);
        foreach (var kind in recorded.Keys.Union(now.Keys).Order(StringComparer.Ordinal).ToList())
        {
            var was = recorded.GetValueOrDefault(kind);
            var isNow = now.GetValueOrDefault(kind);
            if (Describe(was, isNow) is not { } change) continue;
            if (RecordedSummary.IsIntended("painted.txt", kind))
            {
                isRecorded = true;
                if (isNow == null) recorded.Remove(kind);
                else recorded[kind] = isNow;
                continue;
            }
            changes.Add($"{kind}: {change}");
            SaveChange(kind, was?.Pixels, isNow?.Pixels);
        }
        if (isRecorded) Save();
        Assert.True(changes.Count == 0, $"""
            {changes.Count} kinds of pictures that code paints differ from the recorded ones in tests/Gallery.Tests/Painted.
            To see the old picture, the new one and their difference side by side, open {changesFolder}
            A change that you didn't intend is a bug. Record the intended ones, and commit painted.txt and Painted with them:
                SEEN='lesson/speech*' dotnet test tests/Gallery.Tests -c Release     # only kinds that match this name
                SEEN=painted dotnet test tests/Gallery.Tests -c Release              # all of them

            {string.Join('\n', changes)}
            """);
    }

    /// <summary>What has changed, or null if the pictures are nearly equal. If the size has changed, the new picture is stretched to the recorded one.</summary>
    static string? Describe(Picture? was, Picture? isNow)
    {
        if (was == null) return "is new";
        if (isNow == null) return "isn't drawn any more";
        var size = was.Pixels.Info.Size;
        using var stretched = isNow.Pixels.Info.Size == size ? null : Draw(size, canvas => Put(canvas, isNow.Pixels, size.Width, size.Height));
        var old = MemoryMarshal.Cast<byte, int>(was.Pixels.GetPixelSpan());
        var current = MemoryMarshal.Cast<byte, int>((stretched ?? isNow.Pixels).GetPixelSpan());
        float count = 0, x = 0, y = 0;
        for (int i = 0; i < old.Length; i++)
            if (Differ(old[i], current[i]))
            {
                count++;
                x += i % size.Width;
                y += i / size.Width;
            }
        if (count < MinPixels) return null;
        var where = (y / count / size.Height) switch { < 0.4f => " above", > 0.6f => " below", _ => "" }
            + (x / count / size.Width) switch { < 0.4f => " left", > 0.6f => " right", _ => "" };
        return FormattableString.Invariant($"{100 * count / old.Length:0.#} % differs") + (where == "" ? "" : ", mostly" + where)
            + (was.Name == isNow.Name ? "" : $" (\"{was.Name}\" -> \"{isNow.Name}\")");
    }

    static bool Differ(int one, int other)
    {
        for (int part = 0; part < 24; part += 8)
            if (Math.Abs((one >> part & 255) - (other >> part & 255)) > Tolerance) return true;
        return false;
    }

    static void SaveChange(string kind, SKBitmap? was, SKBitmap? isNow)
    {
        const int zoom = 4, gap = 4;
        int wide = Math.Max(was?.Width ?? 0, isNow?.Width ?? 0) + gap, high = Math.Max(was?.Height ?? 0, isNow?.Height ?? 0);
        using var difference = new SKPaint { BlendMode = SKBlendMode.Difference };
        using var all = Draw(new(3 * wide * zoom, high * zoom), canvas =>
        {
            canvas.Scale(zoom);
            if (was != null) canvas.DrawBitmap(was, 0, 0);
            if (isNow != null) canvas.DrawBitmap(isNow, wide, 0);
            if (was == null || isNow == null) return;
            canvas.DrawBitmap(was, 2 * wide, 0);
            canvas.DrawBitmap(isNow, 2 * wide, 0, difference);
        });
        Write(all, Path.Combine(changesFolder, FileNameGaps().Replace(kind, " ").Trim() + ".png"));
    }

    void Save()
    {
        if (Directory.Exists(Path.Combine(folder, "Painted"))) Directory.Delete(Path.Combine(folder, "Painted"), true);
        File.WriteAllLines(listFile, recorded.Values.Select(one => $"{one.Pixels.Width} {one.Pixels.Height} {one.Name}"));
        foreach (var file in recorded.Values.GroupBy(one => FileOf(one.Name)))
        {
            var places = Arrange(file.Select(one => one.Pixels.Info.Size)).ToList();
            using var all = Draw(new(places.Max(place => place.Right), places.Max(place => place.Bottom)), canvas =>
            {
                foreach (var (one, place) in file.Zip(places)) canvas.DrawBitmap(one.Pixels, place.Left, place.Top);
            });
            Write(all, file.Key);
        }
    }

    static void Write(SKBitmap picture, string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using var stream = File.Create(file);
        picture.Encode(stream, SKEncodedImageFormat.Png, 100);
    }

    public static string NameOf(Colour colour)
    {
        new SKColor(colour.R, colour.G, colour.B).ToHsv(out float hue, out float strong, out float light);
        return light < 27 ? "black" : strong < 17 ? light > 83 ? "white" : "grey"
            : hue switch { < 13 or > 337 => "red", < 43 => light < 67 ? "brown" : "orange",
                < 71 => "yellow", < 163 => "green", < 253 => "blue", _ => "violet" };
    }

    /// <summary>Sizes, colours and positions in the name of a sprite, but not the number of a variant, as in "blot2", nor the sign of -1, which stands for
    /// "none".</summary>
    [GeneratedRegex(@" ?(#\w+|(?<!\w)\d[\d.]*(E\+\d+)?)")]
    private static partial Regex FreeNumbers();

    [GeneratedRegex(@"[^\w-]+")]
    private static partial Regex FileNameGaps();
}
