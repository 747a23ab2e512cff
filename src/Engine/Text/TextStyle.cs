namespace Krelo.Engine;

/// <summary>The two font faces of the game. Scripts that they lack automatically use others.</summary>
public enum Face { Display, Body }

/// <summary>Alignment of a text in its box. Without Top or Bottom it is centred vertically.</summary>
public enum Align { Left, Centre, Right, TopLeft, Top, TopRight, BottomLeft, Bottom, BottomRight }

/// <summary>The look of a text, and how it is fitted into its box. Colours that are left out are ink.</summary>
public readonly record struct TextStyle(float Size, Face Face = Face.Body, Colour Colour = default, Colour Outline = default, float OutlineWidth = 0,
    Align Align = Align.Left, Colour? Lower = null, bool Wrap = false, bool ShrinkToFit = false, bool Plain = false)
{
    public Colour Colour { get; init; } = Colour == default ? Pigment.Ink : Colour;
    public Colour Outline { get; init; } = Outline == default ? Pigment.Ink : Outline;

    /// <summary>Another colour for the lower half of the letters.</summary>
    public Colour? Lower { get; init; } = Lower;

    /// <summary>Whether the text breaks into lines of similar width where the box ends.</summary>
    public bool Wrap { get; init; } = Wrap;

    /// <summary>Whether the text becomes smaller if the box is too small. Below <see cref="MinSize"/> it breaks into lines instead, if they fit without
    /// splitting a word.</summary>
    public bool ShrinkToFit { get; init; } = ShrinkToFit;

    /// <summary>Whether tags and icons are shown as they were typed: for everything that players enter.</summary>
    public bool Plain { get; init; } = Plain;

    public const float MinSize = 14, TinySize = 11;

    const float Dark = 0.4f;

    /// <summary>The colour for single words. Dark text stands on paper, where a light colour would be illegible: it is mixed with that of the text.</summary>
    internal Colour Readable(Colour own)
    {
        float ink = Colour.Brightness, bright = own.Brightness;
        return OutlineWidth > 0 || ink >= Dark || bright <= Dark ? own : Colour.Mix(own, Colour, (bright - Dark) / (bright - ink)) with { A = own.A };
    }
}
