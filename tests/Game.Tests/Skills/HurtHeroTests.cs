using Krelo.Dojo;
using Krelo.Engine;

namespace Krelo.Tests.Skills;

/// <summary>Checks that a hurt hero can answer with a skill or an attack at full strength.</summary>
[Trait("Takes", "long")]
public class HurtHeroTests : TrainingTestBase
{
    static readonly int[] own = [1, 4, 5, 13, 14];

    /// <summary>Total damage of a skill to enemies around the hero.</summary>
    static float DamageOf(int hero, int skill, bool isHurt, Key key = Key.U, float lasts = 8)
    {
        using var fight = new HurtHeroTests();
        fight.stage.Build(() =>
        {
            fight.ground = TrainingGround.Build(hero, skills: [skill]);
            foreach (float x in (float[])[-0.6f, 1, 3, 5]) fight.ground.Add("straw-dummy", x, health: 1e6f);
        });
        fight.Until(() => fight.Hero.isControl);
        fight.Run(0.1f);
        if (isHurt) fight.Hero.playerSpineController.GetHurt();
        fight.Input.Press(key);
        fight.Run(0.05f);
        fight.Input.Press(key, false);
        fight.Run(lasts);
        return fight.ground.Foes.Sum(foe => foe.stat.health.GetFinal() - foe.stat.health.Hp);
    }

    [Theory, InlineData(0), InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void Skill_of_a_hurt_hero_does_full_damage(int hero)
    {
        foreach (int skill in own)
        {
            float whole = DamageOf(hero, skill, isHurt: false);
            Assert.InRange(DamageOf(hero, skill, isHurt: true), 0.9f * whole, 1.1f * whole);
        }
        Assert.True(DamageOf(hero, 1, isHurt: true, Key.J, 1) > 0);   // a normal attack works as well
    }
}
