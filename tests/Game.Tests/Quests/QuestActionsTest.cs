using Krelo.Charms;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.HeroRooms;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Ui;

namespace Krelo.Tests.Quests;

/// <summary>Base for tests of quests and achievements: performs the required actions through the real windows and matches. The hero is strong enough to end
/// matches quickly.</summary>
public abstract class QuestActionsTest : DuelMenuTest
{
    const int Charm = 45, Tries = 5, MaxCharmLevel = 9, FullBalance = 2_000_000_000;

    /// <summary>Pause between two requests in milliseconds, because of the server's rate limit.</summary>
    const int RequestPause = 100;
    /// <summary>Unit of the ratings: all of them are multiples of it.</summary>
    const int Point = 5;

    static MapLevelManager Maps => MapLevelManager.Instance;

    // a Monday: the weekly ranking has just been reset, so the first place needs few points
    protected QuestActionsTest() => now = new(2027, 3, 1, 12, 0, 0);

    /// <summary>The red dot of the quest window is lit.</summary>
    protected bool HasDot
    {
        get
        {
            RunFor(0.1f);
            return stage.Find<MainMenuView>()!.List.Dot().Count != 0;
        }
    }

    protected void Begin()
    {
        TutorialUiManager.Instance.isTurnOffTutorial = true;
        EnterMenu(level: 0);
    }

    static T Window<T>(TypeWindowInMainMenu type) where T : class
    {
        Menu.OpenPopupOnly(type);
        return Menu.GetPanelControl<T>(type)!;
    }

    // ---- matches

    /// <summary>A hero with all equipment, skills and charms at their best. The highest level alone isn't enough for the last boss.</summary>
    static DataPlayerInGamePlay StrongHero
    {
        get
        {
            var giant = DuelScene.Fighter(0, UtilityGame.MAX_HERO_LEVEL, UtilityGame.MAX_EQUIPMENT_LEVEL);
            int[] skills = [0, 1, 2, 4, 6, 10, 12, 13, 15, 19], charms = [67, 75];
            giant.sl = [.. skills.SelectMany(skill => (int[])[100 * skill, MaxCharmLevel])];
            giant.al = [.. charms.SelectMany(charm => (int[])[charm, MaxCharmLevel])];
            return giant;
        }
    }

    static DataPlayerInGamePlay WeakHero => DuelScene.Fighter(0, level: 0, 0);

    /// <summary>Wins a stage, in several attempts if necessary, and returns to the main menu.</summary>
    protected void Fight(TypeLevelMap difficulty, int map, int number)
    {
        for (int tries = 0; tries < Tries; tries++)
        {
            Maps.StartMapLevel(difficulty, map, number, powerUps: false);
            DataSceneManager.Instance.dataPlayer = StrongHero;
            PlayToTheEnd();
            if (Maps.IsCompletedStage(difficulty, map, number)) return;
        }
    }

    protected void Raid()
    {
        Give(TypeResourcesValue.Stamina, 100);
        Window<ControlUIRaidInfo>(TypeWindowInMainMenu.PopupRaidInfo).Play(0);
        DataSceneManager.Instance.dataPlayer = StrongHero;
        PlayToTheEnd();
    }

    protected void Duel(bool wins, int gold = 0)
    {
        Give(TypeResourcesValue.Gold, gold);
        DuelScene.Load(stage, wins ? StrongHero : WeakHero, wins ? WeakHero : StrongHero, arena: 0, gold);
        PlayToTheEnd();
        Assert.Equal(wins, Record.battleStreak > 0);
    }

    /// <summary>Reports won duels to the server until one more win will just reach the given rank.</summary>
    protected void RiseTo(int place)
    {
        while (!IsAmong(place, Rules.eloWin)) { }
        while (IsAmong(place, -Point)) { }
        Record.EloWeek += Point - Rules.eloWin;
    }

    /// <summary>Reports a won duel with the given points, and returns whether the player has reached the rank.</summary>
    bool IsAmong(int place, int points)
    {
        Thread.Sleep(RequestPause);
        Record.battleWin++;
        Record.EloWeek += points;
        Answer<int, bool>(done => client.SendEndBattle(DuelReport.Create(), done, isNoti: false));
        client.leaderboardData = null;
        int now = Answer<int, LeaderBoardData?>(done => client.GetLeaderBoard(Record.GetPVPId(), done)).Item2!.rk;
        client.leaderboardData = null;
        return now < place;
    }

