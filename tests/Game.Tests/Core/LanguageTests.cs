using System.Text.RegularExpressions;
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Tests;

public class LanguageTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });

    public void Dispose() => stage.Dispose();

    static LanguageData Table(LanguageType language)
    {
        var data = new LanguageData(language);
        data.SetData(File.ReadAllText(Path.Combine(Folders.Content, "languages", language + ".txt")));
        return data;
    }

    [Fact]
    public void English_has_every_text_that_the_code_names()
    {
        var english = Table(LanguageType.English).GetData();
        var sources = Path.Combine(Folders.Content, "..", "src", "Game");
        var named = Directory.EnumerateFiles(sources, "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => Regex.Matches(File.ReadAllText(file), """(?:GetLocalizedString|\bText)\("([^"{]+)"\)"""))
            .Select(match => match.Groups[1].Value);
        Assert.Equal([], named.Except(english.Keys));
    }

    [Fact]
    public void Texts_of_all_languages_can_be_filled()
    {
        object[] values = [.. Enumerable.Range(0, 8)];
        var english = Table(LanguageType.English).GetData();
        foreach (var file in Directory.EnumerateFiles(Path.Combine(Folders.Content, "languages"), "*.txt"))
            foreach (var (key, text) in Table(Enum.Parse<LanguageType>(Path.GetFileNameWithoutExtension(file))).GetData())
            {
                Assert.True(english.ContainsKey(key), $"{file}: English has no {key}.");
                Assert.True(UtilityGame.Format(text, values) != "Error Content!", $"{file}: {key}");
                Assert.True(Places(text).SetEquals(Places(english[key])), $"{file}: {key} has other places than in English.");
            }

        static HashSet<string> Places(string text) => [.. Regex.Matches(text, @"\{\d").Select(match => match.Value)];
    }

    [Fact]
    public void A_table_is_read_line_by_line()
    {
        var data = new LanguageData(LanguageType.English);
        data.SetData("A remark\r\n\nkey = one = two\nnext\ttab = sign\n = nothing\nlines = up\\ndown\n");
        Assert.Equal(new Dictionary<string, string> { ["key"] = "one = two", ["next"] = "tab = sign", ["lines"] = "up\ndown" }, data.GetData());
        data.SetData(null);
        Assert.Equal(3, data.GetData().Count);
        Assert.Contains("twice", Assert.Throws<FormatException>(() => data.SetData("twice = 1\ntwice = 2")).Message);
    }

    [Fact]
    public void Messages_fill_in_their_values()
    {
        using var log = new LogLines();
        Assert.Equal("Not enough :gold:.", UtilityGame.NotificationNotEnoughGold);
        Assert.Equal("Sell for :gold: 12.3K", UtilityGame.SellForGold(UtilityGame.GoldSymbol, 12345));
        Assert.Equal("[FCFF27FF]Visitor[-]", UtilityGame.GetMemberStringAndColor(TypePremiumUser.Gold));
        Assert.Equal("None", UtilityGame.GetMemberStringAndColor(TypePremiumUser.None));
        Assert.Empty(log);
    }

    [Fact]
    public void Every_currency_has_its_own_symbol()
    {
        using var log = new LogLines();
        var symbols = Enumerable.Range(0, 8).Select(id => UtilityGame.GetSymbolItem((TypeResourcesValue)id));
        Assert.Equal(8, symbols.Distinct().Count());
        Assert.Empty(log);
        Assert.Equal(UtilityGame.SoulSymbol, UtilityGame.GetSymbolItem("shells"));
        Assert.Equal("Info : Symbol is not exist: shells", Assert.Single(log));
    }
}
