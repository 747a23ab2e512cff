using Krelo.Gallery;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>Every hero against every other one, both played by their minds.</summary>
public class DuelPairTests() : DuelRoom(7)
{
    const int Heroes = 5;

    public static IEnumerable<object[]> All => from mine in Enumerable.Range(0, Heroes) select new object[] { mine };

    [Theory]
    [MemberData(nameof(All))]
    public void A_duel_between_equals_is_a_fight_and_ends_in_time(int mine)
    {
        for (int theirs = 0; theirs < Heroes; theirs++)
        {
            var match = Begin(DuelScene.Fighter(mine), DuelScene.Fighter(theirs), (mine + theirs) % ManagerPVPMode.countMapRandom);
            SecondMind.Wake(match.mController);
            float took = Until(() => match.isGameFinished, ManagerPVPMode.TimeGameOver + 1);
            Assert.True(took > 10, $"{mine} against {theirs} was over after {took} s");
            Assert.InRange(match.TotalTimePlay, 0, ManagerPVPMode.TimeGameOver);
            Until(() => match.canBackToMenu, 20);
        }
    }
}
