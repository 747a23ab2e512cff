namespace Krelo.Balance;

/// <summary>The five heroes, their companions and their equipment.</summary>
static class HeroPlan
{
    /// <summary>How much of a hero the equipment is: it counts, yet a naked hero can still fight.</summary>
    static readonly Fighter worn = new(Curve.Par.Damage / 3, Curve.Par.Defence * 0.4, Curve.Par.Health / 3),
        own = new(Curve.Par.Damage - worn.Damage, Curve.Par.Defence - worn.Defence, Curve.Par.Health - worn.Health);

    readonly record struct Traits(double Damage, double Defence, double Health, double CritRate, double AttackSpeed, double Speed, double Magic);

    /// <summary>Five ways to be worth the same. The first is the yardstick, and has a little more to lose: everybody begins with her.</summary>
    static readonly Traits[] traits =
    [
        new(1.00, 1.00, 1.08, 0.08, 1.00, 5.0, 0.05),   // sword: easy to like
        new(1.20, 1.15, 1.08, 0.06, 1.00, 4.8, 0.08),   // hammer: slow and heavy
        new(0.90, 0.90, 0.92, 0.08, 1.15, 5.2, 0.05),   // gun: safe distance, thin skin
        new(0.94, 0.85, 0.88, 0.14, 1.10, 5.6, 0.05),   // bow: fast, lives by critical hits
        new(1.05, 0.80, 0.85, 0.08, 1.00, 4.8, 0.15),   // staff: strong, fragile, shrugs off spells
    ];

    /// <summary>NextExp, Attack, Def, HpMax, Crit, CritRate, SpeedAttack, Speed, reduceMagic.</summary>
    static object[] Level(Traits hero, int level)
    {
        var at = own * Curve.HeroStrength(level);
        double grown = level / (Curve.HeroLevels - 1.0);
        return [Curve.NextExp(level), Round(at.Damage * hero.Damage, 1), Round(at.Defence * hero.Defence, 1), Round(at.Health * hero.Health),
            Round(1.5 + 0.5 * grown, 3), Round(hero.CritRate + 0.10 * grown, 4), hero.AttackSpeed, hero.Speed, Round(hero.Magic + 0.10 * grown, 4)];
    }

    /// <summary>Look, attack, defence, health, critical factor, gold, soul: one row serves weapon, armour, ring and amulet.</summary>
    static object[] Gear(int level)
    {
        var at = worn * Curve.GearStrength(level);
        double critical = 0.02 * level + 0.2 * (1 - Exp(-level / 4.0));     // linear, so that no amulet level is ever worthless
        int look = new[] { 20, 50, 90, 130 }.Count(first => level >= first);
        bool last = level == Curve.GearLevels - 1;
        return [look, Round(at.Damage, 1), Round(at.Defence, 1), Round(at.Health), Round(critical, 3),
            last ? 0 : Curve.GearPrice(level), last ? 0 : Curve.GearSoulPrice(level)];
    }

    /// <summary>What one hit of each companion is worth in blows of its master: some strike seldom, and some a whole crowd at once.</summary>
    static readonly double[] companions = [1, 0.6, 0.65, 0.8, 0.75];

    /// <summary>A companion strikes with a share of its master's damage, so one table serves beginners and veterans.</summary>
    static IEnumerable<object[]> Companion(double share) => Enumerable.Range(0, Curve.SkillLevels).Select(level =>
        new object[] { 0, 1, Round(share * (1 + 0.04 * level), 3), 0, 4, 1, 1.5, 0.1, 0, 0, 0 });

    public static IEnumerable<Sheet> Sheets
    {
        get
        {
            for (int hero = 0; hero < Curve.Heroes; hero++)
            {
                var of = traits[hero];
                yield return new($"heroes/hero{hero}_levels", "", Enumerable.Range(0, Curve.HeroLevels).Select(level => Level(of, level)));
                yield return new($"heroes/companion{hero}_levels", FoePlan.Columns, Companion(companions[hero]));
            }
            yield return new("heroes/summoner_levels", FoePlan.Columns, Companion(0.3));
            yield return new("heroes/equipment_levels", "", Enumerable.Range(0, Curve.GearLevels).Select(Gear));
        }
    }
}
