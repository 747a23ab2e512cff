/*
 * Plays through the Ladder window: starting a fight, buying turns, the leaderboards and the shop,
 * plus the small calculations behind them. The window tests call OpenLadder first, which loads the
 * group through the proxy of LadderTest, and then click the views and compare the hero, the wallet
 * and the requests counted by the proxy. The theories call static methods with plain numbers and
 * need no open window, though the base class still prepares one.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Pvp;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.Tests.Pvp;

public class LadderPageTests : LadderTest
{
    const string Lists = "/ladder/get_leaderboard";

    [Fact]
    public void Repeated_clicks_start_one_fight_for_one_turn()
    {
        // An empty scene suffices, as the test looks at the data prepared for the fight and not at
        // the fight itself.
        if (!stage.Scenes.Has(nameof(NameScene.gameplayPVPMode))) stage.Scenes.Register(nameof(NameScene.gameplayPVPMode), () => { });
        OpenLadder();
        Ladder.SelectRowDashboard(7, 7);
        var rival = Ladder.AllGroupDataLadder!.ldtu[7].dt;
        var fight = View<LadderGroupView>().Fight;
        // No frame passes between the two clicks. One turn of 50 may be spent, so 49 remain; a
        // second start would leave 48.
        fight.Click();
        fight.Click();
        var match = DataSceneManager.Instance;
        Assert.Equal((49, true), (Hero.NumberTurnLadderAvailable, Hero.isPlayedPVP));
        // The level in the group's data is one lower than the level handed to the fight, hence l +
        // 1.
        Assert.Equal((rival.n, rival.l + 1, TypeMode.Ladder), (match.nameEnemy, match.levelEnemy, ModeManager.Instance.CurrentModePlay));
        Assert.Same(rival, match.dataEnemy);
        Assert.InRange(match.typeMap, 0, 3);
    }

    [Fact]
    public void Fight_without_turns_offers_to_buy_some()
    {
        OpenLadder();
        // With 50 turns for 50 rivals more would be useless, so the view gives a reason for not
        // selling any.
        Assert.Equal(Localize.GetLocalizedString("turns_for_everybody"), View<LadderGroupView>().Turns.DisabledReason);
        // Without turns the same Fight button opens the purchase instead of starting a fight.
        Hero.numTurnBattleLadder = 0;
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, 1000, save: true);
        long soul = Wallet.GetResourceSoul();
        View<LadderGroupView>().Fight.Click();
        var till = PopupManager.Instance.controlUiBuyTurn;
        // One step up from the initial amount makes two turns, which cost 100 souls together, or
        // 50 each.
        till.Inc();
        till.Buy();
        Assert.Equal((2, soul - 100), (Hero.NumberTurnLadderAvailable, Wallet.GetResourceSoul()));
        var kept = Krelo.Engine.Record.Read<DataPlayer>(stage.Service<Settings>().GetText(UtilityGame.DataPlayerObscured + Hub.selectedSlotId))!;
        Assert.Equal((2, 2), (kept.numTurnBattleLadderBuyOnSeason, kept.numTurnBattleLadderBuyLiveTime));        // paid for, so it must be saved at once
        Ladder.BuyTurn();
        // 50 rivals less the 2 turns already owned leave 48 to buy.
        Assert.Equal(48, till.maxBuy);
    }

    /// <summary>
    /// The smaller of two limits counts: rivals without a turn, and turns that still fit into the
    /// time. For 12 rivals and 5 turns that is 7, but 9.5 minutes leave room for 4, and half a
    /// minute for none.
    /// </summary>
    [Theory]
    [InlineData(50, 50, 1000, 0)]
    [InlineData(12, 5, 1000, 7)]
    [InlineData(12, 5, 9.5, 4)]                            // there isn't enough time for all of them
    [InlineData(12, 0, 0.5, 0)]
    public void Number_of_turns_for_sale_is_limited_by_rivals_and_time(int rivals, int owned, double minutes, int turns) =>
        Assert.Equal(turns, LadderTurns.UsefulTurns(rivals, owned, TimeSpan.FromMinutes(minutes)));

    [Fact]
    public void New_friend_appears_in_the_group_at_the_next_visit()
    {
        OpenLadder();
        var own = (Account.Instance.id, Account.Instance.key);
        // Requests now go out under another account. The friend's id is this account id with a 0
        // appended, and the own identity must be back before the Ladder is opened again.
        Account.Instance.id = "123456789012";
        Account.Instance.key = new('y', 32);
        var friend = new DataPlayerInGamePlay { id = "1234567890120", n = "Ochre", l = 82 };
        Answer<int>(done => client.ModuleLadder.UpdateDataPlayer(Krelo.Engine.Record.Write(friend), done));
        Answer<int, string?>(done => client.ModuleLadder.GetRewardedLadder(friend.id, done));          // this adds him to the Ladder
        (Account.Instance.id, Account.Instance.key) = own;
        Menu.CloseToNonePopup();
        OpenLadder();
        // The friend is expected at the head of the group, before the other rivals. His level 82
        // has to come down to between 38 and 42.
        var first = Ladder.AllGroupDataLadder!.ldtu[0].dt;
        Assert.Equal("Ochre", first.n);
        Assert.InRange(first.l, Level - 2, Level + 2);                            // adjusted to the player's level
    }

    [Fact]
    public void Leaderboards_that_failed_to_load_are_requested_again()
    {
        OpenLadder();
        proxy.Replacements[Lists] = """{"er":401}""";
        Ladder.OpenLeaderBoardLadder();
        Until(() => NotificationText != "");
        Assert.True(Ladder.CanClose);                                             // back on the first page
        PopupManager.Instance.CloseNotificationPopUp();
        proxy.Replacements.Clear();
        Ladder.OpenLeaderBoardLadder();
        Until(() => stage.FindAll<Medal>().Count > 1);
        Assert.False(Ladder.CanClose);
        Menu.BackGlobalWindow();                                                  // returns to the first page
        Assert.True(Ladder is { IsOpened: true, CanClose: true });
        // Third opening, now with loaded lists. The count of 2 stands for the failed and the
        // successful request, so this opening has to use the lists already there.
        Ladder.OpenLeaderBoardLadder();
        RunFor(0.5f);
        Assert.Equal(2, proxy.Count(Lists));
        // The first step back leaves the leaderboards, the second closes the Ladder.
        Menu.BackGlobalWindow();
        Menu.BackGlobalWindow();
        Assert.Equal(TypeWindowInMainMenu.None, Menu.currentWindow);
    }

    [Fact]
    public void Estimated_place_is_reset_with_new_leaderboards()
    {
        OpenLadder();
        Ladder.OpenLeaderBoardLadder();
        Until(() => stage.FindAll<Medal>().Count > 1);
        var leaders = stage.Find<ControlLadderLeaderBoard>()!;
        string Place(params LadderDataJsonLadder[] rows)
        {
            // Builds a new object for each of the three lists, with the last row repeated in dtl,
            // from which the place is estimated.
            DataLeaderBoardTab List() => new() { dt = rows, dtl = rows.LastOrDefault() };
            leaders.FillData(200, new() { bpl = List(), wll = List(), bpcl = List() });
            return stage.FindAll<RankLine>().Last(line => line.Entry is { IsMine: true }).Entry!.PlaceText!;
        }
        // Elements are evaluated from left to right, so the empty lists come second. They must
        // show "..." and not the estimate left from the first call.
        Assert.Equal(["10K+", "..."], new[] { Place(new LadderDataJsonLadder { id = "n1", na = "Ochre", rk = 9 }), Place() });
    }

    /// <summary>
    /// Each rank below the last listed player adds 10_000 to a base of 50, up to 30 ranks: 40 steps
    /// give 300_050. A lead of 25_000 adds 2 more, while 5000 or a negative lead adds nothing.
    /// Without a difference in rank there is no estimate.
    /// </summary>
    [Theory]
    [InlineData(3, 5000, 30_050)]                          // three ranks below the last listed player, and weaker
    [InlineData(1, -3000, 10_050)]
    [InlineData(1, 25_000, 10_052)]
    [InlineData(40, 0, 300_050)]
    [InlineData(0, 5000, null)]
    public void Place_is_estimated_from_the_difference_of_ranks(int steps, int lead, int? place) =>
        Assert.Equal(place, ControlLadderLeaderBoard.EstimatePlace(new() { dtl = new() { rk = steps + 2 } }, 2, _ => lead));

    /// <summary>
    /// Thousands are cut off, not rounded up: 1999 becomes 1K+. From 10_000 on the text stays at
    /// 10K+.
    /// </summary>
    [Theory]
    [InlineData(999, "999")]
    [InlineData(1999, "1K+")]
    [InlineData(10_000, "10K+")]
    [InlineData(30_051, "10K+")]
    public void High_places_are_rounded(int place, string text) => Assert.Equal(text, ControlLadderLeaderBoard.Shorten(place));

    /// <summary>
    /// Hours run on instead of turning into days: 90_061 seconds are 25 * 3600 + 61.
    /// </summary>
    [Theory]
    [InlineData(59, "00h 00m 59s")]
    [InlineData(90_061, "25h 01m 01s")]
    public void Countdown_has_more_than_24_hours(int seconds, string text) => Assert.Equal(text, ControlUILadder.getHoursString(seconds));

    [Fact]
    public void Shop_keeps_its_prices_and_limits()
    {
        OpenLadder();
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.LadderPoint, 100_000, save: true);
        Ladder.OpenShopLadder();
        stage.Update();
        var table = ObjectDataManager.Instance.generalGameData.listDataLadderShop;
        var buttons = stage.FindAll<PriceButton>();
        // Buttons stand in the order of the table. Seven clicks reach the limit of each row that
        // can be bought; rows that require a rank must stay at 0, because this hero has none yet.
        for (int i = 0; i < table.Count; i++)
            for (int press = 0; press < 7; press++) buttons[i].Click();
        Assert.Equal(table.Select(row => row.rankRequired > 0 ? 0 : row.quantity), Hero.countDataBuyShopLadder);
        Assert.Equal(100_000 - table.Where(row => row.rankRequired == 0).Sum(row => row.price.value * row.quantity), Wallet.GetResourceLadderPoint());
    }
}
