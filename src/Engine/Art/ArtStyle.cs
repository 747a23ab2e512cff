using System.Globalization;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>Sprites that are drawn one after the other share pages.</summary>
enum ArtGroup { Shared, Figures, Lands }

/// <summary>How the drawings of a folder are painted: their usual size, their grain, and whose pages they share.</summary>
sealed record ArtStyle(ArtGroup Group, float Scale, Action<SKCanvas, Drawing, string?> Paint)
{
    // Parts of figures are turned all the time: a few pixels more keep their lines sharp.
    public const float Spare = 1.25f;
    const float Hero = 0.7f;                               // the tallest of them

    public static ArtStyle Of(string name, string art)
    {
        int slash = name.IndexOf('/');
        return (slash < 0 ? "" : name[..slash]) switch
        {
            "heroes" => Figure(Hero),
            "monsters" or "bosses" or "pets" => Figure(ScaleOf(Path.Combine(art, Path.GetDirectoryName(name + "/")!, "rig.json"))),
            "lands" => name.Contains("/0_") ? Sky : Land,
            "icons" => Icon,
            "fx" or "props" => Thing,
            "ui" => Piece,
            _ => Item,
        };
    }

    static readonly ArtStyle
        Sky = new(ArtGroup.Lands, 1, (canvas, drawing, layer) => Flat(canvas, drawing, layer, 0.45f, 1.8f, -5)),
        Land = new(ArtGroup.Lands, 1, (canvas, drawing, layer) => Flat(canvas, drawing, layer, 0.9f, 1.8f, -5)),
        Icon = new(ArtGroup.Shared, 0.1f, (canvas, drawing, layer) => drawing.Draw(canvas, layer)),
        Thing = new(ArtGroup.Shared, 1, (canvas, drawing, layer) => Inked(canvas, drawing, layer, 1, 1, 1)),
        Piece = new(ArtGroup.Shared, 1, (canvas, drawing, layer) => Inked(canvas, drawing, layer, 0.45f, 1, 0)),
        Item = new(ArtGroup.Shared, 0.35f, (canvas, drawing, layer) => Inked(canvas, drawing, layer, 0.45f, 2, 0));

    static ArtStyle Figure(float scale) =>
        new(ArtGroup.Figures, scale * Spare, (canvas, drawing, layer) => Inked(canvas, drawing, layer, 1, 1, 1 / scale, true));

    /// <summary>The true size of a creature stands in its rig.</summary>
    static float ScaleOf(string rig)
    {
        if (!File.Exists(rig)) return Hero;
        var text = File.ReadAllText(rig);
        int at = text.IndexOf("\"scale\":", StringComparison.Ordinal) + 8;
        int end = text.IndexOfAny([',', '\n', '}'], at);
        return at > 8 && float.TryParse(text.AsSpan(at, end - at).Trim(), CultureInfo.InvariantCulture, out float scale) ? scale : Hero;
    }

    static void Flat(SKCanvas canvas, Drawing drawing, string? layer, float amount, float size, float turn)
    {
        drawing.Draw(canvas, layer);
        PaperGrain.Pigment(canvas, amount, size, turn);
        PaperGrain.Fibre(canvas);
    }

    /// <summary>First the ink, running dry here and there, then the colour in streaks.</summary>
    static void Inked(SKCanvas canvas, Drawing drawing, string? layer, float amount, float size, float fibre, bool figure = false)
    {
        bool both = layer == null && drawing.HasLayers;
        if (layer == "ink" || both)
        {
            drawing.Draw(canvas, "ink");
            if (fibre > 0) PaperGrain.DryInk(canvas);
        }
        if (layer != "ink")
        {
            if (both) canvas.SaveLayer();
            drawing.Draw(canvas, both ? "colour" : layer);
            if (figure) PaperGrain.Pigment(canvas); else PaperGrain.Pigment(canvas, amount, 0.6f * size, -8);
            if (both) canvas.Restore();
        }
        if (fibre > 0) PaperGrain.Fibre(canvas, fibre);
    }
}
