namespace Krelo.Balance;

/// <summary>Combat role of an enemy, which determines its stats.</summary>
enum Kind { Grunt, Runner, Shooter, Flyer, Guard, Brute, MiniBoss, Boss, Small }

/// <summary>Generates the tables of enemies and difficulties.</summary>
static class EnemyPlan
{
    /// <summary>Stats of an enemy relative to the hero who is expected to meet it.</summary>
    /// <param name="HitsToKill">Hits that kill it.</param>
    /// <param name="DamageShare">Share of the hero's health that one of its hits costs. Its attack exceeds the hero's defence by so much that a level more
    /// or less changes little.</param>
    /// <param name="Armour">Its defence, as a share of the hero's damage.</param>
    /// <param name="AttackSpeed">Low, because a hit that hurts this much must leave time to notice it, finish the own attack and step aside.</param>
    /// <param name="Magic">Share of magic damage that it resists.</param>
    /// <param name="RewardFactor">Factor on the experience and gold that it pays.</param>
    readonly record struct EnemyTraits(double HitsToKill, double DamageShare, double Armour,
        double Speed, double AttackSpeed, double CritRate, double Magic, double RewardFactor);

    static readonly Dictionary<Kind, EnemyTraits> traits = new()
    {
        // hits to kill, damage, armour, speed, attack speed, critical rate, magic, reward
        [Kind.Grunt] = new(4, 0.058, 0.04, 2.2, 0.55, 0.03, 0.00, 1.0),
        [Kind.Runner] = new(3, 0.050, 0.00, 3.2, 0.70, 0.04, 0.00, 0.8),
        [Kind.Shooter] = new(3, 0.055, 0.02, 1.8, 0.48, 0.05, 0.05, 1.0),
        [Kind.Flyer] = new(3, 0.050, 0.00, 2.6, 0.50, 0.04, 0.05, 0.9),
        [Kind.Guard] = new(5, 0.065, 0.15, 1.8, 0.50, 0.03, 0.10, 1.5),
        [Kind.Brute] = new(6, 0.085, 0.08, 1.5, 0.50, 0.06, 0.10, 1.8),
        [Kind.MiniBoss] = new(66, 0.052, 0.10, 2.0, 0.90, 0.05, 0.15, 12.0),
        [Kind.Boss] = new(125, 0.048, 0.10, 2.0, 0.90, 0.05, 0.20, 25.0),
        [Kind.Small] = new(0.8, 0.015, 0.00, 3.4, 1.20, 0.02, 0.00, 0.0),       // spawned by the last boss, pays nothing
    };

    /// <summary>Role by id of the enemy.</summary>
    static readonly Kind[] kinds =
    [
        Kind.Grunt, Kind.Runner, Kind.Shooter, Kind.Flyer, Kind.Guard, Kind.Brute, Kind.MiniBoss, Kind.Boss,
        Kind.Grunt, Kind.Runner, Kind.Shooter, Kind.Flyer, Kind.Guard, Kind.Brute, Kind.MiniBoss, Kind.Boss,
        Kind.Grunt, Kind.Runner, Kind.Shooter, Kind.Guard, Kind.Brute, Kind.Runner, Kind.MiniBoss, Kind.Boss,
        Kind.Grunt, Kind.Runner, Kind.Shooter, Kind.Guard, Kind.Brute, Kind.Flyer, Kind.MiniBoss, Kind.Boss,
        Kind.Grunt, Kind.Runner, Kind.Shooter, Kind.Guard, Kind.Brute, Kind.Shooter, Kind.Boss, Kind.Guard,
        Kind.Grunt, Kind.Runner, Kind.Shooter, Kind.Guard, Kind.Brute, Kind.Shooter, Kind.Boss, Kind.Small,
    ];

    public static int Count => kinds.Length;
    public static Kind KindOf(int enemy) => kinds[enemy];
    public static double HitsToKill(int enemy) => traits[kinds[enemy]].HitsToKill;

    /// <summary>Number of phases, each with a table of its own: General Backwards fights on horseback, then on foot; the Committee loses five heads.</summary>
    static int Phases(int enemy) => enemy switch { 7 => 2, 31 => 5, _ => 1 };

    // ---- levels

    /// <summary>Reward for an ordinary kill at strength 1.</summary>
    const double killGold = 2, killExp = 6;

    public const string Columns = "NextExp HpMax Attack Def Speed SpeedAttack Crit CritRate coinMin coinMax reduceMagic";

    public static double Health(int enemy, int level)
    {
        int place = Curve.Stages * Lands.Of(enemy) + level;
        var traitsOfKind = traits[kinds[enemy]];
        double hitFactors = traitsOfKind.HitsToKill * (1 + place / 300.0) / Phases(enemy);        // skills, critical hits and charms add to the hero's damage
        return Round((hitFactors - 0.15) * Curve.BaseStats.Damage * StagePlan.Strength(place) * (1 - traitsOfKind.Armour));
    }

