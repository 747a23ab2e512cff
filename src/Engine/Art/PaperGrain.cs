using SkiaSharp;

namespace Krelo.Engine;

/// <summary>What makes flat shapes look painted on paper: pigment lies in streaks, ink runs dry, fibre shows through. Weak on purpose.</summary>
static class PaperGrain
{
    const int Side = 512;

    static readonly Lazy<SKImage> streaks = Mask(5, 70, 3, 3, 0.42f, 0.75f), lights = Mask(6, 60, 3, 30, 0.5f, 0.8f),
        gaps = Mask(10, 110, 3, 11, 0.69f, 0.78f), fibres = Mask(90, 130, 3, 5, 0.35f, 0.75f), washes = Mask(4, 5, 5, 8, 0.35f, 0.75f);

    /// <summary>Over colour that is already there.</summary>
    public static void Pigment(SKCanvas canvas, float amount = 1, float size = 0.5f, float turn = -74)
    {
        Lay(canvas, streaks, new(70, 22, 60, (byte)(30 * amount)), SKBlendMode.SrcATop, size, turn);
        Lay(canvas, lights, new(255, 246, 214, (byte)(15 * amount)), SKBlendMode.SrcATop, size * 2, turn + 6);
    }

    public static void DryInk(SKCanvas canvas) => Lay(canvas, gaps, SKColors.Black.WithAlpha(110), SKBlendMode.DstOut, 0.3f, -35);

    /// <summary>The paper itself, over everything that is painted. <paramref name="size"/>: units of the drawing in a pixel of the screen.</summary>
    public static void Fibre(SKCanvas canvas, float size = 1)
    {
        Lay(canvas, fibres, new(96, 60, 30, 20), SKBlendMode.SrcATop, 0.8f * size, 4);
        Lay(canvas, washes, new(255, 240, 205, 22), SKBlendMode.SrcATop, 2.2f * size, 0);
    }

    static void Lay(SKCanvas canvas, Lazy<SKImage> mask, SKColor colour, SKBlendMode mode, float size, float turn)
    {
        var place = SKMatrix.CreateRotationDegrees(turn).PreConcat(SKMatrix.CreateScale(size, size));
        using var shader = mask.Value.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, new SKSamplingOptions(SKFilterMode.Linear), place);
        using var paint = new SKPaint { Color = colour, BlendMode = mode, Shader = shader };
        canvas.DrawPaint(paint);
    }

    static Lazy<SKImage> Mask(int across, int down, int octaves, int seed, float from, float to) => new(() =>
    {
        var noise = Noise(across, down, octaves, seed);
        using var bitmap = new SKBitmap(new SKImageInfo(Side, Side, SKColorType.Alpha8));
        var pixels = bitmap.GetPixelSpan();
        for (int i = 0; i < noise.Length; i++)
        {
            float x = Math.Clamp((noise[i] - from) / (to - from), 0, 1);
            pixels[i] = (byte)(x * x * (3 - 2 * x) * 255);
        }
        return SKImage.FromBitmap(bitmap);
    });

    /// <summary>Soft noise that tiles: <paramref name="across"/> and <paramref name="down"/> say how many spots fit in a row and a column.</summary>
    static float[] Noise(int across, int down, int octaves, int seed)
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
        for (int i = 0; i < noise.Length; i++) noise[i] /= sum;
        return noise;
    }

    static (int, float) Cell(int at, int count)
    {
        float place = at * count / (float)Side, way = place - (int)place;
        return ((int)place, way * way * (3 - 2 * way));
    }
}
