namespace Krelo.Engine;

/// <summary>What a player typed, made safe to stand within our own texts: its signs are shown and never read as tags, icons or places.</summary>
public static class TypedText
{
    const char Hidden = '\uE000';

    public static string Guard(string typed) =>
        typed.AsSpan().IndexOfAny(":[{}") < 0 ? typed : string.Create(typed.Length, typed, (to, from) =>
        {
            for (int i = 0; i < to.Length; i++) to[i] = from[i] is ':' or '[' or '{' or '}' ? (char)(from[i] + Hidden) : from[i];
        });

    /// <summary>The letter to draw.</summary>
    internal static char Show(char letter) => letter is >= Hidden and < (char)(Hidden + 128) ? (char)(letter - Hidden) : letter;
}
