namespace Krelo.Balance;

/// <summary>The curves that everything else is worked out from, each with the reason for its shape.</summary>
/// <remarks>One scale carries the whole game: strength. A new hero has strength 1; a hero of strength 10 hits ten times as hard, shrugs
/// off ten times as much and has ten times the health. Enemies, rewards and prices all follow from the hero who is expected to meet
/// them, so one change here moves everything that hangs on it.</remarks>
static class Curve
{
    public const int HeroLevels = 500, GearLevels = 150, SkillLevels = 11, EnemyLevels = 101;
    public const int Maps = 6, Stages = 15, Heroes = 5, Difficulties = 5;

    /// <summary>What a hero has at strength 1, equipment included.</summary>
    public static readonly Fighter Par = new(60, 20, 650);

    // ---- strength

    /// <summary>8 % more for the first level-up, under 1 % for the four hundredth: early growth is felt, late numbers stay finite.</summary>
    public static double HeroStrength(double level) => Pow(1 + level / 34, 2.7);

    /// <summary>The number that the game shows for it.</summary>
    public static double PowerAt(double strength) => Power.Of((float)Par.Damage, (float)Par.Defence, (float)Par.Health) * strength;

    /// <summary>The same total growth in 149 bigger steps: buying a piece must always show on the screen.</summary>
    public static double GearStrength(int level) => Pow(1 + level / 7.0, 2.25);

    // ---- time

    /// <summary>Half a minute for the first level, a quarter of an hour from level 20 on: a few level-ups in every sitting.</summary>
    static double MinutesPerLevel(int level) => 15.2 * (1 - Exp(-Pow((level + 1) / 10.0, 1.5))) * Pow(Max(1, level / 400.0), 3);

    /// <summary>Minutes played when a level is reached.</summary>
    static readonly double[] minutes = Sums(Enumerable.Range(0, HeroLevels).Select(MinutesPerLevel));

    static double[] Sums(IEnumerable<double> parts)
    {
        double sum = 0;
        return [0, .. parts.Select(part => sum += part)];
    }

    static double LevelAt(double strength) => 34 * (Pow(strength, 1 / 2.7) - 1);

    /// <summary>The same plan read backwards: how long a hero needs to become so strong.</summary>
    public static double MinutesAt(double strength)
    {
        double level = LevelAt(strength);
        int whole = Min((int)level, HeroLevels - 1);
        return minutes[whole] + (level - whole) * MinutesPerLevel(whole);
    }

    // ---- income and prices

    /// <summary>Gold and experience a minute at strength 1, menus and defeats included.</summary>
    public const double GoldPerMinute = 135, ExpPerMinute = 130;

    /// <summary>Shares of that gold; raids, quests and gifts pay for the rest.</summary>
    const double gearBudget = 1.04, skillBudget = 0.39;

    /// <summary>Square root: the hardest stage you can beat always pays best, but old stages stay worth a visit.</summary>
    public static double Reward(double strength) => Sqrt(strength);

    /// <summary>Income times planned time. Kept far below 16.7 million, where single precision starts to lose whole points.</summary>
    public static int NextExp(int level) => (int)Round(ExpPerMinute * Reward(HeroStrength(level)) * MinutesPerLevel(level));

    /// <summary>Four pieces share the gold of the time planned for a level. The first ten steps are cheaper than that, and start gently,
    /// so that in the beginning the bonus of every single stage buys something.</summary>
    public static int GearPrice(int level)
    {
        double time = (MinutesAt(GearStrength(level + 1)) - MinutesAt(GearStrength(level))) / 4;
        double gold = gearBudget * (1 + level / 600.0) * GoldPerMinute * Reward(GearStrength(level)) * time;
        return Nice(Min(gold, 135 * Exp(Pow(level / 3.55, 1.32))));
    }

    /// <summary>In souls it takes as long to earn as in gold, and longer for higher levels: a full purse must not carry a piece far ahead of its
    /// hero.</summary>
    public static int GearSoulPrice(int level) => gearSouls[level];

    static readonly int[] gearSouls = InSoul([.. Enumerable.Range(0, GearLevels).Select(level =>
    {
        double wearer = Min(LevelAt(GearStrength(level)), level * level / 4.0);        // the first levels come quickly: gear is ahead of its hero then
        return (GearPrice(level) * (1 + Min(level, 80) / 85.0), wearer);
    })]);

    /// <summary>A tenth of the skill budget between two hero levels, for there are ten nodes on every way through the tree.</summary>
    public static int SkillPrice(int from, int to)
    {
        double time = MinutesAt(HeroStrength(to)) - MinutesAt(HeroStrength(from));
        return Nice(skillBudget * GoldPerMinute * Reward(HeroStrength(from)) * time / 10);
    }

    // ---- the measure of all prices

    /// <summary>Minutes of play that a soul is worth, wherever it buys what gold buys too. It comes faster: who never pays has sixty a day, and a clever buyer
    /// three times as many, for his first pack counts twice, and then he waits for bargains. All together they must not bring more than half of an evening, or
    /// who buys skips the game.</summary>
    public const double SoulMinutes = 0.12;

    /// <summary>Gold that a minute brings to a hero of this level, with all that raids, quests and gifts add.</summary>
    public static double GoldAt(double level) => (gearBudget + skillBudget) * GoldPerMinute * Reward(HeroStrength(level));

    /// <summary>A price in souls beside one in gold, for those who pay it at this level.</summary>
    public static int InSoul(double gold, double level) => (int)Max(1, Round(gold / GoldAt(level) / SoulMinutes));

    /// <summary>The same for things that lie side by side: what is dearer in gold is never cheaper in souls.</summary>
    public static int[] InSoul(IReadOnlyList<(double Gold, double Level)> prices)
    {
        var souls = new int[prices.Count];
        int most = 0;
        foreach (var (i, price) in prices.Index().OrderBy(row => row.Item.Gold)) souls[i] = most = Max(most, InSoul(price.Gold, price.Level));
        return souls;
    }

    /// <summary>Two leading digits: prices that can be read at a glance.</summary>
    public static int Nice(double value)
    {
        if (value < 100) return (int)Max(5, Round(value / 5) * 5);
        double unit = Pow(10, (int)Log10((int)value) - 1);
        return (int)(Round(value / unit) * unit);
    }
}

/// <summary>The three numbers that make a fighter.</summary>
readonly record struct Fighter(double Damage, double Defence, double Health)
{
    public static Fighter operator *(Fighter fighter, double strength) =>
        new(fighter.Damage * strength, fighter.Defence * strength, fighter.Health * strength);
}
