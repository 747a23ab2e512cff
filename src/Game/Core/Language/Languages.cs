using Krelo.Engine;

namespace Krelo.Core;

/// <summary>The texts of all languages. Each table is loaded when it is first needed.</summary>
sealed class Languages
{
    readonly Dictionary<LanguageType, Task<DictionaryOfStringAndString?>> tables = [];

    public LanguageType Current = LanguageType.Unknown;

    /// <summary>A text in the current language, or else in English. Null for an unknown key.</summary>
    public string? Find(string key) =>
        Table(Current) is { } table && table.TryGetValue(key, out var text) || Table(LanguageType.English) is { } english && english.TryGetValue(key, out text)
            ? text
            : null;

    public DictionaryOfStringAndString? Table(LanguageType language)
    {
        if (!tables.TryGetValue(language, out var table)) tables[language] = table = Task.FromResult(Read(language, FileOf(language)));
        return table.Result;
    }

    /// <summary>Loads a table on a background thread.</summary>
    public void ReadAhead(LanguageType language)
    {
        var file = FileOf(language);
        tables[language] = Task.Run(() => Read(language, file));
    }

    static string FileOf(LanguageType language) => Path.Combine(Stage.Current.Options.Content, "languages", language + ".txt");

    static DictionaryOfStringAndString? Read(LanguageType language, string file)
    {
        if (!File.Exists(file)) return null;
        var data = new LanguageData(language);
        try { data.SetData(File.ReadAllText(file)); }
        catch (FormatException error) { Log.Error(error.Message); }
        return data.GetData();
    }
}
