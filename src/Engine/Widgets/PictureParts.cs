/*
 * Extends the painter with the ways in which a Picture fills its box. Into maps units of the
 * drawing to the box, and all but Slice build their transform on it; Slice computes its target
 * boxes itself. The partial methods first call Prepare and draw nothing if it fails. They
 * distinguish the sprite's Canvas, which is fitted to the box, from its Bounds, which also hold
 * what is painted beyond the canvas.
 */
using System.Numerics;

namespace Krelo.Engine;

/// <summary>Draws sprites into boxes: whole, in part, as a sector, or in nine slices.</summary>
public static class PictureParts
{
    /// <summary>Transforms units of a drawing into a box.</summary>
    static Matrix3x2 Into(Sprite sprite, in Box room)
    {
        // The corner of the canvas lands on the corner of the box. With a canvas from 10 to 110
        // and a box from 50 to 250, the scale is 2 and the shift 50 - 20 = 30, so 10 becomes 50
        // and 110 becomes 250.
        var scale = room.Size / sprite.Size;
        return Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(room.X - sprite.Canvas.X * scale.X, room.Y - sprite.Canvas.Y * scale.Y);
    }

    public static void DrawInto(this Painter painter, Sprite sprite, in Box room, in Matrix3x2 transform, Colour tint, float fillAmount = 0,
        Colour fill = default) =>
        painter.Draw(sprite, Into(sprite, room) * transform, tint, fillAmount, fill);

    /// <summary>Draws only what lies in one part of the box.</summary>
    public static void DrawPart(this Painter painter, Sprite sprite, in Box room, in Box part, in Matrix3x2 transform, Colour tint, float fillAmount = 0,
        Colour fill = default)
    {
        if (!painter.Prepare(sprite)) return;
        var into = Into(sprite, room);
        // The part is given in units of the box, but the sprite is cut in units of the drawing.
        Matrix3x2.Invert(into, out var back);
        Vector2 a = Vector2.Transform(new(part.X, part.Y), back), b = Vector2.Transform(new(part.Right, part.Bottom), back);
        // what is painted beyond an edge of the drawing belongs to that edge
        var all = sprite.Canvas;
        // The tolerance absorbs rounding from the way back. An edge opened here is limited by the
        // bounds below, while a cut inside the canvas stays where it is: with a canvas from 0 to
        // 100 and bounds from -5 to 105, the left half shows -5 to 50.
        if (a.X <= all.X + 0.01f) a.X = float.MinValue;
        if (a.Y <= all.Y + 0.01f) a.Y = float.MinValue;
        if (b.X >= all.Right - 0.01f) b.X = float.MaxValue;
        if (b.Y >= all.Bottom - 0.01f) b.Y = float.MaxValue;
        var bounds = sprite.Bounds;
        var seen = Box.FromEdges(MathF.Max(a.X, bounds.X), MathF.Max(a.Y, bounds.Y), MathF.Min(b.X, bounds.Right), MathF.Min(b.Y, bounds.Bottom));
        if (!seen.IsEmpty) painter.Draw(sprite, seen, seen, into * transform, tint, fillAmount, fill);
    }

    /// <summary>Draws a sector, which begins at the top and covers this share of the circle.</summary>
    public static void DrawWedge(this Painter painter, Sprite sprite, in Box room, float share, bool backwards, in Matrix3x2 transform, Colour tint,
        float fillAmount = 0, Colour fill = default)
    {
        if (!painter.Prepare(sprite)) return;
        var bounds = sprite.Bounds;
        var middle = sprite.Canvas.Centre;
        var to = Into(sprite, room) * transform;
        // Room for the start, four corners and the end. The first stop is the angle 0 at the top,
        // so counting begins at 1.
        Span<float> stops = stackalloc float[6];
        Span<Vector2> corners = [new(bounds.Right, bounds.Y), new(bounds.Right, bounds.Bottom), new(bounds.X, bounds.Bottom), new(bounds.X, bounds.Y)];
        float end = Math.Clamp(share, 0, 1) * MathF.Tau;
        int count = 1;
        for (int i = 0; i < 4; i++)
        {
            // Corners must come in rising angle, because each triangle spans two neighbouring
            // stops. Backwards reverses their order and mirrors x, so the angles still rise.
            var way = corners[backwards ? 3 - i : i] - middle;
            float angle = MathF.Atan2(backwards ? -way.X : way.X, -way.Y);
            if (angle < 0) angle += MathF.Tau;
            // Without a stop at each corner passed, a triangle would cut that corner off. Half a
            // circle on a square has stops at 0, 45, 135 and 180 degrees, which makes three
            // triangles.
            if (angle > 0 && angle < end) stops[count++] = angle;
        }
        stops[count++] = end;
        for (int i = 1; i < count; i++) painter.Draw(sprite, [middle, Edge(stops[i - 1]), Edge(stops[i])], to, tint, fillAmount, fill);

        Vector2 Edge(float angle)
        {
            var way = new Vector2(backwards ? -MathF.Sin(angle) : MathF.Sin(angle), -MathF.Cos(angle));
            // The nearer of the two sides ahead ends the ray; a direction parallel to a side never
            // meets it, hence the largest value.
            float x = way.X > 0 ? (bounds.Right - middle.X) / way.X : way.X < 0 ? (bounds.X - middle.X) / way.X : float.MaxValue;
            float y = way.Y > 0 ? (bounds.Bottom - middle.Y) / way.Y : way.Y < 0 ? (bounds.Y - middle.Y) / way.Y : float.MaxValue;
            return middle + way * MathF.Min(x, y);
        }
    }

    /// <summary>Draws nine slices: only what lies between the edges is stretched.</summary>
    public static void Slice(this Painter painter, Sprite sprite, in Box room, float edge, in Matrix3x2 transform, Colour tint, float fillAmount = 0,
        Colour fill = default)
    {
        if (!painter.Prepare(sprite)) return;
        var all = sprite.Canvas;
        var outside = sprite.Bounds;
        // Shrinks the edges when two of them don't fit: a box 30 high with edges of 24 gives 30 /
        // 48 = 0.625, so each takes 15 and nothing is left between.
        float small = MathF.Min(1, MathF.Min(room.Width, room.Height) / (2 * edge));
        Span<float> fromX = [outside.X, all.X + edge, all.Right - edge, outside.Right], fromY = [outside.Y, all.Y + edge, all.Bottom - edge, outside.Bottom];
        // The overhang beyond the canvas shrinks with the corners, so it stays in proportion to
        // them.
        Span<float> toX = [room.X + (outside.X - all.X) * small, room.X + edge * small, room.Right - edge * small,
            room.Right + (outside.Right - all.Right) * small];
        Span<float> toY = [room.Y + (outside.Y - all.Y) * small, room.Y + edge * small, room.Bottom - edge * small,
            room.Bottom + (outside.Bottom - all.Bottom) * small];
        for (int y = 0; y < 3; y++)
            for (int x = 0; x < 3; x++)
            {
                var part = Box.FromEdges(fromX[x], fromY[y], fromX[x + 1], fromY[y + 1]);
                var into = Box.FromEdges(toX[x], toY[y], toX[x + 1], toY[y + 1]);
                if (!part.IsEmpty && !into.IsEmpty) painter.Draw(sprite, part, into, transform, tint, fillAmount, fill);
            }
    }
}
