using System.Numerics;

namespace Krelo.Engine;

/// <summary>A smooth curve through some points, which is followed at constant speed.</summary>
sealed class TweenPath
{
    const int Steps = 10;                                  // samples between two points, to measure the length

    readonly Vector2[] points;
    readonly float[] lengths;
    public readonly bool Faces;

    public TweenPath(Vector2 start, ReadOnlySpan<Vector2> through, bool faces)
    {
        Faces = faces;
        points = new Vector2[through.Length + 1];
        points[0] = start;
        through.CopyTo(points.AsSpan(1));
        lengths = new float[through.Length * Steps + 1];
        for (int i = 1; i < lengths.Length; i++)
            lengths[i] = lengths[i - 1] + Vector2.Distance(PointAt((i - 1) / (float)Steps), PointAt(i / (float)Steps));
    }

    /// <summary>The position after a share of the length, and the direction of the curve there, in degrees.</summary>
    public Vector2 At(float share, out float angle)
    {
        float way = Math.Clamp(share, 0, 1) * lengths[^1];
        int i = Array.BinarySearch(lengths, way);
        if (i < 0) i = ~i;
        i = Math.Clamp(i, 1, lengths.Length - 1);
        float leg = lengths[i] - lengths[i - 1], t = (i - 1 + (leg > 0 ? (way - lengths[i - 1]) / leg : 0)) / Steps;
        var ahead = PointAt(MathF.Min(t + 0.05f, points.Length - 1)) - PointAt(MathF.Max(t - 0.05f, 0));
        angle = Angles.Of(ahead);
        return PointAt(t);
    }

    Vector2 PointAt(float t)
    {
        int i = Math.Clamp((int)t, 0, points.Length - 2);
        Vector2 b = points[i], c = points[i + 1], a = i > 0 ? points[i - 1] : 2 * b - c, d = i + 2 < points.Length ? points[i + 2] : 2 * c - b;
        return CatmullRom.At(a, b, c, d, t - i);
    }
}
