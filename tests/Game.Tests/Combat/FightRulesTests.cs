/*
 * Feeds hand-picked numbers to the static damage, coin and star rules and compares the results,
 * with no stage or hero involved.
 */
using Krelo.Combat;
using Krelo.Data;

namespace Krelo.Tests.Combat;

public class FightRulesTests
{
    [Fact]
    public void Every_hit_does_at_least_one_damage()
    {
        Assert.Equal(1, FightRules.DamageToEnemy(-490, critical: 3));
        Assert.Equal(1, FightRules.SkillDamageToEnemy(FightRules.AfterResistance(50, 1)));
        Assert.Equal(2, FightRules.DamageToHero(-490, critical: 2));         // raised to 1 before the critical factor
    }

    [Fact]
    public void Damage_to_enemies_is_rounded_up()
    {
        Assert.Equal(0, FightRules.HitDamage(1, -2));
        // 29.5 × 1.55 = 45.725 gives 46, 20 + 5.5 = 25.5 gives 26, and 50 less 9 % = 45.5 gives
        // 46.
        Assert.Equal(46, FightRules.DamageToEnemy(29.5f, critical: 1.55f));
        Assert.Equal(26, FightRules.DamageToEnemy(20, desolator: 5.5f));
        Assert.Equal(46, FightRules.SkillDamageToEnemy(FightRules.AfterResistance(50, 0.09f)));
    }

    [Fact]
    public void Special_enemy_applies_its_gold_factor_twice()
    {
        var difficulty = new DataGameDifficult { gold = 1.5f };
        Assert.Equal(7, FightRules.Coins(5, difficulty));
        // The fraction is dropped after each factor: 7 × 1.8 = 12.6 gives 12, and 12 × 1.8 = 21.6
        // gives 21. Rounding only at the end would give 24.
        Assert.Equal(21, FightRules.Coins(5, difficulty, new() { specialGold = 1.8f }));        // 7 → 12 → 21
    }

    [Theory]
    [InlineData(105, 3, 301)]
    [InlineData(104, 2, 150)]
    [InlineData(74, 1, 100)]
    public void Stars_need_more_time_left_than_their_limit(float left, int stars, int gold)
    {
        // A time equal to a limit doesn't reach it: 104 earns two stars, 74 only one. The bonus of
        // 200.9 × 1.5 = 301.35 is paid in full for three stars, by half for two and by a third for
        // one, without fractions.
        Assert.Equal(stars, FightRules.Stars(left, 104, 74));
        Assert.Equal(gold, FightRules.StageBonus(200.9f, 1.5f, stars));
    }
}
