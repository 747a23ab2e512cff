namespace Krelo.Engine;

/// <summary>Where a line may end in scripts that write without blanks. Only a dictionary knows Thai words: its texts mark them by
/// blanks without width.</summary>
static class Breaks
{
    const string NeverFirst = "、。，．・：；？！ー゛゜ヽヾゝゞ々）］｝」』】〉》〕〗〙ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ…‥～％,.!?)]}:;%”’";
    const string PhraseEnds = "、。，！？…）」』を";
    const char Joiner = '\u200D', Variant = '\uFE0F';      // make one sign of several
    const string NeverLast = "（［｛「『【〈《〔〖〘￥＄([{“‘";

    /// <summary>Blanks at which a line may end; the no-break space is none.</summary>
    public static bool IsBlank(int c) => c is ' ' or '\t' or '\u3000' or '\u200B' or >= 0x2000 and <= 0x2006;

    /// <summary>French puts a blank before these marks, and after the opening one. No line ends there.</summary>
    public static bool Clings(char before, char after) => after is '?' or '!' or ':' or ';' or '»' || before == '«';

    /// <summary>Whether a line may end between two characters that stand side by side. Chinese may break anywhere; in Japanese, two Han characters are
    /// most often one word.</summary>
    public static bool Between(char a, char b, bool isJapanese)
    {
        if (isJapanese && IsIdeograph(a) && IsIdeograph(b)) return false;
        if (char.IsLowSurrogate(b) || b is Joiner or Variant || a == Joiner || NeverFirst.Contains(b) || NeverLast.Contains(a)) return false;
        if (a == '-' && char.IsLetter(b)) return true;
        // Japanese words end in hiragana: a phrase is kept whole, and a number stays with what it counts
        if (IsHiragana(b) && !PhraseEnds.Contains(a) || IsKatakana(a) && IsKatakana(b) || a is 'お' or 'ご' || char.IsAsciiDigit(a)) return false;
        return IsHan(a) || IsHan(b);
    }

    /// <summary>Thai letters come in a face that has no others.</summary>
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
