/*
 * Puts a hero with chosen charms opposite a straw dummy and measures what each charm changes.
 * EnterWithCharms builds the ground and waits until the hero can be controlled; after that a test
 * acts through keys or calls the combat stats directly, lets time run and compares health or
 * damage. One test instead compares the charm table with the registered effects, and another plays
 * many fights in parallel and collects logged errors.
 */
using Krelo.Combat;
using Krelo.Data;
using Krelo.Dojo;
using Krelo.Engine;

namespace Krelo.Tests.Heroes;

/// <summary>Checks the effects of charms on their wearer in a fight.</summary>
public class CharmTests : TrainingTestBase
{
    TrainingDummy Dummy => ground.Foes[0];

    /// <summary>
    /// The dummy has a million health, so it outlives the measurements, and an attack of 0 keeps it
    /// from disturbing the hero's health.
    /// </summary>
    void EnterWithCharms(int hero, float attack, params int[] charms)
    {
        stage.Build(() =>
        {
            ground = TrainingGround.Build(hero, skills: [1, 15, 16, 18], charms: charms);
            ground.Add("straw-dummy", -0.7f, attack: attack, health: 1e6f);
        });
        Until(() => Hero.isControl);
        Run(0.1f);
    }

    [Fact]
    public void Every_property_of_a_charm_has_an_effect()
    {
        EnterWithCharms(0, 0);
        // Gathers the stat types that charms use and keeps those without an entry in
        // CharmEffects.all. A new property type therefore needs an effect there before this
        // passes.
        var silent = ObjectDataManager.Instance.accessoriesData._propertiesData.Select(property => property.statType)
            .Distinct()
            .Where(type => !CharmEffects.all.ContainsKey(type));
        Assert.Equal([], silent);
    }

    /// <summary>Tries two charms at a time, during attacks, skills and dashes, on a hero who may wear them.</summary>
    [Fact]
    public void Fight_with_any_charm_logs_no_error()
    {
        var faults = new List<string>();
        var own = new ThreadLocal<bool>();                 // the log also has errors of tests that run in parallel
        // Runs on the thread that logs, so own tells whether that thread is inside one of these
        // fights. Several fights can add at once, hence the lock.
        void Note(LogLevel logLevel, string text) { if (logLevel == LogLevel.Error && own.Value) lock (faults) faults.Add(text); }
        Journal.Written += Note;
        try
        {
            // Pair n wears charms 2n and 2n + 1 on hero n % 5: pair 7 is hero 2 with charms 14 and
            // 15. The 42 pairs cover ids 0 to 83.
            ParallelRuns.Run(42, pair =>
            {
                own.Value = true;
                using var fight = new CharmTests();
                fight.EnterWithCharms(pair % 5, 60, 2 * pair, 2 * pair + 1);
                fight.Hold(Key.J, 3);
                fight.Hold(Key.L, 0.1f);
                fight.Hold(Key.J, 3);
                // Takes 95 % of the health that is left, so the last attack is made by a badly
                // wounded hero.
                fight.Hero.ReduceHealth(fight.Hero.stat.health.Hp * 0.95f, isCrit: false);
                fight.Hold(Key.J, 1);
                own.Value = false;
            });
        }
        finally { Journal.Written -= Note; }
        Assert.Equal([], faults.Distinct());
    }

    void Hold(Key key, float seconds)
    {
        Input.Press(key);
        Run(seconds);
        Input.Press(key, false);
    }

    [Fact]
    public void Bleeding_lasts_three_seconds_and_doesnt_stack()
    {
        const int paperKnife = 35;
        EnterWithCharms(0, 0, paperKnife);
        float damage = Hero.statPlayer.katana.Damage, health = Dummy.stat.health.Hp;
        Hero.statPlayer.katana.BleedTo(Dummy);
        Hero.statPlayer.katana.BleedTo(Dummy);
        Run(3.5f);
        // Two wounds that stacked would cost 6 times the damage. The half second beyond three
        // shows that the bleeding has ended.
        Assert.Equal(3 * damage, health - Dummy.stat.health.Hp, 1f);
    }

