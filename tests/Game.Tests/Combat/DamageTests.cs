/*
 * Measures the health that real hits take away and compares it with the damage worked out from the
 * stats. EnterWithDummy places a foe next to the hero, Losses runs the stage and notes each drop
 * in health, and PossibleResults lists what the random part of a hit allows. The last two tests
 * look at the data of a hit directly, without waiting for one.
 */
using Krelo.Combat;
using Krelo.Dojo;
using Krelo.Engine;

namespace Krelo.Tests.Combat;

/// <summary>Checks the damage of real hits against <see cref="FightRules"/>.</summary>
public class DamageTests : TrainingTestBase
{
    /// <summary>
    /// Defence is handed to the dummy on entering, but Resistance is not: it must agree with what
    /// the dummy has by itself.
    /// </summary>
    const float Defence = 20, Resistance = 0.1f;           // of the dummies

    TrainingDummy Dummy => ground.Foes[0];

    /// <summary>
    /// With a million health no hit kills the dummy. Floats of that size have steps of 1/16, so
    /// losses of whole numbers are still measured exactly.
    /// </summary>
    void EnterWithDummy(string figure = "straw-dummy", float attack = 0) => Enter(0, () => ground.Add(figure, -0.7f, attack: attack, health: 1e6f, defence: Defence));

    /// <summary>Every loss of health within some seconds.</summary>
    List<float> Losses(BaseCharacterController who, float seconds)
    {
        var all = new List<float>();
        float health = who.stat.health.Hp;
        for (int i = 0; i < seconds * 60; i++)
        {
            stage.Update();
            // Compares one update with the next, so two hits in the same update would appear as
            // one loss. A gain in health is not listed but becomes the new starting point.
            if (who.stat.health.Hp < health) all.Add(MathF.Round(health - who.stat.health.Hp, 2));
            health = who.stat.health.Hp;
        }
        return all;
    }

    /// <summary>All possible results of a hit, whose random part is a whole number from -2 to 1.</summary>
    static float[] PossibleResults(Func<int, float> rule) => [.. Enumerable.Range(-2, 4).Select(luck => MathF.Round(rule(luck), 2))];

    [Theory]
    [InlineData(-1, 1)]                                    // never critical
    [InlineData(2, 1.5)]                                   // always
    public void Normal_hit_matches_the_damage_formula(float luck, float factor)
    {
        EnterWithDummy();
        Hero.stat.criticalRate.AddBonus(new Bonus(luck, 0));
        // The 1.5 in the test data only marks the critical case; the real factor comes from the
        // hero's stat.
        if (factor > 1) factor = Hero.stat.critical.GetFinal();
        float damage = Hero.stat.physicalDamage.GetFinal();
        Input.Tap(Key.J);
        var losses = Losses(Dummy, 0.5f);
        Assert.Single(losses);
        // Defence is taken off before the factor and the result is rounded up. Damage 100 with k =
        // -2 and factor 1.5 gives (100 - 2 - 20) * 1.5 = 117.
        Assert.Contains(losses[0], PossibleResults(k => MathF.Ceiling((damage + k - Defence) * factor)));
    }

    [Fact]
    public void Skill_matches_the_damage_formula()
    {
        EnterWithDummy();
        float damage = Hero.skillController.GetSkillDamage(Hero.skillController.GetSkill(0)!);
        Input.Tap(Key.D1);
        var losses = Losses(Dummy, 1.2f);
        // A skill is reduced by the resistance and not by the defence, and has no random part: 105
        // * 0.9 = 94.5 becomes 95.
        Assert.Equal([MathF.Ceiling(damage * (1 - Resistance))], losses);
        Assert.False(Hero.isSkill);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Blocked_hit_does_less_damage(bool blocks)
    {
        EnterWithDummy("touchy-scarecrow", attack: 400);
        Hero.statPlayer.blockDamage.AddBonus(new Bonus(0.5f, 0));
        Hero.statPlayer.blockDamage.Rate = blocks ? 1 : 0;
        float defence = Hero.stat.physicalDefense.FinalValue;
        var losses = Losses(Hero, 4);
        Assert.NotEmpty(losses);
        // A block takes off another half of the defence. With a defence of 40, a hit does 358 to
        // 361 without a block and 338 to 341 with one.
        Assert.All(losses, loss => Assert.Contains(loss, PossibleResults(k => 400 + k - defence - (blocks ? defence * 0.5f : 0))));
    }

    /// <summary>The area's own factor and its kind count only if it belongs to a part of the enemy.</summary>
    [Theory, InlineData(false, 400), InlineData(true, 100)]
    public void Part_of_a_large_enemy_does_less_damage(bool isPart, float damage)
    {
        EnterWithDummy("touchy-scarecrow", attack: 400);
        var area = Dummy.rootCollider!.Add<DamageController>(a =>
        {
            a.typePlayer = TypeCharacter.Enemy;
            a.characterController = Dummy;
            a.isChilds = isPart;
            a.isSkill = true;
            a.reduceDamge = 4;
            a.share = 0.5f;
        });
        var hit = area.GetDamage()!;
        // The part's 100 is 400 / 4, by reduceDamge. The margin of 2 leaves room for the random
        // part.
        Assert.InRange(hit.damage, damage - 2, damage + 2);
        Assert.Equal((true, isPart), (hit.canHurt, hit.isSkill));
    }

    [Fact]
    public void Become_copies_every_field()
    {
        DamageAttack other = new(), hit = new();
        // Goes through the fields by reflection, so a new field is tested without a change here.
        // Each gets a value other than its default, and the floats differ from each other, so a
        // mix-up is noticed too. A field of a type not handled here makes SetValue throw.
        var fields = typeof(DamageAttack).GetFields();
        foreach (var field in fields)
            field.SetValue(other,
                field.FieldType == typeof(bool) ? true : field.FieldType == typeof(float) ? Array.IndexOf(fields, field) + 1f : new PlayerController());
        hit.CopyFrom(other);
        Assert.All(fields, field => Assert.Equal(field.GetValue(other), field.GetValue(hit)));
    }
}
