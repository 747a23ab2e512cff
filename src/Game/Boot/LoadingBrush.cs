/*
 * Draws a paint brush whose tip follows the filled end of a Bar. The picture is painted once, at
 * the first Paint, and then only placed anew from the bar's Shown value. Bar must be set before
 * the first Paint, and this widget needs the same rectangle as the bar.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Boot;

/// <summary>A brush at the end of the filled part of a progress bar.</summary>
public sealed class LoadingBrush : Widget
{
    static readonly Vector2 canvasSize = new(172, 28), tip = new(10, 14);

    Sprite? brush;

    public Bar Bar { get; set; } = null!;

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        brush ??= Stage.Service<Art>().Paint("boot/brush", canvasSize, PaintBrush, margin: 6);
        // With a width of 560 and Shown at 0.5, the tip is 280 to the right of the left edge.
        var at = new Vector2(Area.X + Bar.Width * Bar.Shown, Area.Y + Bar.Height * 0.46f);
        // The tip is moved to the origin first, so that scaling and rotation leave it in place.
        painter.Draw(brush, Matrix3x2.CreateTranslation(-tip - new Vector2(2, 0)) * Matrix3x2.CreateScale(0.9f)
            * Matrix3x2.CreateRotation(-38 * Angles.ToRadians) * Matrix3x2.CreateTranslation(at) * transform, Tint);
    }

    static void PaintBrush(SkiaSharp.SKCanvas canvas)
    {
        // From here on, coordinates are relative to the tip, which is why some are negative.
        canvas.Translate(tip.X, tip.Y);
        var hair = Brush.Shape("36,-9! 16,-11 4,-5 -4,2! 8,9 20,12 36,10!");
        new Cutout("painter", weight: 4).Fill(Pigment.Umber, "44,-6! 150,-4 158,0 150,5 44,7!", shade: 4)
            .Fill(Pigment.Gold, "34,-9! 50,-7! 50,8! 34,10!", shade: 3, inner: 0.6f)
            .Fill(Pigment.White, hair, shade: 4, inner: 0.6f).FillOnly(Pigment.Vermilion, Brush.Inside(Brush.Shape("14,-12! -8,-8! -8,12! 14,14! 18,2"), hair))
            .Draw(canvas);
    }
}
