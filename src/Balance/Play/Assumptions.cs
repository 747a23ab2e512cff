namespace Krelo.Balance;

/// <summary>Assumptions about players and fights. Replace them with measurements as soon as there are players to measure.</summary>
static class Assumptions
{
    /// <summary>Seconds between hits of a hero and of an enemy at attack speed 1. The animations must match them.</summary>
    public const double HeroAttackInterval = 0.45, EnemyAttackInterval = 2.2;

    /// <summary>Enemies struck by one hit, drawn at random: every third hit strikes two.</summary>
    public static readonly int[] EnemiesPerHit = [1, 1, 2];

    /// <summary>Share of dropped potions that the player picks up in time.</summary>
    public const double PotionPickupShare = 0.75;

    /// <summary>Random spread of the damage that a player takes, from match to match.</summary>
    public const double DamageSpread = 0.25;

    /// <summary>Minutes between two matches, and of a session.</summary>
    public const double MenuMinutes = 2.0 / 3, SessionMinutes = 45;

    /// <summary>Share of a stage's recommended strength at which a player tries it: before the first defeat, afterwards, and on harder difficulties.</summary>
    public const double FirstConfidence = 0.75, LaterConfidence = 0.9, HardConfidence = 1;

    /// <summary>Nodes of the skill tree in the order in which they are learned: health, critical hits, life steal.</summary>
    public static readonly int[] SkillOrder = [0, 1, 2, 4, 6, 10, 12, 13, 15, 19];

    /// <summary>Hits that the summoned companion deals before it leaves.</summary>
    public const double CompanionHits = 14;
}

/// <summary>Skill of a player: share of the time beside an enemy spent hitting it, and share of attacks evaded.</summary>
sealed record PlayerSkill(string Name, double AttackShare, double EvadeShare)
{
    public static readonly PlayerSkill Typical = new("typical", 0.62, 0.52), Clumsy = new("clumsy", 0.52, 0.42), Deft = new("deft", 0.72, 0.64);
}

/// <summary>Stat of a hero that a charm can raise.</summary>
enum Gain { Damage, Defence, Health, Speed, Crit, CritRate, Gold, Exp }

/// <summary>Average value of the effects of charms over a match.</summary>
static class CharmValue
{
    /// <summary>The stats that an effect raises, and the factor on its value. Effects without an entry count as nothing.</summary>
    static readonly Dictionary<StatType, (Gain Gain, double Share)[]> raisedStats = new()
    {
        [StatType.PhysicalDamage] = [(Gain.Damage, 1)],
        [StatType.PhysicalDefense] = [(Gain.Defence, 1)],
        [StatType.Health] = [(Gain.Health, 1)],
        [StatType.AttackSpeed] = [(Gain.Speed, 1)],
        [StatType.CritRate] = [(Gain.CritRate, 1)],
        [StatType.CritDamage] = [(Gain.Crit, 1)],
        [StatType.AddGoldDrop] = [(Gain.Gold, 1)],
        [StatType.AddExpReceive] = [(Gain.Exp, 1)],
        [StatType.ComboHit] = [(Gain.Damage, 10)],
        [StatType.PhysicalDamageStackPlayerEnemy] = [(Gain.Damage, 16)],
        [StatType.PhysicalDefenseStackPlayerEnemy] = [(Gain.Defence, 16)],
        [StatType.HealthStackPlayerEnemy] = [(Gain.Health, 16)],
        [StatType.EnvyTimeAddAttackPlayer] = [(Gain.Damage, 0.9)],
        [StatType.EnvyTimeAddDefensePlayer] = [(Gain.Defence, 0.9)],
        [StatType.EnvyTimeAddHealthPlayer] = [(Gain.Health, 0.9)],
        [StatType.LustTimeAddAttackPlayer] = [(Gain.Damage, 0.9)],
        [StatType.DongSonDrum] = [(Gain.Damage, 0.25)],
        [StatType.PhysicalResistance] = [(Gain.Health, 1.5)],
        [StatType.ReduceAttackEnemyInit] = [(Gain.Health, 1.5)],
        [StatType.AncientCrown] = [(Gain.Damage, 3), (Gain.Health, 3)],
        [StatType.HolyGrail] = [(Gain.Damage, 6), (Gain.Health, 6), (Gain.Defence, 6)],
        [StatType.MaskOfGreed] = [(Gain.Damage, 45), (Gain.Health, 45), (Gain.Defence, 45)],
        [StatType.PandoraBox] = [(Gain.Damage, 55), (Gain.Health, 55), (Gain.Defence, 55)],
        [StatType.PhilosopherStone] = [(Gain.Damage, 3)],
        [StatType.RebornPhilosopherStone] = [(Gain.Health, 0.6)],
    };

    /// <summary>How much players value each <see cref="Gain"/> when they choose charms.</summary>
    static readonly double[] preferences = [1, 0.6, 1, 1, 0.2, 0.9, 0.1, 0.1];

    /// <summary>What a charm of this level adds, by <see cref="Gain"/>.</summary>
    public static double[] Of(ObjectDataManager data, int charm, int level)
    {
        var gains = new double[preferences.Length];
        foreach (int id in data.accessoriesData.AccessoriesDataDict[charm].listIdsPropertype)
        {
            var property = data.accessoriesData.PropertiesDataDict[id];
            if (!raisedStats.TryGetValue(property.statType, out var parts)) continue;
            foreach (var (gain, share) in parts) gains[(int)gain] += share * property.valuePerLevel![level];
        }
        return gains;
    }

    public static double Preference(double[] gains) => gains.Zip(preferences, (gain, like) => gain * like).Sum();
}
