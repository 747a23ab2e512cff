/*
 * Parses the lesson text into tutorials and keeps the completion flag of each in the settings.
 * TutorialScheduler caches the result of ReadAll, looks lessons up by the names in its rules and
 * passes over those whose IsComplete is set. Each step line is parsed by TutorialPoint.Read.
 */
using Krelo.Engine;

namespace Krelo.Quests;

/// <summary>Tutorial ids for analytics.</summary>
public enum TypeTutorials
{
    NONE, TUT_START, TUT_MM_FIRST_GAME, TUT_MM_UPGRADE_ITEM, TUT_MM_SHOP, TUT_MM_SKIP_BATTLE, TUT_MM_UPGRADE_SKILL, TUT_MM_CLICK_ADS, TUT_MM_ACHIEVEMENT,
    TUT_MM_DAILY_QUEST,
    TUT_MM_ACCESSORY, TUT_MM_ACCESSORY_CRAFT, TUT_MM_ACCESSORY_INVENTORY, TUT_MM_ACCESSORY_EQUIP, TUT_MM_ACCESSORY_COMBINE, TUT_STAGE1_WINGAME,
}

/// <summary>A tutorial with its steps. It is given once; skipping it counts as completing it.</summary>
public sealed class TutorialController(string name, TypeTutorials type, IReadOnlyList<TutorialPoint> points)
{
    public string Name { get; } = name;
    public TypeTutorials Type { get; } = type;
    public IReadOnlyList<TutorialPoint> Points { get; } = points;

    static Settings Settings => Stage.Current.Service<Settings>();

    /// <summary>
    /// Settings key of the completion flag: "Tutorial Shop" gives "tutorial_shop". Renaming a
    /// tutorial changes the key, so completion stored earlier is no longer found.
    /// </summary>
    public string GetKey() => Name.ToLowerInvariant().Replace(' ', '_');

    public bool IsComplete
    {
        get => Settings.GetInt(GetKey()) == UtilityGame.TRUE;
        set => Settings.SetInt(GetKey(), value ? UtilityGame.TRUE : UtilityGame.FALSE);
    }

    /// <summary>Parses all tutorials of content/lessons, by name.</summary>
    public static Dictionary<string, TutorialController> ReadAll(string text)
    {
        var all = new Dictionary<string, TutorialController>();
        // Blank lines separate the blocks. The first block is skipped whatever it holds, so a
        // lesson placed there isn't read.
        foreach (var part in text.ReplaceLineEndings("\n").Split("\n\n", StringSplitOptions.RemoveEmptyEntries).Skip(1))
        {
            var lines = part.Split('\n', StringSplitOptions.RemoveEmptyEntries);
            if (lines[0].Split(", ") is not [var name, var type]) throw new FormatException($"\"{lines[0]}\" is no lesson.");
            // A repeated name or an unknown type name throws, so one bad block fails the whole
            // read.
            all.Add(name, new(name, Enum.Parse<TypeTutorials>(type), [.. lines.Skip(1).Select(TutorialPoint.Read)]));
        }
        return all;
    }
}
