/*
 * Paints the marks of effects that need several colours at once and keeps them as sprites by name,
 * pigment and variant. Get looks a mark up and calls Make on a miss; Make picks the painter for
 * the name and passes it to Art with a canvas whose origin is in the centre. Painters stack filled
 * paths from the back to the front, so the order of their calls decides what stays visible.
 * Lightning and Crack share Zigzag, which places the joints of a line, and LightningShape, which
 * gives that line a body.
 */
using SkiaSharp;
using static Krelo.Engine.BrushMarks;

namespace Krelo.Engine;

/// <summary>Marks with more than one colour: an ink outline, the pigment of the effect, a lighter shade of it, and white highlights.</summary>
sealed class PaintedMarks
{
    readonly Art art = Stage.Current.Service<Art>();
    /// <summary>
    /// Null is kept too, so a name without a mark is looked up here from then on, and EffectWorld
    /// falls back to a sprite from Art.
    /// </summary>
    readonly Dictionary<(string, Colour, int), Sprite?> marks = [];

    /// <summary>One of the variants of a mark; null if there is no mark of this name.</summary>
    public Sprite? Get(string name, Colour pigment, int variant) =>
        marks.TryGetValue((name, pigment, variant), out var known) ? known : marks[(name, pigment, variant)] = Make(name, pigment, variant % Variants);

    Sprite? Make(string name, Colour pigment, int variant)
    {
        Sprite Paint(float width, float height, Action<SKCanvas, Random> paint) => art.Paint($"marks/{name}{variant}/{pigment}", new(width, height), canvas =>
        {
            canvas.Translate(width / 2, height / 2);
            // The generator is made anew at each painting and its seed depends on the variant
            // alone, so a variant has the same shape in every pigment and when it is painted
            // again.
            paint(canvas, new(5 + variant * 11));
        });
        return name switch
        {
            "lightning" => Paint(260, 480, (canvas, random) => Lightning(canvas, random, pigment)),
            "spike" => Paint(90, 250, (canvas, random) => Spike(canvas, random, pigment)),      // its foot is in the centre, so that it grows out of the ground
            "crack" => Paint(560, 90, (canvas, random) => Crack(canvas, random, pigment)),
            "flame" => Paint(64, 100, (canvas, random) => Flame(canvas, variant, pigment)),
            "note" => Paint(56, 84, (canvas, random) => Note(canvas, variant, pigment)),
            _ => null,
        };
    }

    /// <summary>A zigzag line with a body: thin at its beginning, wide in the middle, pointed at its end.</summary>
    static SKPath LightningShape(IReadOnlyList<SKPoint> line, float width)
    {
        // The line needs at least two points, otherwise t below would be 0 / 0.
        int last = line.Count - 1;
        var (left, right) = (new List<BrushPoint>(), new List<BrushPoint>());
        for (int i = 0; i <= last; i++)
        {
            // The direction at a joint is taken from its two neighbours, at the ends from the one
            // there is, so both sides bend evenly around corners.
            var way = line[Math.Min(i + 1, last)] - line[Math.Max(i - 1, 0)];
            // Half the width is 0.36 of width / 2 at the start, at most 1.35 of it a little before
            // the middle, and 0 at the end. With a width of 30 that is 5.4 px, up to 20.25 px,
            // then a point.
            float long_ = MathF.Max(way.Length, 0.001f), t = i / (float)last,
                half = width / 2 * (i == last ? 0 : 0.25f + 1.1f * MathF.Sin(MathF.PI * MathF.Pow(t, 0.8f) * 0.94f + 0.1f));
            left.Add(BrushPoint.Corner(line[i].X - way.Y / long_ * half, line[i].Y + way.X / long_ * half));
            right.Add(BrushPoint.Corner(line[i].X + way.Y / long_ * half, line[i].Y - way.X / long_ * half));
        }
        // The outline runs down one side and back up the other; without the reversal its edges
        // would cross.
        right.Reverse();
        return Brush.Smooth([.. left, .. right], closed: true);
    }

