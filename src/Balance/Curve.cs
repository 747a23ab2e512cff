namespace Krelo.Balance;

/// <summary>The curves from which all balance tables are derived, each with the reason for its shape.</summary>
/// <remarks>One number scales everything: the strength of a hero. A new hero has strength 1; at strength 10, damage, defence and health are ten times as high.
/// Enemies, rewards and prices follow from the strength that is expected when a player meets them, so one change here moves all that depends on it.</remarks>
static class Curve
{
    public const int HeroLevels = 500, GearLevels = 150, SkillLevels = 11, EnemyLevels = 101;
    public const int Maps = 6, Stages = 15, Heroes = 5, Difficulties = 5;

    /// <summary>Stats of a hero at strength 1, equipment included.</summary>
    public static readonly Fighter BaseStats = new(60, 20, 650);

    // ---- strength

    /// <summary>Strength of a hero by level, from 0. The first level-up adds 8 %, the four hundredth under 1 %: early growth is noticeable, late numbers stay
    /// finite.</summary>
    public static double HeroStrength(double level) => Pow(1 + level / 34, 2.7);

    /// <summary>Power that the game displays for a strength.</summary>
    public static double PowerAt(double strength) => Power.Of((float)BaseStats.Damage, (float)BaseStats.Defence, (float)BaseStats.Health) * strength;

    /// <summary>Strength of equipment by level. It grows as much as the hero's, but in 149 larger steps, so that every upgrade changes the displayed
    /// numbers.</summary>
    public static double GearStrength(int level) => Pow(1 + level / 7.0, 2.25);

    // ---- time

    /// <summary>Planned minutes for a level: half a minute for the first, a quarter of an hour from level 20 on, so that every session brings a few
    /// level-ups.</summary>
    static double MinutesPerLevel(int level) => 15.2 * (1 - Exp(-Pow((level + 1) / 10.0, 1.5))) * Pow(Max(1, level / 400.0), 3);

    /// <summary>Planned minutes of play until a level is reached.</summary>
    static readonly double[] minutes = Sums(Enumerable.Range(0, HeroLevels).Select(MinutesPerLevel));

    static double[] Sums(IEnumerable<double> parts)
    {
        double sum = 0;
        return [0, .. parts.Select(part => sum += part)];
    }

    /// <summary>Inverse of <see cref="HeroStrength"/>.</summary>
    static double LevelAt(double strength) => 34 * (Pow(strength, 1 / 2.7) - 1);

    /// <summary>Planned minutes of play until a hero has a strength.</summary>
    public static double MinutesAt(double strength)
    {
        double level = LevelAt(strength);
        int whole = Min((int)level, HeroLevels - 1);
        return minutes[whole] + (level - whole) * MinutesPerLevel(whole);
    }

    // ---- income and prices

    /// <summary>Gold and experience per minute at strength 1, with menus and defeats counted as time.</summary>
    public const double GoldPerMinute = 135, ExpPerMinute = 130;

    /// <summary>Spending on gear and skills, relative to the gold of the campaign. The sum exceeds 1, because raids, quests and gifts add to it.</summary>
    const double gearBudget = 1.04, skillBudget = 0.39;

    /// <summary>Income by strength. With the square root, the hardest stage that a player can beat always pays best, but old stages stay worth a
    /// visit.</summary>
    public static double IncomeFactor(double strength) => Sqrt(strength);

    /// <summary>Experience for the next level: income times planned time. Stays far below 16.7 million, from where on a float can't hold every
    /// integer.</summary>
    public static int NextExp(int level) => (int)Round(ExpPerMinute * IncomeFactor(HeroStrength(level)) * MinutesPerLevel(level));

    /// <summary>Gold for upgrading one of four pieces from a level: a quarter of the income during the planned time. Up to about level 10 a lower cap applies,
    /// so that early in the game the bonus of every stage buys an upgrade.</summary>
    public static int GearPrice(int level)
    {
        double time = (MinutesAt(GearStrength(level + 1)) - MinutesAt(GearStrength(level))) / 4;
        double gold = gearBudget * (1 + level / 600.0) * GoldPerMinute * IncomeFactor(GearStrength(level)) * time;
        return RoundPrice(Min(gold, 135 * Exp(Pow(level / 3.55, 1.32))));
    }

    /// <summary>Souls for the same upgrade. They take as long to earn as the gold, and on high levels up to twice as long, so that saved souls can't carry a
    /// piece far ahead of its hero.</summary>
    public static int GearSoulPrice(int level) => gearSouls[level];

    static readonly int[] gearSouls = InSoul([.. Enumerable.Range(0, GearLevels).Select(level =>
    {
        double wearer = Min(LevelAt(GearStrength(level)), level * level / 4.0);        // the first levels pass quickly, with gear ahead of the hero
        return (GearPrice(level) * (1 + Min(level, 80) / 85.0), wearer);
    })]);

    /// <summary>Gold for one upgrade of a skill between two hero levels: a tenth of the skill budget, because every path through the tree has ten
    /// nodes.</summary>
    public static int SkillPrice(int from, int to)
    {
        double time = MinutesAt(HeroStrength(to)) - MinutesAt(HeroStrength(from));
        return RoundPrice(skillBudget * GoldPerMinute * IncomeFactor(HeroStrength(from)) * time / 10);
    }

    // ---- exchange rate of souls

    /// <summary>Minutes of play that a soul is worth wherever it buys the same things as gold. Souls are earned faster than that: about sixty a day without
    /// paying, and three times as many by a player who uses the doubled first purchase and the limited offers. All of them together must not replace more than
    /// half an evening of play, or buying would skip the game.</summary>
    public const double MinutesPerSoul = 0.12;

    /// <summary>Gold per minute for a hero of this level, including raids, quests and gifts.</summary>
    public static double GoldAt(double level) => (gearBudget + skillBudget) * GoldPerMinute * IncomeFactor(HeroStrength(level));

    /// <summary>Converts a price in gold to souls, for players who pay it at this level.</summary>
    public static int InSoul(double gold, double level) => (int)Max(1, Round(gold / GoldAt(level) / MinutesPerSoul));

    /// <summary>Converts prices that are displayed side by side. Both currencies put them in the same order.</summary>
    public static int[] InSoul(IReadOnlyList<(double Gold, double Level)> prices)
    {
        var souls = new int[prices.Count];
        int most = 0;
        foreach (var (i, price) in prices.Index().OrderBy(row => row.Item.Gold)) souls[i] = most = Max(most, InSoul(price.Gold, price.Level));
        return souls;
    }

    /// <summary>Rounds to two significant digits, so that prices are easy to read. The minimum is 5.</summary>
    public static int RoundPrice(double value)
    {
        if (value < 100) return (int)Max(5, Round(value / 5) * 5);
        double unit = Pow(10, (int)Log10((int)value) - 1);
        return (int)(Round(value / unit) * unit);
    }
}

/// <summary>The stats that determine a character's strength.</summary>
readonly record struct Fighter(double Damage, double Defence, double Health)
{
    public static Fighter operator *(Fighter fighter, double strength) =>
        new(fighter.Damage * strength, fighter.Defence * strength, fighter.Health * strength);
}
