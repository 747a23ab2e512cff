using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Tests;

public class CampaignTests : MatchRoom
{
    [Theory]
    [InlineData(1), InlineData(10)]
    public void A_simple_fighter_wins(int number)
    {
        Enter(number, (int)(1.65f * number), number / 2);
        var fighter = new SimpleFighter(stage);
        Until(() => { fighter.Play(); return Match.canBackToMenu; }, 300);
        Assert.True(Match.isWinGame);
        Assert.Empty(Battle.Now.listEnemies);
        Assert.True(Match.goldEndGame > 0);
    }
}
