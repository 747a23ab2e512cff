/*
 * Turns short point lists, rectangles and centre lines into filled Skia outlines with a
 * hand-painted look. Smooth runs cubic curves through its points, while Round uses the points only
 * to pull the curve towards them. Ink, Stroke, Dry and Hairs sample an existing path with
 * SKPathMeasure and set points off to its sides, which then form new outlines. Irregularities come
 * from a seed, so equal arguments give equal shapes. Finished paths pass through KeepPath, which
 * holds them only while KeepPathsDuring runs on the same thread, so painting has to happen inside
 * that call.
 */
using System.Globalization;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>How the pressure of a stroke changes along its way.</summary>
public enum Taper { Pointed, StartsHeavy, EndsHeavy, Blunt }

/// <summary>A point of a smooth outline, which bends sharply only at corners.</summary>
public readonly record struct BrushPoint(SKPoint At, bool IsCorner)
{
    public static BrushPoint Corner(float x, float y) => new(new(x, y), IsCorner: true);
    public static BrushPoint Curve(float x, float y) => new(new(x, y), IsCorner: false);
}

/// <summary>Creates shapes that look drawn with a brush: smooth outlines from short lists of points, ink contours of varying width, tapered and dry
/// strokes.</summary>
public static class Brush
{
    /// <summary>The direction towards the light, which comes from the upper right.</summary>
    public static readonly SKPoint Light = new(0.45f, -0.89f);

    // ---- lifetime of shapes

    [ThreadStatic] static List<SKPath>? keptPaths;

    /// <summary>Keeps all shapes that are created while a picture is painted until it is finished. Skia still reads them when our code no longer refers to
    /// them; if the garbage collector freed them, native code would crash now and then.</summary>
    internal static void KeepPathsDuring(Action paint)
    {
        // A nested call finds the list of the outer one and remembers its length, so that it later
        // drops just the paths added since: with 5 kept before and 3 added inside, those 3 go and
        // the 5 stay.
        var kept = keptPaths ??= [];
        int before = kept.Count;
        try { paint(); }
        finally
        {
            // This runs even if painting throws. The paths are let go, not disposed; the garbage
            // collector frees them later.
            kept.RemoveRange(before, kept.Count - before);
            if (before == 0) keptPaths = null;
        }
    }

    static SKPath KeepPath(SKPath path)
    {
        keptPaths?.Add(path);
        return path;
    }

    /// <summary>Keeps the result of an operation, and the shapes that the operation has read until it was done.</summary>
    static SKPath KeepPath(SKPath path, SKPath read, SKPath? alsoRead = null)
    {
        // The operation has already run when this method is entered, as its result is an argument.
        // Naming the inputs here keeps them from being finalized while native code was still
        // reading them.
        GC.KeepAlive(read);
        GC.KeepAlive(alsoRead);
        return KeepPath(path);
    }

    // ---- shapes

    /// <summary>A smooth curve through the points of "x,y x,y x,y!". "!" makes a corner.</summary>
    public static SKPath Shape(string points, bool closed = true)
    {
        // "0,0 10,5! 20,0" gives three points, the middle one a corner. Decimals need a dot
        // whatever the system's language, and a point without a comma throws.
        var row = new List<BrushPoint>();
        foreach (var range in points.AsSpan().Split(' '))
        {
            var point = points.AsSpan()[range];
            if (point.IsEmpty) continue;
            bool corner = point[^1] == '!';
            if (corner) point = point[..^1];
            int comma = point.IndexOf(',');
            float x = float.Parse(point[..comma], CultureInfo.InvariantCulture), y = float.Parse(point[(comma + 1)..], CultureInfo.InvariantCulture);
            row.Add(new(new(x, y), corner));
        }
        return Smooth(row, closed);
    }

