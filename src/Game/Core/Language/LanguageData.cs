namespace Krelo.Core;

/// <summary>The texts of one language, by key.</summary>
public sealed class LanguageData(LanguageType language)
{
    readonly DictionaryOfStringAndString currentLanguageStrings = [];

    public LanguageType language { get; } = language;

    public DictionaryOfStringAndString GetData() => currentLanguageStrings;

    /// <summary>Parses a table with one text a line: the key, a tab or "=", and the text, in which "\n" stands for a line break. Lines without a separator are
    /// comments. Throws on a duplicate key.</summary>
    public void SetData(string? table)
    {
        if (table == null) return;
        currentLanguageStrings.Clear();
        foreach (var line in table.AsSpan().EnumerateLines())
        {
            int end = line.IndexOfAny('\t', '=');
            if (end < 0) continue;
            var key = line[..end].Trim().ToString();
            if (key == "") continue;
            if (!currentLanguageStrings.TryAdd(key, line[(end + 1)..].Trim().ToString().Replace("\\n", "\n")))
                throw new FormatException("Error Key: " + key);
        }
    }
}