    /// <summary>
    /// Returns joints + 1 points, both ends included, that lie on alternating sides of the straight
    /// line. The ends must differ, because the offset is divided by their distance.
    /// </summary>
    static List<SKPoint> Zigzag(Random random, SKPoint from, SKPoint to, int joints, float swing)
    {
        var line = new List<SKPoint> { from };
        float side = random.Next(2) * 2 - 1;
        for (int i = 1; i < joints; i++, side = -side)
        {
            // A joint strays by at most a quarter of a step along the line, so the joints stay in
            // order. It lies 0.45 to 1 times the swing off the line: 18 to 40 px for a swing of
            // 40.
            float t = (i + (random.NextSingle() - 0.5f) * 0.5f) / joints, off = side * swing * (0.45f + 0.55f * random.NextSingle());
            var way = to - from;
            float long_ = way.Length;
            line.Add(new(from.X + way.X * t - way.Y / long_ * off, from.Y + way.Y * t + way.X / long_ * off));
        }
        line.Add(to);
        return line;
    }

    static void Lightning(SKCanvas canvas, Random random, Colour pigment)
    {
        var main = Zigzag(random, new(random.Next(-60, 60), -232), new(0, 232), 7, 40);
        var lines = new List<(List<SKPoint> Line, float Width)> { (main, 30) };
        for (int i = 2; i < 6; i++)
        {
            float side = main[i].X > main[i - 1].X ? 1 : -1;                 // branches go on in the direction from which the main line turns away
            // The canvas reaches 130 px to each side, so the limit of 122 leaves some room for the
            // ink around the tip of a branch.
            var end = new SKPoint(Math.Clamp(main[i].X + side * random.Next(50, 90), -122, 122), main[i].Y + random.Next(40, 110));
            lines.Add((Zigzag(random, main[i], end, 3, 12), 13 - i));
        }
        // Paints main line and branches together in one colour before the next layer follows, so
        // that no ink edge cuts through the places where they join.
        void All(Colour colour, float share, float ink)
        {
            foreach (var (line, width) in lines)
            {
                using var path = LightningShape(line, width * share);
                if (ink > 0) { using var rim = Brush.Ink(path, ink, seed: 2, 0.5f); Fill(canvas, rim, colour); }
                Fill(canvas, path, colour);
            }
        }
        All(Pigment.Ink, 1.05f, 9);
        All(pigment, 1, 0);
        All(pigment.Lighten(), 0.72f, 0);
        All(Pigment.White, 0.46f, 0);
    }

    static void Spike(SKCanvas canvas, Random random, Colour pigment)
    {
        float lean = random.Next(-10, 11), high = -112 + random.Next(0, 16);
        using var body = Brush.Smooth(
        [
            BrushPoint.Corner(-32, 3), BrushPoint.Curve(-21, -26), BrushPoint.Curve(lean - 9, high * 0.62f), BrushPoint.Corner(lean, high),
            BrushPoint.Curve(lean + 7, high * 0.55f), BrushPoint.Corner(15, high * 0.34f), BrushPoint.Curve(17, -20), BrushPoint.Corner(34, 3),
        ], closed: true);
        using var ink = Brush.Ink(body, weight: 7, seed: 3, 0.45f);
        Fill(canvas, ink, Pigment.Ink);
        Fill(canvas, body, pigment);
        using var dark = Brush.Cut(body, Brush.Moved(body, 9, -3));
        Fill(canvas, dark, pigment.Shade());
        // The highlight follows the random tip: a lean of 4 and a height of -100 give the points
        // 6,-86 11,-50 15,-14. The casts to int also keep a decimal comma of the current culture
        // out of the text.
        using var light = Brush.Inside(Brush.Stroke(Brush.Shape($"{(int)lean + 2},{(int)(high * 0.86f)} {(int)lean + 7},{(int)(high * 0.5f)} 15,-14",
            closed: false),
            8, Taper.Pointed), body);
        Fill(canvas, light, pigment.Lighten());
        using var hairs = Brush.Hairs(body, shade: 9, 2.4f, seed: 4);
        Fill(canvas, hairs, pigment.Shade());
    }