    /// <summary>A smooth curve through the points.</summary>
    public static SKPath Smooth(IReadOnlyList<BrushPoint> points, bool closed)
    {
        int n = points.Count;
        var path = new SKPath();
        path.MoveTo(points[0].At);
        for (int i = 0; i < (closed ? n : n - 1); i++)
        {
            int j = (i + 1) % n;
            var (a, b) = (points[i].At, points[j].At);
            // The handles are 0.37 of the distance between the points, so they shrink with short
            // pieces. Where Way is zero the handle falls onto its point, so two corners are joined
            // by a straight line.
            float pull = (b - a).Length * 0.37f;
            var (from, to) = (Way(i), Way(j));
            path.CubicTo(a.X + from.X * pull, a.Y + from.Y * pull, b.X - to.X * pull, b.Y - to.Y * pull, b.X, b.Y);
        }
        if (closed) path.Close();
        return KeepPath(path);

        SKPoint Way(int i)
        {
            if (points[i].IsCorner || !closed && (i == 0 || i == n - 1)) return default;
            // Each side's direction is weighted with the length of the other, so that the nearer
            // neighbour counts more: at distances 10 and 30, the near side gets 30 and the far one
            // 10. For (0,0), (10,0), (10,10) the middle point gets (0.71, 0.71). Adding 0.001
            // avoids a division by zero when points coincide.
            var (u, v) = (points[i].At - points[(i + n - 1) % n].At, points[(i + 1) % n].At - points[i].At);
            float before = u.Length + 0.001f, after = v.Length + 0.001f;
            var way = new SKPoint(u.X / before * after + v.X / after * before, u.Y / before * after + v.Y / after * before);
            float length = way.Length;
            return length < 0.0001f ? default : new(way.X / length, way.Y / length);
        }
    }

    /// <summary>A rectangle that looks cut from paper by hand, with slightly bent edges and round corners. A radius of half its side makes a circle.</summary>
    public static SKPath Sheet(float x, float y, float w, float h, float radius, float bend = 1.2f, int seed = 1)
    {
        var random = new Random(seed);
        float Bend() => ((float)random.NextDouble() * 2 - 1) * bend;
        // The radius is limited to half the shorter side. k is the distance of the handles from
        // the corner: 0.448 is 1 - 0.552, the usual factor for drawing a quarter circle as a cubic
        // curve.
        float r = MathF.Min(radius, MathF.Min(w, h) / 2), k = r * 0.448f;
        var path = new SKPath();
        path.MoveTo(x + r, y);
        Edge(x + r, y, w - 2 * r, 0);
        path.CubicTo(x + w - k, y, x + w, y + k, x + w, y + r);
        Edge(x + w, y + r, 0, h - 2 * r);
        path.CubicTo(x + w, y + h - k, x + w - k, y + h, x + w - r, y + h);
        Edge(x + w - r, y + h, 2 * r - w, 0);
        path.CubicTo(x + k, y + h, x, y + h - k, x, y + h - r);
        Edge(x, y + h - r, 0, 2 * r - h);
        path.CubicTo(x, y + k, x + k, y, x + r, y);
        path.Close();
        return KeepPath(path);

        void Edge(float x0, float y0, float dx, float dy)
        {
            float length = MathF.Abs(dx) + MathF.Abs(dy);
            // At 64 x 30 with radius 15 the upright edges have length 0 and are left out, so the
            // round corners meet directly.
            if (length < 0.5f) return;
            bool level = dy == 0;
            float a = Bend(), b = Bend();
            int parts = length > 160 ? 2 : 1;
            for (int i = 0; i < parts; i++)
            {
                // The last part ends with offset 0, exactly where the next corner begins; a joint
                // within the edge may lie off the line.
                float from = i / (float)parts, to = (i + 1f) / parts, end = i == parts - 1 ? 0 : Bend() * 0.8f;
                SKPoint At(float t, float off) =>
                    new(x0 + dx * (from + (to - from) * t) + (level ? 0 : off), y0 + dy * (from + (to - from) * t) + (level ? off : 0));
                // Two handles, then the end point. For a following part the last handle is
                // mirrored at the joint (end * 2 - b), which keeps the edge from kinking there.
                path.CubicTo(At(0.33f, a), At(0.67f, b), At(1, end));
                (a, b) = (end * 2 - b, Bend());
            }
        }
    }

    public static SKPath Star(float radius)
    {
        // Ten corners, 36 degrees apart, by turns at the full and at half the radius. They begin
        // at -90 degrees, which is up because y grows downwards.
        var points = new List<BrushPoint>();
        for (int i = 0; i < 10; i++)
        {
            float way = -MathF.PI / 2 + i * MathF.PI / 5, far = i % 2 == 0 ? radius : radius * 0.5f;
            points.Add(BrushPoint.Corner(MathF.Cos(way) * far, MathF.Sin(way) * far));
        }
        return Smooth(points, closed: true);
    }

    public static SKPath Moved(SKPath shape, float x, float y)
    {
        var moved = new SKPath(shape);
        moved.Transform(SKMatrix.CreateTranslation(x, y));
        return KeepPath(moved, shape);
    }

    /// <summary>
    /// Cut by a copy of itself that is moved down by 4, a shape leaves a strip along its upper
    /// edge. If Skia returns no result, the path is empty.
    /// </summary>
    public static SKPath Cut(SKPath shape, SKPath by) => KeepPath(shape.Op(by, SKPathOp.Difference) ?? new(), shape, by);
    public static SKPath Inside(SKPath shape, SKPath host) => KeepPath(shape.Op(host, SKPathOp.Intersect) ?? new(), shape, host);

