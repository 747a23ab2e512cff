using System.Numerics;

namespace Krelo.Engine;

/// <summary>Smooth curves through given points (Catmull-Rom splines).</summary>
public static class CatmullRom
{
    /// <summary>The value between <paramref name="b"/> (t = 0) and <paramref name="c"/> (t = 1), for four successive values of the curve.</summary>
    public static float At(float a, float b, float c, float d, float t) =>
        0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));

    /// <summary>The point between <paramref name="b"/> (t = 0) and <paramref name="c"/> (t = 1), for four successive points of the curve.</summary>
    public static Vector2 At(Vector2 a, Vector2 b, Vector2 c, Vector2 d, float t) => new(At(a.X, b.X, c.X, d.X, t), At(a.Y, b.Y, c.Y, d.Y, t));
}
