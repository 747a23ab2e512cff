/*
 * Checks both the language code and the shipped translation tables. The first tests drive the
 * language manager on a stage: choice at the first run, stored setting, prompt and live change of
 * texts. The later ones read the table files directly through Table and compare them with English,
 * the source code, the interface labels and the fonts. Most of these run once for each offered
 * language and compare a list of offenders with an empty one, so a failure names the texts.
 */
using System.Text.RegularExpressions;
using Krelo.Core;
using Krelo.Engine;
using SkiaSharp;
using Krelo.Ui;

namespace Krelo.Tests.Core;

public class LanguageTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });

    public LanguageTests() => CoreParts.Register(stage);

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The region counts as well as the language: zh_CN gives simplified Chinese, but zh_TW falls
    /// back to English, like any language that isn't offered.
    /// </summary>
    [Theory]
    [InlineData("ko_KR.UTF-8", LanguageType.Korean), InlineData("sv_SE.UTF-8", LanguageType.English), InlineData("", LanguageType.English)]
    [InlineData("zh_TW", LanguageType.English), InlineData("zh_CN", LanguageType.ChineseSimplified)]
    public void First_run_uses_the_device_language(string machine, LanguageType language)
    {
        LanguageManager.Instance.deviceLanguage = machine;
        LanguageManager.Instance.InitLanguage();
        Assert.Equal(language, LanguageManager.Instance.selectedLanguage);
        // The detected language is stored as its number, so that later runs read it instead of
        // detecting it again.
        Assert.Equal((int)language, stage.Service<Settings>().GetInt("SelectedLanguage"));
    }

    [Fact]
    public void Unsupported_stored_language_falls_back_to_English()
    {
        // The device asks for Korean, so English in the result can't come from detection.
        LanguageManager.Instance.deviceLanguage = "ko";
        LanguageManager.Instance.SetLanguageSelected();
        LanguageManager.Instance.InitLanguage();
        Assert.Equal(LanguageType.English, Localize.CurrentLanguage);
    }

    [Fact]
    public void Language_prompt_opens_once()
    {
        int asked = 0;
        LanguageManager.Instance.PromptRequested += () => asked++;
        for (int run = 0; run < 2; run++)
        {
            LanguageManager.Instance.InitLanguage(mayAsk: true);
            // Leaves 40 updates for a prompt that opens with a delay, in the first run as well as
            // in the second, where it must not open.
            for (int i = 0; i < 40; i++) stage.Update();
        }
        Assert.Equal(1, asked);
    }

    [Fact]
    public void Language_change_updates_all_texts()
    {
        var folder = Directory.CreateTempSubdirectory();
        Directory.CreateDirectory(Path.Combine(folder.FullName, "languages"));
        File.WriteAllText(Path.Combine(folder.FullName, "languages", "English.txt"), "yes = Yes\nno = No");
        // German has no "no", so the button must keep its English text after the change.
        File.WriteAllText(Path.Combine(folder.FullName, "languages", "German.txt"), "yes = Ja");
        // Takes the place of the field within this method, since the content folder has to be set
        // when a stage is created.
        using var stage = new Stage(new() { Content = folder.FullName });
        CoreParts.Register(stage);
        UiParts.Register(stage);
        var window = new SceneObject("window");
        var yes = window.Put<Label>("yes", new(0, 0, 9, 9)).SetTextKey("yes");
        var no = window.Put<Button>("no", new(0, 0, 9, 9)).SetTextKey("no");
        var hidden = window.Put<Label>("hidden", new(0, 0, 9, 9)).SetTextKey("yes");
        // A hidden label may miss the change of language, so it is checked only after it is shown
        // again.
        hidden.Object.Hide();
        Assert.Equal(("Yes", "No"), (yes.Text, no.Text));

        LanguageManager.Instance.SetLanguage(LanguageType.German);
        Assert.Equal(("Ja", "No"), (yes.Text, no.Text));
        hidden.Object.Show();
        Assert.Equal("Ja", hidden.Text);
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// Parses the file without the language manager, so no fallback to English covers up a missing
    /// text.
    /// </summary>
    static LanguageData Table(LanguageType language)
    {
        var data = new LanguageData(language);
        data.SetData(File.ReadAllText(Path.Combine(Folders.Content, "languages", language + ".txt")));
        return data;
    }

    [Fact]
    public void English_has_every_key_that_the_code_uses()
    {
        var english = Table(LanguageType.English).GetData();
        var sources = Path.Combine(Folders.Content, "..", "src", "Game");
        // Finds only keys written as literals in these calls. A key that is put together at run
        // time isn't seen here.
        var named = Directory.EnumerateFiles(sources, "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => Regex.Matches(File.ReadAllText(file), """(?:GetLocalizedString|\bText|\bSetTextKey|HudText\.Of)\("([a-z][a-z0-9_]+)"\s*[,)]"""))
            .Select(match => match.Groups[1].Value);
        Assert.Equal([], named.Except(english.Keys));
    }

    /// <summary>The plural forms of a text; other texts have one.</summary>
    static string[] Forms(string text) => text.Split('|');

    /// <summary>
    /// Feeds the theories below, so a language added to the supported ones is tested without
    /// further changes.
    /// </summary>
    public static TheoryData<LanguageType> Offered => [.. LanguageManager.LanguageSupported];

    [Theory, MemberData(nameof(Offered))]
    public void Translations_have_the_placeholders_and_tags_of_the_English_texts(LanguageType language)
    {
        // Eight values fill the placeholders {0} to {7}; a higher index or a broken brace gives
        // the error text.
        object[] values = [.. Enumerable.Range(0, 8)];
        var english = Table(LanguageType.English).GetData();
        var texts = Table(language).GetData();
        // Only surplus keys count here. A missing translation is allowed, since English is shown
        // for it.
        Assert.Equal([], texts.Keys.Except(english.Keys));
        Assert.Equal([], texts.Where(text => UtilityGame.Format(text.Value, values) == "Error Content!"));
        Assert.Equal([], texts.Where(text => Regex.IsMatch(text.Value, @"[\d}]\s%")));            // no space before "%", since the code writes "5%" as well
        // Every plural form must carry the same signs as the first English form, each as often.
        // The signs are sorted, so a translation may change their order.
        Assert.Equal([], texts.Where(text => Forms(text.Value).Any(form => !Signs(form).SequenceEqual(Signs(Forms(english[text.Key])[0])))));

        // placeholders, icons, colour tags and line breaks
        static IEnumerable<string> Signs(string text) =>
            Regex.Matches(text, @"\{\d[^}]*\}|:\w+:|\[[0-9A-F]{6,8}\]|\[-\]|\n").Select(match => match.Value).Order();
    }

    /// <summary>A missing text is shown in English. If most languages lack it, its translation was forgotten.</summary>
    [Fact]
    public void No_text_is_missing_in_most_languages()
    {
        var tables = LanguageManager.LanguageSupported.Select(language => Table(language).GetData()).ToList();
        // The limit is more than half, rounded down: of nine tables, four may lack a text, and the
        // fifth fails.
        Assert.Equal([], Table(LanguageType.English).GetData().Keys.Where(text => tables.Count(table => !table.ContainsKey(text)) > tables.Count / 2));
    }

    /// <summary>Tutorial texts, and the labels of buttons, tabs and currencies that they mention.</summary>
    static readonly (string Lesson, string[] Names)[] mentionedLabels =
    [
        ("tut_start_7", ["skills_word"]), ("trial_lent", ["skills_word"]), ("tut_skill_1", ["skills_word"]), ("tut_first_2", ["map_name_0"]),
        ("tut_first_3", ["stamina"]), ("tut_quest_1", ["todays_list"]), ("tut_gear_1", ["gold", "weapon_word"]), ("tut_gear_4", ["armour_word"]),
        ("tut_film_1", ["auto"]), ("tut_shop_1", ["shop"]), ("tut_skip_2", ["skip"]), ("tut_charm_1", ["tab_bag"]),
        ("tut_bag_1", ["tab_bag", "acccessories", "bag_materials", "consumable"]), ("tut_wear_1", ["acccessories"]), ("tut_dumpling_1", ["power_up"]),
        ("tut_album_1", ["album_word"]),
    ];

    [Theory, MemberData(nameof(Offered))]
    public void Tutorials_use_the_labels_of_the_interface(LanguageType language)
    {
        // Zero-width spaces only mark places for line breaks, and would keep a label from being
        // found within a sentence.
        var texts = Table(language).GetData().ToDictionary(text => text.Key, text => text.Value.Replace("\u200B", ""));
        // "Skills" is looked for as "Ski", in any case. The half is rounded up, so a word of one
        // character is still compared and not reduced to an empty text, which every sentence
        // contains.
        Assert.Equal([], mentionedLabels.SelectMany(row => row.Names.Where(name => !texts[row.Lesson].Contains(Stem(texts[name]), StringComparison.OrdinalIgnoreCase))
            .Select(name => $"{row.Lesson} doesn't say \"{texts[name]}\": {texts[row.Lesson]}")));

        // Words change their endings within a sentence, so only the first half of the longest one is compared.
        static string Stem(string name) => name.Split(' ').MaxBy(word => word.Length)! is var word ? word[..((word.Length + 1) / 2)] : "";
    }

    [Theory, MemberData(nameof(Offered))]
    public void Random_hero_names_fit_the_input_field(LanguageType language)
    {
        const int Field = 24;
        var texts = Table(language).GetData();
        var (first, last) = (texts["dice_first_names"].Split(", "), texts["dice_last_names"].Split(", "));
        // The longest first name with the longest last name is the worst case, so no other pair
        // needs a check.
        var longest = UtilityGame.Format(texts["dice_name"], first.MaxBy(name => name.Length)!, last.MaxBy(name => name.Length)!);
        // A zero-width space is refused as well: it would use up one of the 24 characters without
        // being seen.
        Assert.True(longest.Length <= Field && !longest.Contains('\u200B'), longest);
    }

    [Theory, MemberData(nameof(Offered))]
    public void Fonts_contain_all_letters_of_each_language(LanguageType language)
    {
        var fonts = Path.Combine(Folders.Content, "fonts");
        // Index of the face within the font collection, which holds one for each regional style of
        // the characters.
        int han = language switch { LanguageType.Korean => 1, LanguageType.ChineseSimplified => 2, _ => 0 };
        SKTypeface[] faces =
        [
            SKTypeface.FromFile(Path.Combine(fonts, "body.ttf")), SKTypeface.FromFile(Path.Combine(fonts, "NotoSansThai-Bold.ttf")),
            SKTypeface.FromFile(Path.Combine(fonts, "NotoSansCJK-Bold.ttc"), han),
        ];
        // Runes keep characters outside the 16-bit range whole. Spaces, control characters and the
        // zero-width space are left out, as they need no glyph.
        var letters = Table(language).GetData().Values.SelectMany(text => text.EnumerateRunes()).Distinct().Where(letter => letter.Value > ' '
            && letter.Value != 0x200B);
        // Glyph 0 means that a face lacks the character. It is reported only if all three faces
        // lack it, since they stand in for each other.
        Assert.Equal("", string.Concat(letters.Where(letter => faces.All(face => face.GetGlyph(letter.Value) == 0))));
    }

    [Fact]
    public void Language_table_is_parsed_line_by_line()
    {
        var data = new LanguageData(LanguageType.English);
        data.SetData("A remark\r\n\nkey = one = two\nnext\ttab = sign\n = nothing\nlines = up\\ndown\n");
        // A line is split at its first separator, a tab or an equals sign, so "next" keeps "tab =
        // sign" as its value. Lines without a separator or without a key are skipped, and a
        // written \n becomes a line break.
        Assert.Equal(new Dictionary<string, string> { ["key"] = "one = two", ["next"] = "tab = sign", ["lines"] = "up\ndown" }, data.GetData());
        data.SetData(null);
        // Null leaves the table as it was, with its three entries, while a repeated key throws and
        // names the key.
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
        Assert.Equal(("Cinnabar", "Pumpkin"),
            (UtilityGame.GetLocalizeFromType(TypeResources.Resources, 1), UtilityGame.GetLocalizeFromType(TypeResources.Resources, 7)));
        // Shows that the calls above found all their texts; the next one is meant to log, so the
        // order matters.
        Assert.Empty(log);
        // Skins have no names here, so the result is an empty text and one line in the log.
        Assert.Equal("", UtilityGame.GetLocalizeFromType(TypeResources.Skin, 1));
        Assert.Equal("Null resource Skin", Assert.Single(log));
    }

    [Fact]
    public void Every_currency_has_its_own_symbol()
    {
        using var log = new LogLines();
        var symbols = Enumerable.Range(0, 8).Select(id => UtilityGame.GetSymbolItem((TypeResourcesValue)id));
        // The query runs only now, on being counted, so the log has to be checked after this line.
        // Eight distinct symbols mean that no currency fell back to that of another.
        Assert.Equal(8, symbols.Distinct().Count());
        Assert.Empty(log);
        // An unknown name gives the soul symbol and a line in the log, not an exception.
        Assert.Equal(UtilityGame.SoulSymbol, UtilityGame.GetSymbolItem("shells"));
        Assert.Equal("Info : Symbol is not exist: shells", Assert.Single(log));
    }
}
