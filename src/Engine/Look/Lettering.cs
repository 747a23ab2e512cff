/*
 * Paints a game title as four separate sprites that a caller can stack or show one after another.
 * Stroke picks the word outline for layers 1 and 3, sets up a shared tilted coordinate system, and
 * then draws either a swash from Paper or a word through Write. As the layers share canvas size
 * and margin, they fit together without offsets.
 */
using System.Numerics;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>The title of a game in four layers, from bottom to top: dark brush stroke, big word, red brush stroke, small word.</summary>
public static class Lettering
{
    public const int Strokes = 4;
    static readonly Vector2 canvasSize = new(350, 148);

    /// <summary>One layer, counted from 0. All of them have the same canvas: 350 x 148 px times the size, which is at least 1.</summary>
    public static Sprite Stroke(string big, string small, int stroke, float size = 1)
    {
        var typesetter = Stage.Current.Service<Typesetter>();
        // Word is null for the two brush strokes, which look the same for every title and so carry
        // no title in their name.
        var (name, word) = stroke switch
        {
            1 => (big, typesetter.Outline(big, 74, 316)), 3 => (small, typesetter.Outline(small, 36, 168)), _ => ("stroke", null),
        };
        return Stage.Current.Service<Art>().Paint($"lettering/{name}{stroke} {size} {typesetter.Language}", canvasSize * size, canvas =>
        {
            canvas.Scale(size);
            canvas.Translate(160, 74);
            canvas.RotateDegrees(-4);
            switch (stroke)
            {
                case 0:
                    // The tilt is undone for the shift, so that it runs along the canvas: the
                    // origin moves from (160, 74) to (10, 14).
                    canvas.RotateDegrees(4);
                    canvas.Translate(-150, -60);
                    canvas.RotateDegrees(-4);
                    Paper.SwashCut(330, 74, Pigment.Ink, seed: 9, hasContour: false).Draw(canvas, 0);
                    break;
                case 1: Write(canvas, word!, 0, 0, 74, Pigment.White, 6, Pigment.Ink, Colour.White); break;
                case 2:
                    canvas.Translate(-36, 18);
                    Paper.SwashCut(190, 46, Pigment.Vermilion, seed: 5, hasContour: true).Draw(canvas);
                    break;
                case 3: Write(canvas, word!, 56, 53, 36, Pigment.Gold, 3.5f, "#6d1420"); break;
            }
        }, 16 * size);
    }

    static void Write(SKCanvas canvas, SKPath word, float x, float y, float size, Colour colour, float rim, Colour rimColour, Colour? lit = null)
    {
        // Half of the outline lies inside the letters and is covered later, hence twice the rim.
        using var paint = new SKPaint { IsAntialias = true, Color = new(rimColour.R, rimColour.G, rimColour.B), Style = SKPaintStyle.StrokeAndFill,
            StrokeWidth = rim * 2, StrokeJoin = SKStrokeJoin.Round };
        canvas.Translate(x, y);
        canvas.DrawPath(word, paint);
        // The second copy, lower and slightly to the left, thickens the rim below the letters.
        canvas.Translate(-rim * 0.2f, rim * 0.7f);
        canvas.DrawPath(word, paint);
        canvas.Translate(rim * 0.2f, -rim * 0.7f);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = new(colour.R, colour.G, colour.B);
        canvas.DrawPath(word, paint);
        if (lit == null) return;
        // Repaints only the upper part: for size 74, from -74 to about -25. Clip and shift stay on
        // the canvas, so Write has to come last.
        canvas.ClipRect(new(-1000, -size, 1000, size * -0.34f));
        paint.Color = new(lit.Value.R, lit.Value.G, lit.Value.B);
        canvas.DrawPath(word, paint);
    }
}
