using System.Numerics;
using Krelo.Engine;
using SkiaSharp;

namespace Krelo.Quests;

/// <summary>Dims the screen except for one place, and draws a ring around that place.</summary>
public sealed class Spotlight : Widget
{
    /// <summary>Width of the soft edge, and of the uniform border beyond it, which is stretched to the edges of the screen.</summary>
    const float SoftEdge = 22, UniformBorder = 8, Reach = SoftEdge + UniformBorder, RingWidth = 11, RingAway = 9;
    /// <summary>Space that the ring needs around the highlighted place.</summary>
    public const float RingRoom = RingAway + RingWidth / 2 + 1;

    Box hole;                                              // relative to this widget's corner; empty for none
    bool round;
    Sprite? shade, ring;

    /// <summary>Opacity of the dimmed part.</summary>
    public float Dim { get; set; } = 0.5f;
    /// <summary>Drawn part of the ring, 0 to 1.</summary>
    public float RingAmount { get; set; } = 1;

    public void Open(in Box hole, bool round)
    {
        // rounded, so that sprites of the same size are rendered only once
        this.hole = new(MathF.Round(hole.X), MathF.Round(hole.Y), MathF.Round(hole.Width), MathF.Round(hole.Height));
        this.round = round;
        shade = null;
        ring = null;
    }

    /// <summary>Moves the highlighted place without changing its size.</summary>
    public void Follow(Vector2 corner) => hole = new(MathF.Round(corner.X), MathF.Round(corner.Y), hole.Width, hole.Height);

    float Corner => round ? MathF.Min(hole.Width, hole.Height) / 2 : MathF.Min(18, hole.Height * 0.3f);

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        if (hole.IsEmpty)
        {
            painter.Fill(new(0, 0, Width, Height), corner, Pigment.Ink.Fade(Dim));
            return;
        }
        if (Dim > 0) PaintShade(painter, corner);
        if (RingAmount <= 0) return;
        ring ??= Ring(hole.Size, Corner);
        var room = hole.Inflate(RingAway);
        if (RingAmount >= 1) painter.DrawInto(ring, room, corner, Tint);
        else painter.DrawWedge(ring, room, RingAmount, backwards: false, corner, Tint);
    }

    void PaintShade(Painter painter, in Matrix3x2 corner)
    {
        shade ??= Shade(hole.Size, Corner);
        Span<float> fromX = [1 - Reach, -SoftEdge, hole.Width + SoftEdge, hole.Width + Reach - 1],
            fromY = [1 - Reach, -SoftEdge, hole.Height + SoftEdge, hole.Height + Reach - 1];
        Span<float> toX = [MathF.Min(0, hole.X - Reach), hole.X - SoftEdge, hole.Right + SoftEdge, MathF.Max(Width, hole.Right + Reach)];
        Span<float> toY = [MathF.Min(0, hole.Y - Reach), hole.Y - SoftEdge, hole.Bottom + SoftEdge, MathF.Max(Height, hole.Bottom + Reach)];
        for (int y = 0; y < 3; y++)
            for (int x = 0; x < 3; x++)
                painter.Draw(shade, Box.FromEdges(fromX[x], fromY[y], fromX[x + 1], fromY[y + 1]),
                    Box.FromEdges(toX[x], toY[y], toX[x + 1], toY[y + 1]), corner, Colour.White.Fade(Dim));
    }

    /// <summary>Renders the dimmed area with a soft-edged hole.</summary>
    static Sprite Shade(Vector2 size, float radius) => Stage.Current.Service<Art>().Paint($"lesson/shade {size} {radius}", size, canvas =>
    {
        canvas.Clear(new(Pigment.Ink.R, Pigment.Ink.G, Pigment.Ink.B));
        using var cloth = new SKPaint { IsAntialias = true, BlendMode = SKBlendMode.DstOut };
        foreach (var (away, share, seed) in new[] { (15f, 0.22f, 3), (9f, 0.34f, 5), (3f, 1f, 2) })
        {
            cloth.Color = SKColors.Black.WithAlpha((byte)(255 * share));
            canvas.DrawPath(Brush.Sheet(-away, -away, size.X + 2 * away, size.Y + 2 * away, radius + away, bend: 1.6f, seed), cloth);
        }
    }, Reach);

    /// <summary>Renders the ring as a brush stroke.</summary>
    static Sprite Ring(Vector2 size, float radius) =>
        Stage.Current.Service<Art>().Paint($"lesson/ring {size} {radius}", size + new Vector2(2 * RingAway), canvas =>
    {
        var line = Brush.Sheet(0, 0, size.X + 2 * RingAway, size.Y + 2 * RingAway, radius + RingAway, bend: 2.4f, seed: 4);
        using var paint = new SKPaint { IsAntialias = true, Color = new(Pigment.Ink.R, Pigment.Ink.G, Pigment.Ink.B, 150) };
        canvas.Translate(-1, 3);
        canvas.DrawPath(Brush.Dry(line, RingWidth, hairs: 5, seed: 8, ragged: 0.12f, static u => 0.7f + 0.5f * MathF.Sin(u * 3.1f)), paint);
        canvas.Translate(1, -3);
        paint.Color = new(Pigment.Gold.R, Pigment.Gold.G, Pigment.Gold.B);
        canvas.DrawPath(Brush.Dry(line, RingWidth, hairs: 5, seed: 8, ragged: 0.12f, static u => 0.7f + 0.5f * MathF.Sin(u * 3.1f)), paint);
    }, RingWidth + 4);
}
