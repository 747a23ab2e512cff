using System.Globalization;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>Sprites that are drawn together share pages. Large sheets of paper have pages of their own, so that all texts and icons fit on one page.</summary>
enum ArtGroup { Shared, Sheets, Figures, Lands }

/// <summary>How the drawings of a folder are painted: the group whose pages they use, the resolution in pixels per unit, and the paper grain.</summary>
sealed record ArtStyle(ArtGroup Group, float Scale, Grain? Grain)
{
    /// <summary>Whether each group that begins a line of the SVG file is a sprite of its own: "lands/title/alive#bird".</summary>
    public bool HasSpritePerGroup { get; init; }

    /// <summary>Whether the drawing is too wide for a page and has to be divided.</summary>
    public bool IsWide => Group == ArtGroup.Lands && !HasSpritePerGroup;

    // Parts of figures are rotated all the time: a higher resolution keeps their lines sharp.
    public const float FigureOversampling = 1.25f;
    const float Hero = 0.7f;                               // scale of the tallest hero

    /// <summary>The style of sprites that code paints.</summary>
    public static readonly ArtStyle Own = new(ArtGroup.Shared, 1, Grain: null);

    /// <summary>The style of a folder, or of one layer of a land.</summary>
    public static ArtStyle Of(string name, string art) => name.Split('/')[0] switch
    {
        "heroes" => Figure(Hero),
        "monsters" or "bosses" or "pets" or "theatre" => Figure(ScaleOf(Path.Combine(art, name, "rig.json"))),
        "lands" when name.Contains("/alive") => new(ArtGroup.Lands, 1, Engine.Grain.Land) { HasSpritePerGroup = true },
        "lands" => new(ArtGroup.Lands, 1, name.Contains("/0_") ? Engine.Grain.Sky : Engine.Grain.Land),
        "icons" => new(ArtGroup.Shared, 0.1f, Grain: null),
        "fx" or "props" => new(ArtGroup.Shared, 1, Engine.Grain.Thing),
        "rooms" => new(ArtGroup.Shared, 2, Engine.Grain.Piece),
        "ui" => new(ArtGroup.Shared, 1, Engine.Grain.Piece),
        _ => new(ArtGroup.Shared, 0.35f, Engine.Grain.Piece),
    };

    static ArtStyle Figure(float scale) => new(ArtGroup.Figures, scale * FigureOversampling, Engine.Grain.Figure);

    /// <summary>The scale of a creature, as its rig.json gives it.</summary>
    static float ScaleOf(string rig)
    {
        if (!File.Exists(rig)) return Hero;
        var text = File.ReadAllText(rig);
        int at = text.IndexOf("\"scale\":", StringComparison.Ordinal) + 8;
        int end = text.IndexOfAny([',', '\n', '}'], at);
        return at > 8 && float.TryParse(text.AsSpan(at, end - at).Trim(), CultureInfo.InvariantCulture, out float scale) ? scale : Hero;
    }

    /// <summary>Paints the ink with gaps, as from a dry brush, then the colour in streaks.</summary>
    public void Paint(SKCanvas canvas, Drawing drawing, string? layer)
    {
        bool both = layer == null && drawing.HasLayers, dry = Grain is Engine.Grain.Figure or Engine.Grain.Thing;
        if (layer == "ink" || both)
        {
            drawing.Draw(canvas, "ink");
            if (dry) PaperGrain.Apply(canvas, Engine.Grain.Gaps);
            if (dry) PaperGrain.Apply(canvas, Engine.Grain.Fibre);
        }
        if (layer == "ink") return;
        if (both) canvas.SaveLayer();
        drawing.Draw(canvas, both ? "colour" : layer);
        if (Grain is { } grain) PaperGrain.Apply(canvas, grain);
        if (both) canvas.Restore();
    }
}
