using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>A charging enemy hits the hero at most once per charge.</summary>
public class ChargeTests : MatchTestBase
{
    [Fact]
    public void Charging_goat_hits_the_hero_once()
    {
        Enter(1, level: 5);
        Until(() => Hero.isControl, 5);
        ManagerSpawnEnemyBase.controls!.SpawnEnemy(1, level: 0, isSpec: false);
        for (int run = 0; run < 3; run++)
        {
            float full = Hero.stat.health.Hp;
            Until(() => Hero.stat.health.Hp < full, 30);      // it starts at the far end of the section
            float left = Hero.stat.health.Hp;
            Wait(0.9f);                                    // it has to turn round before the next charge
            Assert.Equal(left, Hero.stat.health.Hp);
        }
    }

    [Theory, InlineData(2.1f), InlineData(2.6f), InlineData(2.9f)]
    public void Hero_can_jump_over_a_charging_goat(float away)
    {
        Enter(1, level: 5);
        Until(() => Hero.isControl, 5);
        var goat = ManagerSpawnEnemyBase.controls!.SpawnEnemy(1, level: 0, isSpec: false);
        Until(() => goat.skeletonAnimation.Playing(1)?.Name == "gallop" && MathF.Abs(goat.positionX - Hero.positionX) < away, 30);
        float full = Hero.stat.health.Hp;
        stage.Service<Input>().Tap(Key.K);
        Until(() => Hero.jumped, 1);
        Until(() => !Hero.jumped, 2);
        Assert.Equal(full, Hero.stat.health.Hp);
    }
}
