using System.Numerics;

namespace Krelo.Engine;

/// <summary>A cooldown over a round button: an ink wedge that shrinks, and a gold ring that fills clockwise.</summary>
public sealed class CooldownDial(float size, Colour? ink = null)
{
    const float Width = 4.4f;

    readonly float radius = size / 2 - 1;
    readonly Sprite shade = Paper.Disc(size, size * 0.45f, 0, Pigment.Ink.Fade(0.55f)),
        ring = Paper.Disc(size, size / 2 - 1 + Width / 2, Width, ink ?? Pigment.Gold),
        end = Paper.Disc(Width, Width / 2, 0, ink ?? Pigment.Gold);

    Box Bounds => new(-size / 2, -size / 2, size, size);

    /// <summary>Draws the cooldown around the origin.</summary>
    /// <param name="left">The share of the time that remains, from 0 to 1.</param>
    public void Draw(Painter painter, in Matrix3x2 transform, float left, Colour tint)
    {
        if (left <= 0) return;
        painter.DrawWedge(shade, Bounds, left, backwards: true, transform, tint);
        DrawRing(painter, transform, 1 - left, tint);
    }

    /// <summary>Draws only the ring, filled clockwise to this share: for time that runs out.</summary>
    public void DrawRing(Painter painter, in Matrix3x2 transform, float share, Colour tint)
    {
        if (share <= 0) return;
        painter.DrawWedge(ring, Bounds, share, backwards: false, transform, tint);
        if (share >= 1) return;
        foreach (float turn in (ReadOnlySpan<float>)[0, share])
        {
            var (sin, cos) = MathF.SinCos(turn * MathF.Tau);
            painter.Draw(end, Matrix3x2.CreateTranslation(sin * radius - Width / 2, -cos * radius - Width / 2) * transform, tint);
        }
    }
}

public static partial class Paper
{
    /// <summary>A disc, or a ring if it has a width.</summary>
    internal static Sprite Disc(float size, float radius, float width, Colour ink) =>
        Art.Paint($"paper/disc {size} {radius} {width} {ink}", new(size, size), canvas =>
    {
        using var paint = new SkiaSharp.SKPaint { Color = new(ink.R, ink.G, ink.B, ink.A), IsAntialias = true, IsStroke = width > 0, StrokeWidth = width };
        canvas.DrawCircle(size / 2, size / 2, radius - width / 2, paint);
    }, margin: 4);
}
