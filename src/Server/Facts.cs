using System.Text.Json;

namespace Krelo.Server;

/// <summary>What the server must know of the game. The game's tables write it into one small file; without it, no server starts.</summary>
public sealed class Facts
{
    static readonly JsonSerializerOptions options = new() { IncludeFields = true };

    public int eloWin = 20, eloLose = 15;
    /// <summary>The level, counted from 1, at which duels open.</summary>
    public int duelsFrom = 14;
    /// <summary>What each step of the Ladder pays at the end of a season.</summary>
    public List<int> stepRewards = [];
    public List<string> firstNames = [], lastNames = [];
    /// <summary>The battle points of a usual hero, by his level.</summary>
    public List<int> power = [];
    /// <summary>The battle points that a weapon, an armour and a ring bring, by their levels.</summary>
    public List<int> weapons = [], armours = [], rings = [];
    /// <summary>What it takes to leave each level.</summary>
    public List<int> experience = [];
    /// <summary>The most that a second of any stage's usual time brings: experience, score, pumpkins; and the most score that comes with a point of experience.</summary>
    public double experienceASecond, scoreASecond, pumpkinsASecond, scoreAPoint;
    /// <summary>The levels, counted from 1, at which each hero reaches those of each skill; and at which a charm can be worn.</summary>
    public List<List<List<int>>> skills = [];
    public List<int> charms = [];
    /// <summary>The seconds that win all stars on each stage of the campaign, in their order.</summary>
    public List<int> stageSeconds = [];
    /// <summary>The power of those who come in the hardest of each fifteen rounds of the Theatre.</summary>
    public List<int> theatre = [];
    /// <summary>What one unit of the prices' currency is worth, by country.</summary>
    public Dictionary<string, float> exchangeRates = [];
    /// <summary>What each gift code brings, as the game reads it.</summary>
    public Dictionary<string, JsonElement> giftCodes = [];

    /// <summary>The first day of each year's Lantern Night, and that after its last one: "10-10".</summary>
    public string lanternsFrom = "10-10", lanternsUntil = "11-04";

    /// <summary>The languages of the game by their codes: "de" is German.</summary>
    public Dictionary<string, string> languages = new() { ["en"] = "English" };

    /// <summary>Nobody wins a stage in less than this part of its usual time: the strongest hero whom the game knows takes twice as long by himself.</summary>
    public const int MaxSpeedup = 8;

    /// <summary>What a while of playing brings at most.</summary>
    public static double MaxGain(double aSecond, TimeSpan lasts) => Math.Max(lasts.TotalSeconds, 0) * MaxSpeedup * aSecond;
    /// <summary>The experience that leads from the first level to this one.</summary>
    public double ExperienceTo(int level) => experience.Take(level).Sum(step => (double)step);

    public int PowerAt(int level) => At(power, level);
    public int ExperienceAt(int level) => At(experience, level);
    public int SkillAt(int hero, int skill, int level) =>
        Math.Max(1, skills.ElementAtOrDefault(hero)?.ElementAtOrDefault(skill)?.Count(from => from <= level + 1) ?? 0);
    public bool HasCharm(int charm, int level) => charm < charms.Count && charms[charm] <= level + 1;
    /// <summary>What a hero's level and gear alone weigh, in battle points: no skill and no charm takes anything away.</summary>
    public int StrengthOf(Hero hero) => PowerAt(hero.l) + At(weapons, hero.w) + At(armours, hero.a) + At(rings, hero.r);

    /// <summary>The best skills and charms together make a little more than twice as much of him.</summary>
    public int MaxPowerOf(Hero hero) => (int)Math.Min(2.5 * StrengthOf(hero), int.MaxValue);

    /// <summary>So far a hero of a level can get in the Theatre at best: against those who are as strong as he, hardly anybody wins, and against twice that nobody.</summary>
    public int MaxRounds(int level) =>
        RoundsOfCycle * (1 + theatre.Count(power => power / 2 <= MaxPowerOf(new() { l = level, w = GearAt(level), a = GearAt(level), r = GearAt(level) })));
    const int RoundsOfCycle = 15;
    static int GearAt(int level) => Math.Min(level, Hero.MaxGear);

    static int At(List<int> steps, int level) => steps[Math.Clamp(level, 0, steps.Count - 1)];

    /// <summary>Nothing is missing that limits what somebody may say of himself.</summary>
    bool IsWhole => new[] { stepRewards, power, weapons, armours, rings, experience, charms, stageSeconds, theatre }.All(list => list is { Count: > 0 })
        && (firstNames, lastNames, skills) is ({ Count: > 0 }, { Count: > 0 }, { Count: > 0 })
        && new[] { experienceASecond, scoreASecond, pumpkinsASecond, scoreAPoint }.All(limit => limit > 0);

    public static Facts Load(string? path)
    {
        var why = path == null ? "content/data/server.json doesn't lie beside the program." : "something is missing in it.";
        try
        {
            if (path != null && JsonSerializer.Deserialize<Facts>(File.ReadAllText(path), options) is { IsWhole: true } facts) return facts;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException) { why = error.Message; }
        throw new InvalidDataException($"The facts of the game can't be read{(path == null ? "" : $" from {path}")}: {why}");
    }

    /// <summary>The file that lies with the game's content, beside the program or up the tree.</summary>
    public static string? Find()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
            if (Path.Combine(at.FullName, "content", "data", "server.json") is var path && File.Exists(path)) return path;
        return null;
    }
}