    [Theory, InlineData(10), InlineData(600)]
    public void Healing_after_a_hit_is_at_most_half_of_its_damage(float blow)
    {
        const int dripTray = 33;
        EnterWithCharms(0, 0, dripTray);
        var health = Hero.statPlayer.playerHealth;
        health.SetPercent(0.9f);
        float before = health.Hp, costs = Hero.statPlayer.magicResistance.GetFinal(blow);
        Hero.takeDamage!.Execute(DamageAttack.MagicHit(owner: null, blow));
        // The resistance is taken off first, and the healing is limited by what remains: a hit
        // that costs 8 gives back 4 at most, however high the regeneration.
        Assert.Equal(before - costs + MathF.Min(costs / 2, health.GetHealthRegen(health.ValueWhenBeAttacked!)), health.Hp, 0.6f);
    }

    [Fact]
    public void Hit_without_damage_doesnt_heal()
    {
        const int dripTray = 33;
        EnterWithCharms(0, 0, dripTray);
        var health = Hero.statPlayer.playerHealth;
        health.SetPercent(0.5f);
        float before = health.Hp;
        // A hero in the middle of a skill takes no damage from the hit. Half health leaves room in
        // which wrong healing would show.
        Hero.Begin(HeroState.Skill);
        Hero.takeDamage!.Execute(DamageAttack.MagicHit(owner: null, 600));
        Assert.Equal(before, health.Hp);
    }

    [Fact]
    public void Spear_wound_grows_with_each_hit_until_death()
    {
        const int homesickSpear = 71;
        EnterWithCharms(0, 0, homesickSpear);
        float each = Hero.stat.gungnir!.Damage, health = Dummy.stat.health.Hp;
        for (int i = 0; i < 3; i++) Dummy.stat.gungnir!.Run(Hero);
        // Long enough for one tick, which carries all three hits together.
        Run(1.1f);
        Assert.Equal(3 * each, health - Dummy.stat.health.Hp, 1f);
        Dummy.stat.gungnir!.Dead();
        health = Dummy.stat.health.Hp;
        Run(2);
        Assert.Equal(health, Dummy.stat.health.Hp);
    }

    [Fact]
    public void Crown_weakens_attackers_until_they_stop()
    {
        const int paperCrown = 68;
        EnterWithCharms(0, 0, paperCrown);
        // The value with the bonus but before any attack; the extra 100 gives the crown something
        // to reduce.
        float strong = Dummy.stat.physicalDamage.GetFinal() + 100;
        Dummy.stat.physicalDamage.AddBonus(new(100, 0));
        var seen = new List<float>();
        for (int i = 0; i < 7; i++)
        {
            Dummy.stat.OnAttackToPlayerController(Hero);
            seen.Add(Dummy.stat.physicalDamage.GetFinal());
        }
        Assert.True(seen[0] < strong && seen[4] < seen[0]);
        Assert.Equal(seen[4], seen[6]);                    // five stacks are the limit
        // Without further attacks the stacks run out within this time, and the full damage
        // returns.
        Run(5.2f);
        Assert.Equal(strong, Dummy.stat.physicalDamage.GetFinal(), 0.01f);
    }

    [Fact]
    public void Laces_allow_a_second_dash()
    {
        const int runnersLaces = 63;
        EnterWithCharms(0, 0, runnersLaces);
        Hold(Key.L, 0.05f);
        Until(() => !Hero.inputHandler.isDash);
        Run(0.1f);
        Hold(Key.L, 0.05f);
        Assert.True(Hero.inputHandler.isDash);
        Until(() => !Hero.inputHandler.isDash);
        Run(0.1f);
        // Two dashes are used up, so the third press shortly afterwards is refused.
        Hold(Key.L, 0.05f);
        Assert.False(Hero.inputHandler.isDash);
    }

    [Fact]
    public void Second_draft_revives_the_hero_once()
    {
        const int secondDraft = 78;
        EnterWithCharms(0, 0, secondDraft);
        // Far more than the hero has, so only the revival can keep the hero alive.
        Hero.stat.health.Minus(1e9f);
        Assert.False(Hero.isDead);
        Assert.True(Hero.stat.health.GetPercent() > 0.2f);
        Hero.stat.health.Minus(1e9f);
        Assert.True(Hero.isDead);
    }
}
