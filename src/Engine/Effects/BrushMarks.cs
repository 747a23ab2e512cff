/*
 * Builds the brush shapes that effects are drawn with, as sprites made by the stage's Art. A
 * request first looks in a dictionary; only a miss goes on to build a sprite, which is then kept
 * as long as this object. Marks are outlines around the origin, filled in white, while ribbons are
 * laid out from the top left corner in their own pigment. The outlines are made inside the paint
 * callbacks, which can run again for another resolution, so all randomness comes from fixed seeds
 * and a repaint gives the same shape.
 */
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>The marks that a brush can leave. They are painted once in white, and effects tint them.</summary>
sealed class BrushMarks
{
    /// <summary>
    /// Get takes the variant modulo this number, so variant 4 returns the same sprite as variant 1.
    /// </summary>
    public const int Variants = 3;
    /// <summary>Length and width of the ribbon that follows an attack, and the distance of its bright edge from the top, in px.</summary>
    public const float RibbonLength = 380, RibbonWidth = 88, RibbonEdge = 34;

    readonly Art art = Stage.Current.Service<Art>();
    /// <summary>
    /// Null is stored too, so an unknown name goes through Make only once.
    /// </summary>
    readonly Dictionary<(string, int), Sprite?> marks = [];
    readonly Dictionary<(Colour, bool), Sprite> ribbons = [];

    /// <summary>One of the variants of a mark; null if there is no mark of this name.</summary>
    public Sprite? Get(string name, int variant = 0) =>
        marks.TryGetValue((name, variant % Variants), out var known) ? known : marks[(name, variant % Variants)] = Make(name, variant % Variants);

    Sprite? Make(string name, int variant)
    {
        // Gives seeds 3, 10 and 17. "hairs" uses seed to seed + 6 for its seven bristles, so steps
        // of 7 keep the variants from sharing one. Shapes with fixed points, such as "fleck" or
        // "leaf", ignore the seed and look alike in each variant.
        int seed = 3 + variant * 7;
        Sprite Paint(float width, float height, Func<SKPath> shape) => art.Paint($"marks/{name}{variant}", new(width, height), canvas =>
        {
            // The shapes are centred on the origin, so without this shift three quarters of a mark
            // would fall off the canvas.
            canvas.Translate(width / 2, height / 2);
            using var path = shape();
            Fill(canvas, path, Colour.White);
            if (name != "puff") return;
            // Shading comes from the outline and a copy of it shifted by 7 times Brush.Light.
            using var shade = Brush.Cut(path, Brush.Moved(path, Brush.Light.X * 7, Brush.Light.Y * 7));
            Fill(canvas, shade, "#dfd3c8");
        });
        return name switch
        {
            "blot" => Paint(190, 190, () => Brush.Splash(0, 0, inner: 27, reach: 72, fingers: 15, seed)),
            "star" => Paint(120, 120, () => Star(46, seed)),
            "fleck" => Paint(16, 16, () => Brush.Shape("-7,0! 0,-5! 6,1! -1,7!")),
            "drop" => Paint(24, 24, () => Brush.Shape("-11,1! -2,-6 6,-7 10,0 6,7 -2,6")),
            "puff" => Paint(68, 64, () => Cloud(25, seed)),
            "streak" => Paint(120, 12, () => Brush.Stroke(Line(-58, 0, 58, 0), 9, Taper.EndsHeavy, seed)),
            "hairs" => Paint(160, 44, () => Hairs(76, 19, 7, seed)),
            "ground" => Paint(240, 40, () =>
                Brush.Dry(Line(-116, 0, 116, 0), 34, hairs: 6, seed, ragged: 0.3f, t => MathF.Sin(MathF.PI * MathF.Min(1, t * 0.94f + 0.03f)))),
            "ring" => Paint(200, 200, () => Ring(84, 18, seed)),
            "wave" => Paint(400, 400, () => Ring(184, 15, seed)),
            "cross" => Paint(32, 32, () => Brush.Shape("-5,-14! 5,-13! 5,-4! 14,-5! 13,5! 4,5! 5,14! -5,13! -4,5! -14,4! -13,-5! -5,-5!")),
            "spark" => Paint(40, 40, () => Brush.Shape("0,-19! 3,-4! 18,0! 4,3! 0,19! -3,4! -19,0! -4,-3!")),
            "medal" => Paint(40, 40, () => Brush.Star(18)),
            "leaf" => Paint(36, 20, () => Brush.Shape("-17,1! -6,-8 8,-7 17,-1! 7,8 -7,7")),
            "shard" => Paint(30, 56, () => Brush.Shape("0,-27! 12,-6! 6,26! -7,22! -13,-4!")),
            _ => null,
        };
    }

