using System.Text.Json;

namespace Krelo.Server;

/// <summary>The game's data that the server needs, such as experience tables and prizes. Built from the game's tables; without them no server starts.</summary>
public sealed class GameData
{
    static readonly JsonSerializerOptions options = new() { IncludeFields = true };

    public int eloWin = 20, eloLose = 15;
    /// <summary>Level from which duels are open, counted from 1.</summary>
    public int duelsFrom = 14;
    /// <summary>Ladder points that each step pays at the end of a season.</summary>
    public List<int> stepRewards = [];
    public List<string> firstNames = [], lastNames = [];
    /// <summary>Battle points of a typical hero, by level.</summary>
    public List<int> power = [];
    /// <summary>Battle points of weapon, armour and ring, by their levels.</summary>
    public List<int> weapons = [], armours = [], rings = [];
    /// <summary>Experience needed to leave each level.</summary>
    public List<int> experience = [];
    /// <summary>Most experience, score and pumpkins per second of a stage's usual time, and most score per point of experience.</summary>
    public double experienceASecond, scoreASecond, pumpkinsASecond, scoreAPoint;
    /// <summary>Levels, counted from 1, from which each hero can learn each level of each skill, and from which each charm can be worn.</summary>
    public List<List<List<int>>> skills = [];
    public List<int> charms = [];
    /// <summary>Time for all stars on each stage of the campaign, in seconds.</summary>
    public List<int> stageSeconds = [];
    /// <summary>Highest power of the enemies in each fifteen rounds of the Theatre.</summary>
    public List<int> theatre = [];
    /// <summary>Exchange rates by country code, relative to the currency of the prices.</summary>
    public Dictionary<string, float> exchangeRates = [];
    /// <summary>Rewards of the gift codes, in the format that the game reads.</summary>
    public Dictionary<string, JsonElement> giftCodes = [];

    /// <summary>First day of the yearly Lantern Night and the day after its end, as "MM-dd".</summary>
    public string lanternsFrom = "10-10", lanternsUntil = "11-04";

    /// <summary>Names of the game's languages by their codes.</summary>
    public Dictionary<string, string> languages = new() { ["en"] = "English" };

    /// <summary>A stage can't be won faster than its usual time divided by this. The strongest known hero on Auto needs twice as long.</summary>
    public const int MaxSpeedup = 8;

    /// <summary>Upper limit of what can be gained in a period of play.</summary>
    public static double MaxGain(double perSecond, TimeSpan periodOfPlay) => Math.Max(periodOfPlay.TotalSeconds, 0) * MaxSpeedup * perSecond;
    /// <summary>Experience needed to get from the first level to this one.</summary>
    public double ExperienceTo(int level) => experience.Take(level).Sum(step => (double)step);

    public int PowerAt(int level) => At(power, level);
    public int ExperienceAt(int level) => At(experience, level);
    public int SkillAt(int hero, int skill, int level) =>
        Math.Max(1, skills.ElementAtOrDefault(hero)?.ElementAtOrDefault(skill)?.Count(from => from <= level + 1) ?? 0);
    public bool HasCharm(int charm, int level) => charm < charms.Count && charms[charm] <= level + 1;
    /// <summary>Battle points from level and gear alone. Skills and charms only add to them.</summary>
    public int StrengthOf(Hero hero) => PowerAt(hero.l) + At(weapons, hero.w) + At(armours, hero.a) + At(rings, hero.r);

    /// <summary>Upper limit of a hero's battle points: the best skills and charms multiply them by slightly more than 2.</summary>
    public int MaxPowerOf(Hero hero) => (int)Math.Min(2.5 * StrengthOf(hero), int.MaxValue);

    /// <summary>Highest round of the Theatre that a hero of this level can reach: nobody wins against twice his own power.</summary>
    public int MaxRounds(int level) =>
        RoundsOfCycle * (1 + theatre.Count(power => power / 2 <= MaxPowerOf(new() { l = level, w = GearAt(level), a = GearAt(level), r = GearAt(level) })));
    const int RoundsOfCycle = 15;
    static int GearAt(int level) => Math.Min(level, Hero.MaxGear);

    static int At(List<int> steps, int level) => steps[Math.Clamp(level, 0, steps.Count - 1)];

    /// <summary>True if no table is missing that limits what clients may report.</summary>
    bool HasAllTables => new[] { stepRewards, power, weapons, armours, rings, experience, charms, stageSeconds, theatre }.All(list => list is { Count: > 0 })
        && (firstNames, lastNames, skills) is ({ Count: > 0 }, { Count: > 0 }, { Count: > 0 })
        && new[] { experienceASecond, scoreASecond, pumpkinsASecond, scoreAPoint }.All(limit => limit > 0);

    public static GameData Load(string? path)
    {
        var why = path == null ? "content/data/server.json doesn't lie beside the program." : "something is missing in it.";
        try
        {
            if (path != null && JsonSerializer.Deserialize<GameData>(File.ReadAllText(path), options) is { HasAllTables: true } gameData)
                return gameData;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException) { why = error.Message; }
        throw new InvalidDataException($"The facts of the game can't be read{(path == null ? "" : $" from {path}")}: {why}");
    }

    /// <summary>Path of server.json in the content folder beside the program or in a folder above it. Null if there is none.</summary>
    public static string? Find()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
        {
            var path = Path.Combine(at.FullName, "content", "data", "server.json");
            if (File.Exists(path)) return path;
        }
        return null;
    }
}
