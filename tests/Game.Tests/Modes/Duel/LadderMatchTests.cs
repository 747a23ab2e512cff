/*
 * Fights on the Ladder and checks what the server knows of them afterwards. Begin signs in,
 * uploads a hero, takes over the season, fetches a group of rivals and starts the first fight.
 * Fight and End can then be repeated within the same test. UnreportedFights keeps a fight from its
 * start until the server has accepted or refused it, so the tests can break off the match or the
 * connection in between.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Modes;

/// <summary>Fights on the Ladder that are reported to a real server.</summary>
public class LadderMatchTests : ServerTest
{
    /// <summary>
    /// The rivals as they were at the start of the test. Fight takes the first one, so removing him
    /// leads to another opponent.
    /// </summary>
    AllDataGroupMem group = null!;

    static ManagerLadderMode Match => (ManagerLadderMode)ManagerModeBase.Instance!;
    /// <summary>
    /// The saved time of the last request is removed first, so each use asks again and shows the
    /// current state of the server.
    /// </summary>
    AllDataGroupMem ServerGroup => Answer<int, AllDataGroupMem?>(done =>
    {
        stage.Service<Settings>().Remove(UtilityGame.KeyTimeGetGroupDataLadder + Hub.selectedSlotId);
        client.ModuleLadder.GetGroupData(Hub.currentDataPlayer!.GetPVPId(), 2, done);
    }).Item2!;

    void Begin()
    {
        // The order matters: the upload needs the id from signing in, and the group is fetched
        // after the hero and the season are known.
        var id = SignIn();
        var hero = Hub.GetDataPlayerInGamePlay();
        hero.id = id;
        Answer<int>(done => client.ModuleLadder.UpdateDataPlayer(Record.Write(hero), done));
        var (_, season) = Answer<int, TimeAndSesionLadder?>(client.ModuleLadder.GetTimeEndLadder);
        Hub.currentDataPlayer!.lastSeasonLadder = season!.ss;
        group = ServerGroup;
        Fight();
    }

    void Fight()
    {
        var load = DuelScene.Load(stage, DuelScene.Fighter(0), group.ldtu[0].dt, arena: 0, mode: TypeMode.Ladder);
        Until(() => load.IsDone && Match.isStarted);
    }

    void End(bool wins)
    {
        (wins ? Match.eController : Match.mController)!.stat.health.Minus(float.MaxValue);
        Until(() => Match.canBackToMenu);
        Until(() => !PopupManager.Instance.controlUIWaiting.IsWaiting);
    }

    static long Points => ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.Resources, (int)TypeResourcesValue.LadderPoint);

    [Fact]
    public void Win_is_reported_to_the_server_and_a_rematch_costs_a_turn()
    {
        Begin();
        var rival = group.ldtu[0].dtl.id;
        // These values must be unchanged after the win, which has to be counted by the server
        // instead.
        Hub.dataAccount.dataEventLadder.winLadder = [3, 50];
        long points = Points;
        End(wins: true);
        Until(() => ServerGroup.ldid.Contains(rival));
        Assert.Equal((1, points + 5), (ServerGroup.pdt.wi, Points));
        Assert.Equal([3, 50], Hub.dataAccount.dataEventLadder.winLadder);
        Assert.False(UnreportedFights.IsOpen);

        Fight();
        // On the Ladder the pause opens the question about giving up, and Yes ends the fight.
        Match.PauseGame();
        PopupManager.Instance.controlNotification.ClickBtnYes();
        Until(() => Match.canBackToMenu);
        Assert.Equal(points + 5, Points);                  // giving up pays nothing

        Fight();
        End(wins: false);
        // A defeat that was fought to the end pays 2 points, so the total is 5 plus 2 above the
        // start.
        Assert.Equal(points + 7, Points);
        Until(() => !UnreportedFights.IsOpen);
        var hero = Hub.currentDataPlayer!;
        // Only one bought turn is left. The second call of Retry comes before the new scene is
        // loaded and must neither take another turn nor bring the count below 0.
        hero.numTurnBattleLadder = 0;
        hero.numTurnBattleLadderBuyOnSeason = 1;
        var before = Match;
        before.Retry();
        before.Retry();
        Assert.Equal((0, 0), (hero.numTurnBattleLadder, hero.numTurnBattleLadderBuyOnSeason));
        // The old match can still be the current one for a while, so the wait asks for another
        // instance that has also started.
        Until(() => ManagerModeBase.Instance is ManagerLadderMode { isStarted: true } now && now != before);
        Assert.Equal((1, rival), (Time.Scale, Match.dataEnemy.id));
        Match.GameOver(isEnemy: false);
        Until(() => Match.canBackToMenu);
        Match.Retry();
        Assert.False(Match.isLockChange);                  // no turn is left
        ((ControlUIPVP)ControlUIModeBase.controls!).controlWinLoseLadder.View.Home.Click();
        Assert.Equal(TypeEventScene.OpenLadder, SceneManager.Instance.eventChangeScene);
    }

    [Fact]
    public void Closing_the_game_in_a_fight_counts_as_lost_and_ends_the_streak()
    {
        Begin();
        Assert.True(UnreportedFights.IsOpen);
        var all = GameCounter.Instance.allTimeCounterData;
        all.winsInRow = 3;
        all.HighestWinstreak = 4;
        // Loading an empty scene removes the match without a result, as closing the game would.
        stage.Scenes.Register("street", () => { });
        stage.Scenes.Load("street");
        Until(() => !ManagerModeBase.Instance);
        // Reporting the leftover fight makes it a defeat: the streak of 3 becomes 0, while the
        // highest streak of 4 stays.
        UnreportedFights.Report();
        Until(() => !UnreportedFights.IsOpen);
        Assert.Equal((0, 4), (all.winsInRow, all.HighestWinstreak));
    }

    [Fact]
    public void Fights_of_another_account_number_wait_for_their_server()
    {
        const string key = "LadderFight", elsewhere = "5555555555550 1 -";
        var settings = stage.Service<Settings>();
        // The text holds one fight per line, beginning with the account number. Signing in happens
        // while the text is built, so the client is ready before the report, and only the line of
        // this account may go.
        settings.SetText(key, $"{elsewhere}\n{SignIn()} 2 -");
        UnreportedFights.Report();
        Until(() => !settings.GetText(key).Contains(" 2 "));
        Assert.Equal(elsewhere, settings.GetText(key));
    }

    [Fact]
    public void Win_is_reported_after_maintenance_but_not_after_its_season()
    {
        Begin();
        Assert.True(Answer<bool>(done => client.SendSetLock(isLock: true, done)));
        End(wins: true);
        // A locked server refuses the report, and the player is told so. The win must be kept and
        // arrive with the next report after the lock is lifted.
        Until(() => PopupManager.Instance.IsNotificationOpening);
        Assert.Equal(UtilityGame.ServerMaintain, PopupManager.Instance.controlNotification.Object.Find("text")!.Get<Label>()!.Text);
        PopupManager.Instance.CloseAllPopups();
        Assert.True(Answer<bool>(done => client.SendSetLock(isLock: false, done)));
        UnreportedFights.Report();
        Until(() => !UnreportedFights.IsOpen);
        Assert.Equal(1, ServerGroup.pdt.wi);

        // The first rival is already beaten, so the second fight needs another one.
        group.ldtu.RemoveAt(0);
        Fight();
        // Three days take the clock past the end of the season. The win can no longer count, so it
        // must be dropped and not tried again.
        now = now.AddDays(3);
        End(wins: true);
        Until(() => PopupManager.Instance.IsNotificationOpening);
        Assert.Equal(Localize.GetLocalizedString("season_has_ended"), PopupManager.Instance.controlNotification.Object.Find("text")!.Get<Label>()!.Text);
        Assert.False(UnreportedFights.IsOpen);
    }

    /// <param name="isLate">The connection comes back only during the next fight.</param>
    [Theory, InlineData(false), InlineData(true)]
    public void Win_without_a_connection_is_reported_with_the_next_fight(bool isLate)
    {
        Begin();
        // No server answers at this address, so the report fails and the win stays stored.
        client.Connect("http://127.0.0.1:1", new());
        End(wins: true);
        Until(() => PopupManager.Instance.IsNotificationOpening);
        PopupManager.Instance.CloseAllPopups();
        // In the late case the next fight starts without a connection too, so its start cannot
        // send the win and its end has to. Otherwise the start of the next fight is enough.
        if (isLate) Fight();
        client.Connect(server.Address,
            new() { password = server.Secrets.Password, passwordCrypt = server.Secrets.Phrase, consoleKey = server.Secrets.ConsoleKey });
        if (isLate) End(wins: false);
        else Fight();
        // Exactly one win must arrive, even if a lost fight is reported along with it.
        Until(() => ServerGroup.pdt.wi == 1);
    }
}
