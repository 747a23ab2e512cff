using System.Numerics;

namespace Krelo.Engine;

/// <summary>Bends the straight brush stroke of an attack along a curve.</summary>
static class Ribbon
{
    /// <summary>A point on the path of the weapon's tip, and the outward direction there.</summary>
    public readonly record struct Point(Vector2 At, Vector2 Out);

    /// <summary>Draws a stroke along a path, which begins at its thin end. <paramref name="width"/> is relative to the painted width.</summary>
    public static void Draw(Painter painter, Sprite stroke, ReadOnlySpan<Point> path, float width, in Matrix3x2 transform, Colour tint)
    {
        const float above = BrushMarks.RibbonEdge, below = BrushMarks.RibbonWidth - BrushMarks.RibbonEdge;
        float step = BrushMarks.RibbonLength / (path.Length - 1);
        Span<Vector2> corners = stackalloc Vector2[4];
        for (int i = 1; i < path.Length; i++)
        {
            var (a, b) = (path[i - 1], path[i]);
            corners[0] = a.At + a.Out * (above * width);
            corners[1] = b.At + b.Out * (above * width);
            corners[2] = b.At - b.Out * (below * width);
            corners[3] = a.At - a.Out * (below * width);
            painter.Stretch(stroke, new((i - 1) * step, 0, step, BrushMarks.RibbonWidth), corners, transform, tint);
        }
    }

    /// <summary>Draws the swing of a weapon about a shoulder, from behind the head down to the front.</summary>
    /// <param name="share">How much of the swing is done, from 0 to 1.</param>
    public static void Sweep(Painter painter, Sprite stroke, float radius, float share, in Matrix3x2 transform, Colour tint)
    {
        const float from = -150, to = 22, flat = 0.9f;
        Span<Point> path = stackalloc Point[18];
        for (int i = 0; i < path.Length; i++)
        {
            var (sin, cos) = MathF.SinCos((from + (to - from) * share * i / (path.Length - 1)) * Angles.ToRadians);
            path[i] = new(new(cos * radius, sin * radius * flat), Vector2.Normalize(new(cos * flat, sin)));
        }
        Draw(painter, stroke, path, radius / 132, transform, tint);
    }
}
