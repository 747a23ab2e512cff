using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>Kinds of paper texture, most of them for one kind of drawing.</summary>
enum Grain { Figure, Thing, Piece, Land, Sky, Fibre, Gaps }

/// <summary>The texture that makes flat shapes look painted on paper: streaks of pigment, gaps in the ink, fibres. It is faint on purpose. All layers of a kind
/// are combined once in a seamless tile, which takes little time to draw.</summary>
static class PaperGrain
{
    /// <summary>A noise mask, the units that one of its pixels covers, and its rotation in degrees.</summary>
    readonly record struct Layer(Lazy<float[]> Mask, SKColor Colour, float Strength, float Size, float Angle);

    /// <summary>The combined layers of one kind of grain at one scale. <see cref="Used"/> increases with each use of any tile.</summary>
    sealed class Tile(Grain grain, float scale)
    {
        public readonly Lazy<SKImage> Image = new(() => Make(grain, scale));
        public long Used;
        public long Bytes => Image.IsValueCreated ? (long)Image.Value.Width * Image.Value.Height * 4 : 0;
    }

    const int Side = 512;                                  // width and height of a mask, in pixels
    internal const long MaxBytes = 80 << 20;                   // memory for tiles, in bytes: more than a large screen needs at a time
    const float MaxScale = 2;      // pixels per unit: the masks have no finer details, so drawings of a higher resolution use an enlarged tile

    static readonly Lazy<float[]> streaks = Mask(across: 5, down: 70, octaves: 3, seed: 3, from: 0.42f, to: 0.75f),
        lights = Mask(across: 6, down: 60, octaves: 3, seed: 30, from: 0.5f, to: 0.8f),
        gaps = Mask(across: 10, down: 110, octaves: 3, seed: 11, from: 0.69f, to: 0.78f),
        fibres = Mask(across: 90, down: 130, octaves: 3, seed: 5, from: 0.35f, to: 0.75f),
        washes = Mask(across: 4, down: 5, octaves: 5, seed: 8, from: 0.35f, to: 0.75f);
    static readonly ConcurrentDictionary<(Grain, float), Tile> tiles = [];
    static long useCount;

    /// <summary>Keeps tiles on disk until the next start. Those of lands aren't kept: each window size has its own, and the painted lands are cached
    /// themselves.</summary>
    public static ArtCache? Cache { get; set; }

    /// <summary>Draws grain on what is already painted on this layer of the canvas.</summary>
    public static void Apply(SKCanvas canvas, Grain grain, float amount = 1)
    {
        var place = canvas.TotalMatrix;
        // Most drawings look right with a tile of a similar scale. Lands continue beyond their edge, so their grain must fit exactly.
        float scale = grain is Grain.Land or Grain.Sky ? place.ScaleX : MathF.Pow(2, MathF.Round(MathF.Log2(MathF.Max(place.ScaleX, 0.05f)) * 2) / 2);
        float own = grain is Grain.Land or Grain.Sky ? scale : MathF.Min(scale, MaxScale);
        var tile = TileFor(grain, own);
        int width = (int)MathF.Round(tile.Width * scale / own), height = (int)MathF.Round(tile.Height * scale / own);
        using var paint = new SKPaint { BlendMode = grain == Grain.Gaps ? SKBlendMode.DstOut : SKBlendMode.SrcATop,
            Color = SKColors.Black.WithAlpha((byte)(255 * amount)) };
        canvas.Save();
        canvas.ResetMatrix();
        var room = canvas.DeviceClipBounds;
        int left = TileStartBefore(room.Left, (int)MathF.Round(place.TransX), width), top = TileStartBefore(room.Top, (int)MathF.Round(place.TransY), height);
        for (int y = top; y < room.Bottom; y += height)                  // tile by tile: a repeating shader would take three times as long
            for (int x = left; x < room.Right; x += width)
                if (scale == own) canvas.DrawImage(tile, x, y, paint);
                else canvas.DrawImage(tile, SKRect.Create(x, y, width, height), new SKSamplingOptions(SKFilterMode.Linear), paint);
        canvas.Restore();
    }

    /// <summary>Memory used by all tiles, in bytes.</summary>
    internal static long UsedBytes => tiles.Values.Sum(tile => tile.Bytes);

    /// <summary>Removes all tiles from memory, as a restart would do. For tests.</summary>
    internal static void Forget() => tiles.Clear();

