using System.Globalization;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>Sprites that are drawn one after the other share pages. Large sheets of paper lie apart: beside them there would be no
/// room for all words and signs on one page.</summary>
enum ArtGroup { Shared, Sheets, Figures, Lands }

/// <summary>How the drawings of a folder are painted: their usual size in pixels a unit, their grain, and whose pages they share.</summary>
sealed record ArtStyle(ArtGroup Group, float Scale, Grain? Grain)
{
    /// <summary>Each group that begins a line of its file is a sprite of its own: "lands/title/alive#bird".</summary>
    public bool InParts { get; init; }

    /// <summary>Too wide for one piece of a page.</summary>
    public bool IsWide => Group == ArtGroup.Lands && !InParts;

    // Parts of figures are turned all the time: a few pixels more keep their lines sharp.
    public const float Spare = 1.25f;
    const float Hero = 0.7f;                               // the tallest of them

    /// <summary>For what code paints.</summary>
    public static readonly ArtStyle Own = new(ArtGroup.Shared, 1, null);

    /// <summary>For a folder, or for one layer of a land.</summary>
    public static ArtStyle Of(string name, string art) => name.Split('/')[0] switch
    {
        "heroes" => Figure(Hero),
        "monsters" or "bosses" or "pets" or "theatre" => Figure(ScaleOf(Path.Combine(art, name, "rig.json"))),
        "lands" when name.Contains("/alive") => new(ArtGroup.Lands, 1, Engine.Grain.Land) { InParts = true },
        "lands" => new(ArtGroup.Lands, 1, name.Contains("/0_") ? Engine.Grain.Sky : Engine.Grain.Land),
        "icons" => new(ArtGroup.Shared, 0.1f, null),
        "fx" or "props" => new(ArtGroup.Shared, 1, Engine.Grain.Thing),
        "rooms" => new(ArtGroup.Shared, 2, Engine.Grain.Piece),
        "ui" => new(ArtGroup.Shared, 1, Engine.Grain.Piece),
        _ => new(ArtGroup.Shared, 0.35f, Engine.Grain.Piece),
    };

    static ArtStyle Figure(float scale) => new(ArtGroup.Figures, scale * Spare, Engine.Grain.Figure);

    /// <summary>The true size of a creature stands in its rig.</summary>
    static float ScaleOf(string rig)
    {
        if (!File.Exists(rig)) return Hero;
        var text = File.ReadAllText(rig);
        int at = text.IndexOf("\"scale\":", StringComparison.Ordinal) + 8;
        int end = text.IndexOfAny([',', '\n', '}'], at);
        return at > 8 && float.TryParse(text.AsSpan(at, end - at).Trim(), CultureInfo.InvariantCulture, out float scale) ? scale : Hero;
    }

    /// <summary>First the ink, running dry here and there, then the colour in streaks.</summary>
    public void Paint(SKCanvas canvas, Drawing drawing, string? layer)
    {
        bool both = layer == null && drawing.HasLayers, dry = Grain is Engine.Grain.Figure or Engine.Grain.Thing;
        if (layer == "ink" || both)
        {
            drawing.Draw(canvas, "ink");
            if (dry) PaperGrain.Lay(canvas, Engine.Grain.Gaps);
            if (dry) PaperGrain.Lay(canvas, Engine.Grain.Fibre);
        }
        if (layer == "ink") return;
        if (both) canvas.SaveLayer();
        drawing.Draw(canvas, both ? "colour" : layer);
        if (Grain is { } grain) PaperGrain.Lay(canvas, grain);
        if (both) canvas.Restore();
    }
}