    // ---- ink

    static float Noise(float x, float seed) =>
        (MathF.Sin(x * 1.3f + seed) + MathF.Sin(x * 2.9f + seed * 1.7f) * 0.6f + MathF.Sin(x * 0.57f + seed * 2.3f)) / 2.6f;

    /// <summary>The contour of a shape, to be drawn below its colour: wide on the dark side, thin on the lit side, and pointed at corners.</summary>
    public static SKPath Ink(SKPath shape, float weight, float seed = 1, float least = 0.2f)
    {
        var path = new SKPath();
        using var measure = new SKPathMeasure(shape, false, 4);
        do
        {
            float length = measure.Length;
            // In a do loop, continue still goes to the condition, so a tiny contour is left out
            // and the next one follows.
            if (length < 4) continue;
            var (places, ways, side) = Walk(measure, Math.Clamp((int)(length / (length > 360 ? 6.2f : 4.4f)), 14, 130));
            int n = places.Length;
            var rim = new List<SKPoint>();
            for (int i = 0; i < n; i++)
            {
                var way = ways[i];
                var next = ways[(i + 1) % n];
                var out0 = Out(way);
                float w = Weight(out0, i);
                rim.Add(new(places[i].X + out0.X * w, places[i].Y + out0.Y * w));
                if (way.X * next.X + way.Y * next.Y >= 0.6f) continue;
                // a corner between two samples: the ink runs out to a point
                var out1 = Out(next);
                var middle = new SKPoint(out0.X + out1.X, out0.Y + out1.Y);
                // Spread is twice the cosine of half the turn: 1.41 at a right angle, less at
                // sharper corners. Turn is positive where the outline points outwards. Inward
                // corners get no extra point, nor do places where the line almost reverses and the
                // middle direction vanishes.
                float turn = (way.X * next.Y - way.Y * next.X) * side, spread = middle.Length;
                if (spread <= 0.05f || turn <= 0) continue;
                middle = new(middle.X / spread, middle.Y / spread);
                measure.GetPosition(length * (i + 0.5f) / n, out var corner);
                // The factor is about 1.2 at a right angle and grows to at most 2.2 at sharper
                // corners, because Round cuts off part of every tip.
                float far = MathF.Min(2.2f, 1.2f + (1.42f - spread) * 0.9f) * Weight(middle, i) + weight * 0.12f;
                rim.Add(new(corner.X + middle.X * far, corner.Y + middle.Y * far));
            }
            Round(path, rim);

            SKPoint Out(SKPoint way) => new(way.Y * side, -way.X * side);
            float Weight(SKPoint outwards, int i)
            {
                float dark = MathF.Max(0, 0.25f - 0.75f * (outwards.X * Light.X + outwards.Y * Light.Y));
                // With weight 5 and least 0.2 the ink is about 1 wide on the lit side and 5.7 on
                // the dark side. Noise stays within -1 and 1 and so adds or takes up to 1, but the
                // width never falls below 0.5.
                return MathF.Max(0.1f * weight, weight * (least + 0.95f * MathF.Pow(dark, 1.1f) + 0.2f * Noise(i * length / n * 0.05f, seed)));
            }
        } while (measure.NextContour());
        return KeepPath(path, shape);
    }

    /// <summary>Samples a contour in equal steps. Side is 1 or -1, depending on where its outside lies.</summary>
    static (SKPoint[] Places, SKPoint[] Ways, float Side) Walk(SKPathMeasure measure, int steps)
    {
        var places = new SKPoint[steps];
        var ways = new SKPoint[steps];
        float area = 0;
        for (int i = 0; i < steps; i++) measure.GetPositionAndTangent(measure.Length * i / steps, out places[i], out ways[i]);
        for (int i = 0; i < steps; i++)
        {
            var (a, b) = (places[i], places[(i + 1) % steps]);
            // Sums up twice the signed area of the sampled polygon. It is positive if the contour
            // runs clockwise on the screen, where y grows downwards.
            area += a.X * b.Y - b.X * a.Y;
        }
        return (places, ways, area > 0 ? 1 : -1);
    }

    /// <summary>Adds a closed curve through the midpoints of a polygon's sides.</summary>
    static void Round(SKPath path, IReadOnlyList<SKPoint> points)
    {
        int n = points.Count;
        SKPoint Middle(int i) => new((points[i % n].X + points[(i + 1) % n].X) / 2, (points[i % n].Y + points[(i + 1) % n].Y) / 2);
        // Starts at the middle of the side between the last point and the first, where the last
        // piece also ends. In a square from (0,0) to (10,10) the first piece goes from (0,5) past
        // (0,0) to (5,0). Indexes wrap by the count, so at least one point is needed.
        path.MoveTo(Middle(n - 1));
        for (int i = 0; i < n; i++) path.QuadTo(points[i], Middle(i));
        path.Close();
    }