    /// <summary>
    /// The middle point lies 1 px lower than the straight line: from (-58, 0) to (58, 0) the curve
    /// passes through (0, 1).
    /// </summary>
    static SKPath Line(float x0, float y0, float x1, float y1) =>
        Brush.Smooth([BrushPoint.Curve(x0, y0), BrushPoint.Curve((x0 + x1) / 2, (y0 + y1) / 2 + 1), BrushPoint.Curve(x1, y1)], closed: false);

    static SKPath Star(float radius, int seed)
    {
        var random = new Random(seed);
        var points = new BrushPoint[16];
        for (int i = 0; i < points.Length; i++)
        {
            // Even points are the eight tips, at 0.75 to 1.3 of the radius; odd ones are the
            // notches at 0.3. With radius 46 a tip reaches at most 59.8 px, just inside the half
            // width of 60 that "star" has.
            float way = i * MathF.Tau / points.Length, far = i % 2 == 0 ? radius * (0.75f + random.NextSingle() * 0.55f) : radius * 0.3f;
            points[i] = BrushPoint.Corner(MathF.Cos(way) * far, MathF.Sin(way) * far);
        }
        return Brush.Smooth(points, closed: true);
    }

    /// <summary>A cloud of round lobes with a flat bottom.</summary>
    static SKPath Cloud(float radius, int seed)
    {
        var random = new Random(seed);
        const int lobes = 6;
        var points = new BrushPoint[lobes * 3];
        for (int i = 0; i < lobes; i++)
        {
            // A lobe takes up 1.047 rad and starts up to 0.314 late. The next corner is therefore
            // at least 0.733 away, beyond this lobe's last point at 0.72, and the points stay in
            // order around the cloud. More jitter could make the outline cross itself.
            float way = (i + 0.3f * random.NextSingle()) * MathF.Tau / lobes - 0.4f, far = radius * (0.96f + 0.26f * random.NextSingle());
            // Limiting y to 0.86 of the radius makes the flat bottom, at 21.5 px for radius 25;
            // the factor 1.06 widens the cloud a little.
            SKPoint At(float turn, float length) => new(MathF.Cos(way + turn) * length * 1.06f, MathF.Min(MathF.Sin(way + turn) * length, radius * 0.86f));
            points[i * 3] = new(At(0, radius * 0.8f), IsCorner: true);
            points[i * 3 + 1] = new(At(0.3f, far), IsCorner: false);
            points[i * 3 + 2] = new(At(0.72f, far * 0.98f), IsCorner: false);
        }
        return Brush.Smooth(points, closed: true);
    }

    /// <summary>Strokes of single bristles, which begin and end irregularly.</summary>
    static SKPath Hairs(float half, float height, int count, int seed)
    {
        var random = new Random(seed);
        var path = new SKPath();
        for (int i = 0; i < count; i++)
        {
            // Both half and height are measured from the centre: seven bristles with height 19 lie
            // from y = -16.3 to 16.3. Each end is at 0.3 to 1 times half on its own side, so every
            // bristle crosses the middle.
            float y = height * (2 * (i + 0.5f) / count - 1), from = -half * (1 - 0.7f * random.NextSingle()), to = half * (1 - 0.7f * random.NextSingle());
            using var line = Line(from, y, to, y);
            using var hair = Brush.Stroke(line, 2 + 4 * random.NextSingle(), Taper.Pointed, seed + i);
            path.AddPath(hair);
        }
        return path;
    }

    static SKPath Ring(float radius, float width, int seed)
    {
        using var arc = new SKPath();
        // Sweeps 352 of 360 degrees, which leaves a gap of 8 degrees just right of the top, where
        // the stroke begins and ends.
        arc.AddArc(new(-radius, -radius, radius, radius), -70, 352);
        // The pressure rises from 0.65 at the start to 1.25 halfway and falls back to about 0.67.
        return Brush.Dry(arc, width, hairs: 6, seed, ragged: 0.25f, t => 0.65f + 0.6f * MathF.Sin(t * 3.1f));
    }

    public static void Fill(SKCanvas canvas, SKPath path, Colour colour)
    {
        using var paint = new SKPaint { Color = new(colour.R, colour.G, colour.B, colour.A), IsAntialias = true };
        canvas.DrawPath(path, paint);
        // Keeps the path from being finalized while native code still draws it. The caller still
        // owns the path and disposes it.
        GC.KeepAlive(path);
    }

