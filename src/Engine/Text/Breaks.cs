namespace Krelo.Engine;

/// <summary>Line breaking for scripts without spaces between words. Thai words can only be told apart with a dictionary, so Thai texts mark them with
/// zero-width spaces.</summary>
static class Breaks
{
    const string NeverFirst = "、。，．・：；？！ー゛゜ヽヾゝゞ々）］｝」』】〉》〕〗〙ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ…‥～％,.!?)]}:;%”’";
    const string PhraseEnds = "、。，！？…）」』を";
    const char Joiner = '\u200D', Variant = '\uFE0F';      // join several characters into one
    const string NeverLast = "（［｛「『【〈《〔〖〘￥＄([{“‘";

    /// <summary>Whether this is a space at which a line may end; the no-break space isn't.</summary>
    public static bool IsBlank(int c) => c is ' ' or '\t' or '\u3000' or '\u200B' or >= 0x2000 and <= 0x2006;

    /// <summary>Whether a space between these characters belongs to French punctuation, so that no line may end there.</summary>
    public static bool IsKeptTogether(char before, char after) => after is '?' or '!' or ':' or ';' or '»' || before == '«';

    /// <summary>Whether a line may end between two adjacent characters. Chinese may break anywhere; in Japanese, two Han characters usually form one
    /// word.</summary>
    public static bool Between(char a, char b, bool isJapanese)
    {
        if (isJapanese && IsIdeograph(a) && IsIdeograph(b)) return false;
        if (char.IsLowSurrogate(b) || b is Joiner or Variant || a == Joiner || NeverFirst.Contains(b) || NeverLast.Contains(a))
            return false;
        if (a == '-' && char.IsLetter(b)) return true;
        // Japanese phrases end in hiragana, which aren't separated from them, and a number stays with what it counts.
        if (IsHiragana(b) && !PhraseEnds.Contains(a) || IsKatakana(a) && IsKatakana(b) || a is 'お' or 'ご' || char.IsAsciiDigit(a))
            return false;
        return IsHan(a) || IsHan(b);
    }

    /// <summary>Thai characters are in a font of their own.</summary>
    public static bool IsThai(char c) => c is >= '\u0E00' and <= '\u0E7F';

    static bool IsIdeograph(char c) => c is '々' or >= '\u3400' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF';
    static bool IsHiragana(char c) => c is >= '\u3041' and <= '\u309F';
    static bool IsKatakana(char c) => c is >= '\u30A1' and <= '\u30FF';

    static bool IsHan(char c) =>
        c is >= '\u3001' and <= '\u30FF' or >= '\uFF01' and <= '\uFF60'
            || IsIdeograph(c)
            || char.IsHighSurrogate(c)
            || char.IsLowSurrogate(c);
}