    static SKImage TileFor(Grain grain, float scale)
    {
        var tile = tiles.GetOrAdd((grain, scale), static key => new(key.Item1, key.Item2));
        tile.Used = Interlocked.Increment(ref useCount);
        if (tile.Image.IsValueCreated) return tile.Image.Value;
        var image = tile.Image.Value;
        RemoveOldTiles();
        return image;
    }

    /// <summary>Removes the least recently used tiles if they take too much memory: each window size has its own.</summary>
    static void RemoveOldTiles()
    {
        lock (tiles)
            while (UsedBytes > MaxBytes)
                tiles.TryRemove(tiles.Where(tile => tile.Value.Bytes > 0).MinBy(tile => tile.Value.Used).Key, out _);
    }

    /// <summary>The start of the last tile that begins at or before a position.</summary>
    static int TileStartBefore(int there, int first, int side) => first + (int)MathF.Floor((there - first) / (float)side) * side;

    static Layer[] Layers(Grain grain) => grain switch
    {
        Grain.Figure => [.. Pigment(1, 0.5f, -74), .. Fibre(1.5f, 0.6f)],
        Grain.Thing => [.. Pigment(1, 0.6f, -8), .. Fibre(1)],
        Grain.Piece => [.. Pigment(0.45f, 0.6f, -8)],
        Grain.Land => [.. Pigment(0.9f, 1.8f, -5), .. Fibre(1)],
        Grain.Sky => [.. Pigment(0.45f, 1.8f, -5), .. Fibre(1)],
        Grain.Fibre => Fibre(1.5f, 0.6f),
        _ => [new(gaps, SKColors.Black, 110 / 255f, 0.3f, -35)],
    };

    static Layer[] Pigment(float amount, float size, float turn) =>
        [new(streaks, new(70, 22, 60), 30 / 255f * amount, size, turn), new(lights, new(255, 246, 214), 15 / 255f * amount, size * 2, turn + 6)];

    static Layer[] Fibre(float size, float amount = 1) =>
        [new(fibres, new(96, 60, 30), 20 / 255f * amount, 0.8f * size, 4), new(washes, new(255, 240, 205), 22 / 255f * amount, 2.2f * size, 0)];

    /// <summary>A layer with precomputed rotation and scale.</summary>
    readonly record struct PreparedLayer(float[] Mask, Vector4 Colour, float Strength, float Cos, float Sin);

    static SKImage Make(Grain grain, float scale)
    {
        var cache = grain is Grain.Land or Grain.Sky ? null : Cache;
        var name = "grain." + grain;
        ulong stamp = ArtCache.Stamp([]);
        if (cache?.Read(name, scale, stamp) is [{ Rasters: [var kept] }]) return ImageOf(kept);
        var fresh = ComputeTile(grain, scale);
        if (cache != null)
        {
            var painted = new Painted(name, fresh.Bounds, scale);
            painted.Rasters.Add(fresh);
            cache.Write(name, scale, stamp, [painted]);
        }
        return ImageOf(fresh);
    }

    static SKImage ImageOf(Raster tile)
    {
        var pixels = GCHandle.Alloc(tile.Pixels, GCHandleType.Pinned);
        using var data = SKData.Create(pixels.AddrOfPinnedObject() + tile.Start, tile.Width * tile.Height * 4, static (_, held) => ((GCHandle)held).Free(),
            pixels);
        return SKImage.FromPixels(new(tile.Width, tile.Height, SKColorType.Rgba8888, SKAlphaType.Premul), data, tile.Width * 4);
    }

    static Raster ComputeTile(Grain grain, float scale)
    {
        int side = (int)MathF.Round(512 * MathF.Max(1, scale));
        int width = grain is Grain.Land or Grain.Sky ? (int)MathF.Round(800 * scale) : side, height = side;      // half the width of a land
        var masks = Layers(grain);
        Parallel.ForEach(masks, layer => _ = layer.Mask.Value);
        var layers = Array.ConvertAll(masks, layer =>
            new PreparedLayer(layer.Mask.Value, new(layer.Colour.Red, layer.Colour.Green, layer.Colour.Blue, 255), layer.Strength,
            MathF.Cos(layer.Angle * Angles.ToRadians) / (layer.Size * scale), MathF.Sin(layer.Angle * Angles.ToRadians) / (layer.Size * scale)));
        var pixels = new byte[width * height * 4];
        int band = (int)MathF.Round(64 * MathF.Max(1, scale));
        for (int y = 0; y < height; y++) ComputeRow(pixels, width, height, band, y, layers);
        return new(pixels, 0, width, height, new(0, 0, width, height));
    }

