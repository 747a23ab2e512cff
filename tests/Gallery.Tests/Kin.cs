using System.Text.RegularExpressions;
using Krelo.Core;

namespace Krelo.Gallery.Tests;

/// <summary>Texts of a language that stand in each other's places, like tips, names of charms, and what is said after a lost fight. An exhibit shows one of them.</summary>
sealed partial class Kin
{
    /// <summary>As long as most of what is filled in.</summary>
    static readonly object[] values = [.. Enumerable.Repeat("12.3K", 8)];

    readonly Dictionary<string, string[]> families;
    readonly ILookup<string, string> named;

    public Kin(LanguageType language)
    {
        var data = new LanguageData(language);
        data.SetData(File.ReadAllText(Path.Combine(Engine.Folders.Content, "languages", language + ".txt")));
        var texts = data.GetData().Select(text => (Text: UtilityGame.Format(text.Value, values), Family: FamilyOf(text.Key))).ToList();
        families = texts.GroupBy(text => text.Family, text => text.Text).ToDictionary(family => family.Key, family => family.ToArray());
        named = texts.ToLookup(text => text.Text, text => text.Family);
    }

    /// <summary>None for a text that two families know: nobody can tell which one speaks.</summary>
    public IEnumerable<string> FamiliesOf(string text) => named[text].Distinct().Take(2).ToArray() is [var only] ? [only] : [];

    public string[] Of(string family) => families[family];

    /// <summary>Keys that differ in a number, a degree, or in which of many things they name.</summary>
    static string FamilyOf(string key) => Member().Replace(key, "#");

    [GeneratedRegex(@"(?<=_)\d+|_(?:i|ii|iii|iv|v)$|(?<=^(?:charm|goat|material|skin_name|weaker|defeat|crystal|crate|chest)_)(?:(?!_text$).)+")]
    private static partial Regex Member();
}