    public static double Attack(int enemy, int level, int phase = 2)
    {
        int place = Curve.Stages * Lands.Of(enemy) + level;
        var par = Curve.BaseStats * StagePlan.Strength(place);
        // The first land is easier, except for its first stages: players who have just bought their first armour have more of it than their level suggests.
        double firstLandFactor = place < 4 ? 1.08 : Clamp(0.65 + 0.015 * place, 0.83, 1);
        double healthShare = traits[kinds[enemy]].DamageShare * firstLandFactor * (1 + place / 450.0)
            * DamageFactor(enemy, phase) * HitWeight(enemy) * LastLandFactor(enemy, level);
        return Round(par.Defence + healthShare * par.Health, 1);
    }

    public static double Defence(int enemy, int level) =>
        Round(traits[kinds[enemy]].Armour * Curve.BaseStats.Damage * StagePlan.Strength(Curve.Stages * Lands.Of(enemy) + level), 1);

    /// <summary>Movement speed. The General's horse is faster than its rider.</summary>
    static double Speed(int enemy, int phase) => IsHorse(enemy, phase) ? 5 : traits[kinds[enemy]].Speed;

    static bool IsHorse(int enemy, int phase) => (enemy, phase) == (7, 1);

    /// <summary>Share of the time in which an enemy can be hit, by id; 1 if it isn't listed. Lower for enemies that roll away, fly up, vanish or close a lid;
    /// above 1 for enemies that stand so close together that one hit strikes several. Measured in played stages.</summary>
    static readonly Dictionary<int, double> exposure = new()
    {
        [0] = 1.4, [1] = 1.4, [8] = 0.75, [11] = 0.75, [12] = 0.9, [13] = 0.9, [16] = 0.8, [17] = 0.85, [19] = 0.85, [24] = 0.75, [27] = 0.8, [28] = 0.8,
        [32] = 0.9, [33] = 0.5, [35] = 0.8, [36] = 0.8, [39] = 0.7, [40] = 0.55, [41] = 0.7, [43] = 0.6, [44] = 0.7, [45] = 0.6,
    };

    /// <summary>Share of the time in which an enemy can be hit in a phase. The General's horse runs past the hero and must turn round.</summary>
    public static double Exposure(int enemy, int phase) => IsHorse(enemy, phase) ? 0.25 : exposure.GetValueOrDefault(enemy, 1);

    /// <summary>Attack speed of enemies whose attack clips have a long wind-up, which gives warning enough. In the last land also of enemies that hurt so much
    /// that they must attack rarely.</summary>
    static readonly Dictionary<int, double> slowAttackSpeeds = new()
    {
        [16] = 0.7, [24] = 0.65, [32] = 0.75, [34] = 0.6, [37] = 0.65, [43] = 0.4, [44] = 0.65, [45] = 0.33,
    };

    /// <summary>Share of the nominal attacks that really happen, by land: some creatures prepare long, or hit more lightly than their weight suggests. Measured
    /// in played stages.</summary>
    static readonly double[] attackRates = [0.95, 0.82, 0.58, 0.5, 0.5, 0.52];

    /// <summary>Share of the nominal attacks that an enemy really makes in a phase. Heavier hits are rarer, and each pass of the General's horse is one
    /// attack.</summary>
    public static double AttackRate(int enemy, int phase) => attackRates[Lands.Of(enemy)] * (IsHorse(enemy, phase) ? 0.5 : 1) / HitWeight(enemy);

    /// <summary>Factors on damage and attack speed of ordinary enemies, by land. In later lands heroes wear more than their level requires and enemies take
    /// turns, so single hits are heavier and rarer there.</summary>
    static readonly (double HitWeight, double Haste)[] hitFactors = [(1.12, 1), (1.15, 1), (1, 1), (1.18, 1), (1.6, 0.7), (1.5, 0.65)];

    /// <summary>Minimum attack speed after that factor: slower enemies would look idle. Brutes are slow anyway and keep their speed.</summary>
    const double minAttackSpeed = 0.55;

    /// <summary>Factor on the damage of a single hit, by id; 1 if it isn't listed.</summary>
    static readonly Dictionary<int, double> hitWeights = new()
    {
        [7] = 1.4, [22] = 1.05, [30] = 0.9, [31] = 0.8, [32] = 1.4, [35] = 1.08, [36] = 0.75, [37] = 1.5, [38] = 1.5, [39] = 0.65,
        [41] = 0.75, [42] = 0.72, [44] = 0.75, [45] = 1.55, [46] = 1.5,
    };

    static bool IsOrdinary(int enemy) => kinds[enemy] is not (Kind.MiniBoss or Kind.Boss or Kind.Small);

    /// <summary>Damage of a single hit, relative to ordinary enemies of the first lands.</summary>
    public static double HitWeight(int enemy) => (IsOrdinary(enemy) ? hitFactors[Lands.Of(enemy)].HitWeight : 1) * hitWeights.GetValueOrDefault(enemy, 1);

    /// <summary>Factor on the damage of ordinary enemies in the last land, where heroes gain armour quickly: without it, the first stages would be too hard or
    /// the last ones too easy.</summary>
    static double LastLandFactor(int enemy, int level) => IsOrdinary(enemy) && Lands.Of(enemy) == Curve.Maps - 1 ? 0.86 + 0.02 * Min(level, 10) : 1;

