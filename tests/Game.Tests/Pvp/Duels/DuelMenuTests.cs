/*
 * Plays through the duel menu against the server of the base class: choosing a name, the
 * leaderboard, searching for rivals, rewards, penalties for leaving and lost connections. Most
 * tests enter the main menu, open the duel window and perhaps find a rival, changing the hero, the
 * rules or the time between these steps. They mostly call the handlers of the buttons directly.
 * Answers arrive during later updates, so a test waits with Until for a visible state before it
 * checks the result.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Pvp;
using Krelo.Ui;

namespace Krelo.Tests.Pvp;

public class DuelMenuTests : DuelMenuTest
{
    [Fact]
    public void Hero_without_a_name_must_first_choose_a_free_one()
    {
        // Takes the name for another player on the server, so that it is refused further down.
        Answer<int>(done => client.CheckRequiredChangeName("1234567890120", "Ochre", done));
        EnterMenu(name: "");
        DuelMenu.CalculatorPanelPvpMainMenu();
        Until(() => Menu.currentWindow == TypeWindowInMainMenu.InputNamePVP);
        var window = Menu.GetPanelControl<ControlUINamePVP>(TypeWindowInMainMenu.InputNamePVP)!;
        var view = window.Get<DuelNameView>()!;

        foreach (var wrong in new[] { "  abc ", "Jörg", "a@bcd", "Ochre" })
        {
            view.Name.Text = wrong;
            window.OnSubmitName();
            // The second click may come while the first request is still running, and must not
            // change the outcome.
            window.OnSubmitName();
            Until(() => !Popups.controlUIWaiting.IsWaiting);
            Assert.Equal((TypeWindowInMainMenu.InputNamePVP, ""), (Menu.currentWindow, Record.namePVP));
        }
        // Blanks at both ends are cut off, while those inside and the brackets stay. The accepted
        // name must reach all three places where the hero has one.
        view.Name.Text = " [Big] Ann-2 ";
        window.OnSubmitName();
        Until(() => Menu.currentWindow == TypeWindowInMainMenu.PVPMainMenu && !Popups.controlUIWaiting.IsWaiting);
        Assert.Equal(("[Big] Ann-2", "[Big] Ann-2", "[Big] Ann-2"), (Record.namePVP, Record.Name, Hub.GetCurrDataPlayerCreated().Name));
    }

    [Fact]
    public void Reward_of_a_week_is_paid_once()
    {
        EnterMenu();
        OpenDuelMenu();
        Record.EloWeek = 1400;
        Record.battleWin = 20;
        Record.goldBet = 1000;
        // Reports the duels one by one, each with a count that is one higher than before.
        for (int duel = 1; duel <= 20; duel++)
        {
            Record.battleWin = duel;
            Answer<int, bool>(done => client.SendEndBattle(DuelReport.Create(), done, isNoti: false));
        }
        // The window has to be closed, because the reward is handed out when it is opened again.
        DuelMenu.BackWindow();
        // several valid kinds of items, and an unknown one
        var prize = new PrizeRankWeekData(1,
            3000) { listPrizeResources = [new(TypeResources.Resources, 1, 30), new(TypeResources.KeyItem, 1, 2), new(TypeResources.Materials, 0, 3),
                new((TypeResources)99, 0, 1)] };
        // The range reaches from place 1 to 3000, so the exact place of the player does not matter
        // here.
        Rules.listPrizeRankWeekData = [prize];
        now = now.AddDays(7);
        long soul = Owned(TypeResourcesValue.Soul);

        DuelMenu.CalculatorPanelPvpMainMenu();
        Until(() => Menu.currentWindow == TypeWindowInMainMenu.RewardPVP);
        // The unknown kind at the end of the list must not prevent the three valid ones from being
        // paid.
        Assert.Equal((soul + 30, 2, 3),
            (Owned(TypeResourcesValue.Soul), ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.KeyItem, 1),
                ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.Materials, 0)));
        // The new week also starts with 1000 points, no duels and no bet.
        Assert.Equal((1000, 0, 0), (Record.EloWeek, Record.BattleCount, Record.goldBet));
        Menu.CloseCurrentPopupAndOpenOrigin();
        Assert.Equal(TypeWindowInMainMenu.PVPMainMenu, Menu.currentWindow);
        DuelMenu.BackWindow();
        // Opens the window again in the same week, when the reward has already been paid.
        OpenDuelMenu();
        Assert.Equal(soul + 30, Owned(TypeResourcesValue.Soul));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Duels_open_exactly_at_the_required_level(bool isReached)
    {
        EnterMenu();
        // If level 10 were required, a stored 9 would be displayed as 10 and be enough, while 8
        // would not.
        Hub.HeroLv.Lv = ModeManager.Instance.RequireLevelToUnlockPVP - (isReached ? 1 : 2);       // levels are displayed from 1 on
        DuelMenu.CalculatorPanelPvpMainMenu();
        // Waits for either outcome, so a wrong one fails at the check below and not by waiting too
        // long.
        Until(() => NotificationText != "" || Menu.currentWindow == TypeWindowInMainMenu.PVPMainMenu);
        Assert.Equal(isReached, NotificationText == "");
    }

    /// <summary>The server counts places from 0.</summary>
    [Fact]
    public void Each_place_gets_the_reward_of_its_range()
    {
        EnterMenu();
        OpenDuelMenu();
        PrizeRankWeekData Prize(int first, int last, int soul) => new(first, last) { listPrizeResources = [new(TypeResources.Resources, 1, soul)] };
        Rules.listPrizeRankWeekData = [Prize(1, 1, 50), Prize(2, 3, 20), Prize(4, 10, 7)];
        // Rank 2 is place 3 and still gets 20, rank 3 is place 4 and gets 7, and rank 10 is place
        // 11, beyond the last range, and gets nothing.
        Assert.Equal([50, 20, 20, 7, 7, 0, 0], new[] { 0, 1, 2, 3, 9, 10, 99999 }.Select(rank =>
        {
            // Read anew for each rank, because the rewards add up in the wallet.
            long soul = Owned(TypeResourcesValue.Soul);
            DuelMenu.UpdateRewardPVP(rank);
            return Owned(TypeResourcesValue.Soul) - soul;
        }));
    }

    [Fact]
    public void Duel_that_was_left_by_closing_the_game_is_charged_once()
    {
        EnterMenu();
        Give(TypeResourcesValue.Gold, 5000);
        Give(TypeResourcesValue.Soul, 50);
        OpenDuelMenu();
        // Only half of a lost bet is charged. The odd bets below show the rounding: 1001 becomes
        // 500 and 21 becomes 10.
        Hub.dataPlayerCreated.RatioBetLose = 0.5f;
        Record.isPlayingBattlePVP = true;
        Record.goldBet = 1001;
        Record.soulBet = 21;
        Record.EloWeek = 1000;
        // So few points that the loss would take more than there are; the rating must stop at 0.
        Record.EloLifeTime = 5;
        (Record.battleStreak, Record.battleWin) = (6, 6);
        LeftDuel.Begin("Ochre");
        long gold = Owned(TypeResourcesValue.Gold), soul = Owned(TypeResourcesValue.Soul);
        // This click settles the duel that was left and does not search: the menu stays at the
        // leaderboard and shows a message.
        DuelMenu.OnClickFind();
        // The wallet loses the reduced amount, but the total of lost bets grows by the full 1001.
        Assert.Equal((gold - 500, 1001, 0), (Owned(TypeResourcesValue.Gold), Hub.dataAccount.betData.totalGoldBetLose, Record.goldBet));
        Assert.Equal((soul - 10, 21, 0), (Owned(TypeResourcesValue.Soul), Hub.dataAccount.betData.totalSoulBetLose, Record.soulBet));
        Assert.Equal((false, 1000 - Rules.eloLose), (SavedHero.isPlayingBattlePVP, SavedHero.EloWeek));      // saved before the player reads of it
        Assert.Equal((1000 - Rules.eloLose, 0, TypePVPPopup.Leaderboard), (Record.EloWeek, Record.EloLifeTime, DuelMenu.typePopup));
        // The six wins and the new loss make seven duels, and the streak is over.
        Assert.Equal((0, 7), (Record.battleStreak, Record.BattleCount));          // counts as a lost duel
        Assert.Contains("500", NotificationText);
        Popups.CloseNotificationPopUp(isImidiate: true);
        // A second search finds nothing left to settle, so the gold stays as it was.
        FindRival();
        Assert.Equal(gold - 500, Owned(TypeResourcesValue.Gold));
    }

    [Fact]
    public void Bet_of_another_hero_who_left_a_duel_is_charged_before_it_can_be_spent()
    {
        EnterMenu();
        Give(TypeResourcesValue.Gold, 5000);
        Hub.CreateHero(1, "Second");
        // The variable and the entry in the list refer to the same object, so the changes made by
        // the payment can be seen through it.
        var other = Hub.dataPlayerCreated.listPlayerCreated[^1].dataPlayer = new() { isPlayingBattlePVP = true, goldBet = 1000 };
        long gold = Owned(TypeResourcesValue.Gold);
        int points = Record.EloWeek;
        // The first call charges the bet and sets it to 0, which leaves nothing for the second
        // one.
        for (int i = 0; i < 2; i++) ControlUIPVPMainMenu.PayForLeaving();
        // The points of the hero in play must not change, since it was another one who left.
        Assert.Equal((gold - 1000, points), (Owned(TypeResourcesValue.Gold), Record.EloWeek));
        Assert.Equal((true, 0), (other.isPlayingBattlePVP, other.goldBet));       // the points are charged when that hero is played again
    }

    [Fact]
    public void Duel_left_by_closing_the_game_is_reported_as_lost()
    {
        now = new(2027, 3, 8, 0, 5, 0);                    // few points are enough for the first places
        EnterMenu();
        client.SyncTime();
        OpenDuelMenu();
        FindRival();
        LeftDuel.Begin("Ochre");
        Record.battleWin = 8;
        Record.EloWeek = 1160;
        // The report waits in the settings under a key for this hero until the server has received
        // it.
        bool IsUnsent() => stage.Service<Settings>().Has(ServerManager.KeyUnsentDuel + Record.GetPVPId());
        // Sending must be held back while the duel is still open, so the report is still there a
        // second later.
        client.ResendDuel();
        RunFor(1);
        Assert.True(IsUnsent());                           // not decided yet
        // Loading the main menu again acts like a new start: it settles the duel as lost, tells
        // the player and sends the report.
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        Until(() => NotificationText != "" && !IsUnsent());
        // Ends the waiting time between two requests, so that the list can be fetched again after
        // the loss.
        client.cooldownLeaderBoardRequest = 0;
        var list = Answer<int, LeaderBoardData?>(done => client.GetLeaderBoard(Record.GetPVPId(), done)).Item2!;
        // Checks the points on the server and not those in memory. Single also fails if the hero
        // is missing or listed twice.
        Assert.Equal(1160 - Rules.eloLose, list.l7!.Rows.Single(row => row.id == Record.GetPVPId()).el);
    }

    [Fact]
    public void Duel_that_one_hero_has_left_is_not_affected_by_another_hero()
    {
        EnterMenu();
        LeftDuel.Begin("Ochre");
        Hub.CreateHero(1, "Inka");
        // The question whether a duel was left refers to the hero in play, so it is answered with
        // no for the second one.
        Hub.SelectPlayerStartGame(1);
        Assert.False(LeftDuel.HasBegun);
        // Starts a duel for the second hero. With a common record, this rival would replace the
        // one of the first hero.
        DuelMenu.OnSearchingSuccess(Hub.GetBotFindMatching("Umber"));
        Assert.True(Record.isPlayingBattlePVP);
        Hub.SelectPlayerStartGame(0);
        Assert.Equal((true, "Ochre"), (LeftDuel.HasBegun, LeftDuel.Rival));
    }

    /// <summary>The hero as he is saved.</summary>
    static DataPlayer SavedHero => UtilityGame.LoadDataPlayer(Hub.GetCurrDataPlayerCreated().indexCreate);

    [Fact]
    public void Leaving_a_rival_costs_points_and_returns_to_the_leaderboard()
    {
        EnterMenu();
        OpenDuelMenu();
        FindRival();
        // The mark is already saved when the rival is shown; otherwise closing the game at this
        // point would cost nothing.
        Assert.True(SavedHero.isPlayingBattlePVP);
        // Goes through the real key, which only opens a question that names the price. Nothing is
        // charged before the answer.
        stage.Service<Input>().Tap(Key.Escape);
        RunFor(0.3f);
        Assert.Contains($"{Rules.eloQuit}", NotificationText);
        Popups.controlNotification.ClickBtnYes();
        Until(() => DuelMenu.typePopup == TypePVPPopup.Leaderboard && IsGateOpen);
        Assert.Equal((1000 - Rules.eloQuit, false), (Record.EloWeek, Record.isPlayingBattlePVP));
        Assert.Equal((1000 - Rules.eloQuit, false), (SavedHero.EloWeek, SavedHero.isPlayingBattlePVP));
        FindRival();
        // Maintenance closes the window while a rival is shown, and must not leave the hero marked
        // as being in a duel.
        DuelMenu.SetMaintain();
        Assert.False(Record.isPlayingBattlePVP);
        Assert.False(DuelMenu.IsOpened);
    }

    [Fact]
    public void Price_of_another_rival_rises_during_the_day_up_to_a_limit()
    {
        EnterMenu();
        // Empties the wallet, so that the next amount is all there is: 0 + 3 + 5 + 5 = 13.
        ResourcesUtil.Instance.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, int.MaxValue, save: true);
        Give(TypeResourcesValue.Soul, 13);                  // just enough
        Rules.listSoulNextFind = [0, 3, 5];
        OpenDuelMenu();
        FindRival();
        // There are three prices for four searches; after the end of the list the last one applies
        // again.
        foreach (int price in new[] { 0, 3, 5, 5 })
        {
            // The price may arrive later than the rival, so the click has to wait for it.
            Until(() => DuelMenu.controlVs.SoulFindNext == price);
            long soul = Owned(TypeResourcesValue.Soul);
            var before = DuelMenu.controlVs.enemyData;
            DuelMenu.OnClickFindNext();
            // A second click during the search must neither charge again nor start another search.
            DuelMenu.OnClickFindNext();
            // The menu already shows a rival before the click, so only a different data object
            // proves that the search is over.
            Until(() => DuelMenu.typePopup == TypePVPPopup.Vs && IsGateOpen && DuelMenu.controlVs.enemyData != before);
            Assert.Equal(soul - price, Owned(TypeResourcesValue.Soul));
            // The window for buying souls would show that the menu took the wallet for too empty.
            Assert.NotEqual(PopupType.BuyItem, Popups.currentPopup);
        }
        // The number of searches counts for one day, so on the next one the price starts at 0
        // again.
        now = now.AddDays(1);
        DuelMenu.controlVs.UpdateFindNextSoul();
        Until(() => DuelMenu.controlVs.SoulFindNext == 0);
    }

    [Fact]
    public void Search_for_another_rival_asks_before_it_ends_a_winning_streak()
    {
        EnterMenu();
        OpenDuelMenu();
        FindRival();
        // The search must not be tried before the menu has received the time of the server.
        Until(() => DuelMenu.controlVs.timeServer != "");
        GameManager.Instance.currentDataPlayer!.battleStreak = 3;
        var rival = DuelMenu.controlVs.enemyData;
        // With a streak of 3 this only opens the question. The streak and the rival stay until it
        // is answered with yes.
        DuelMenu.OnClickFindNext();
        Until(() => NotificationText != "");
        Assert.Equal((3, rival), (GameManager.Instance.currentDataPlayer.battleStreak, DuelMenu.controlVs.enemyData));
        Popups.controlNotification.ClickBtnYes();
        Until(() => DuelMenu.typePopup == TypePVPPopup.Vs && IsGateOpen && DuelMenu.controlVs.enemyData != rival);
        Assert.Equal(0, GameManager.Instance.currentDataPlayer.battleStreak);
    }

    [Fact]
    public void Each_view_handles_a_lost_connection()
    {
        EnterMenu();
        OpenDuelMenu();
        FindRival();
        var rival = DuelMenu.controlVs.enemyData;
        long soul = Owned(TypeResourcesValue.Soul);
        var host = server.Address;
        // Nothing is expected to answer at this local port, so each request from here on fails.
        // The real host was kept for the end of the test.
        Config.Instance.SetHosts("http://127.0.0.1:1");

        // A failed search must cost nothing and keep the rival who was there before.
        DuelMenu.OnClickFindNext();
        Until(() => NotificationText != "" && IsGateOpen);
        Assert.Equal((rival, TypePVPPopup.Vs, soul), (DuelMenu.controlVs.enemyData, DuelMenu.typePopup, Owned(TypeResourcesValue.Soul)));
        Popups.CloseNotificationPopUp(isImidiate: true);
        // Leaving the rival must work without a connection too, and leads back to the leaderboard.
        DuelMenu.BackWindow();
        Popups.controlNotification.ClickBtnYes();
        Until(() => DuelMenu.typePopup == TypePVPPopup.Leaderboard && IsGateOpen);
        // The same failure, now without a rival: the message appears and the leaderboard stays
        // open.
        DuelMenu.OnClickFind();
        Until(() => NotificationText != "" && IsGateOpen);
        Popups.CloseNotificationPopUp(isImidiate: true);
        Assert.Equal(TypePVPPopup.Leaderboard, DuelMenu.typePopup);
        DuelMenu.BackWindow();
        Assert.NotEqual(TypeWindowInMainMenu.PVPMainMenu, Menu.currentWindow);

        // Opening the window fails as well, and the waiting sign must disappear, as it would
        // otherwise block the menu.
        DuelMenu.CalculatorPanelPvpMainMenu();
        Until(() => NotificationText != "");
        Assert.False(Popups.controlUIWaiting.IsWaiting);
        Popups.CloseNotificationPopUp(isImidiate: true);
        Config.Instance.SetHosts(host);
        // Once the server can be reached, the window must open as usual, with nothing left over
        // from the failures.
        OpenDuelMenu();
    }

    [Fact]
    public void Window_that_is_opened_directly_loads_the_leaderboard_afterwards()
    {
        EnterMenu();
        Config.Instance.SetHosts("http://127.0.0.1:1");
        // Skips the usual way, which loads the leaderboard first. The window is therefore visible
        // before its data, and its button is disabled with a reason that changes when the request
        // fails.
        Menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.PVPMainMenu);
        var view = DuelMenu.Get<DuelLobbyView>()!;
        Assert.Equal(UtilityGame.Waiting, view.FindRival.DisabledReason);
        Until(() => NotificationText != "");
        Assert.Equal((true, UtilityGame.DisconnectServer), (view.FindRival.IsDisabled, view.FindRival.DisabledReason));
        Popups.CloseNotificationPopUp(isImidiate: true);
        // Closing and opening again starts a new request, which now succeeds and enables the
        // button.
        DuelMenu.BackWindow();
        Config.Instance.SetHosts(server.Address);
        Menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.PVPMainMenu);
        Until(() => !view.FindRival.IsDisabled);
    }

    [Fact]
    public void Invalid_data_of_a_rival_changes_nothing()
    {
        EnterMenu();
        OpenDuelMenu();
        // The data of this rival cannot be turned into a hero. The mark for a running duel must
        // stay unset, or the player would later pay for a duel that never began.
        DuelMenu.OnSearchingSuccess(new() { na = "Nobody", dt = "???" });
        Assert.Equal((false, TypePVPPopup.Leaderboard), (Record.isPlayingBattlePVP, DuelMenu.typePopup));
        Assert.NotEqual("", NotificationText);
    }

    [Fact]
    public void Win_rate_is_empty_before_the_first_duel()
    {
        EnterMenu();
        OpenDuelMenu();
        // Takes the last line that belongs to the player and reads its second value, the win rate.
        string Won() => stage.FindAll<RankLine>().Last(line => line.Entry is { IsMine: true }).Entry!.Values[1];
        // Without any duel there is nothing to divide by, so a dash is shown in place of a number.
        Assert.Equal("–", Won());
        Record.battleWin = Record.battleLose = 1;
        DuelMenu.controlLeaderBoard.UpdateUITopUser();
        Assert.Equal("50.0%", Won());
    }

    [Fact]
    public void Missing_place_is_not_recorded_as_the_best_one()
    {
        EnterMenu();
        int best = GameCounter.Instance.allTimeCounterData.BestPVPRank;
        var list = Answer<int, LeaderBoardData?>(done => client.GetLeaderBoard(Record.GetPVPId(), done)).Item2!;
        // Counted from 0, a rank of -1 would become place 0 and beat each real place, so it must
        // be ignored.
        list.rk = -1;
        DuelMenu.UpdateLeaderboard(list);
        Assert.Equal(best, GameCounter.Instance.allTimeCounterData.BestPVPRank);
        // A valid rank is stored as a place counted from 1: rank 4 is place 5.
        list.rk = 4;
        DuelMenu.UpdateLeaderboard(list);
        Assert.Equal(5, GameCounter.Instance.allTimeCounterData.BestPVPRank);
    }
}
