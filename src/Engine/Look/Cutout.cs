using SkiaSharp;

namespace Krelo.Engine;

/// <summary>
/// A piece of painted paper: shapes with ink below and pigment on top. All ink lies under all colour, so that the pieces of one thing close without a seam.
/// </summary>
public sealed class Cutout
{
    readonly List<(SKPath Path, Colour Colour)> ink = [], paint = [];
    readonly float weight;
    float seed;
    int fills;

    /// <summary>How thick the hairs are that the drying brush leaves along wide shades; 0 for none.</summary>
    public float Hair { get; init; }

    /// <summary>The name decides how the ink breathes, the weight how heavy the contour is.</summary>
    public Cutout(string name, float weight = 5)
    {
        this.weight = weight;
        seed = name.Sum(c => c) % 17;
    }

    /// <summary>A painted shape. Shade: how far its dark side reaches in. Inner: its contour's weight against the other shapes of the
    /// piece, as a share. Lit: width of its bright rim.</summary>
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
        if (lit > 0) paint.Add((Brush.Cut(shape, Brush.Moved(shape, -Brush.Light.X * lit, -Brush.Light.Y * lit)), colour.Lit()));
        return this;
    }

    public Cutout Fill(Colour colour, string points, float shade = 6, float inner = -1, float lit = 0) => Fill(colour, Brush.Shape(points), shade, inner, lit);

    /// <summary>A patch without a contour.</summary>
    public Cutout Flat(Colour colour, SKPath shape)
    {
        paint.Add((shape, colour));
        return this;
    }

    public Cutout Flat(Colour colour, string points) => Flat(colour, Brush.Shape(points));

    /// <summary>A stroke on top.</summary>
    public Cutout Line(Colour colour, string points, float width = 3, Taper taper = Taper.Pointed)
    {
        paint.Add((Brush.Stroke(Brush.Shape(points, closed: false), width, taper, ++seed), colour));
        return this;
    }

    /// <summary>A free stroke with a contour of its own.</summary>
    public Cutout Branch(Colour colour, string points, float width, Taper taper = Taper.Pointed)
    {
        var line = Brush.Shape(points, closed: false);
        seed++;
        ink.Add((Brush.Stroke(line, width + weight * 1.1f, taper, seed), Pigment.Ink));
        paint.Add((Brush.Stroke(line, width, taper, seed), colour));
        return this;
    }

    /// <summary>Below everything, the ink too: rims of what is chosen.</summary>
    public Cutout Under(Colour colour, SKPath shape)
    {
        ink.Insert(0, (shape, colour));
        return this;
    }

    public void Draw(SKCanvas canvas, float grain = 0.45f)
    {
        using var brush = new SKPaint { IsAntialias = true };
        Lay(ink);
        canvas.SaveLayer();
        Lay(paint);
        if (grain > 0) PaperGrain.Lay(canvas, Grain.Piece, grain / 0.45f);
        canvas.Restore();

        void Lay(List<(SKPath Path, Colour Colour)> shapes)
        {
            foreach (var (path, colour) in shapes)
            {
                brush.Color = new(colour.R, colour.G, colour.B, colour.A);
                canvas.DrawPath(path, brush);
            }
        }
    }
}
