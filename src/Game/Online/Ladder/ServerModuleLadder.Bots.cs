using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>A node of the skill tree for bots.</summary>
public sealed class TreeSkillPVP
{
    public int indexSkill;
    public List<TreeSkillPVP> next = [];
}

// Creates bots for places in the group without a real player.
public sealed partial class ServerModuleLadder
{
    public const int MaxSkill = 27;
    const int MostGear = UtilityGame.MAX_EQUIPMENT_LEVEL, LeastLevel = 4, MostCharm = 10, MostWins = 30;
    const int SkillsFromLevel = 55, MostSkills = 10;
    const int LastNames = 1000;
    /// <summary>Most steps between the player and a bot above him.</summary>
    const int MaxStepsAbove = 2;
    /// <summary>Largest relative difference in power between a bot and the player.</summary>
    const float MaxPowerDifference = 0.1f;

    static readonly (int From, int[] To)[] skillPath =
    [
        (0, [1]), (1, [3, 2]), (2, [4]), (3, [5]), (4, [6, 7]), (5, [8, 9]), (6, [10]), (7, [10]), (8, [11]), (9, [11]), (10, [12]), (11, [12]),
        (12, [13, 14]), (13, [15, 16]), (14, [17, 18]), (15, [19]), (16, [19]), (17, [19]), (18, [19]),
    ];

    public TreeSkillPVP[] listTreeSkillPVP = [];

    static NameCollections Names => ObjectDataManager.Instance.generalGameData.allName;

    void InitSkilLData()
    {
        listTreeSkillPVP = [.. Enumerable.Range(0, MaxSkill).Select(skill => new TreeSkillPVP { indexSkill = skill })];
        foreach (var (from, to) in skillPath) listTreeSkillPVP[from].next.AddRange(to.Select(skill => listTreeSkillPVP[skill]));
    }

    /// <summary>Random value; the lower bound if the range is empty.</summary>
    static int Draw(int from, int below) => below <= from ? from : RandNumber.Random(from, below);

    /// <summary>Adds missing bots. They are kept for the season, or until real players replace them.</summary>
    void AddBotData(AllDataGroupMem group, int season)
    {
        if (group.lbid.Count == 0) return;
        var key = UtilityGame.KeySaveBotLadderData + Hub.selectedSlotId;
        if (!Settings.Has(key) || !Record.TryRead<BotDataLadder>(Settings.GetText(key), out var bots) || bots.botOnthisSeason?.Exists(IsHere) != true)
        {
            bots = new();
            var template = new DataUser { dt = Hub.GetDataPlayerInGamePlay(), dtl = group.pdt };
            var names = new HashSet<int>();
            foreach (var id in group.lbid) bots.botOnthisSeason.Add(GetBotRandom(template, id, GetRandomIndexName(names), season));
            Settings.SetRecord(key, bots);
        }
        group.ldtu.AddRange(bots.botOnthisSeason.FindAll(IsHere));

        bool IsHere(DataUser bot) => group.lbid.Contains(bot.dtl.id);
    }

    /// <summary>A combination of names that is unique in the group, as 1000 * first + last; -1 if all are used.</summary>
    static int GetRandomIndexName(HashSet<int> taken)
    {
        if (taken.Count >= Names.firstName.Count * Names.lastName.Count) return -1;
        int name;
        do name = Draw(0, Names.firstName.Count) * LastNames + Draw(0, Names.lastName.Count);
        while (!taken.Add(name));
        return name;
    }

    static string? NameOf(int name) =>
        name >= 0 && Names.firstName.ElementAtOrDefault(name / LastNames) is { } first && Names.lastName.ElementAtOrDefault(name % LastNames) is { } last
            ? $"{first} {last}"
            : null;

    internal DataUser GetBotRandom(DataUser template, string id, int name, int season)
    {
        var hero = template.dt;
        var place = template.dtl;
        int spread = (int)(0.3f * hero.l);
        var bot = new DataPlayerInGamePlay
        {
            id = id,
            w = Near(hero.w), a = Near(hero.a), r = Near(hero.r), v = Near(hero.v),
            h = Draw(0, UtilityGame.MAX_HERO), sn = Draw(-1, 8),
            l = Math.Clamp(hero.l + Draw(-spread, spread), LeastLevel, UtilityGame.MAX_HERO_LEVEL),
            e = Math.Clamp(hero.e + Draw(-20, 20), 0f, 98f),
            sl = GetSkill(hero.l, hero.sl.Count / 2),
            n = NameOf(name) ?? id,
        };
        // No higher than the player's best skill: each level doubles the damage, which power doesn't show.
        int practised = Math.Max(1, hero.sl.Where((_, i) => i % 2 == 1).DefaultIfEmpty().Max());
        for (int i = 0; i + 1 < bot.sl.Count; i += 2) bot.sl[i + 1] = Math.Min(practised, MaxSkillLevel(bot.h, bot.sl[i] / 100, hero.l + 1));
        bot.al = GetRandomAccessories(hero.al, Math.Min(bot.l, hero.l), bot.h);
        MatchPower(bot, hero);
        return new()
        {
            dt = bot,
            dtl = new()
            {
                id = id,
                rk = LadderSteps.Clamp(Draw(Math.Max(place.rk - 1, 0), Math.Min(Math.Min(season, LadderSteps.Count - 1), place.rk + MaxStepsAbove + 1))),
                wa = Draw(0, Math.Clamp(season - 1, 0, 2)),
                wi = Draw(0, MostWins),
            },
        };

        static int Near(int level) => Math.Clamp(level + Draw(-5, 6), 0, MostGear);
    }

