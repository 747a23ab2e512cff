/*
 * Checks that the hero's buffs give the right bonus, replace each other and leave nothing behind.
 * Each test enters a fight, starts buffs with Execute, which takes the seconds and the strength,
 * lets time run and reads the bonus fields of the hero.
 */
using Krelo.Combat;

namespace Krelo.Tests.Combat;

public class BuffTests : TrainingTestBase
{
    PlayerBuffController Buffs => Hero.buffController;

    [Fact]
    public void New_damage_buff_replaces_the_active_one()
    {
        Enter();
        float damage = Hero.stat.physicalDamage.GetFinal();
        Buffs.buffAttack!.Execute(1, 0.1f);
        Run(0.5f);
        Buffs.buffAttack.Execute(1, 0.2f);
        // The second buff replaces the first: the share is 0.2 and not 0.1 + 0.2.
        Assert.Equal(damage * 0.2f, Hero.bonusAttack, 0.001f);
        // Now 1.3 seconds after the first buff began, its end must not take the second one away,
        // which lasts until 1.5. The next run goes to 1.6.
        Run(0.8f);
        Assert.Equal(damage * 0.2f, Hero.bonusAttack, 0.001f);
        Run(0.3f);
        Assert.Equal(0, Hero.bonusAttack);
    }

    [Fact]
    public void Repeated_defence_buffs_leave_no_bonus_behind()
    {
        Enter();
        Buffs.buffDefend!.Execute(1, 0.1f);
        Buffs.buffSpikeArmor!.Execute(1, 0);
        Run(0.5f);
        Buffs.buffDefend.Execute(1, 0.2f);
        Buffs.buffSpikeArmor.Execute(1, 0);
        // Buffs of different kinds add up, while a repeated one counts once.
        Assert.Equal(Hero.stat.physicalDefense.FinalValue * 0.2f + BuffSpikeArmor.bonus, Hero.bonusDef, 0.001f);
        Run(1.1f);
        Assert.Equal(0, Hero.bonusDef, 0.001f);
    }

    [Fact]
    public void Speed_buff_adds_a_share_of_the_normal_speed()
    {
        Enter();
        Input.Press(Engine.Key.A);
        Run(0.2f);
        Buffs.buffSpeed!.Execute(1, 0.3f);
        Assert.Equal(Hero.stat.moveSpeed.GetFinal() * 0.3f, Hero.bonusSpeed, 0.001f);
        Run(1.1f);
        Assert.Equal((0, 0), (Hero.bonusSpeed, Hero.bonusSpeedAtk));
    }

    [Fact]
    public void Poison_heals_then_drains_and_never_kills()
    {
        Enter();
        var health = Hero.stat.health;
        health.Hp = health.GetFinal() * 0.5f;
        Buffs.buffPoison!.Execute(0, 0);
        // Half of the health plus 0.3 at once gives 0.8; a second later 0.05 is drained.
        Assert.Equal(0.8f, health.Hp / health.GetFinal(), 0.001f);
        Run(1.1f);
        Assert.Equal(0.75f, health.Hp / health.GetFinal(), 0.001f);
        // Less than a single drain of 0.05, so the next one would kill him if it did not stop at 1
        // point.
        health.Hp = health.GetFinal() * 0.03f;
        Run(9);
        Assert.Equal(1, health.Hp);
        Assert.False(Hero.isDead);
    }

    [Fact]
    public void Buffs_cut_short_by_hiding_the_hero_dont_affect_the_next_match()
    {
        Enter();
        // Sixty seconds, so that only the hiding can end these buffs.
        Buffs.buffDefend!.Execute(60, 0.5f);
        Buffs.buffSpikeArmor!.Execute(60, 0);
        Hero.Object.Hide();
        Hero.Object.Show();
        Hero.GamePlayStart();
        Assert.Equal(0, Hero.bonusDef);
        Buffs.buffDefend.Execute(1, 0.2f);
        Buffs.buffSpikeArmor.Execute(1, 0);
        // The new buffs must count from zero, with nothing added or taken off by the old ones.
        Assert.Equal(Hero.stat.physicalDefense.FinalValue * 0.2f + BuffSpikeArmor.bonus, Hero.bonusDef, 0.001f);
    }
}
