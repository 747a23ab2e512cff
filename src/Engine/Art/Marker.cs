/*
 * Fills the given box, then strokes a frame and both diagonals over it in a second colour.
 */
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>The placeholder for a missing picture: a box in glaring colours, crossed out.</summary>
static class Marker
{
    public static readonly Box Canvas = new(0, 0, 64, 64);

    public static Raster Paint(in Box canvas, float scale)
    {
        // A lambda can't capture an in parameter, hence this local.
        var box = new SKRect(canvas.X, canvas.Y, canvas.Right, canvas.Bottom);
        return Raster.Paint(canvas, scale, on =>
        {
            using var paint = new SKPaint { Color = SKColor.Parse("#c8f03c"), IsAntialias = true };
            on.DrawRect(box, paint);
            paint.Color = SKColor.Parse("#e5431f");
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = box.Width / 10;
            // Half of a stroke lies outside its path, so the frame moves in by that half: 3.2
            // units for a box of 64.
            box.Inflate(-box.Width / 20, -box.Height / 20);
            on.DrawRect(box, paint);
            on.DrawLine(box.Left, box.Top, box.Right, box.Bottom, paint);
            on.DrawLine(box.Left, box.Bottom, box.Right, box.Top, paint);
        });
    }
}
