using SkiaSharp;

namespace Krelo.Engine;

/// <summary>A piece of painted paper, composed of shapes. All ink lies below all colours, so that the shapes join without a seam.</summary>
public sealed class Cutout
{
    readonly List<(SKPath Path, Colour Colour)> ink = [], paint = [];
    readonly float weight;
    float seed;
    int fills;

    /// <summary>Width of the bristle strokes along wide shades; 0 for none.</summary>
    public float Hair { get; init; }

    /// <summary>The name is the seed for the irregularities of the ink, the weight is the width of the contour.</summary>
    public Cutout(string name, float weight = 5)
    {
        this.weight = weight;
        seed = name.Sum(c => c) % 17;
    }

    /// <summary>Adds a painted shape with a contour.</summary>
    /// <param name="shade">How far its dark side extends inwards.</param>
    /// <param name="inner">The width of its contour against the other shapes, relative to the outer contour.</param>
    /// <param name="lit">The width of its bright edge.</param>
    public Cutout Fill(Colour colour, SKPath shape, float shade = 6, float inner = -1, float lit = 0)
    {
        seed += 1.7f;
        if (++fills == 1 && inner < 0) inner = 0;
        else if (inner < 0) inner = 0.55f;
        ink.Add((Brush.Ink(shape, weight, seed), Pigment.Ink));
        if (inner > 0) paint.Add((Brush.Ink(shape, weight * inner, seed + 2), Pigment.Ink));
        paint.Add((shape, colour));
        if (shade > 0) paint.Add((Brush.Cut(shape, Brush.Moved(shape, Brush.Light.X * shade, Brush.Light.Y * shade)), colour.Shade()));
        if (shade >= 5 && Hair > 0) paint.Add((Brush.Hairs(shape, shade, Hair, fills * 7 + (int)seed), colour.Shade()));
        if (lit > 0) paint.Add((Brush.Cut(shape, Brush.Moved(shape, -Brush.Light.X * lit, -Brush.Light.Y * lit)), colour.Lighten()));
        return this;
    }

    /// <param name="points">The outline, as for <see cref="Brush.Shape"/>: "x,y x,y!", where "!" makes a corner.</param>
    public Cutout Fill(Colour colour, string points, float shade = 6, float inner = -1, float lit = 0) => Fill(colour, Brush.Shape(points), shade, inner, lit);

    /// <summary>Adds a shape without a contour.</summary>
    public Cutout FillOnly(Colour colour, SKPath shape)
    {
        paint.Add((shape, colour));
        return this;
    }

    public Cutout FillOnly(Colour colour, string points) => FillOnly(colour, Brush.Shape(points));

    /// <summary>Adds a stroke without a contour.</summary>
    public Cutout Line(Colour colour, string points, float width = 3, Taper taper = Taper.Pointed)
    {
        paint.Add((Brush.Stroke(Brush.Shape(points, closed: false), width, taper, ++seed), colour));
        return this;
    }

    /// <summary>Adds a stroke with a contour of its own.</summary>
    public Cutout Branch(Colour colour, string points, float width, Taper taper = Taper.Pointed)
    {
        var line = Brush.Shape(points, closed: false);
        seed++;
        ink.Add((Brush.Stroke(line, width + weight * 1.1f, taper, seed), Pigment.Ink));
        paint.Add((Brush.Stroke(line, width, taper, seed), colour));
        return this;
    }

    /// <summary>Adds a shape below everything else, ink included: the rim of a selected item.</summary>
    public Cutout Under(Colour colour, SKPath shape)
    {
        ink.Insert(0, (shape, colour));
        return this;
    }

    public void Draw(SKCanvas canvas, float grain = 0.45f)
    {
        using var brush = new SKPaint { IsAntialias = true };
        DrawShapes(ink);
        canvas.SaveLayer();
        DrawShapes(paint);
        if (grain > 0) PaperGrain.Apply(canvas, Grain.Piece, grain / 0.45f);
        canvas.Restore();

        void DrawShapes(List<(SKPath Path, Colour Colour)> shapes)
        {
            foreach (var (path, colour) in shapes)
            {
                brush.Color = new(colour.R, colour.G, colour.B, colour.A);
                canvas.DrawPath(path, brush);
            }
        }
    }
}