    /// <summary>Computes a row of a tile. Near the right and lower edges it blends into what would come before the opposite edges, so that no seam
    /// shows.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void ComputeRow(byte[] pixels, int width, int height, int band, int y, PreparedLayer[] layers)
    {
        float down = Math.Max(0, (y - height + band) / (float)band);
        for (int x = 0, at = y * width * 4; x < width; x++, at += 4)
        {
            float across = Math.Max(0, (x - width + band) / (float)band);
            var colour = At(layers, x, y);
            if (across > 0) colour = Vector4.Lerp(colour, At(layers, x - width, y), across);
            if (down > 0)
            {
                var upper = At(layers, x, y - height);
                if (across > 0) upper = Vector4.Lerp(upper, At(layers, x - width, y - height), across);
                colour = Vector4.Lerp(colour, upper, down);
            }
            colour += new Vector4(0.5f);
            pixels[at] = (byte)colour.X;
            pixels[at + 1] = (byte)colour.Y;
            pixels[at + 2] = (byte)colour.Z;
            pixels[at + 3] = (byte)colour.W;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static Vector4 At(PreparedLayer[] layers, int x, int y)
    {
        var all = Vector4.Zero;
        foreach (var (mask, colour, strength, cos, sin) in layers)
            all += (colour - all) * (SampleMask(mask, x * cos + y * sin, y * cos - x * sin) * strength);
        return all;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static float SampleMask(float[] mask, float x, float y)
    {
        int left = (int)MathF.Floor(x), top = (int)MathF.Floor(y);
        float across = x - left, down = y - top;
        int x0 = left & Side - 1, x1 = left + 1 & Side - 1, y0 = (top & Side - 1) * Side, y1 = (top + 1 & Side - 1) * Side;
        float a = mask[y0 + x0] + (mask[y0 + x1] - mask[y0 + x0]) * across;
        return a + (mask[y1 + x0] + (mask[y1 + x1] - mask[y1 + x0]) * across - a) * down;
    }

    /// <summary>Soft noise that tiles without a seam. <paramref name="across"/> and <paramref name="down"/> are the numbers of spots in a row and a
    /// column.</summary>
    static Lazy<float[]> Mask(int across, int down, int octaves, int seed, float from, float to) => new(() => Noise(across, down, octaves, seed, from, to));

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static float[] Noise(int across, int down, int octaves, int seed, float from, float to)
    {
        var noise = new float[Side * Side];
        var left = new int[Side];
        var way = new float[Side];
        float strength = 1, sum = 0;
        for (int octave = 0; octave < octaves; octave++, across *= 2, down *= 2, strength *= 0.55f)
        {
            var random = new Random(seed + octave);
            var spots = new float[across * down];
            for (int i = 0; i < spots.Length; i++) spots[i] = (float)random.NextDouble();
            sum += strength;
            for (int x = 0; x < Side; x++) (left[x], way[x]) = Cell(x, across);
            for (int y = 0; y < Side; y++)
            {
                var (top, wayDown) = Cell(y, down);
                int upper = top * across, lower = (top + 1) % down * across;
                for (int x = 0; x < Side; x++)
                {
                    int x0 = left[x], x1 = x0 + 1 == across ? 0 : x0 + 1;
                    float a = spots[upper + x0] + (spots[upper + x1] - spots[upper + x0]) * way[x];
                    float b = spots[lower + x0] + (spots[lower + x1] - spots[lower + x0]) * way[x];
                    noise[y * Side + x] += (a + (b - a) * wayDown) * strength;
                }
            }
        }
        for (int i = 0; i < noise.Length; i++)
        {
            float x = Math.Clamp((noise[i] / sum - from) / (to - from), 0, 1);
            noise[i] = x * x * (3 - 2 * x);
        }
        return noise;
    }

    static (int, float) Cell(int at, int count)
    {
        float place = at * count / (float)Side, way = place - (int)place;
        return ((int)place, way * way * (3 - 2 * way));
    }
}
