/*
 * Splits the text at its colons once, then converts single pieces when a constructor of the item
 * classes asks for them by position. Text that doesn't fit ends in a FormatException that quotes
 * it, so a bad table cell can be found.
 */
namespace Krelo.Data;

/// <summary>Parses an item that is written as kind:id:amount.</summary>
readonly struct ItemText
{
    readonly string text;
    readonly string[] pieces;

    public ItemText(string text, int least)
    {
        this.text = text;
        pieces = text.Split(':');
        // Only a minimum: extra pieces are accepted, and optional ones need a look at Count before
        // they are read.
        if (pieces.Length < least) throw new FormatException($"\"{text}\" needs {least} pieces with a colon between them, like Resources:Gold:100");
    }

    public int Count => pieces.Length;

    /// <summary>
    /// TryParse also accepts numbers that belong to no kind; IsDefined rejects those.
    /// </summary>
    public TypeResources Kind() =>
        Enum.TryParse(pieces[0], out TypeResources kind) && Enum.IsDefined(kind)
            ? kind
            : throw new FormatException($"\"{pieces[0]}\" in \"{text}\" is no kind of item");

    /// <summary>
    /// Numbers beyond the range of int fail here too, instead of wrapping around.
    /// </summary>
    public int Int(int at) =>
        int.TryParse(pieces[at], out int number) ? number : throw new FormatException($"\"{pieces[at]}\" in \"{text}\" should be a whole number");

    /// <summary>An id, which may be written as the name of a currency.</summary>
    public int Currency(int at) => int.TryParse(pieces[at], out int number) ? number
        : Enum.TryParse(pieces[at], out TypeResourcesValue currency) ? (int)currency
        : throw new FormatException($"\"{pieces[at]}\" in \"{text}\" is neither a number nor a currency");

    public float Number(int at) =>
        float.TryParse(pieces[at], out float number) ? number : throw new FormatException($"\"{pieces[at]}\" in \"{text}\" should be a number");
}