    /// <summary>Wins another duel and opens the window with the ranking.</summary>
    protected void OpenRanking()
    {
        Thread.Sleep(3 * RequestPause);
        Duel(wins: true);
        Hub.HeroLv.SetLevel(60);                           // the window requires this level
        Record.bonusLevelUp = 61;                          // suppresses the level-up rewards of the raised level, which would disturb the test
        OpenDuelMenu();
        DuelMenu.BackWindow();
    }

    void PlayToTheEnd()
    {
        WaitFor(() => ManagerModeBase.Instance is { } match && match && Battle.Instance.GetPlayer() != null, 60);
        var match = ManagerModeBase.Instance!;
        WaitFor(() => match is not ManagerPVPMode { isStarted: false }, 20);
        if (match is ManagerPVPMode duel) DuelAutoPlay.EnableAI(duel.mController);
        else match.mController.autoController.SetAutoPlayer(true);
        WaitFor(() => match.canBackToMenu, 300);
        match.BackMenu();
        WaitFor(() => stage.Scenes.Current == nameof(NameScene.mainMenu) && PanelController.Instance != null, 60);
        RunFor(0.5f);
    }

    void WaitFor(Func<bool> condition, float maxSeconds)
    {
        for (float t = 0; !condition(); t += Clock.Tick)
        {
            Assert.True(t < maxSeconds, $"Not within {maxSeconds} s, in {stage.Scenes.Current}.");
            stage.Update();
        }
    }

    // ---- actions in the main menu

    /// <summary>Upgrades an equipment piece by one level.</summary>
    protected void UpgradeEquipment(EquipmentType piece, TypeResourcesValue coin = TypeResourcesValue.Gold)
    {
        if (Hub.HeroLv.Lv < UtilityGame.MAX_EQUIPMENT_LEVEL) Hub.HeroLv.SetLevel(UtilityGame.MAX_EQUIPMENT_LEVEL);
        if (Owned(coin) < FullBalance / 2) Give(coin, FullBalance / 2);
        Window<ControlUIUpdateChar>(TypeWindowInMainMenu.Update).OnClickUpgrade(piece, coin);
        // expensive upgrades ask for a confirmation
        if (PopupManager.Instance.IsNotificationOpening) PopupManager.Instance.controlNotification.ClickBtnYes();
    }

    /// <summary>Sweeps a completed stage ten times with shortcuts.</summary>
    protected void Sweep(int map, int number)
    {
        Maps.WinStage(map, number);
        Give(TypeResourcesValue.Skip, 10);
        Give(TypeResourcesValue.Stamina, 1000);
        var shortcut = Menu.GetPanelControl<ControlUISkipBattle>(TypeWindowInMainMenu.SkipBattlePVE)!;
        shortcut.SetInfoBasePVE(TypeLevelMap.Normal, map, number);
        Menu.OpenPopupOnly(TypeWindowInMainMenu.SkipBattlePVE);
        shortcut.ClickSkipBattleMore();
        Menu.CloseToNonePopup();
    }

    /// <summary>Gains a level by sweeping a stage, and closes the level-up popup.</summary>
    protected void GainLevel()
    {
        Sweep(5, UtilityGame.MAX_STAGE_ID);
        WaitFor(() => !Popups.IsAllPopupClose, 5);
        RunFor(1);
        stage.Service<Input>().Tap(Key.Enter);
        WaitFor(() => Popups.IsAllPopupClose, 5);
    }

    protected static void Craft()
    {
        var wallet = ResourcesUtil.Instance;
        wallet.AddResource(TypeResources.Recipes, Charm, 1, save: true);
        foreach (var need in AccessoriesHelper.GetRecipesData(Charm).materialsRequired)
            wallet.AddResource(TypeResources.Materials, need.idMat, need.count, save: true);
        Give(TypeResourcesValue.Gold, 1_000_000);
        Assert.NotNull(Crafting.Make(wallet.GetResourceRecipes()[0], TypeResourcesValue.Gold));
    }
}
