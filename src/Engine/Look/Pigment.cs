using System.Reflection;

namespace Krelo.Engine;

/// <summary>The colours of the game, named after pigments. There is no pure black and no grey.</summary>
public static class Pigment
{
    public static readonly Colour
        Ink = "#1d1823", Paper = "#f7ead0", White = "#fff8e8", Skin = "#f8cfa6", DeepSkin = "#c98757",
        Madder = "#d6303a", Gamboge = "#f4b321", Patina = "#35ab92", Copper = "#d0733c", Woad = "#4f86c0", Murex = "#8b3f94",
        Vermilion = "#e5431f", Indigo = "#2f55a0", Malachite = "#1c9f7c", Ochre = "#e3a02c", Plum = "#7c3c86", Gold = "#f8c93e",
        Sky = "#79c4da", Umber = "#85502d", Steel = "#c9d6dc", Night = "#3b3350", Rose = "#f08a80", Moss = "#8fae3c", Bone = "#f3e3c3",
        Cloud = "#a9b4c2", Slate = "#5b6b8c", Warm = "#3d2a35",
        Murk = "#33284f", Gore = "#6d1f3a", Deep = "#17485a", Hot = "#ffd23c", Acid = "#c8f03c";

    /// <summary>The background of progress bars, and that of amounts on scenery.</summary>
    public static readonly Colour Trough = "#43304a", Purse = "#382a40";
    /// <summary>A disabled button and its text.</summary>
    public static readonly Colour Off = "#b7a995", OffText = "#7d7060";
    /// <summary>The background and the number of a price that the player can't afford.</summary>
    public static readonly Colour Unaffordable = "#f4d0c0", UnaffordableText = "#c02a1c";

    static readonly Dictionary<Colour, (Colour Shade, Colour Lighten)> tones = new()
    {
        [White] = ("#d8c9bb", "#ffffff"), [Skin] = ("#e2946d", "#ffe6c6"), [DeepSkin] = ("#96563a", "#e5ab7a"),
        [Vermilion] = ("#a8261f", "#ff7a45"), [Indigo] = ("#1d326e", "#5c8bd6"), [Malachite] = ("#0f6a60", "#5fd0a4"),
        [Ochre] = ("#b06a20", "#f8cb62"), [Gold] = ("#cf8a1c", "#fff0a0"), [Plum] = ("#50235f", "#b270b4"), [Sky] = ("#4a8fb5", "#b9e6ee"),
        [Umber] = ("#56301f", "#b57b48"), [Steel] = ("#8796a8", "#f6fbfa"), [Night] = ("#241d33", "#665b80"), [Rose] = ("#c5535c", "#ffbcae"),
        [Moss] = ("#5d7a2c", "#c3d66c"), [Bone] = ("#cba98a", "#fffaf0"), [Slate] = ("#3a4566", "#8fa3c4"), [Madder] = ("#94203a", "#ff7a62"),
        [Gamboge] = ("#c67a1e", "#ffe07a"), [Copper] = ("#8f4430", "#f5a868"), [Patina] = ("#176f6c", "#7fdcb8"), [Woad] = ("#2c5590", "#a5cbe8"),
        [Murex] = ("#5a2468", "#c684c8"), [Cloud] = ("#717f98", "#dfe6ea"), [Warm] = ("#251722", "#6d5060"), [Ink] = ("#100c16", "#463c55"),
        [Paper] = ("#dcc59c", "#fff8e8"),
    };

    static readonly Dictionary<string, Colour> names = typeof(Pigment).GetFields(BindingFlags.Public | BindingFlags.Static)
        .ToDictionary(f => f.Name, f => (Colour)f.GetValue(null)!, StringComparer.OrdinalIgnoreCase);

    /// <summary>A colour by its name, for content files.</summary>
    public static bool TryParse(string name, out Colour pigment) => names.TryGetValue(name, out pigment);

    /// <summary>A darker tone of the colour, which tends towards plum instead of black.</summary>
    public static Colour Shade(this Colour c) => tones.TryGetValue(c, out var tone) ? tone.Shade
        : new((byte)(c.R * 0.68f), (byte)(c.G * 0.58f), (byte)(c.B * 0.70f), c.A);

    /// <summary>A brighter tone of the colour.</summary>
    public static Colour Lighten(this Colour c) => tones.TryGetValue(c, out var tone) ? tone.Lighten
        : new((byte)Math.Min(255, (int)(c.R * 1.38f) + 26), (byte)Math.Min(255, (int)(c.G * 1.38f) + 14), (byte)Math.Min(255, (int)(c.B * 1.38f) + 18), c.A);

    /// <summary>The outline of white text on a background of this colour.</summary>
    public static Colour Rim(this Colour ground) => ground.Shade().Shade();
}