    static double AttackSpeed(int enemy)
    {
        double own = slowAttackSpeeds.GetValueOrDefault(enemy, traits[kinds[enemy]].AttackSpeed);
        return IsOrdinary(enemy) && kinds[enemy] != Kind.Brute ? Round(Min(own, Max(minAttackSpeed, own * hitFactors[Lands.Of(enemy)].Haste)), 2) : own;
    }

    /// <summary>Factor on damage by land. Enemies of later lands attack more rarely, so they must hurt more to be taken seriously.</summary>
    static readonly double[] landDamageFactors = [1, 1.04, 1.5, 1.42, 1.36, 1.3];

    /// <summary>Factor on damage by id: below 1 for enemies that hit often, above 1 for enemies that hit rarely or with many small hits.</summary>
    static readonly Dictionary<int, double> temper = new()
    {
        [1] = 1.12, [2] = 1.04, [3] = 1.12, [6] = 1.3, [7] = 0.88, [10] = 1.2, [15] = 1.35, [22] = 0.75, [23] = 0.82, [38] = 0.84,
    };

    static double DamageFactor(int enemy, int phase) => landDamageFactors[Lands.Of(enemy)] * (IsHorse(enemy, phase) ? 0.85 : temper.GetValueOrDefault(enemy, 1));

    /// <summary>Factor on health: lower for enemies that are out of reach most of the time.</summary>
    static double HealthFactor(int enemy, int phase) => IsHorse(enemy, phase) ? 0.1 : enemy switch { 15 => 0.6, 46 => 0.85, _ => 1 };

    /// <summary>Share of the rewards that a phase pays. The General's horse pays nothing.</summary>
    static double Share(int enemy, int phase) => enemy == 7 ? phase - 1 : 1.0 / Phases(enemy);

    static object[] Level(int enemy, int level, int phase)
    {
        var traitsOfKind = traits[kinds[enemy]];
        double worth = traitsOfKind.RewardFactor * Curve.IncomeFactor(StagePlan.Strength(Curve.Stages * Lands.Of(enemy) + level)) * Share(enemy, phase);
        return [Round(killExp * worth, 1), Round(Health(enemy, level) * HealthFactor(enemy, phase)), Attack(enemy, level, phase), Defence(enemy, level),
            Speed(enemy, phase), AttackSpeed(enemy), 1.5,
            traitsOfKind.CritRate, Round(0.7 * killGold * worth, 2), worth > 0 ? Round(1.3 * killGold * worth + 1, 2) : 0, traitsOfKind.Magic];
    }

    // ---- difficulties

    public readonly record struct Difficulty(double Damage, double Defence, double Health, double Pay);

    /// <summary>Factors of a difficulty, from 0. Each one requires a hero 2.65 times as strong; health, damage and defence grow alike, so a fight at the
    /// expected strength feels the same on every difficulty.</summary>
    public static Difficulty On(int difficulty)
    {
        double strength = Pow(2.65, difficulty);
        return new(strength * Pow(1.08, difficulty), strength, strength * Pow(1.2, difficulty), Curve.IncomeFactor(strength));
    }

    static object[] Row(string name, int d)
    {
        var (damage, defence, health, pay) = On(d);
        return [name, Round(damage, 3), Round(defence, 3), Round(health, 3), 0.1 * d, 1 + 0.05 * d, 1 + 0.1 * d, 1 + 0.25 * d,
            Round(pay, 3), Round(pay, 3), 1 + d, Round(pay, 3), Round(pay, 3)];
    }

    /// <summary>Factor on the health of special enemies.</summary>
    public const double SpecialHealth = 2.5;

    public static IEnumerable<GeneratedTable> Tables
    {
        get
        {
            for (int enemy = 0; enemy < kinds.Length; enemy++)
                for (int phase = 1, id = enemy; phase <= Phases(id); phase++)
                {
                    int now = phase;
                    yield return new($"enemies/{id:00}_levels" + (Phases(id) > 1 ? $"_phase{phase}" : ""), Columns,
                        Enumerable.Range(0, Curve.EnemyLevels).Select(level => Level(id, level, now)));
                }
            yield return new("enemies/difficulties", "difficult damage def hp moveSpeed attackSpeed critDamage critRate gold exp score bonusExp bonusGold",
                [Row("None", 0), .. Enumerable.Range(0, Curve.Difficulties).Select(d => Row(StagePlan.NameOf(d), d))]);
            yield return new("enemies/special", "specialAttack specialDef specialHp specialCritRate specialCritDamage specialMoveSpeed "
                + "specialAttackSpeed specialMagicResistance specialExp specialSize specialGold specialScore",
                [[1.25, 1.2, SpecialHealth, 0.5, 1.2, 1.1, 1.1, 1, 3, 1.25, 1.8, 3]]);              // gold is multiplied twice in a match: 1.8 × 1.8
        }
    }
}
