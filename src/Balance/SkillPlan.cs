namespace Krelo.Balance;

/// <summary>Generates the tables of skills: when they unlock, what their levels do and cost.</summary>
static class SkillPlan
{
    /// <summary>Level that unlocks the second active skill, in the first half hour of play, and the level for which its damage is made.</summary>
    const int SecondSkillLevel = 5, SecondSkillDamageLevel = 7;

    /// <summary>Displayed hero level that unlocks each node of the tree.</summary>
    static readonly int[] unlockLevels = [1, 2, 4, 4, SecondSkillLevel, SecondSkillLevel, 10, 10, 10, 10, 12, 12, 14, 16, 16, 25, 25, 25, 25, 36];

    /// <summary>Nodes of the passive skills that all heroes share.</summary>
    static readonly Dictionary<SkillTypeName, int> sharedPassives = new()
    {
        [SkillTypeName.Health] = 2, [SkillTypeName.Defend] = 3, [SkillTypeName.AddGoldDrop] = 6, [SkillTypeName.AddExpRecieve] = 7,
        [SkillTypeName.MoveSpeed] = 8, [SkillTypeName.BoostBonus] = 9, [SkillTypeName.CriticalRate] = 10, [SkillTypeName.AttackSpeed] = 11,
        [SkillTypeName.MagicDamage] = 12, [SkillTypeName.LifeSteal] = 15, [SkillTypeName.Desolator] = 16, [SkillTypeName.MagicArmor] = 17,
        [SkillTypeName.SpikeArmor] = 18,
    };

    /// <summary>Nodes of a hero's own seven skills: the basic attack, five active skills, the companion.</summary>
    static readonly int[] heroSkills = [0, 1, 4, 5, 13, 14, 19];

    /// <summary>Damage of these seven skills in normal hits, and cooldown in seconds.</summary>
    static readonly (double Hits, int Cooldown)[] active = [(0, 0), (2.5, 8), (3.5, 12), (3.5, 12), (5, 16), (5, 16), (0, 60)];

    /// <summary>Number of hits among which a skill's damage is divided.</summary>
    static readonly Dictionary<SkillTypeName, int> hitCounts = new()
    {
        [SkillTypeName.SlashHit] = 3, [SkillTypeName.RollingBlade] = 8, [SkillTypeName.DragonBreath] = 6, [SkillTypeName.HammerStorm] = 11,
        [SkillTypeName.LightningGodsRampage] = 3,
        [SkillTypeName.BigBang] = 4, [SkillTypeName.ComboShoot] = 10, [SkillTypeName.MegaBomb] = 3, [SkillTypeName.Flamethrower] = 8,
    };

    /// <summary>Divisor of a skill's damage: how often one enemy is really hit by all of it, compared with other skills. Above 1 for areas that last and for
    /// the fire spirit, which hits a list of targets. Below 1 for showers of projectiles, which never hit one enemy completely; for the hammer storm, which
    /// pushes its targets away; and for skills that keep their hero busy and open to attacks for seconds.</summary>
    static readonly Dictionary<SkillTypeName, double> damageDivisors = new()
    {
        [SkillTypeName.ComboShoot] = 0.45, [SkillTypeName.Flamethrower] = 0.45, [SkillTypeName.ArrowRain] = 0.6, [SkillTypeName.HammerStorm] = 0.25,
        [SkillTypeName.SlideCombo] = 2.2, [SkillTypeName.FireSpirit] = 3.5, [SkillTypeName.WindSpirit] = 7, [SkillTypeName.BlackHole] = 7,
    };

    const string columns = "levelUpgrade dame damePercent def defPercent hp hpPercent attackSpeed cooldown enum enumPercent activeRate duration "
        + "ratioDivisionDamage targetAttack";

    /// <summary>Effects of a passive skill: column, value at level 0, growth per level.</summary>
    static (string Column, double First, double More)[] Passive(SkillTypeName name) => name switch
    {
        SkillTypeName.Health => [("hpPercent", 0, 0.03)],
        SkillTypeName.Defend => [("defPercent", 0, 0.03)],
        SkillTypeName.AttackSpeed => [("attackSpeed", 0, 0.02)],
        SkillTypeName.AddGoldDrop or SkillTypeName.AddExpRecieve => [("enumPercent", 0, 0.02)],
        SkillTypeName.MoveSpeed => [("enumPercent", 0, 0.015)],
        SkillTypeName.BoostBonus => [("enumPercent", 0, 0.05)],
        SkillTypeName.CriticalRate => [("enum", 0, 0.008)],
        SkillTypeName.MagicDamage => [("activeRate", 0.30, 0.03), ("enumPercent", 0.30, 0.07)],
        SkillTypeName.LifeSteal => [("activeRate", 0.10, 0.01), ("enumPercent", 0.05, 0.01)],
        SkillTypeName.Desolator => [("activeRate", 0.10, 0.01), ("enumPercent", 0.20, 0.03)],
        SkillTypeName.MagicArmor => [("activeRate", 0.10, 0.01), ("enumPercent", 0.10, 0.02)],
        SkillTypeName.SpikeArmor => [("activeRate", 0.15, 0.015), ("enumPercent", 0.30, 0.05)],
        _ => [("damePercent", 0, 0.02)],                    // basic attacks
    };

