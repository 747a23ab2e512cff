using Krelo.Engine;

namespace Krelo.Core;

/// <summary>The language tables of the running game, each read when it is first needed.</summary>
sealed class Languages
{
    readonly Dictionary<LanguageType, DictionaryOfStringAndString?> tables = [];

    public LanguageType Current = LanguageType.Unknown;

    /// <summary>A text in the language in use; in English where that has none; null for an unknown key.</summary>
    public string? Find(string key) =>
        Table(Current) is { } table && table.TryGetValue(key, out var text) || Table(LanguageType.English) is { } english && english.TryGetValue(key, out text)
            ? text
            : null;

    public DictionaryOfStringAndString? Table(LanguageType language)
    {
        if (tables.TryGetValue(language, out var table)) return table;
        var file = Path.Combine(Stage.Current.Options.Content, "languages", language + ".txt");
        if (File.Exists(file))
        {
            var data = new LanguageData(language);
            try { data.SetData(File.ReadAllText(file)); }
            catch (FormatException error) { Log.Error(error.Message); }
            table = data.GetData();
        }
        return tables[language] = table;
    }
}
