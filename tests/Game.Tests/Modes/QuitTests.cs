/*
 * Closes the game at awkward moments of a match and checks what the player finds after a restart.
 * A restart means disposing the first stage, opening a second one on the same data folder,
 * registering the game parts, and then loading the player list and selecting player 0, in this
 * order. The folder is the link between the two stages, so what the second one reads of the
 * player's progress has to come from the save. Most tests decide or set up the match and leave the
 * restart to After.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.Modes;

/// <summary>The game is closed during a match.</summary>
public sealed class QuitTests : MatchTestBase
{
    readonly string folder;
    Stage? next;

    /// <summary>
    /// Creates the folder first and passes it to the private constructor, because both the base
    /// class and this class need the same path.
    /// </summary>
    public QuitTests() : this(Directory.CreateTempSubdirectory("quit").FullName) { }
    QuitTests(string folder) : base(1, folder) => this.folder = folder;

    /// <summary>
    /// The folder goes last, after both stages that were opened on it have been closed.
    /// </summary>
    public override void Dispose()
    {
        next?.Dispose();
        base.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Quitting_at_the_offer_of_a_revival_counts_as_lost()
    {
        const int stageNumber = 7;
        Enter(stageNumber, level: 20);
        Match.GameOver(isEnemy: false);
        Until(() => Match.canBackToMenu, 10);
        stage.Dispose();

        // This local variable hides the field of the same name. Its using closes the stage at the
        // end of the test, before Dispose deletes the folder.
        using var next = new Stage(new() { Data = folder });
        GameParts.Register(next);
        GameManager.Instance.LoadPlayerCreated();
        GameManager.Instance.SelectPlayerStartGame(0);
        // The key counts stages from 0 while Enter counts them from 1, so stage 7 of the first
        // difficulty adds 6 to the difficulty's million.
        Assert.Equal((int)TypeLevelMap.Normal * 1_000_000 + stageNumber - 1, GameManager.Instance.currentDataPlayer!.stageIdLose);
    }

    /// <summary>Decides the match, and restarts the game before the result is shown. Returns the player's record from the save.</summary>
    DataPlayer After(Action lastBlow)
    {
        lastBlow();
        // Whatever isn't saved within this second is lost for the checks.
        Wait(1);
        stage.Dispose();

        // Kept in the field, since the tests go on reading from the managers of this stage after
        // the return.
        next = new Stage(new() { Data = folder });
        GameParts.Register(next);
        GameManager.Instance.LoadPlayerCreated();
        GameManager.Instance.SelectPlayerStartGame(0);
        return GameManager.Instance.currentDataPlayer!;
    }

    [Fact]
    public void Won_stage_is_saved_before_the_result_is_shown()
    {
        Enter(1, level: 3);
        After(() => { while (Match.TotalEnemyRemaining > 0) Match.CheckTotalEnemy(); });
        // Stage number 1 has index 0, so winning it must unlock index 1.
        Assert.True(MapLevelManager.Instance.IsUnlocked(TypeLevelMap.Normal, 0, 1));
    }

    [Fact]
    public void Reward_of_a_raid_is_saved_before_the_result_is_shown()
    {
        var set = DataSceneManager.Instance;
        set.SaveDataRaid(TypeLevelMap.Normal, mapId: 0, stageId: 0, ratioGold: 1, ratioExp: 1, rateDropEventCoin: 0);
        Load(NameScene.gameplayRaidMode);
        var prize = MapLevelManager.Instance.listRaidMap[0].listMapState[0].reward[0];
        long before = ResourcesUtil.Instance.GetCountItemByIdItem(prize.type, prize.id);
        After(() => { while (Match.TotalEnemyRemaining > 0) Match.CheckTotalEnemy(); });
        // A lower bound is enough, as the match may also have brought the same item in other ways.
        Assert.True(ResourcesUtil.Instance.GetCountItemByIdItem(prize.type, prize.id) >= before + prize.value);
    }

    [Fact]
    public void Survival_record_is_saved_before_the_result_is_shown()
    {
        DataSceneManager.Instance.SaveDataSurvival([], 1, 1, 0);
        Load(NameScene.gameplayServivalMode);
        ManagerModeBase.Instance!.TotalTimePlay = 125;
        // 125 seconds are stored as 2 minutes and 5 seconds.
        Assert.Equal(new(2, 5), After(() => ManagerModeBase.Instance!.GameOver(isEnemy: false)).timeBestSurvival);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Duel_is_saved_before_the_result_is_shown(bool isWon)
    {
        var load = DuelScene.Load(stage, DuelScene.Fighter(0), DuelScene.Fighter(1), arena: 0, gold: 10);
        Until(() => load.IsDone && ((ManagerPVPMode)ManagerModeBase.Instance!).isStarted, 30);
        var match = (ManagerPVPMode)ManagerModeBase.Instance!;
        int points = GameManager.Instance.currentDataPlayer!.EloWeek;
        // The side that loses all health is the opponent for a won duel and the hero for a lost
        // one.
        var record = After(() => (isWon ? match.eController! : match.mController).stat.health.Minus(float.MaxValue));
        Assert.Equal((isWon ? 1 : 0, isWon ? 0 : 1, false), (record.battleWin, record.battleLose, record.isPlayingBattlePVP));
        var shown = record.dataPersonalRecord;
        // The highest rating is the larger of the points before and after, so a defeat leaves the
        // earlier value in place.
        Assert.Equal((1, isWon ? 1 : 0, isWon ? 1 : 0, Math.Max(points, record.EloWeek)),
            (shown.JoinedBattesArena, shown.WinBattlesArena, shown.HighestWinStreak, shown.HighestElo));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Duel_left_by_closing_the_game_is_lost_when_the_menu_opens(bool hasBegun)
    {
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, 100, save: true);
        long gold = ResourcesUtil.Instance.GetResourceGold();
        if (hasBegun)
        {
            var load = DuelScene.Load(stage, DuelScene.Fighter(0), DuelScene.Fighter(1), arena: 0, gold: 10);
            Until(() => load.IsDone, 30);
        }
        else GameManager.Instance.currentDataPlayer!.isPlayingBattlePVP = true;             // the rival was shown
        GameManager.Instance.SaveDataPlayer();
        // The empty action leaves the duel undecided. The points are read before the menu opens,
        // because only the menu settles the duel.
        int points = After(() => { }).EloWeek, cost = ObjectDataManager.Instance.managerPvpData.eloLose;

        next!.Scenes.Load(nameof(NameScene.mainMenu));
        for (int i = 0; i < 60; i++) next.Update();
        var saved = UtilityGame.LoadDataPlayer(0)!;
        // The rating drops in both cases, but only a duel that was loaded counts as quit and costs
        // the stake of 10 gold.
        Assert.Equal((points - cost, hasBegun ? 1 : 0, false), (saved.EloWeek, saved.battleQuit, saved.isPlayingBattlePVP));
        Assert.Equal(hasBegun ? gold - 10 : gold, ResourcesUtil.Instance.GetResourceGold());
        Assert.True(PopupManager.Instance.IsNotificationOpening);
    }

    void Load(NameScene scene)
    {
        var load = stage.Scenes.Load(scene.ToString())!;
        Until(() => load.IsDone, 30);
    }

    [Theory, InlineData(0), InlineData(60)]
    public void Found_gold_is_kept_when_the_game_is_closed(int frames)
    {
        long gold = ResourcesUtil.Instance.GetResourceGold();
        Enter(1, level: 1);
        for (int i = 0; i < frames; i++) stage.Update();
        // No frame runs between this find and the closing, so the 7 gold must reach the save
        // without waiting for a later update.
        Match.AddValueResourcesCommon(TypeResourcesValue.Gold, 7);
        stage.Dispose();

        using var next = new Stage(new() { Data = folder });
        GameParts.Register(next);
        GameManager.Instance.LoadPlayerCreated();
        GameManager.Instance.SelectPlayerStartGame(0);
        Assert.Equal(gold + 7, ResourcesUtil.Instance.GetResourceGold());
    }
}