    // ---- strokes

    public static SKPath Stroke(SKPath line, float width, Taper taper = Taper.Pointed, float seed = 1)
    {
        using var measure = new SKPathMeasure(line, false, 4);
        float length = measure.Length;
        int steps = Math.Clamp((int)(length / 9), 6, 34);
        var (there, back) = (new List<SKPoint>(), new List<SKPoint>());
        for (int i = 0; i <= steps; i++)
        {
            float t = i / (float)steps;
            measure.GetPositionAndTangent(length * t, out var at, out var way);
            // Blunt begins at 0.6 and is at full pressure after a fifteenth of the way; the
            // pointed stroke peaks at t = 0.42. There, Max catches the tiny negative sine that
            // rounding can give at t = 1, as Pow would turn it into NaN.
            float press = taper switch
            {
                Taper.StartsHeavy => MathF.Min(1, 0.55f + t * 5) * MathF.Pow(MathF.Max(0, 1 - t), 0.75f),
                Taper.EndsHeavy => MathF.Min(1, 0.55f + (1 - t) * 5) * MathF.Pow(t, 0.75f),
                Taper.Blunt => MathF.Min(1, 0.6f + MathF.Min(t, 1 - t) * 6),
                _ => MathF.Pow(MathF.Max(0, MathF.Sin(MathF.PI * MathF.Pow(t, 0.8f))), 0.8f),
            };
            // Noise varies the width by up to a tenth, and 0.05 keeps both sides apart where the
            // pressure is 0.
            float half = width / 2 * press * (1 + 0.1f * Noise(t * length * 0.08f, seed)) + 0.05f;
            there.Add(new(at.X + way.Y * half, at.Y - way.X * half));
            back.Add(new(at.X - way.Y * half, at.Y + way.X * half));
        }
        back.Reverse();
        var path = new SKPath();
        Round(path, [.. there, .. back]);
        return KeepPath(path, line);
    }

    /// <summary>The stroke of a drying brush: separate bristles, which begin and end at different places.</summary>
    /// <param name="profile">The width along the stroke; argument and result are from 0 to 1.</param>
    public static SKPath Dry(SKPath line, float width, int hairs, int seed, float ragged = 0.35f, Func<float, float>? profile = null)
    {
        var random = new Random(seed);
        using var measure = new SKPathMeasure(line, false, 4);
        float length = measure.Length;
        profile ??= t => 1 - 0.5f * t;
        var path = new SKPath();
        for (int hair = 0; hair < hairs; hair++)
        {
            // Side is the bristle's place across the stroke: four hairs lie at -0.75, -0.25, 0.25
            // and 0.75. The order of the random draws decides the look that belongs to a seed.
            float side = (hair + 0.5f) / hairs * 2 - 1, from = (float)random.NextDouble() * ragged * 0.3f;
            float to = 1 - (float)Math.Pow(random.NextDouble(), 0.8) * ragged - MathF.Abs(side) * 0.12f;
            // Used as half a width, while hairs lie width / hairs apart. With at least 0.55 of
            // that distance on each side neighbours overlap, and gaps can open where hairs thin
            // out or end.
            float thick = width / hairs * (0.55f + (float)random.NextDouble() * 0.75f);
            int steps = Math.Clamp((int)(length * (to - from) / 26), 5, 18);
            var (there, back) = (new List<SKPoint>(), new List<SKPoint>());
            for (int i = 0; i <= steps; i++)
            {
                float u = i / (float)steps, t = from + (to - from) * u;
                measure.GetPositionAndTangent(length * t, out var at, out var way);
                // Offset and thickness both follow the profile, so the hairs draw together as the
                // stroke narrows. A hair is at full thickness after a tenth of its length and
                // thins out over the last quarter.
                float wide = profile(t), off = side * width / 2 * wide, half = thick * wide * MathF.Min(1, MathF.Min(u * 8 + 0.2f, (1 - u) * 4)) + 0.05f;
                there.Add(new(at.X + way.Y * (off + half), at.Y - way.X * (off + half)));
                back.Add(new(at.X + way.Y * (off - half), at.Y - way.X * (off - half)));
            }
            back.Reverse();
            Round(path, [.. there, .. back]);
        }
        return KeepPath(path, line);
    }

