/*
 * Splits a text into the characters to show and, kept apart, its colour changes and icons. Read
 * fills the lists; Layout then takes Text and asks ColourAt and IconAt for positions in that
 * stripped text, not in the source. Typesetter shares one instance among its blocks, so layout
 * must follow each Read before the next replaces the result.
 */
namespace Krelo.Engine;

/// <summary>Reads colour tags, `[FF0606FF]…[-]`, and icons, `:gold:`, out of a text. Everything else stays text.</summary>
sealed class Markup
{
    /// <summary>The character that replaces an icon in the text.</summary>
    public const char Icon = '\uFFFC';

    readonly List<char> text = [];
    readonly List<(int From, Colour? Colour)> colours = [];
    readonly List<(int At, Sprite Sprite)> icons = [];
    readonly Stack<Colour?> open = [];

    public ReadOnlySpan<char> Text => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(text);

    public void Read(ReadOnlySpan<char> source, bool plain, Dictionary<string, Sprite>.AlternateLookup<ReadOnlySpan<char>> known)
    {
        text.Clear();
        colours.Clear();
        icons.Clear();
        open.Clear();
        Colour? now = null;
        for (int i = 0; i < source.Length; i++)
        {
            char c = source[i];
            if (!plain && c == '[' && source[i..].IndexOf(']') is > 0 and var end)
            {
                var tag = source.Slice(i + 1, end - 1);
                bool closes = tag is "-";
                if (closes || tag is not ['#', ..] && Colour.TryParse(tag, out _))
                {
                    // Goes back to the colour before the matching tag; a surplus closing tag gives
                    // null, which is drawn in the style's colour.
                    if (closes) now = open.TryPop(out var outer) ? outer : null;
                    else
                    {
                        open.Push(now);
                        Colour.TryParse(tag, out var colour);
                        now = colour;
                    }
                    colours.Add((text.Count, now));
                    i += end;
                    continue;
                }
            }
            if (!plain && c == ':' && source[(i + 1)..].IndexOf(':') is > 0 and var length && known.TryGetValue(source.Slice(i + 1, length), out var sprite))
            {
                icons.Add((text.Count, sprite));
                text.Add(Icon);
                // For :gold: the length is 4, so i moves 5 to the closing colon, and the loop
                // steps past it.
                i += length + 1;
                continue;
            }
            // Unescaping only here lets an escaped bracket or colon be shown without starting a
            // tag or icon.
            text.Add(TypedText.Unescape(c));
        }
    }

    /// <summary>The colour that a tag gives to a character; null if there is none.</summary>
    public Colour? ColourAt(int character)
    {
        // From never decreases, so searching backwards finds the newest tag, even if several share
        // a position.
        for (int i = colours.Count - 1; i >= 0; i--)
            if (colours[i].From <= character) return colours[i].Colour;
        return null;
    }

    public Sprite? IconAt(int character)
    {
        foreach (var (at, sprite) in icons)
            if (at == character) return sprite;
        return null;
    }
}
