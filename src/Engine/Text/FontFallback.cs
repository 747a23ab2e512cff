using System.Text;

namespace Krelo.Engine;

/// <summary>The font faces of the game, in the order in which they are searched. Large files are opened when they are needed.</summary>
sealed class FontFallback(string folder) : IDisposable
{
    const int Thai = 2, Han = 3;

    // WordSpace widens the spaces of the body face, which are too narrow at small sizes
    static readonly (string File, int Index, float WordSpace)[] Files =
    [
        ("display.ttf", 0, 0), ("body.ttf", 0, 0.09f), ("NotoSansThai-Bold.ttf", 0, 0),
        ("NotoSansCJK-Bold.ttc", 0, 0), ("NotoSansCJK-Bold.ttc", 1, 0), ("NotoSansCJK-Bold.ttc", 2, 0),
    ];

    readonly FontFace?[] faces = new FontFace?[Files.Length];
    readonly Dictionary<int, bool> unsupportedCharacters = [];

    public FontFace this[int i] => faces[i] ??= new(Path.Combine(folder, Files[i].File), Files[i].Index, Files[i].WordSpace);

    /// <summary>The first face that has all characters of a text. If there is none, returns null for a whole text, which is then set word by word, and the face
    /// that lacks the fewest characters for a single word. Symbols such as arrows don't change the face of a whole text.</summary>
    public FontFace? Choose(ReadOnlySpan<char> text, Face wanted, string language, bool whole)
    {
        int han = language switch { _ when language.StartsWith("ko") => Han + 1, _ when language.StartsWith("zh") => Han + 2, _ => Han };
        ReadOnlySpan<int> order = [(int)wanted, (int)Face.Body, Thai, han];
        int best = order[0], least = int.MaxValue;
        foreach (int i in order)
        {
            int missing = Missing(text, i, han, out bool letters);
            if (missing == 0) return this[i];
            if (whole && !letters) return null;
            if (missing < least) { best = i; least = missing; }
        }
        return whole ? null : this[best];
    }

    /// <summary>Number of characters that this face lacks and another one has.</summary>
    /// <param name="letters">Whether any of them isn't a symbol.</param>
    int Missing(ReadOnlySpan<char> text, int face, int han, out bool letters)
    {
        int missing = 0;
        letters = false;
        foreach (var rune in text.EnumerateRunes())
        {
            int c = rune.Value;
            if (c <= ' ' || this[face].GlyphOf(c) != 0 || Breaks.IsBlank(c) || Rune.IsControl(rune) || c == Markup.Icon)
                continue;
            if (!unsupportedCharacters.TryGetValue(c, out bool nobody))
                unsupportedCharacters[c] = nobody = this[0].GlyphOf(c) == 0 && this[1].GlyphOf(c) == 0 && this[Thai].GlyphOf(c) == 0 && this[han].GlyphOf(c) == 0;
            if (nobody) continue;
            missing++;
            letters |= !Rune.IsSymbol(rune);
        }
        return missing;
    }

    public void Dispose()
    {
        foreach (var face in faces) face?.Dispose();
    }
}
