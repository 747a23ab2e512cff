/*
 * Builds a progress bar from four sprites that don't depend on its value: trough, full fill, torn
 * end and highlight. PaperBar requests them when it is created; drawing then only crops, moves or
 * stretches them to suit the share. Draw puts down the trough and leaves the rest to DrawFill,
 * which can also be called alone.
 */
using System.Numerics;

namespace Krelo.Engine;

public static partial class Paper
{
    /// <summary>A progress bar whose fill ends in a ragged brush edge.</summary>
    public static PaperBar Bar(float w, float h, Colour ink) => new(w, h, ink);

    internal static Sprite Trough(float w, float h) => Paint($"trough {w} {h}", w, h,
        () => new Cutout("bar", MathF.Min(3.4f, h * 0.17f)).Fill(Pigment.Trough, Brush.Sheet(0, 0, w, h, h * 0.42f, bend: 0.5f), shade: 0));

    internal static Sprite BarFill(float w, float h, Colour ink, float torn) => Paint($"fill {w} {h} {ink} {torn}", w, h, () =>
    {
        // DrawFill repeats this formula to find where the fill ends, so change both together.
        float inset = MathF.Max(1.5f, h * 0.1f);
        var fill = Brush.Sheet(inset, inset, w - 2 * inset, h - 2 * inset, h * 0.34f, bend: 0.3f);
        // The sheet runs far past both sides, so only the jagged shape ends it on the right and
        // the left stays open to join the body. With w and torn 16, the edge swings between x 3.2
        // and 16.
        if (torn > 0)
            fill = Brush.Inside(Brush.Sheet(-w, inset, w * 3, h - 2 * inset, radius: 0, bend: 0.3f),
                Brush.Shape($"{-w},0! {w},0! {w - torn * .5f},{h * .3f}! {w - torn * .05f},{h * .5f}! {w - torn * .8f},{h * .72f}! {w - torn * .4f},{h}! {-w},{h}!"));
        // Cutting away a copy moved up by 0.24 h leaves a darker band along the lower edge.
        return new Cutout("bar", weight: 0).FillOnly(ink, fill).FillOnly(ink.Shade(), Brush.Cut(fill, Brush.Moved(fill, 0, -h * 0.24f)));
    }, margin: 1);

    internal static Sprite BarGlint(float w, float h, Colour ink) =>
        Paint($"glint {w} {h} {ink}", w, h, () =>
            new Cutout("bar", weight: 0).Line(Glint(ink, 0.35f), $"0,{h * .3f} {w * .45f},{h * .27f} {w},{h * .3f}", h * 0.15f),
            grain: 0);
}

/// <summary>A progress bar that can be drawn at any value without being repainted.</summary>
public sealed class PaperBar(float width, float height, Colour ink)
{
    readonly Sprite trough = Paper.Trough(width, height), fill = Paper.BarFill(width, height, ink, 0),
        end = Paper.BarFill(height * 0.8f, height, ink, height * 0.8f), glint = Paper.BarGlint(width * 0.8f, height, ink);

    public Vector2 Size => new(width, height);

    /// <summary>Draws the bar from its upper left corner, filled to a share from 0 to 1.</summary>
    public void Draw(Painter painter, in Matrix3x2 transform, float share, Colour tint)
    {
        painter.Draw(trough, transform, tint);
        DrawFill(painter, transform, share, tint);
    }

    /// <summary>Draws only the fill: a second one in another colour can lag behind the first.</summary>
    public void DrawFill(Painter painter, in Matrix3x2 transform, float share, Colour tint)
    {
        if (share <= 0) return;
        // At 200 x 20 and share 0.5, the fill ends at 99: the body covers 0 to 83 and the torn end
        // 83 to 99. The minimum of 0.9 height keeps the body's width positive for tiny shares.
        float torn = height * 0.8f, to = MathF.Max(height * 0.9f, (width - MathF.Max(1.5f, height * 0.1f)) * MathF.Min(1, share));
        if (share >= 1) painter.Draw(fill, transform, tint);
        else
        {
            var body = new Box(0, 0, to - torn, height);
            painter.Draw(fill, body, body, transform, tint);
            var tip = new Box(0, 0, torn, height);
            painter.Draw(end, tip, tip with { X = to - torn }, transform, tint);
        }
        float from = height * 0.45f, length = to - torn * 1.1f - from;
        if (height <= 10 || length < height * 0.3f) return;
        // Scaling comes first and only along x, so the highlight keeps its thickness and its start
        // isn't scaled.
        painter.Draw(glint, Matrix3x2.CreateScale(length / glint.Size.X, 1) * Matrix3x2.CreateTranslation(from, 0) * transform, tint);
    }
}
