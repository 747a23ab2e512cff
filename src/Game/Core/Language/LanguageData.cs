namespace Krelo.Core;

/// <summary>The texts of one language by their keys.</summary>
public sealed class LanguageData(LanguageType language)
{
    readonly DictionaryOfStringAndString currentLanguageStrings = [];

    public LanguageType language { get; } = language;

    public DictionaryOfStringAndString GetData() => currentLanguageStrings;

    /// <summary>Reads a table: a key, a tab or "=", and its text, one a line. Lines without either are remarks. "\n" in a text breaks the line.
    /// A key that comes twice is an error.</summary>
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