    /// <summary>The brush stroke that follows a weapon, laid out straight. It thins out to bristles at the left, where the attack began, and is full at its
    /// right end. The bright edge follows the tip of the weapon.</summary>
    /// <param name="dry">Whether only the bristles are left, as at the end of an attack.</param>
    public Sprite Ribbon(Colour pigment, bool dry) =>
        ribbons.TryGetValue((pigment, dry), out var known) ? known : ribbons[(pigment, dry)] = MakeRibbon(pigment, dry);

    Sprite MakeRibbon(Colour pigment, bool dry) => art.Paint($"marks/ribbon{(dry ? "_dry" : "")}/{pigment}", new(RibbonLength, RibbonWidth), canvas =>
    {
        const float wide = 50;
        // Pressure at t, from 0 at the left to 1 at the right: about 0.02 at the start, 0.64
        // halfway and 0.99 at 0.93. Over the last 7 % it drops linearly, but not below 0.06, which
        // rounds off the end.
        static float Press(float t) =>
            MathF.Pow(MathF.Sin(MathF.PI * MathF.Min(1, 0.04f + t * 0.96f) * 0.5f), 1.4f) * (t > 0.93f ? MathF.Max(0.06f, (1 - t) / 0.07f) : 1);
        var lit = pigment == Pigment.Vermilion || pigment == Pigment.Madder ? Pigment.Gold : pigment.Lighten();
        // Fills a band around a line out_ px above RibbonEdge. It reaches half its width up but
        // only a quarter down: width 50 at full pressure covers y = 9 to 46.5.
        void Solid(Colour colour, float out_, float width)
        {
            var (above, below) = (new List<BrushPoint>(), new List<BrushPoint>());
            for (int i = 0; i <= 26; i++)
            {
                float t = i / 26f, half = width / 2 * Press(t) + 0.1f;
                // Only the first and last of the 27 samples are corners; the others are smoothed
                // into a curve.
                above.Add(new(new(t * RibbonLength, RibbonEdge - out_ - half), i is 0 or 26));
                below.Add(new(new(t * RibbonLength, RibbonEdge - out_ + half * 0.5f), i is 0 or 26));
            }
            // The outline runs right along the top and must come back left along the bottom, or it
            // would cross itself.
            below.Reverse();
            using var path = Brush.Smooth([.. above, .. below], closed: true);
            Fill(canvas, path, colour);
        }
        // Draws dry bristles in_ px below RibbonEdge, starting at the fraction from of the length
        // and ending at 98 % of it.
        void Hairs(Colour colour, float in_, float from, float width, int hairs, float ragged, int seed)
        {
            using var line = Line(from * RibbonLength, RibbonEdge + in_, RibbonLength * 0.98f, RibbonEdge + in_);
            using var path = Brush.Dry(line, width, hairs, seed, ragged, Press);
            Fill(canvas, path, colour);
        }
        if (dry)
        {
            // The fixed seed gives the dry ribbons of all pigments the same bristles.
            var random = new Random(5);
            Colour[] colours = [Pigment.Ink, pigment, Pigment.White, pigment, lit, Pigment.Ink, pigment, Pigment.Ink];
            for (int i = 0; i < colours.Length; i++)
            {
                // Eight bristles lie 6.5 px apart, from y = 18 to 63.5. They start between 19 and
                // 114 px and end between 304 and 376 px, within the ribbon's length.
                float y = RibbonEdge - 16 + i * 6.5f, from = RibbonLength * (0.05f + 0.25f * random.NextSingle()),
                    to = RibbonLength * (0.8f + 0.19f * random.NextSingle());
                using var line = Line(from, y, to, y);
                using var hair = Brush.Stroke(line, 2.5f + 3 * random.NextSingle(), Taper.Pointed, i);
                Fill(canvas, hair, colours[i]);
            }
            return;
        }
        // Later layers cover earlier ones, so the order matters. The ink reaches about 7 px higher
        // than the pigment and stays visible as a dark rim above it; the white, at about y = 16.5
        // to 32, lies wholly on the pigment and must come last.
        Solid(Pigment.Ink, wide * 0.06f, wide * 1.16f);
        Hairs(Pigment.Ink, 24, 0.1f, wide * 0.8f, hairs: 9, ragged: 0.7f, seed: 6);
        Solid(pigment, 0, wide);
        Hairs(lit, 13, 0.06f, wide * 0.55f, hairs: 7, ragged: 0.5f, seed: 4);
        Solid(Pigment.White, wide * 0.14f, wide * 0.42f);
    });
}
