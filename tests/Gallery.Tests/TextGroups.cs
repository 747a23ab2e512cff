using System.Text.RegularExpressions;
using Krelo.Core;

namespace Krelo.Gallery.Tests;

/// <summary>Groups of texts of a language that appear in the same place, such as tips, or names of charms. An exhibit shows only one of them.</summary>
sealed partial class TextGroups
{
    /// <summary>Placeholders are filled with a text about as long as most values.</summary>
    static readonly object[] values = [.. Enumerable.Repeat("12.3K", 8)];

    readonly Dictionary<string, string[]> textsByGroup;
    readonly ILookup<string, string> groupsByText;

    public TextGroups(LanguageType language)
    {
        var data = new LanguageData(language);
        data.SetData(File.ReadAllText(Path.Combine(Engine.Folders.Content, "languages", language + ".txt")));
        var texts = data.GetData().Select(text => (Text: UtilityGame.Format(text.Value, values), Family: GroupOf(text.Key))).ToList();
        textsByGroup = texts.GroupBy(text => text.Family, text => text.Text).ToDictionary(group => group.Key, group => group.ToArray());
        groupsByText = texts.ToLookup(text => text.Text, text => text.Family);
    }

    /// <summary>The group of a text; empty if two groups contain the same text, because it can't be told which one is displayed.</summary>
    public IEnumerable<string> GroupsOf(string text) => groupsByText[text].Distinct().Take(2).ToArray() is [var only] ? [only] : [];

    public string[] Of(string group) => textsByGroup[group];

    /// <summary>Keys belong to the same group if they differ only in a number, a grade, or the item that they name.</summary>
    static string GroupOf(string key) => Member().Replace(key, "#");

    [GeneratedRegex(@"(?<=_)\d+|_(?:i|ii|iii|iv|v)$|(?<=^(?:charm|goat|material|skin_name|weaker|defeat|crystal|crate|chest)_)(?:(?!_text$).)+")]
    private static partial Regex Member();
}
