/*
 * Follows the Ladder through its seasons: the reward, the reset of the shop, the countdown to the
 * end, and failing answers. The field now sets the date that decides the season, and the
 * replacements in the proxy produce errors at a chosen route. Hero.lastSeasonLadder records the
 * season whose reward is settled; while it lags behind, opening the Ladder requests the reward
 * again. Several tests therefore open the window repeatedly and compare the points with the number
 * of reward requests.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Pvp;
using Krelo.Ui;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Pvp;

[Trait("Takes", "long")]
public class LadderSeasonTests : LadderTest
{
    const string SeasonTimes = "/ladder/get_time_ladder", Group = "/ladder/get_group", Reward = "/ladder/get_reward_ladder",
        SendHero = "/ladder/update_player_data";

    static long Points => Wallet.GetResourceLadderPoint();

    /// <summary>
    /// Reports victories straight to the server, without fights. Rivals whose id is in ldid are
    /// left out, and the group is the one loaded at the last opening, so the Ladder must have been
    /// opened before. If fewer rivals are left than asked for, fewer wins are reported.
    /// </summary>
    void Win(int count)
    {
        var rivals = Ladder.AllGroupDataLadder!.ldtu.Where(member => !Ladder.AllGroupDataLadder.ldid.Contains(member.dtl.id)).Take(count).ToArray();
        foreach (var rival in rivals)
            Assert.Equal(200,
                Answer<int>(done => client.ModuleLadder.UpdateWinLose(Record.Write(new WinLoseUpdate { id = Hero.GetPVPId(), did = rival.dtl.id }), done)));
    }

    [Fact]
    public void Season_raises_the_rank_and_is_paid_once()
    {
        OpenLadder();                                                                  // the server didn't know the hero, so he was sent
        Assert.True(Ladder.IsOpened);
        Assert.Equal((50, 0, 2), (Ladder.AllGroupDataLadder!.ldtu.Count, Ladder.MyRank, Hero.lastSeasonLadder));
        // 40 wins are enough to rise from rank 0 to rank 1 at the end of the season.
        Win(40);
        Hero.numTurnBattleLadderBuyOnSeason = 3;
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.LadderPoint, 100, save: true);
        Ladder.OpenShopLadder();
        stage.Update();
        View<PriceButton>().Click();
        // The purchase costs 60 of the 100 points.
        Assert.Equal((1, 40), (Hero.countDataBuyShopLadder[0], Points));

        now = new(2027, 3, 6, 1, 0, 0);                                           // Saturday: the next season
        EnterMenu();
        OpenLadder();
        // 40 points were left and the reward adds 20. The counters of the shop and of bought turns
        // start again at 0 with the new season.
        Assert.Equal((60, 3, 0, 0), (Points, Hero.lastSeasonLadder, Hero.countDataBuyShopLadder.Sum(), Hero.numTurnBattleLadderBuyOnSeason));
        Assert.Equal((1, 0), (Ladder.MyRank, Ladder.DataLadderPlayer!.wi));
        Assert.Equal(TypeWindowInMainMenu.LadderReward, Menu.currentWindow);
        Assert.True(Ladder.IsOpened);                                             // open below the reward
        View<SeasonRewardView>().Claim.Click();
        Assert.Equal(TypeWindowInMainMenu.Ladder, Menu.currentWindow);

        Hub.LoadPlayerCreated();                                                  // as after a crash at this moment
        Hub.SelectPlayerStartGame(0);
        // Read back from the saved data: the points and the season they belong to must have been
        // stored together, or the reward could be lost or paid twice.
        Assert.Equal((60, 3), (Points, Hero.lastSeasonLadder));
        EnterMenu();
        OpenLadder();
        // Two reward requests in all, one at the first opening and one in the new season. The last
        // opening adds none.
        Assert.Equal((60, TypeWindowInMainMenu.Ladder, 2), (Points, Menu.currentWindow, proxy.Count(Reward)));
    }

    /// <summary>Whatever the server answers, the player sees a message and is back in the menu.</summary>
    [Theory]
    [InlineData(SeasonTimes, """{"er":401}""")]
    [InlineData(SeasonTimes, """{"er":404}""")]
    [InlineData(SeasonTimes, """{"er":200,"ts":"soon","te":"later","ti":"","ss":5}""")]
    [InlineData(SeasonTimes, "<html>")]
    [InlineData(Reward, "<html>")]
    [InlineData(Reward, """{"er":200,"dt":"much"}""")]
    [InlineData(Group, """{"er":401}""")]
    [InlineData(Group, """{"er":200,"dt":"nobody"}""")]
    [InlineData(Group, "")]
    [InlineData(SendHero, """{"er":501}""")]
    [InlineData(SendHero, """{"er":405}""")]
    [InlineData("/pvp/valid_join_pvp", """{"er":401}""")]
    public void Ladder_that_cannot_be_opened_shows_a_message(string route, string answer)
    {
        proxy.Replacements[route] = answer;
        OpenLadder();
        Assert.NotEqual("", NotificationText);
        Assert.False(Ladder.IsOpened);
        Assert.Equal(TypeWindowInMainMenu.None, Menu.currentWindow);
        PopupManager.Instance.CloseNotificationPopUp();
        // Half a second more, in case a late answer opens the window after the message was closed.
        RunFor(0.5f);
        Assert.False(Ladder.IsOpened);

        // The same menu is used again without entering it anew, so a failure must not leave a
        // state behind that blocks the next attempt.
        proxy.Replacements.Clear();
        OpenLadder();
        Assert.Equal(("", true), (NotificationText, Ladder.IsOpened));
    }

    [Fact]
    public void Requests_stop_if_the_server_never_accepts_the_hero()
    {
        // After this answer the game asks for the group again. The limit is four requests in
        // total, followed by the message.
        proxy.Replacements[Group] = """{"er":502}""";
        OpenLadder();
        Assert.NotEqual("", NotificationText);
        Assert.Equal((4, TypeWindowInMainMenu.None), (proxy.Count(Group), Menu.currentWindow));
    }

    [Fact]
    public void Shop_is_reset_once_per_season_even_if_the_reward_is_requested_again()
    {
        // The refused reward doesn't keep the Ladder shut, but the season stays unsettled, so each
        // opening asks once more.
        proxy.Replacements[Reward] = """{"er":405}""";
        OpenLadder();
        Assert.True(Ladder.IsOpened);
        // Bought after the reset of this season. The second opening requests the reward again and
        // must leave this count alone.
        Hero.countDataBuyShopLadder[2] = 1;
        var rivals = Ladder.AllGroupDataLadder!.ldtu.Select(member => member.dt.n).ToArray();
        Menu.CloseToNonePopup();
        OpenLadder();
        Assert.Equal((2, 1), (proxy.Count(Reward), Hero.countDataBuyShopLadder[2]));
        Assert.Equal(rivals, Ladder.AllGroupDataLadder!.ldtu.Select(member => member.dt.n));
        proxy.Replacements.Clear();
        Menu.CloseToNonePopup();
        OpenLadder();
        // The third request reaches the real server, and its answer settles season 2.
        Assert.Equal((3, 2), (proxy.Count(Reward), Hero.lastSeasonLadder));
    }

    [Fact]
    public void Reward_is_credited_even_if_the_player_leaves_before_it_arrives()
    {
        // The reward in dt is itself JSON written as a string, which is why its quotes are
        // escaped.
        proxy.Replacements[Reward] = """{"er":200,"dt":"{\"lp\":20,\"cr\":1}"}""";
        // Called directly, because OpenLadder would wait until all requests are answered, and the
        // player has to leave before that.
        Ladder.CheckToOpen();
        // The proxy counts a request as it arrives, before it answers.
        Until(() => proxy.Count(Reward) == 1, 60);
        Menu.CloseToNonePopup();
        Until(() => stage.Service<Web>().PendingRequests == 0, 60);
        Assert.Equal((20, 2), (Points, Hero.lastSeasonLadder));
        OpenLadder();
        // The reward window appears at the next visit, but neither the points nor the number of
        // requests grow.
        Assert.Equal((20, TypeWindowInMainMenu.LadderReward, 1), (Points, Menu.currentWindow, proxy.Count(Reward)));
    }

    [Fact]
    public void The_end_of_a_season_closes_the_Ladder()
    {
        // Two minutes before the season ends at midnight, hence a countdown of at most 120
        // seconds; 122 seconds then run past its end.
        now = new(2027, 3, 5, 23, 58, 0);
        OpenLadder();
        Assert.InRange(Ladder.cooldownTimeEnd, 1, 120);
        RunFor(122);
        Assert.Equal((Localize.GetLocalizedString("season_has_ended"), false), (NotificationText, Ladder.IsOpened));
        // From 23:58 this leads past midnight, into season 3.
        now = now.AddMinutes(3);
        PopupManager.Instance.CloseNotificationPopUp();
        OpenLadder();
        Assert.Equal((3, true), (Ladder.currentSession, Ladder.IsOpened));
    }

    [Fact]
    public void Ladder_opens_again_after_a_fight()
    {
        // This event makes the main menu open the Ladder by itself; the test makes no call to do
        // so.
        SceneManager.Instance.eventChangeScene = TypeEventScene.OpenLadder;
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        // PanelController is checked before Ladder, which would fail on a missing one while the
        // scenes change.
        Until(() => stage.Scenes.Current == nameof(NameScene.mainMenu) && PanelController.Instance != null && Ladder.IsOpened);
    }

    [Fact]
    public void End_of_a_season_is_noticed_after_the_computer_has_slept()
    {
        OpenLadder();
        // The clock jumps into the next season while the countdown still has hours left. Counting
        // frames alone wouldn't notice it, so the end has to be found by comparing times.
        UtilityGame.currentTimeServerTimeZoneZero = new(2027, 3, 6, 8, 0, 0);
        RunFor(1.5f);
        Assert.Equal((Localize.GetLocalizedString("season_has_ended"), -1), (NotificationText, Ladder.cooldownTimeEnd));
    }

    /// <summary>Seasons begin on Monday, Wednesday and Saturday; 2027-05-17 is a Monday.</summary>
    [Theory]
    [InlineData(4, 5, "2027-05-19", "(17/05 - 18/05)")]
    [InlineData(5, 6, "2027-05-22", "(19/05 - 21/05)")]
    [InlineData(6, 7, "2027-05-24", "(22/05 - 23/05)")]
    [InlineData(4, 10, "2027-05-31", "(17/05 - 18/05)")]
    [InlineData(5, 10, "2027-05-31", "(19/05 - 21/05)")]
    [InlineData(6, 10, "2027-05-31", "(22/05 - 23/05)")]
    public void Dates_of_the_last_season_are_shown(int last, int season, string start, string dates) =>
        Assert.Equal(dates, ControlUILadderReward.Dates(last, season, DateTime.Parse(start)));

    /// <summary>
    /// A changed rank decides the message alone. With the same rank the wins matter: 12 give the
    /// plain message, 9 the one for a marked player.
    /// </summary>
    [Theory]
    [InlineData(1, 41, "season_up"), InlineData(0, 12, "season_same"), InlineData(0, 9, "season_marked"), InlineData(-1, 9, "season_down")]
    public void Message_after_a_season_tells_the_change_of_rank(int up, int wins, string key) =>
        Assert.Equal(UtilityGame.Format(Localize.GetLocalizedString(key), 10), SeasonRewardView.MessageFor(up, wins));
}
