namespace Krelo.Balance;

/// <summary>When skills open, what their levels do and cost.</summary>
static class SkillPlan
{
    /// <summary>The second active skill comes in the first half hour, and strikes from the beginning as one of this level does.</summary>
    const int Second = 5, StrikesLike = 7;

    /// <summary>The shown hero level that opens each node of the tree.</summary>
    static readonly int[] opens = [1, 2, 4, 4, Second, Second, 10, 10, 10, 10, 12, 12, 14, 16, 16, 25, 25, 25, 25, 36];

    /// <summary>Where the shared passives stand: the same node in every tree.</summary>
    static readonly Dictionary<SkillTypeName, int> shared = new()
    {
        [SkillTypeName.Health] = 2, [SkillTypeName.Defend] = 3, [SkillTypeName.AddGoldDrop] = 6, [SkillTypeName.AddExpRecieve] = 7,
        [SkillTypeName.MoveSpeed] = 8, [SkillTypeName.BoostBonus] = 9, [SkillTypeName.CriticalRate] = 10, [SkillTypeName.AttackSpeed] = 11,
        [SkillTypeName.MagicDamage] = 12, [SkillTypeName.LifeSteal] = 15, [SkillTypeName.Desolator] = 16, [SkillTypeName.MagicArmor] = 17,
        [SkillTypeName.SpikeArmor] = 18,
    };

    /// <summary>Where a hero's own seven skills stand: the basic attack, five active skills, the companion.</summary>
    static readonly int[] own = [0, 1, 4, 5, 13, 14, 19];

    /// <summary>What the active skills are worth in blows, and seconds to recover.</summary>
    static readonly (double Blows, int Pause)[] active = [(0, 0), (2.5, 8), (3.5, 12), (3.5, 12), (5, 16), (5, 16), (0, 60)];

    /// <summary>Skills that hit more than once share their damage among the hits.</summary>
    static readonly Dictionary<SkillTypeName, int> hits = new()
    {
        [SkillTypeName.SlashHit] = 3, [SkillTypeName.RollingBlade] = 8, [SkillTypeName.DragonBreath] = 6, [SkillTypeName.HammerStorm] = 11,
        [SkillTypeName.LightningGodsRampage] = 3,
        [SkillTypeName.BigBang] = 4, [SkillTypeName.ComboShoot] = 10, [SkillTypeName.MegaBomb] = 3, [SkillTypeName.Flamethrower] = 8,
    };

    /// <summary>How often others strike one and the same with all they have: fields that last, a candle with a list. A shower meets nobody with all of it, and
    /// who whirls through a crowd throws it aside. Gamboge whirls for three seconds, and Patina stands as long behind her box and her spout: in that time they
    /// could have struck as much; and he can be struck meanwhile.</summary>
    static readonly Dictionary<SkillTypeName, double> strikes = new()
    {
        [SkillTypeName.ComboShoot] = 0.45, [SkillTypeName.Flamethrower] = 0.45, [SkillTypeName.ArrowRain] = 0.6, [SkillTypeName.HammerStorm] = 0.25,
        [SkillTypeName.SlideCombo] = 2.2, [SkillTypeName.FireSpirit] = 3.5, [SkillTypeName.WindSpirit] = 7, [SkillTypeName.BlackHole] = 7,
    };

    const string columns = "levelUpgrade dame damePercent def defPercent hp hpPercent attackSpeed cooldown enum enumPercent activeRate duration "
        + "ratioDivisionDamage targetAttack";

    /// <summary>What the passives give: column, at level 0, more with each level.</summary>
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
        _ => [("damePercent", 0, 0.02)],                    // the basic attacks
    };

    /// <summary>Hero level that allows the step from a level: quick first steps, the last ones stretch over the whole game.</summary>
    static int Gate(int opens, int level) => opens + (int)Round((390 - opens) * Pow(level / 9.0, 1.8));

    /// <summary>Flat damage, as the skills want it: so many blows of the hero who has just been allowed this level, plus a bit.</summary>
    static double Damage(int opens, int level, double blows)
    {
        int low = Gate(opens, Max(level - 1, 0)) - 1, high = Gate(opens, Min(level, 9)) - 1;
        return Round(blows * Curve.Par.Damage * Sqrt(Curve.HeroStrength(low) * Curve.HeroStrength(high)));
    }

    /// <summary>Level 0 is what a node shows before it is learned.</summary>
    static object[] Level(SkillTypeName name, int level)
    {
        int place = shared.ContainsKey(name) ? -1 : (name - SkillTypeName.BasicAttackNV1) % own.Length;
        int from = opens[place < 0 ? shared[name] : own[place]];
        var row = columns.Split(' ').ToDictionary(column => column, _ => 0.0);
        row["levelUpgrade"] = Gate(from, Min(level, 9));
        row["ratioDivisionDamage"] = hits.GetValueOrDefault(name, 1);
        if (place > 0) row["cooldown"] = active[place].Pause;
        if (place is > 0 and < 6)
        {
            row["dame"] = Round(Damage(from == Second ? StrikesLike : from, level, active[place].Blows) / strikes.GetValueOrDefault(name, 1));
            row["targetAttack"] = 2 + (level + 1) / 3;
            // multiplies the hero's own shot
            if (name == SkillTypeName.UltraTechnology) (row["dame"], row["damePercent"]) = (0, Round(0.3 + 0.05 * level, 2));
            if (name == SkillTypeName.LightningArmor)       // strikes nobody, but gives back a part of the hero's own blow, which the tree tells
                (row["dame"], row["damePercent"], row["activeRate"], row["enumPercent"]) = (0, Round(0.4 + 0.06 * level, 2), 1, Round(0.4 + 0.06 * level, 2));
        }
        else if (place == 6)                                // its stay, and the rage of its last seconds
            (row["duration"], row["activeRate"], row["enumPercent"]) = (15 + level, 5, Round(0.2 + 0.03 * level, 2));
        else
            foreach (var (column, first, more) in Passive(name)) row[column] = Round(first + more * level, 4);
        return [.. row.Values.Cast<object>()];
    }

    public static IEnumerable<Sheet> Sheets
    {
        get
        {
            foreach (var name in Enum.GetValues<SkillTypeName>().Where(name => name != SkillTypeName.None))
                yield return new($"skills/{(int)name:00}_{name}", columns, Enumerable.Range(0, Curve.SkillLevels).Select(level => Level(name, level)));
            var tiers = opens.Distinct().Order().ToList();
            yield return new("skills/tiers", "idSkill tier", opens.Select((from, node) => new object[] { node, tiers.IndexOf(from) }));
            const int steps = 10;
            var gold = tiers.SelectMany(from => Enumerable.Range(0, steps).Select(level =>
                (Gold: (double)Curve.SkillPrice(Gate(from, level) - 1, Gate(from, level + 1) - 1), Level: Gate(from, level) - 1.0))).ToList();
            int[] souls = Curve.InSoul(gold);
            for (int tier = 0; tier < tiers.Count; tier++)
            {
                int first = steps * tier;
                yield return new($"skills/tier{tier}_prices", "goldUpgrade soulUpgrade resetPrice",
                    [.. Enumerable.Range(0, steps).Select(level => new object[] { gold[first + level].Gold, souls[first + level], 2 + 3 * level }), [0, 0, 32]]);
            }
        }
    }
}