    /// <summary>Hero level required for the upgrade from a skill level. The first upgrades follow quickly, the last ones spread over the whole game.</summary>
    static int RequiredLevel(int unlockLevels, int level) => unlockLevels + (int)Round((390 - unlockLevels) * Pow(level / 9.0, 1.8));

    /// <summary>Absolute damage of a skill: a number of normal hits of a hero who has just unlocked this skill level, and some more.</summary>
    static double Damage(int unlockLevels, int level, double normalHits)
    {
        int low = RequiredLevel(unlockLevels, Max(level - 1, 0)) - 1, high = RequiredLevel(unlockLevels, Min(level, 9)) - 1;
        return Round(normalHits * Curve.BaseStats.Damage * Sqrt(Curve.HeroStrength(low) * Curve.HeroStrength(high)));
    }

    /// <summary>A row of a skill's table. Level 0 is displayed before the skill is learned.</summary>
    static object[] Level(SkillTypeName name, int level)
    {
        int place = sharedPassives.ContainsKey(name) ? -1 : (name - SkillTypeName.BasicAttackNV1) % heroSkills.Length;
        int from = unlockLevels[place < 0 ? sharedPassives[name] : heroSkills[place]];
        var row = columns.Split(' ').ToDictionary(column => column, _ => 0.0);
        row["levelUpgrade"] = RequiredLevel(from, Min(level, 9));
        row["ratioDivisionDamage"] = hitCounts.GetValueOrDefault(name, 1);
        if (place > 0) row["cooldown"] = active[place].Cooldown;
        if (place is > 0 and < 6)
        {
            row["dame"] = Round(Damage(from == SecondSkillLevel ? SecondSkillDamageLevel : from, level, active[place].Hits)
                / damageDivisors.GetValueOrDefault(name, 1));
            row["targetAttack"] = 2 + (level + 1) / 3;
            // factor on the hero's own shot
            if (name == SkillTypeName.UltraTechnology) (row["dame"], row["damePercent"]) = (0, Round(0.3 + 0.05 * level, 2));
            if (name == SkillTypeName.LightningArmor)       // hits no enemy, but returns a share of the hero's own damage, which the skill tree displays
            {
                row["dame"] = 0;
                row["activeRate"] = 1;
                row["damePercent"] = row["enumPercent"] = Round(0.4 + 0.06 * level, 2);
            }
        }
        else if (place == 6)                                // duration of the companion, and its rage in the last seconds
        {
            row["duration"] = 15 + level;
            row["activeRate"] = 5;
            row["enumPercent"] = Round(0.2 + 0.03 * level, 2);
        }
        else
            foreach (var (column, first, more) in Passive(name)) row[column] = Round(first + more * level, 4);
        return [.. row.Values.Cast<object>()];
    }

    public static IEnumerable<GeneratedTable> Tables
    {
        get
        {
            foreach (var name in Enum.GetValues<SkillTypeName>().Where(name => name != SkillTypeName.None))
                yield return new($"skills/{(int)name:00}_{name}", columns, Enumerable.Range(0, Curve.SkillLevels).Select(level => Level(name, level)));
            var tiers = unlockLevels.Distinct().Order().ToList();
            yield return new("skills/tiers", "idSkill tier", unlockLevels.Select((from, node) => new object[] { node, tiers.IndexOf(from) }));
            const int steps = 10;
            var gold = tiers.SelectMany(from => Enumerable.Range(0, steps).Select(level =>
                (Gold: (double)Curve.SkillPrice(RequiredLevel(from, level) - 1, RequiredLevel(from, level + 1) - 1), Level: RequiredLevel(from, level) - 1.0)))
            .ToList();
            int[] souls = Curve.InSoul(gold);
            for (int tier = 0; tier < tiers.Count; tier++)
            {
                int first = steps * tier;
                yield return new($"skills/tier{tier}_prices", "goldUpgrade soulUpgrade resetPrice",
                    [.. Enumerable.Range(0, steps).Select(level => new object[] { gold[first + level].Gold, souls[first + level], 2 + 3 * level }),
                        [0, 0, 32]]);
            }
        }
    }
}
