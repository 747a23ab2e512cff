using Krelo.Engine;

namespace Krelo.Core;

/// <summary>The language tables of the running game, each read when it is first needed.</summary>
sealed class Languages
{
    readonly Dictionary<LanguageType, Task<DictionaryOfStringAndString?>> tables = [];

    public LanguageType Current = LanguageType.Unknown;

    /// <summary>A text in the language in use; in English where that has none; null for an unknown key.</summary>
    public string? Find(string key) =>
        Table(Current) is { } table && table.TryGetValue(key, out var text) || Table(LanguageType.English) is { } english && english.TryGetValue(key, out text)
            ? text
            : null;

    public DictionaryOfStringAndString? Table(LanguageType language)
    {
        if (!tables.TryGetValue(language, out var table)) tables[language] = table = Task.FromResult(Read(language, FileOf(language)));
        return table.Result;
    }

    /// <summary>Another core reads a table before somebody asks for it.</summary>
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