    /// <summary>Moves a bot's random levels towards the player's until their power is similar. Power is compared for the bot's own kind of hero, since kinds
    /// differ.</summary>
    static void MatchPower(DataPlayerInGamePlay bot, DataPlayerInGamePlay hero)
    {
        var drawn = (bot.l, bot.w, bot.a, bot.r, bot.v);
        float own = PowerWith(0);
        for (float share = 1; MathF.Abs(PowerWith(share) - own) > MaxPowerDifference * own; share *= 0.8f) { }

        float PowerWith(float share)
        {
            int Between(int from, int to) => from + (int)((to - from) * share);
            bot.l = Math.Max(Between(hero.l, drawn.l), LeastLevel);
            bot.w = Between(hero.w, drawn.w);
            bot.a = Between(hero.a, drawn.a);
            bot.r = Between(hero.r, drawn.r);
            bot.v = Between(hero.v, drawn.v);
            return bot.po = Hub.GetBattlePoint(bot);
        }
    }

    /// <summary>A random path through the skill tree, as pairs of 100 * skill and level.</summary>
    /// <param name="least">Least number of skills.</param>
    internal List<int> GetSkill(int level, int least = 0)
    {
        least = Math.Min(least, MostSkills);
        int count = Math.Max(level < SkillsFromLevel ? level / 5 : MostSkills, least), points = (int)(level * 1.2f);
        var skills = new List<int>();
        for (var skill = listTreeSkillPVP[0]; skills.Count < count * 2 && points >= 1;)
        {
            int learned = Draw(1, Math.Min(points - Math.Max(least - skills.Count / 2 - 1, 0), 10));
            skills.AddRange([skill.indexSkill * 100, learned]);
            points -= learned;
            if (skill.next.Count > 0) skill = skill.next[Draw(0, skill.next.Count)];
        }
        return skills;
    }

    /// <summary>Highest level of a skill that a hero of this level can have learned.</summary>
    internal static int MaxSkillLevel(int hero, int skill, int level)
    {
        var tables = ObjectDataManager.Instance;
        if (skill >= tables.GetSkillsConnection(hero).listSkills.Count || tables.GetSkill<Skill>(hero, skill) is not { } learned)
            return 1;
        return Math.Max(1, learned.DataLevel.TakeWhile(step => step.nextlv <= level).Count());
    }

    /// <summary>Random charms of the same rarity as the player's, as pairs of id and level; -1 for an empty place.</summary>
    internal static List<int> GetRandomAccessories(IReadOnlyList<int> worn, int level, int hero)
    {
        var all = ObjectDataManager.Instance.accessoriesData.AccessoriesDataDict;
        var chosen = new List<int>();
        var pairs = new List<int>();
        for (int i = 0; i + 1 < worn.Count; i += 2)
        {
            pairs.AddRange([-1, -1]);
            if (worn[i] < 0 && Draw(0, 2) != 0) continue;
            int rarity = worn[i] < 0 ? 0 : all.TryGetValue(worn[i], out var charm) ? (int)charm.rarity : -1;
            var fits = Fitting(rarity);
            if (fits.Count == 0) fits = Fitting(rarity - 1);
            if (fits.Count == 0) continue;
            chosen.Add(fits[Draw(0, fits.Count)]);
            (pairs[^2], pairs[^1]) = (chosen[^1], Math.Clamp(worn[i + 1] + Draw(-1, 3), 0, MostCharm));
        }
        return pairs;

        List<int> Fitting(int rarity) =>
            [.. all.Where(charm => (int)charm.Value.rarity == rarity && !chosen.Contains(charm.Key) && charm.Value.levelRequired < level
            && (!charm.Value.isRequiredHero || charm.Value.heroIDRequired.Contains(hero))).Select(charm => charm.Key)];
    }
}
