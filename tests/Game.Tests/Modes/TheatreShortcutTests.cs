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
            DataSceneManager.Instance.SaveDataTrickMode([], 1, 1, 0, isSkip: true);
            DataSceneManager.Instance.dataPlayer = new() { l = 10, w = 5, a = 5, r = 5, v = 5, sl = [100, 0, 400, 0] };
            var load = stage.Scenes.Load(nameof(NameScene.gameplayTrickGameMode))!;
            Until(() => load.IsDone, 30);
            var match = (ManagerTrickMode)ManagerModeBase.Instance!;
            match.AddValueResourcesCommon(TypeResourcesValue.Gold, 100);
            match.CheatRound(round);
            match.GameOver(false);
            Until(() => match.canBackToMenu, 20);
            Assert.Equal((round, round == 4 ? 900 : 1000), (record.skipRoundTrickMode, record.skipGoldTrickMode));
        }
    }
}
