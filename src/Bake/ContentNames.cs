/*
 * Gathers the names that exist in the content folder: Read takes the text keys from the English
 * language file, and Names lists the files under art and music.
 */
namespace Krelo.Bake;

/// <summary>Names of the drawings, texts and music that tables can refer to.</summary>
sealed record ContentNames(HashSet<string> Pictures, HashSet<string> Texts, HashSet<string> Music)
{
    public static ContentNames Read(string content)
    {
        var english = new LanguageData(LanguageType.English);
        english.SetData(File.ReadAllText(Path.Combine(content, "languages", "English.txt")));
        return new(Names(Path.Combine(content, "art"), "*.svg"), [.. english.GetData().Keys], Names(Path.Combine(content, "music"), "*"));
    }

    /// <summary>
    /// A path like art/heroes/a.svg becomes heroes/a: relative to the folder, without its
    /// extension, with forward slashes on any system. A missing folder gives an empty set.
    /// </summary>
    static HashSet<string> Names(string folder, string files) => !Directory.Exists(folder) ? []
        : [.. Directory.EnumerateFiles(folder, files, SearchOption.AllDirectories).Select(file =>
            Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/'))];
}
