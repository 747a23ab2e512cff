namespace Krelo.Engine;

/// <summary>Where a line may end in scripts that write without blanks. Only a dictionary knows Thai words: its texts mark them by blanks without width.</summary>
static class Breaks
{
    const string NeverFirst = "、。，．・：；？！ー゛゜ヽヾゝゞ々）］｝」』】〉》〕〗〙ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ…‥～％,.!?)]}:;%”’";
    const string NeverLast = "（［｛「『【〈《〔〖〘￥＄([{“‘";

    /// <summary>Blanks at which a line may end; the no-break space is none.</summary>
    public static bool IsBlank(int c) => c is ' ' or '\t' or '\u3000' or '\u200B' or >= 0x2000 and <= 0x2006;

    /// <summary>Whether a line may end between two characters that stand side by side.</summary>
    public static bool Between(char a, char b)
    {
        if (char.IsLowSurrogate(b) || NeverFirst.Contains(b) || NeverLast.Contains(a)) return false;
        if (a == '-' && char.IsLetter(b)) return true;
        return IsHan(a) || IsHan(b);
    }

    static bool IsHan(char c) => c is >= '\u3001' and <= '\u30FF' or >= '\u3400' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF01' and <= '\uFF60' || char.IsHighSurrogate(c) || char.IsLowSurrogate(c);
}
