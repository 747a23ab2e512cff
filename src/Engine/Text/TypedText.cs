namespace Krelo.Engine;

/// <summary>Makes text that a player typed safe for the game's own texts: its special characters are shown, and not read as tags, icons or
/// placeholders.</summary>
public static class TypedText
{
    const char EscapeOffset = '\uE000';

    /// <summary>Replaces special characters by private ones, which <see cref="Unescape"/> converts back when the text is drawn.</summary>
    public static string Escape(string typed) =>
        typed.AsSpan().IndexOfAny(":[{}") < 0 ? typed : string.Create(typed.Length, typed, (to, from) =>
        {
            for (int i = 0; i < to.Length; i++) to[i] = from[i] is ':' or '[' or '{' or '}' ? (char)(from[i] + EscapeOffset) : from[i];
        });

    /// <summary>The character to draw.</summary>
    internal static char Unescape(char letter) => letter is >= EscapeOffset and < (char)(EscapeOffset + 128) ? (char)(letter - EscapeOffset) : letter;
}
