using System.Numerics;

namespace Krelo.Engine;

/// <summary>A cool-down over a round button: an ink wedge that shrinks, and a gold ring that fills clockwise.</summary>
public sealed class PaperClock(float size)
{
    const float Width = 4.4f;

    readonly float radius = size / 2 - 1;
    readonly Sprite shade = Paper.Disc(size, size * 0.45f, 0, Pigment.Ink.Fade(0.7f)), ring = Paper.Disc(size, size / 2 - 1 + Width / 2, Width, Pigment.Gold),
        end = Paper.Disc(Width, Width / 2, 0, Pigment.Gold);

    /// <summary>Draws it about its middle. Left is the share of the time that is still to wait, 0 to 1.</summary>
    public void Draw(Painter painter, in Matrix3x2 place, float left, Colour tint)
    {
        if (left <= 0) return;
        painter.DrawSector(shade, place, tint, 1 - left, 1);
        DrawRing(painter, place, 1 - left, tint);
    }

    /// <summary>Only the ring, filled clockwise to a share: what runs out by itself.</summary>
    public void DrawRing(Painter painter, in Matrix3x2 place, float share, Colour tint)
    {
        if (share <= 0) return;
        painter.DrawSector(ring, place, tint, 0, share);
        if (share >= 1) return;
        foreach (float turn in (ReadOnlySpan<float>)[0, share])
        {
            var (sin, cos) = MathF.SinCos(turn * MathF.Tau);
            painter.Draw(end, Matrix3x2.CreateTranslation(sin * radius - Width / 2, -cos * radius - Width / 2) * place, tint);
        }
    }
}

public static partial class Paper
{
    /// <summary>A disc, or a ring of a width, drawn about its middle.</summary>
    internal static Sprite Disc(float size, float radius, float width, Colour ink) => Art.Paint($"paper/disc {size} {radius} {width} {ink}", new(size, size), canvas =>
    {
        using var paint = new SkiaSharp.SKPaint { Color = new(ink.R, ink.G, ink.B, ink.A), IsAntialias = true, IsStroke = width > 0, StrokeWidth = width };
        canvas.DrawCircle(size / 2, size / 2, radius - width / 2, paint);
    }, 4);
}

/// <summary>Draws pieces of sprites like slices of a cake.</summary>
public static class SectorDrawing
{
    /// <summary>Draws what lies between two turns around the middle of a sprite, which is put at 0, 0. Turns go clockwise from the top, 0 to 1.</summary>
    public static void DrawSector(this Painter painter, Sprite sprite, in Matrix3x2 place, Colour tint, float from, float to)
    {
        var middle = sprite.Canvas.Centre;
        var centred = Matrix3x2.CreateTranslation(-middle) * place;
        if (to - from >= 1) { painter.Draw(sprite, centred, tint); return; }
        float half = MathF.Min(sprite.Size.X, sprite.Size.Y) / 2 + 3;
        Span<Vector2> slice = stackalloc Vector2[3];
        // the rim of a square has a corner at every odd eighth
        for (float at = from; at < to - 0.0001f;)
        {
            float next = MathF.Min(to, (MathF.Floor(at * 4 + 0.5001f) + 0.5f) / 4);
            (slice[0], slice[1], slice[2]) = (middle, middle + OnSquare(at) * half, middle + OnSquare(next) * half);
            painter.Draw(sprite, slice, centred, tint);
            at = next;
        }
    }

    static Vector2 OnSquare(float turn)
    {
        var (sin, cos) = MathF.SinCos(turn * MathF.Tau);
        return new Vector2(sin, -cos) / MathF.Max(MathF.Abs(sin), MathF.Abs(cos));
    }
}