    /// <summary>A crack in the ground, seen from the side, with paint showing inside.</summary>
    static void Crack(SKCanvas canvas, Random random, Colour pigment)
    {
        foreach (int side in (int[])[-1, 1])
        {
            // Each half starts 14 px beyond the centre, on the other half's side, so that their
            // thin beginnings overlap and the crack has no gap in the middle.
            var main = Zigzag(random, new(-side * 14, 0), new(side * 274, random.Next(-8, 9)), 7, 11);
            // ToList is needed: a lazy query would draw new random forks at each pass, and the
            // pigment would no longer lie inside its ink. Forks leave joints 2 to 5, in turn
            // upwards and downwards.
            var forks = Enumerable.Range(2, 4).Select(i =>
                Zigzag(random, main[i], new(main[i].X + side * random.Next(30, 70), main[i].Y + (i % 2 == 0 ? -1 : 1) * random.Next(14, 32)), 3, 5)).ToList();
            void All(Colour colour, float width)
            {
                using var path = LightningShape(main, width);
                Fill(canvas, path, colour);
                foreach (var fork in forks)
                {
                    using var thin = LightningShape(fork, width * 0.45f);
                    Fill(canvas, thin, colour);
                }
            }
            All(Pigment.Ink, 23);
            All(pigment, 8);
        }
    }

    /// <summary>Outlines as for <see cref="Brush.Shape"/>: "!" makes a corner.</summary>
    static readonly string[] flames =
    [
        "2,-46! 7,-24 20,-12! 19,2 26,14 20,34 4,44 -12,42 -24,30 -25,12 -17,-4! -13,6 -8,-8 -4,-24",
        "-5,-45! 0,-26 12,-18 25,-31! 20,-12 26,8 22,30 6,44 -14,41 -25,26 -22,8 -12,-6 -9,-24",
        "7,-46! 3,-28 14,-14 24,4 22,26 8,43 -12,42 -25,28 -24,8 -28,-10! -16,-4 -10,-14 -3,-30",
    ];

    /// <summary>A single flame. It has no outline, because the emitter draws one around the whole fire.</summary>
    static void Flame(SKCanvas canvas, int variant, Colour pigment)
    {
        // Variants mustn't exceed the number of outlines in flames, or this index fails.
        using var tongue = Brush.Shape(flames[variant]);
        Fill(canvas, tongue, pigment);
        if (pigment == Pigment.Ink) return;
        var inner = pigment == Pigment.Vermilion || pigment == Pigment.Madder ? Pigment.Gamboge : pigment.Lighten();
        foreach (var (share, low, colour) in ((float, float, Colour)[])[(0.62f, 14, inner), (0.3f, 26, "#fff6c8")])
        {
            using var part = new SKPath(tongue);
            // Scales about the centre first, then moves down, so that the inner flames stay near
            // the foot: a foot at 44 comes to about 41 and 39, while a tip at -46 sinks to about
            // -15 and 12.
            part.Transform(SKMatrix.CreateScale(share, share).PostConcat(SKMatrix.CreateTranslation(0, low)));
            Fill(canvas, part, colour);
        }
    }

    static void Note(SKCanvas canvas, int variant, Colour pigment)
    {
        using var note = Brush.Shape("-18,22 -10,12 2,12 4,-34! 9,-35! 12,-24 22,-16 20,2! 17,-7 9,-12 8,22 2,32 -10,34 -18,30");
        using var pair = Brush.Shape("-24,24 -17,16 -9,17 -7,-28! 22,-36! 21,16 15,25 6,25 4,17 11,9 15,9 15,-18! -1,-13! -2,26 -8,34 -19,33");
        // This is a second reference to one of the two paths above, which are both disposed at the
        // end of the method, so it has no using of its own.
        var path = variant == 1 ? pair : note;
        using var ink = Brush.Ink(path, weight: 6, seed: 2, 0.5f);
        Fill(canvas, ink, Pigment.Ink);
        Fill(canvas, path, pigment);
        using var dark = Brush.Cut(path, Brush.Moved(path, 4, -4));
        Fill(canvas, dark, pigment.Shade());
    }
}
