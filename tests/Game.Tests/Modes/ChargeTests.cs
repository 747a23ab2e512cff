using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>A charge is one blow, however many strides it has.</summary>
public class ChargeTests : MatchRoom
{
    [Fact]
    public void A_goat_that_runs_through_the_hero_strikes_him_once()
    {
        Enter(1, 5);
        Until(() => Hero.isControl, 5);
        ManagerSpawnEnemyBase.controls!.SpawnEnemy(1, 0, false);
        for (int run = 0; run < 3; run++)
        {
            float full = Hero.stat.health.Hp;
            Until(() => Hero.stat.health.Hp < full, 30);      // it comes from the far end of the stage
            float left = Hero.stat.health.Hp;
            Wait(0.9f);                                    // then it has to turn round
            Assert.Equal(left, Hero.stat.health.Hp);
        }
    }
}
