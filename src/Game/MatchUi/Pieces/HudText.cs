using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Text styles of the HUD. Most have an outline, because they lie over the scenery.</summary>
static class HudText
{
    /// <summary>Upper colour of large numbers.</summary>
    static readonly Colour highlight = "#fff3b0";

    public static TextStyle OutlinedStyle(float size, float outlineWidth, Align align = Align.Centre) =>
        new(size, Face.Display, Pigment.White, Pigment.Ink, outlineWidth, align, ShrinkToFit: true);

    /// <summary>Large golden text.</summary>
    public static TextStyle LargeStyle(float size, float outlineWidth, Colour outlineColour) =>
        new(size, Face.Display, highlight, outlineColour, outlineWidth, Align.Centre, Pigment.Gold, ShrinkToFit: true);

    public static string Of(string key, params object[] values) =>
        values.Length == 0 ? Localize.GetLocalizedString(key) : UtilityGame.Format(Localize.GetLocalizedString(key), values);

    /// <summary>Formats a time with at least two digits each: "03:12".</summary>
    public static ReadOnlySpan<char> Time(int minutes, int seconds, Span<char> into)
    {
        minutes.TryFormat(into, out int length, "00");
        into[length++] = ':';
        seconds.TryFormat(into[length..], out int more, "00");
        return into[..(length + more)];
    }

    public static string Time(int seconds) => Time(seconds / 60, seconds % 60, stackalloc char[16]).ToString();
}
