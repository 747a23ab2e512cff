using Krelo.Core;
using Krelo.Data;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

public class TheatreShortcutTests : MatchRoom
{
    [Fact]
    public void The_same_round_lost_again_makes_it_no_richer_and_a_new_one_does()
    {
        var record = Krelo.Profile.GameManager.Instance.currentDataPlayer!;
        (record.skipRoundTrickMode, record.skipGoldTrickMode) = (4, 900);
        foreach (int round in new[] { 4, 5 })
        {
            var match = Open(10, 5, isSkip: true);
            match.AddValueResourcesCommon(TypeResourcesValue.Gold, 100);
            match.CheatRound(round);
            match.GameOver(false);
            Until(() => match.canBackToMenu, 20);
            Assert.Equal((round, round == 4 ? 900 : 1000), (record.skipRoundTrickMode, record.skipGoldTrickMode));
        }
    }

    [Fact]
    public void Who_has_outgrown_it_begins_no_earlier_with_it_and_keeps_what_it_brings()
    {
        var record = Krelo.Profile.GameManager.Instance.currentDataPlayer!;
        (record.skipRoundTrickMode, record.skipGoldTrickMode, record.skipExpTrickMode) = (2, 900, 700);
        int first = Open(95, 90, isSkip: false).Round;
        Assert.True(first > 2);
        Assert.Equal(first, Open(95, 90, isSkip: true).Round);

        var match = Open(95, 90, isSkip: false);
        match.GameOver(false);
        Until(() => match.canBackToMenu, 20);
        Assert.Equal((first, 900, 700), (record.skipRoundTrickMode, record.skipGoldTrickMode, record.skipExpTrickMode));
        Assert.Equal(0, record.roundBestTrickMode);        // he was only let in there
    }

    ManagerTrickMode Open(int level, int gear, bool isSkip)
    {
        DataSceneManager.Instance.SaveDataTrickMode([], 1, 1, 0, isSkip: isSkip);
        DataSceneManager.Instance.dataPlayer = new() { l = level, w = gear, a = gear, r = gear, v = gear, sl = [100, 0, 400, 0] };
        var load = stage.Scenes.Load(nameof(NameScene.gameplayTrickGameMode))!;
        Until(() => load.IsDone, 30);
        return (ManagerTrickMode)ManagerModeBase.Instance!;
    }
}
