/*
 * Tests the pages of the event window (daily gifts, spending gifts, level packs and their tabs)
 * and the reading and crediting of gift codes without a server. Window tests prepare switches and
 * player data, open the window, click cells or claim buttons, and compare the wallet, the player's
 * counters or the recorded rewards. The daily gift tests need "starter_gift" switched on and a
 * last collection on the day before, so that a gift is due. Loops that claim several gifts reopen
 * the window after each click, which brings the page back in front of a shown reward.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.Events;

public class GiftTableTests : EventTest
{
    /// <summary>
    /// A click is only an attempt to claim, so tests may also use it on days that aren't due.
    /// </summary>
    static void ClaimDailyGift(DailyGiftsPage page, int day) => page.Day(day).Click();

    [Fact]
    public void One_daily_gift_a_day_even_if_the_game_stays_open_overnight()
    {
        switches.Texts["starter_gift"] = "true";
        Visit(noon.Date.AddHours(23.99));                  // half a minute before midnight
        Player.timeCollect = new(noon.AddDays(-1));
        Open<ControlUIDailyReward>(TypeWindowInMainMenu.Event);
        var page = stage.FindAll<DailyGiftsPage>().First();
        // Three days are clicked, but only day 0 is due, so the counter ends at 1.
        for (int i = 0; i < 3; i++) { ClaimDailyGift(page, i); Menu.OpenPopupOnly(TypeWindowInMainMenu.Event); }
        Assert.Equal(1, Player.dayCollectR);
        // The clock started at 23:59:24, so 36 seconds are left and 40 simulated seconds cross
        // midnight. The window stays open meanwhile.
        RunFor(40);
        for (int i = 0; i < 4; i++) { ClaimDailyGift(page, i); Menu.OpenPopupOnly(TypeWindowInMainMenu.Event); }
        Assert.Equal((2, 2), (Player.dayCollectR, shown.Count));
    }

    [Theory, InlineData(1, 320), InlineData(82, 1500)]
    public void Gold_of_a_daily_gift_grows_with_the_level(int level, int gold)
    {
        switches.Texts["starter_gift"] = "true";
        Player.timeCollect = new(noon.AddDays(-1));
        // The amount depends on bonusLevelUp: the same gift of day 0 pays 320 at 1 and 1500 at 82.
        Player.bonusLevelUp = level;
        long before = Wallet.GetResourceGold();
        Open<ControlUIDailyReward>(TypeWindowInMainMenu.Event);
        ClaimDailyGift(stage.FindAll<DailyGiftsPage>().First(), 0);
        Assert.Equal(gold, Wallet.GetResourceGold() - before);
    }

    [Fact]
    public void Enter_claims_the_daily_gift()
    {
        switches.Texts["starter_gift"] = "true";
        Player.timeCollect = new(noon.AddDays(-1));
        Open<ControlUIDailyReward>(TypeWindowInMainMenu.Event);
        RunFor(1);
        stage.Service<Input>().Tap(Key.Enter);             // the first key press only shows the focus
        RunFor(0.5f);
        // No arrow key is pressed before, so the focus has to start on the gift that is due.
        stage.Service<Input>().Tap(Key.Enter);
        RunFor(0.5f);
        Assert.Equal(1, Player.dayCollectR);
    }

    [Fact]
    public void Daily_gift_cannot_be_claimed_without_the_server_time()
    {
        switches.Texts["starter_gift"] = "true";
        Player.timeCollect = new(noon.AddDays(-1));
        // Null means that the server time is unknown. The click must then pay nothing, and
        // counting the dots of other pages must still work.
        UtilityGame.currentTimeServerTimeZoneZero = null;
        Open<ControlUIDailyReward>(TypeWindowInMainMenu.Event);
        var page = stage.FindAll<DailyGiftsPage>().First();
        ClaimDailyGift(page, 0);
        Assert.Equal(0, Player.dayCollectR);
        Assert.Equal([0, 0], new[] { EventPlace.AccumulateSpend, EventPlace.GiftCode }.Select(ControlUIDailyReward.DotCount));
        Now = noon;
        UtilityGame.haveTimeServer = true;
        // The window isn't reopened, so the page has to notice the returned time by itself within
        // 1.1 seconds.
        RunFor(1.1f);
        ClaimDailyGift(page, 0);
        Assert.Equal(1, Player.dayCollectR);
    }

    /// <summary>Order of the pages: daily gifts, gifts for purchases, the two level packs, gift codes.</summary>
    [Theory]
    [InlineData(0, 0, "10001")]
    [InlineData(0, 16, "11001")]                           // has bought something despite being new
    [InlineData(5, 0, "11111")]
    public void Pages_for_buyers_are_hidden_from_new_players(int won, float spent, string pages)
    {
        switches.Texts["starter_gift"] = "true";
        // Wins stages 0 to 4 of map 0 in the third case, which is enough to show all five pages
        // without any spending.
        for (int i = 0; i < won; i++) MapLevelManager.Instance.WinStage(0, i);
        GameCounter.Instance.AddSpendLocalMoney(spent);
        Open<ControlUIDailyReward>(TypeWindowInMainMenu.Event);
        // One digit for each tab in page order: "10001" means that only the daily gifts and the
        // gift codes are shown.
        Assert.Equal(pages, string.Concat(stage.FindAll<EventHubView>().First().Window.Tabs!.Tabs.Select(tab => tab.Object.IsShown ? '1' : '0')));
    }

    [Fact]
    public void Gift_window_opens_at_a_claimable_gift_or_at_the_last_page()
    {
        var table = Open<ControlUIDailyReward>(TypeWindowInMainMenu.Event);
        table.Focus(EventPlace.GiftCode);
        Open<ControlUIDailyReward>(TypeWindowInMainMenu.Event);
        Assert.Equal(EventPlace.GiftCode, table.currentTab);
        // This makes a spending gift claimable, which takes precedence over the page that was open
        // last.
        GameCounter.Instance.AddSpendLocalMoney(16);
        Open<ControlUIDailyReward>(TypeWindowInMainMenu.Event);
        Assert.Equal(EventPlace.AccumulateSpend, table.currentTab);
    }

    [Fact]
    public void Each_spending_threshold_pays_its_gift_once()
    {
        GameCounter.Instance.AddSpendLocalMoney(16);
        Open<ControlUIDailyReward>(TypeWindowInMainMenu.Event).Focus(EventPlace.AccumulateSpend);
        // Counted from the table, so the test follows changes of the thresholds. It holds only
        // while at most six steps require 16 or less, since six marks are clicked.
        int steps = ObjectDataManager.Instance.listAccumulateSpendData.Count(step => step.requireLocal <= 16);
        // The search by type would also return a WinterSpendPage, so that one is skipped.
        var page = stage.FindAll<SpendPage>().First(found => found is not WinterSpendPage);
        for (int i = 0; i < 6; i++) { page.Track.Marks[i].Click(); page.Claim.Click(); Menu.OpenPopupOnly(TypeWindowInMainMenu.Event); }
        // The second pass clicks the same marks again and must add no reward.
        for (int i = 0; i < 6; i++) { page.Track.Marks[i].Click(); page.Claim.Click(); Menu.OpenPopupOnly(TypeWindowInMainMenu.Event); }
        // With no reachable step the comparison below would pass as 0 = 0 and prove nothing.
        Assert.True(steps > 0);
        Assert.Equal(steps, CountRewardsTitled("accumulate_spend"));
    }

    [Fact]
    public void Level_pack_pays_each_level_once_and_only_for_its_hero()
    {
        // Levels are stored from zero: 10 is displayed as 11, so gifts up to level 11 count as
        // reached.
        Hub.HeroLv.SetLevel(10);
        int reached = GrowUp.Pack(0).ListRewardData.Count(gift => gift.Level <= 11);
        Assert.False(GrowUp.IsCanBuy(0));
        Assert.Equal((1, 3), (GrowUp.ValueFactor(0), GrowUp.ValueFactor(1)));                  // shortcuts are valued by the price of the souls that they cost
        Wallet.ReceiveItem(TypeTabShop.GrowUp, 0, 0);
        Assert.Equal(reached, GrowUp.DotCount(0));
        Open<ControlUIDailyReward>(TypeWindowInMainMenu.Event).Focus(EventPlace.LevelUpPackage);
        // Clicks all gift cells, including those of levels not reached yet, which must pay
        // nothing. ToArray fixes the list before the first click.
        foreach (var stair in stage.FindAll<RewardCell>()
            .Where(cell => cell.Object.Name == "gift")
            .ToArray()) { stair.Click(); Menu.OpenPopupOnly(TypeWindowInMainMenu.Event); }
        Assert.Equal((reached, 0), (shown.Count, GrowUp.DotCount(0)));
        // The purchase belongs to the hero that made it, so it doesn't count after a switch to
        // hero 1.
        Hub.SelectPlayerStartGame(1);
        Assert.False(GrowUp.IsBought(0));
    }

    /// <summary>Packs that were bought while shortcuts were worth less keep their larger rewards.</summary>
    [Fact]
    public void Earlier_purchase_keeps_its_original_rewards()
    {
        int now = GrowUp.Total(1);
        Wallet.ReceiveItem(TypeTabShop.GrowUp, 1, 0);
        Assert.Equal(now, GrowUp.Total(1));
        Hub.SelectPlayerStartGame(1);
        // This flag on the hero's data marks the earlier kind of purchase and multiplies the total
        // of pack 1 by eight; the purchase above left the total unchanged.
        Hub.currentDataPlayer!.isBoughtGrowUpPackageSkip = true;
        Hub.SaveDataToLocalAllSlot();
        Assert.Equal(8 * now, GrowUp.Total(1));
    }

    // ---- gift codes

    [Fact]
    public void Gift_code_grants_all_valid_fields_and_skips_invalid_ones()
    {
        // 30005 is five of material 3 and 40001 is one of material 4. 99990002 asks for the
        // unknown id 9999 and ends up as two of material 0.
        var gift = GiftCode.Read("GOAT", """{ "gold": 500, "soul": "many", "stamina": -9, "skin": "2:4", "skin_1_3": 1, "materials_1": 30005, "materials_2": 99990002, "materials_3": 40001, "elo_week": 1500, "unheard_of": [1] }""")!;
        Assert.Equal(6, gift.DisplayedRewards().Count);
        long gold = Owned(TypeResourcesValue.Gold), soul = Owned(TypeResourcesValue.Soul);
        // False reports that a field was invalid, but the valid fields are credited all the same.
        Assert.False(GiftCodeCredit.ReceiveItems(gift));
        Assert.Equal(["soul"], gift.InvalidFields);
        Assert.Equal((gold + 500, soul), (Owned(TypeResourcesValue.Gold), Owned(TypeResourcesValue.Soul)));
        // Both spellings name the hero first: "2:4" is costume 4 of hero 2, and "skin_1_3" is
        // costume 3 of hero 1.
        Assert.True(Hub.IsOwnedSkin(2, 4) && Hub.IsOwnedSkin(1, 3));
        Assert.Equal([2, 5, 1], new[] { 0, 3, 4 }.Select(id => Wallet.GetCountItemByIdItem(TypeResources.Materials, id)));
        Assert.Equal(1500, Hub.currentDataPlayer!.EloWeek);
    }

    [Fact]
    public void Package_in_a_gift_code_pays_the_displayed_gold()
    {
        // Set before the code is read, so that the displayed and the paid gold are both scaled to
        // 82. "pk" 1 corresponds to package 0 of the shop.
        Hub.dataPlayerCreated.bonusLevelUp = 82;
        long gold = Wallet.GetResourceGold(), shown = GiftCode.Read("x", """{ "pk": 1 }""")!.Package!.allItem[0].value;
        Wallet.ReceiveItem(TypeTabShop.Package, 0, 0);
        Assert.Equal(gold + shown, Wallet.GetResourceGold());
    }

    [Theory]
    [InlineData("""{ "spent_money": 2 }""", true), InlineData("""{ "gold": 2 }""", false), InlineData("""{ "uncheat": 1, "gold": 5 }""", true)]
    public void Account_changes_are_claimed_without_being_displayed(string text, bool silent)
    {
        // Starts as cheated, so the test can tell that only "uncheat" clears the mark. One account
        // change makes the whole code silent, even if it also grants gold.
        Player.isCheated = true;
        var gift = GiftCode.Read("x", text)!;
        Assert.Equal(silent, gift.IsSilent);
        Assert.True(GiftCodeCredit.ReceiveItems(gift));
        Assert.Equal(!text.Contains("uncheat"), Player.isCheated);
        Assert.False(Hub.isTest);
    }

    /// <summary>
    /// Plain text, a JSON array and an empty answer all give null, so callers must check for null
    /// before crediting.
    /// </summary>
    [Theory]
    [InlineData("no record"), InlineData("[1]"), InlineData("")]
    public void Answer_that_is_not_a_JSON_object_is_rejected(string text) => Assert.Null(GiftCode.Read("x", text));
}
