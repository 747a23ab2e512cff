using Krelo.Online;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Pvp;

public class LostRewardTests : LadderTest
{
    /// <summary>The game may be closed during the request for a reward. It is then paid at the next visit, even seasons later, and only once.</summary>
    [Fact]
    public void Reward_that_never_arrived_is_paid_later()
    {
        OpenLadder();
        var rival = new WinLoseUpdate { id = Hero.GetPVPId(), did = Ladder.AllGroupDataLadder!.ldtu[0].dtl.id };
        Assert.Equal(200, Answer<int>(done => client.ModuleLadder.UpdateWinLose(Record.Write(rival), done)));
        now = new(2027, 3, 6, 1, 0, 0);
        Assert.Equal(200, Answer<int, string?>(done => client.ModuleLadder.GetRewardedLadder(Hero.GetPVPId(), done, 2)).Item1);
        for (int season = 0; season < 2; season++)
        {
            now = now.AddDays(7);
            EnterMenu();
            OpenLadder();
            Assert.Equal((20, Ladder.currentSession), (Wallet.GetResourceLadderPoint(), Hero.lastSeasonLadder));
            Menu.CloseToNonePopup();
        }
    }
}
