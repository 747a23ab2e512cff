/*
 * Wounds a hero twice in one match to show that the charm steps in for the first wound only.
 */
namespace Krelo.Tests.Heroes;

/// <summary>Checks the charm for Gamboge's last stand in a real match.</summary>
public class LastStandTests : MatchTestBase
{
    [Fact]
    public void Last_stand_occurs_once_and_only_after_the_start()
    {
        const int gamboge = 1, splitDrumSkin = 45;
        Enter(1, level: 20, 5, map: 0, gamboge, [], [splitDrumSkin, 0]);
        Until(() => Hero.isControl, 5);
        // Losing 95 % would leave 5 %; the charm stops at 10 % and makes the hero invincible for a
        // while.
        Hero.ReduceHealth(Hero.stat.health.GetFinal() * 0.95f, isCrit: false);
        Assert.Equal((true, 0.1f), (Hero.IsInvincialTime, Hero.stat.health.GetPercent()));
        Wait(5);
        Assert.False(Hero.IsInvincialTime);
        Hero.ReduceHealth(Hero.stat.health.GetFinal() * 0.05f, isCrit: false);
        Assert.False(Hero.IsInvincialTime);
    }
}