    /// <summary>A few bristle strokes along the inner edge of a shape's shade, as if it was drawn with a drying brush.</summary>
    public static SKPath Hairs(SKPath shape, float shade, float width, int seed)
    {
        var random = new Random(seed);
        var path = new SKPath();
        using var measure = new SKPathMeasure(shape, false, 4);
        if (measure.Length < 90) return path;
        var (places, ways, side) = Walk(measure, (int)(measure.Length / 5));
        int n = places.Length;
        float Dark(int i) => -ways[i % n].Y * side * Light.X + ways[i % n].X * side * Light.Y;       // 1 on the dark side
        for (int i = 0; i < n; i++)
        {
            // Begins only where a dark place follows a lighter one. So a dark run is found from
            // its start even if it wraps past the last sample, and its other places are passed
            // over.
            if (Dark(i) < 0.45f || Dark(i + n - 1) >= 0.45f) continue;
            int run = 0;
            while (run < n && Dark(i + run) >= 0.45f) run++;
            if (run < 6) continue;
            for (int hair = 0; hair < 3; hair++)
            {
                int from = (int)(run * random.NextDouble() * 0.45), to = Math.Min(run, from + Math.Max(5, (int)(run * (0.35 + random.NextDouble() * 0.4))));
                // With shade 6 and width 2 the three strokes lie about 6.1, 9 and 11.8 deep, the
                // first just beyond the edge of the shade.
                float deep = shade * (1.02f + hair * 0.24f) + hair * width * 0.7f;
                var line = new List<BrushPoint>();
                for (int j = from; j < to; j += 2)
                {
                    var at = places[(i + j) % n];
                    var way = ways[(i + j) % n];
                    float d = deep * MathF.Max(0.3f, Dark(i + j)) * side;
                    line.Add(BrushPoint.Curve(at.X - way.Y * d, at.Y + way.X * d));
                }
                // Every second sample is used, so a run of 6 that starts at 2 leaves only the
                // samples 2 and 4, too few for a curve.
                if (line.Count <= 2) continue;
                using var stroke = Stroke(Smooth(line, closed: false), width * (1.15f - hair * 0.25f), Taper.Pointed, seed + hair);
                path.AddPath(stroke);
            }
            i += run;
        }
        return Inside(path, shape);
    }

    /// <summary>A blot with splashed fingers and loose drops, none of which lies farther away than <paramref name="farthest"/>.</summary>
    public static SKPath Splash(float x, float y, float inner, float reach, int fingers, int seed, float farthest = float.MaxValue)
    {
        var random = new Random(seed);
        float Next() => (float)random.NextDouble();
        SKPoint At(float way, float far) => new(x + MathF.Cos(way) * far, y + MathF.Sin(way) * far);
        var blot = new List<SKPoint>();
        var drops = new SKPath();
        for (int i = 0; i < fingers; i++)
        {
            // Every finger has its own sector and strays within the middle 60 percent of it. The
            // power makes short fingers more frequent than long ones.
            float step = MathF.Tau / fingers, way = -MathF.PI + step * (i + 0.2f + Next() * 0.6f), far = inner + (reach - inner) * MathF.Pow(Next(), 1.6f);
            blot.AddRange([At(way - step * 0.42f, inner * (0.8f + Next() * 0.2f)), At(way - step * 0.1f, inner + (far - inner) * 0.55f),
                At(way - step * 0.07f, far), At(way + step * 0.09f, far * 1.02f), At(way + step * 0.07f, inner + (far - inner) * 0.5f)]);
            if (Next() >= 0.65f) continue;
            float drop = far * (1.12f + Next() * 0.35f), size = inner * (0.05f + Next() * 0.12f);
            // A drop whose far end would pass the limit is left out, not moved closer.
            if (drop + size * 1.5f <= farthest) Round(drops, Oval(At(way, drop), size * 1.5f, size, way));
        }
        var path = new SKPath();
        Round(path, blot);
        path.AddPath(drops);
        return KeepPath(path, drops);
    }

    static SKPoint[] Oval(SKPoint middle, float a, float b, float turn)
    {
        var points = new SKPoint[8];
        for (int i = 0; i < 8; i++)
        {
            // Round passes through the middles of the sides, which lie at only 0.92 of the radius
            // in an octagon. The factor 1.08 makes up for that, so a and b are close to the real
            // half axes.
            float t = i * MathF.PI / 4, u = MathF.Cos(t) * a * 1.08f, v = MathF.Sin(t) * b * 1.08f;
            points[i] = new(middle.X + u * MathF.Cos(turn) - v * MathF.Sin(turn), middle.Y + u * MathF.Sin(turn) + v * MathF.Cos(turn));
        }
        return points;
    }
}
