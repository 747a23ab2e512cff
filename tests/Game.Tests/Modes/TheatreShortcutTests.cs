/*
 * Checks what trick mode pays and stores when a match starts with or without the shortcut. Each
 * test first writes the stored round, gold and experience into the player's record, then opens the
 * scene, ends the match as lost and reads the same record again. That record outlives the match,
 * so each match starts from what the one before it left there.
 */
using Krelo.Core;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

public class TheatreShortcutTests : MatchTestBase
{
    /// <summary>A round pays when it is won, and once more with the next shortcut. Losing the same round again and again must not pay each time.</summary>
    [Fact]
    public void Shortcut_pays_again_only_for_new_rounds()
    {
        var record = Krelo.Profile.GameManager.Instance.currentDataPlayer!;
        var wallet = Krelo.Profile.ResourcesUtil.Instance;
        record.skipRoundTrickMode = 4;
        record.skipGoldTrickMode = 900;
        record.skipExpTrickMode = 700;
        // With round 4 stored, the first match pays the 900 and empties the store. The second ends
        // in round 4 again, so its own 100 gold isn't stored. The third reaches round 5 and stores
        // its 100, which the fourth pays out.
        foreach (var (ends, brings, leaves) in new[] { (4, 900, 0), (4, 0, 0), (5, 0, 100), (5, 100, 0) })
        {
            long gold = wallet.GetResourceGold();
            var match = Open(10, 5, isSkip: true);
            Assert.Equal((gold + brings, brings), (wallet.GetResourceGold(), match.goldEndGame));
            match.AddValueResourcesCommon(TypeResourcesValue.Gold, 100);
            match.CheatRound(ends);
            match.GameOver(isEnemy: false);
            Until(() => match.canBackToMenu, 20);
            Assert.Equal((ends, leaves, 0), (record.skipRoundTrickMode, record.skipGoldTrickMode, record.skipExpTrickMode));
        }
    }

    [Fact]
    public void Shortcut_never_starts_before_the_normal_first_round()
    {
        var record = Krelo.Profile.GameManager.Instance.currentDataPlayer!;
        record.skipRoundTrickMode = 2;
        record.skipGoldTrickMode = 900;
        record.skipExpTrickMode = 700;
        int first = Open(95, 90, isSkip: false).Round;
        Assert.True(first > 2);

        var match = Open(95, 90, isSkip: false);
        match.GameOver(isEnemy: false);
        Until(() => match.canBackToMenu, 20);
        // The stored round rises from 2 to the first round, while gold and experience stay because
        // this match was opened without the shortcut.
        Assert.Equal((first, 900, 700), (record.skipRoundTrickMode, record.skipGoldTrickMode, record.skipExpTrickMode));
        Assert.Equal(0, record.roundBestTrickMode);        // starting in a round doesn't count as reaching it
        Assert.Equal(first, Open(95, 90, isSkip: true).Round);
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
