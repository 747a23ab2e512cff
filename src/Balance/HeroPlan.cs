namespace Krelo.Balance;

/// <summary>Generates the tables of the five heroes, their companions and their equipment.</summary>
static class HeroPlan
{
    /// <summary>Stats at strength 1 that come from equipment, and those of the hero alone: equipment matters, but a hero without any can still fight.</summary>
    static readonly Fighter gearStats = new(Curve.BaseStats.Damage / 3, Curve.BaseStats.Defence * 0.4, Curve.BaseStats.Health / 3),
        heroStats = new(Curve.BaseStats.Damage - gearStats.Damage, Curve.BaseStats.Defence - gearStats.Defence, Curve.BaseStats.Health - gearStats.Health);

    readonly record struct Traits(double Damage, double Defence, double Health, double CritRate, double AttackSpeed, double Speed, double Magic);

    /// <summary>Factors on the stats by hero, all about equally strong. Hero 0 is the reference; she has some more health, because every player begins with
    /// her.</summary>
    static readonly Traits[] traits =
    [
        // damage, defence, health, critical rate, attack speed, speed, magic
        new(1.00, 1.00, 1.08, 0.08, 1.00, 5.0, 0.05),   // sword: average, with a little more health
        new(1.20, 1.15, 1.08, 0.06, 1.00, 4.8, 0.08),   // hammer: slow and heavy
        new(0.90, 0.90, 0.92, 0.08, 1.15, 5.2, 0.05),   // gun: keeps a safe distance, little health
        new(0.94, 0.85, 0.88, 0.14, 1.10, 5.6, 0.05),   // bow: fast, relies on critical hits
        new(1.05, 0.80, 0.85, 0.08, 1.00, 4.8, 0.15),   // staff: strong, fragile, resists magic
    ];

    /// <summary>A row of the level table: NextExp, Attack, Def, HpMax, Crit, CritRate, SpeedAttack, Speed, reduceMagic.</summary>
    static object[] Level(Traits hero, int level)
    {
        var at = heroStats * Curve.HeroStrength(level);
        double grown = level / (Curve.HeroLevels - 1.0);
        return [Curve.NextExp(level), Round(at.Damage * hero.Damage, 1), Round(at.Defence * hero.Defence, 1), Round(at.Health * hero.Health),
            Round(1.5 + 0.5 * grown, 3), Round(hero.CritRate + 0.10 * grown, 4), hero.AttackSpeed, hero.Speed, Round(hero.Magic + 0.10 * grown, 4)];
    }

    /// <summary>A row of the equipment table: look, attack, defence, health, critical factor, price in gold, price in souls. It serves weapon, armour, ring and
    /// amulet.</summary>
    static object[] Gear(int level)
    {
        var at = gearStats * Curve.GearStrength(level);
        double critical = 0.02 * level + 0.2 * (1 - Exp(-level / 4.0));     // linear, so that every amulet level adds something
        int look = new[] { 20, 50, 90, 130 }.Count(first => level >= first);
        bool last = level == Curve.GearLevels - 1;
        return [look, Round(at.Damage, 1), Round(at.Defence, 1), Round(at.Health), Round(critical, 3),
            last ? 0 : Curve.GearPrice(level), last ? 0 : Curve.GearSoulPrice(level)];
    }

    /// <summary>Damage of one companion hit by hero, as a share of the hero's damage: some companions attack rarely, some hit a whole crowd.</summary>
    static readonly double[] companions = [1, 0.6, 0.65, 0.8, 0.75];

    /// <summary>Level table of a companion. Its damage is a share of the hero's, so one table serves all hero levels.</summary>
    static IEnumerable<object[]> Companion(double share) => Enumerable.Range(0, Curve.SkillLevels).Select(level =>
        new object[] { 0, 1, Round(share * (1 + 0.04 * level), 3), 0, 4, 1, 1.5, 0.1, 0, 0, 0 });

    public static IEnumerable<GeneratedTable> Tables
    {
        get
        {
            for (int hero = 0; hero < Curve.Heroes; hero++)
            {
                var of = traits[hero];
                yield return new($"heroes/hero{hero}_levels", "", Enumerable.Range(0, Curve.HeroLevels).Select(level => Level(of, level)));
                yield return new($"heroes/companion{hero}_levels", EnemyPlan.Columns, Companion(companions[hero]));
            }
            yield return new("heroes/summoner_levels", EnemyPlan.Columns, Companion(0.3));
            yield return new("heroes/equipment_levels", "", Enumerable.Range(0, Curve.GearLevels).Select(Gear));
        }
    }
}
