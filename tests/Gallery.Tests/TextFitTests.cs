/*
 * Runs the exhibits of the groups that aren't excluded through the supported languages and fails
 * with a list of the texts that don't fit. Look first takes a stage built in English through all
 * languages, then builds the exhibit anew in each language that raised a doubt; a fault counts
 * only if both rounds report it in the same words. Faults does the work of either round: it opens
 * the stage, plays it up to its picture, and asks a TextFitCheck after each switch.
 */
using System.Collections.Concurrent;
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

public class TextFitTests
{
    /// <summary>Groups of exhibits without texts for players.</summary>
    static readonly string[] groupsWithoutTexts = ["art", "chains", "core", "creatures", "data", "dev", "dojo", "effects",
        "figures", "hazards", "lands", "leaps", "look", "minds", "pets", "text", "wallet-late", "widgets", "worn"];

    /// <summary>
    /// Filled before the workers start; they only look things up in it.
    /// </summary>
    readonly Dictionary<LanguageType, TextGroups> textGroups = LanguageManager.LanguageSupported.ToDictionary(language => language,
        language => new TextGroups(language));

    [Fact]
    public void Texts_fit_in_every_language()
    {
        var faults = new ConcurrentBag<string>();
        // A group is the name up to the first slash, so "boot/tap" belongs to "boot". Big groups
        // come first, and NoBuffering hands them out singly, so a long one isn't left to a single
        // worker at the end.
        var groups = Exhibits.All.GroupBy(exhibit => exhibit.Name.Split('/')[0])
            .Where(group => !groupsWithoutTexts.Contains(group.Key)).OrderByDescending(group => group.Count());
        Parallel.ForEach(Partitioner.Create(groups, EnumerablePartitionerOptions.NoBuffering), group =>
        {
            // One worker handles a whole group, so a plain set will do. The same words in the same
            // language are followed up only once in a group.
            var reported = new HashSet<(LanguageType, string)>();
            foreach (var exhibit in group)
                foreach (var fault in Look(exhibit, reported)) faults.Add($"{fault} in {exhibit.Name}");
        });
        Assert.True(faults.IsEmpty, $"""
            {faults.Count} texts don't fit. Shorten the translation in content/languages, or give the widget more room. To look at an exhibit in German:
                dotnet run -c Release --project tests/Gallery -- EXHIBIT --language de --out picture.png
            {string.Join('\n', faults.Order(StringComparer.Ordinal))}
            """);
    }

    /// <summary>Switches one exhibit through all languages. Pages are laid out only once, so each suspected fault is checked again in a page that was built in
    /// that language.</summary>
    List<string> Look(Exhibit exhibit, HashSet<(LanguageType, string)> reported) =>
    [
        .. from doubt in Faults(exhibit, LanguageType.English, LanguageManager.LanguageSupported)
            .Where(reported.Add).GroupBy(one => one.Language, one => one.Fault).ToList()
           from fault in Faults(exhibit, doubt.Key, [doubt.Key]).Select(one => one.Fault).Intersect(doubt)
           select $"{doubt.Key}: {fault}",
    ];

    /// <summary>
    /// An iterator: its stage stays open until the last fault was asked for, and the language
    /// changes in between. Look therefore reads the first round to its end before a second stage
    /// opens.
    /// </summary>
    IEnumerable<(LanguageType Language, string Fault)> Faults(Exhibit exhibit, LanguageType first, IEnumerable<LanguageType> languages)
    {
        using var stage = Pictures.Open(device: null, exhibit with { Build = Begin }, exhibit.Size.Width, exhibit.Size.Height);
        // Without a Ready the comparison with true holds, and the whole picture time is played.
        float time = 0;
        while (time < exhibit.PictureTime && exhibit.Ready?.Invoke() != true) Pass();
        // Created before the first switch, because its constructor draws once and so learns which
        // boxes follow their text in the first language.
        var eyes = new TextFitCheck(stage);
        foreach (var language in languages)
        {
            Localize.SetCurrentLanguage(language);
            Pass();
            Pass();
            foreach (var fault in eyes.Faults(textGroups[language])) yield return (language, fault);
        }

        void Begin()
        {
            // Set before the build, so that the layout is made in this language.
            Localize.CurrentLanguage = first;
            exhibit.Build();
        }

        void Pass()
        {
            exhibit.Play?.Invoke(time);
            stage.Update();
            time += Clock.Tick;
        }
    }
}
