namespace Krelo.Engine;

/// <summary>The house's two faces. Scripts that they lack are set in others by themselves.</summary>
public enum Face { Display, Body }

/// <summary>Where a text stands in its box. Without a word for up or down it stands in the middle.</summary>
public enum Align { Left, Centre, Right, TopLeft, Top, TopRight, BottomLeft, Bottom, BottomRight }

/// <summary>How a text looks and how it finds room in its box. Colours that are left out are ink.</summary>
public readonly record struct TextStyle(float Size, Face Face = Face.Body, Colour Colour = default, Colour Outline = default, float OutlineWidth = 0,
    Align Align = Align.Left, Colour? Lower = null, bool Wrap = false, bool ShrinkToFit = false, bool Plain = false)
{
    public Colour Colour { get; init; } = Colour == default ? Pigment.Ink : Colour;
    public Colour Outline { get; init; } = Outline == default ? Pigment.Ink : Outline;

    /// <summary>A second colour for the lower half of the letters.</summary>
    public Colour? Lower { get; init; } = Lower;

    /// <summary>Breaks into lines of even width where the box ends.</summary>
    public bool Wrap { get; init; } = Wrap;

    /// <summary>Gets smaller where the box is too small. From <see cref="LeastSize"/> on it rather breaks into lines, if there is room
    /// for them and no word is torn apart.</summary>
    public bool ShrinkToFit { get; init; } = ShrinkToFit;

    /// <summary>Shows tags and icon words as they were written: for all that players type.</summary>
    public bool Plain { get; init; } = Plain;

    public const float LeastSize = 14, TinySize = 11;

    const float Dark = 0.4f;

    /// <summary>A colour that single words have. Dark writing stands on paper, where nobody could read a light one: it is mixed with the others' ink.</summary>
    internal Colour Readable(Colour own)
    {
        float ink = Colour.Brightness, bright = own.Brightness;
        return OutlineWidth > 0 || ink >= Dark || bright <= Dark ? own : Colour.Mix(own, Colour, (bright - Dark) / (bright - ink)) with { A = own.A };
    }
}
