/*
 * Tests which offers open by themselves in the main menu, how long their cards stay and what
 * purchases grant over days and restarts. Visit does most of the work: it sets the server time to
 * a day counted from now, enters the menu, claims the daily reward and collects each window that
 * opens. DescribeVisit turns the result into a text with the windows before the bar and the cards
 * after it. Purchases go through Purchases.BuyIAP or the buttons of the windows, and Restart shows
 * whether the outcome was saved.
 */
using System.Globalization;
using Krelo.Core;
using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Shop;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Shop;

public class OfferTests : ShopTest
{
    static long Soul => Wallet.GetResourceSoul();

    /// <summary>Visits the main menu on a day, by server time. Returns the windows that opened by themselves.</summary>
    List<TypeWindowInMainMenu> Visit(double day)
    {
        // Fractions allow several visits on one day, such as 0.1 and 0.3.
        UtilityGame.currentTimeServerTimeZoneZero = now.AddDays(day);
        UtilityGame.haveTimeServer = true;
        stage.Scenes.Load("street");
        var seen = new List<TypeWindowInMainMenu>();
        // With the daily reward unclaimed, no offer may be open after six seconds; claiming it
        // clears the way. Once the list of daily rewards is used up, this step is skipped.
        if (!Hub.IsCollectedDailyReward() && Player.dayCollectR < ObjectDataManager.Instance.listItemDaily.Count)
        {
            RunFor(6);
            Assert.False(Menu.currentWindow is StarterPackage or AdvancePackage or LimitedOffer);     // rewards come before offers
            Hub.ClampDailyReward();
        }
        // Twelve rounds of 1.1 seconds. Each closes at most one window, so that the next can open,
        // and a round without a window does not end the search, as one may still come.
        for (int i = 0; i < 12; i++)
        {
            RunFor(1.1f);
            PopupManager.Instance.CloseAllPopups();        // closes messages
            if (Menu.currentWindow == None) continue;
            seen.Add(Menu.currentWindow);
            Menu.BackGlobalWindow();
        }
        return seen;
    }

    /// <summary>The opened windows and the visible cards of a visit, as a text.</summary>
    string DescribeVisit(double day) => $"{string.Join(' ', Visit(day))} | {string.Join(' ', MainMenu.Shown)}";

    static void Win(int stages)
    {
        // A map has 15 stages, so stage number 15, counted from 0, is the first one of map 1.
        for (int i = 0; i < stages; i++) MapLevelManager.Instance.WinStage(i / 15, i % 15);
        // With ten or more wins, the starter pack is also marked as allowed to start.
        if (stages > 9) Hub.dataAccount.starterPackData.wasActiveNext = true;
    }

    void BeginMonth(int won)
    {
        // A new store for each month, in place before the game starts.
        store = new();
        Play();
        Win(won);
    }

    [Fact]
    public void Offers_wait_while_a_reward_can_be_claimed()
    {
        BeginMonth(16);
        UtilityGame.currentTimeServerTimeZoneZero = now;
        UtilityGame.haveTimeServer = true;
        // The daily reward is claimed first, so that only the ready gift can hold the offers back.
        Hub.ClampDailyReward();
        stage.Scenes.Load("street");
        RunFor(0.1f);
        MainMenu.HasReadyGift = true;
        // Eight seconds without a window while the gift is ready; once it is gone, the first offer
        // has three seconds to open.
        RunFor(8);
        Assert.Equal(None, Menu.currentWindow);
        MainMenu.HasReadyGift = false;
        RunFor(3);
        Assert.Equal(StarterPackage, Menu.currentWindow);
    }

    [Fact]
    public void Offers_open_once_and_expire_if_nothing_is_bought()
    {
        BeginMonth(16);
        Assert.Equal("StarterPackage AdvancePackage LimitedOffer | FirstPurchase StarterPackage AdvancePackage LimitedOffer", DescribeVisit(0));
        // The starter offer runs for four days, 96 hours, of which a few seconds have passed.
        Assert.StartsWith("95:59:", MainMenu.Cards[StarterPackage].Text);
        Assert.Equal("11 days", MainMenu.Cards[AdvancePackage].Text);
        Restart();
        // The text starts with a space because no window opened: the restart has not forgotten
        // that they were shown. The limited offer has already run out after one day.
        Assert.Equal(" | FirstPurchase StarterPackage AdvancePackage", DescribeVisit(1));
        Menu.OpenPopupAndKeepParent(StarterPackage);
        // Moves the clock past the four days while the window is open.
        UtilityGame.currentTimeServerTimeZoneZero = now.AddDays(4.1);
        RunFor(2);
        Assert.Equal(None, Menu.currentWindow);            // closed when its time was over
        Assert.EndsWith("| FirstPurchase AdvancePackage LimitedOffer", DescribeVisit(4.2));
        int offers = 0;
        // Day 12 is after the 11 days of the hero offer, so from here on only limited offers may
        // come and go, in 8 to 20 of the 48 visits.
        for (int day = 12; day < 60; day++)
        {
            var seen = DescribeVisit(day + 0.1);
            if (seen.StartsWith("Limited")) offers++;
            Assert.Contains(seen, new[] { "LimitedOffer | FirstPurchase LimitedOffer", " | FirstPurchase" });
        }
        Assert.InRange(offers, 8, 20);
        Win(31);                                            // skipped heroes are offered again after a later stage
        Assert.Contains(AdvancePackage, Visit(60));
    }

    [Fact]
    public void Offer_opened_by_the_player_does_not_open_by_itself()
    {
        BeginMonth(30);
        UtilityGame.currentTimeServerTimeZoneZero = now;
        UtilityGame.haveTimeServer = true;
        // An offer the player has looked at for a second counts as seen.
        foreach (var offer in new[] { StarterPackage, AdvancePackage, LimitedOffer })
        {
            RunFor(1.1f);
            Menu.OpenPopupAndKeepParent(offer);
            RunFor(1.1f);
            Menu.BackGlobalWindow();
        }
        Hub.ClampDailyReward();                            // offers wait until the daily reward is claimed
        RunFor(8);
        Assert.Equal(None, Menu.currentWindow);
    }

    [Fact]
    public void Bought_offer_disappears_and_the_next_one_follows()
    {
        BeginMonth(30);
        Visit(0);
        Menu.OpenPopupAndKeepParent(LimitedOffer);
        // Copied into an array now, because LimitedOffers answers for the current pack, which
        // changes later.
        int[] first = [.. LimitedOffers()];
        foreach (var id in first) Purchases.BuyIAP(ObjectDataHelper.GetLimitedOfferData(id)!);
        Assert.Equal([StarterPackage, AdvancePackage], MainMenu.Shown);                     // any purchase ends the first-purchase offer too
        CloseAll();
        Menu.OpenPopupAndKeepParent(StarterPackage);
        Window<OfferView>(StarterPackage).Buy.Click();
        Assert.True(Hub.IsOwnedSkin(0, 12));
        CloseAll();
        Menu.OpenPopupAndKeepParent(AdvancePackage);
        Window<OfferView>(AdvancePackage).Buy.Click();
        Assert.True(Player.IsUnlockedHero(1));
        CloseAll();
        // The purchases must survive the restart: neither the starter pack nor hero 1 is offered
        // again.
        Restart();
        Assert.Equal("ShowItems AdvancePackage | AdvancePackage", DescribeVisit(1));         // the daily gift of the premium tier, and the next hero
        Menu.OpenPopupAndKeepParent(AdvancePackage);
        Window<OfferView>(AdvancePackage).Buy.Click();
        Assert.True(Player.IsUnlockedHero(2));
        CloseAll();
        Assert.Equal("ShowItems LimitedOffer | LimitedOffer", DescribeVisit(2.1));
        Assert.Equal(1, Player.UserLimitedOffer.idPackCurrent);                     // the pack that follows after a purchase
        // The new pack must not contain anything that was just bought.
        Assert.Empty(first.Intersect(LimitedOffers()));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Limited_offers_continue_after_a_sold_out_or_removed_pack(bool isSoldOut)
    {
        Play();
        UtilityGame.currentTimeServerTimeZoneZero = now;
        var mine = LimitedOfferSchedule.SavedState;
        // Pack 0 exists, and the loop below marks all its rows as bought. Pack 77 does not exist
        // in the tables.
        mine.NextPack(now, isSoldOut ? 0 : 77);
        foreach (var row in LimitedOfferSchedule.Rows) mine.idsBought.Add(row.id);
        // Asks for the time left on ten days, which moves the saved state on to the next pack. The
        // query is lazy, so the id is read right after the first day with an offer; without such a
        // day First throws.
        var offered = Enumerable.Range(0, 10).Where(day => LimitedOfferSchedule.Left(now.AddDays(day + 0.5)) != null).Select(_ => mine.idPackCurrent).First();
        // After the sold-out pack 0 comes pack 1; after an unknown pack the series starts again at
        // 0.
        Assert.Equal(isSoldOut ? 1 : 0, offered);
    }

    /// <summary>A pack that started before a change of the tables keeps its content.</summary>
    [Theory, InlineData("2026-06-01", 150), InlineData("2026-12-26", 8), InlineData("2027-06-01", 5)]
    public void Running_limited_offer_keeps_its_original_content(string since, int shortcuts)
    {
        store = new();
        Play();
        // Pretends that pack 0 began on the given date, which decides how many shortcuts its
        // second row holds.
        Player.UserLimitedOffer = new() { idPackCurrent = 0, timeStart = new(DateTime.Parse(since, CultureInfo.InvariantCulture)) };
        long had = Wallet.GetResourceSkip();
        var row = LimitedOfferSchedule.Rows[1];
        Assert.Equal(shortcuts, row.reward.value);
        Purchases.BuyIAP(row);
        Assert.Equal(had + shortcuts, Wallet.GetResourceSkip());
        // payments that are repeated after a crash grant the same content
        Assert.Contains(IAPDataInGame.All, offer => offer is LimitedOfferData { id: 1 } same && same.reward.value == shortcuts);
    }

    [Fact]
    public void Limited_offer_opens_by_itself_only_when_it_is_affordable()
    {
        Play();
        UtilityGame.currentTimeServerTimeZoneZero = now;
        // Starts from pack 2, which is running when the first visit is made.
        Player.UserLimitedOffer.NextPack(now, 2);
        var till = (PocketMoneyStore)stage.ServiceOrNull<IStoreFront>()!;
        var cheapest = (decimal)LimitedOfferSchedule.Rows.Min(row => row.price);
        var pockets = new List<decimal>();
        // Each turn pays the allowance of a day and then visits at 0.1 of that day: after the
        // first payment the count is 1, and 1 - 0.9 is 0.1. It ends when the offer opens, or after
        // nine days.
        do
        {
            till.PayAllowance(now.AddDays(pockets.Count));
            pockets.Add(till.Balance);
        }
        while (!Visit(pockets.Count - 0.9).Contains(LimitedOffer) && pockets.Count < 9);
        // The offer must open on the first day on which the balance covers the cheapest row. If
        // that never happens, FindIndex gives -1 and the test fails.
        Assert.Equal(pockets.FindIndex(pocket => pocket >= cheapest), pockets.Count - 1);
        // At least one visit must have found too little money, or the test would prove nothing.
        Assert.True(pockets.Count > 1);
    }

    static IEnumerable<int> LimitedOffers() => ObjectDataHelper.GetPackLimitedOffer(Player.UserLimitedOffer.idPackCurrent).Select(row => row.id);

    void CloseAll()
    {
        // Ends after two rounds in which nothing was open, or after 30. Popups are closed before
        // the windows.
        for (int i = 0, quiet = 0; i < 30 && quiet < 2; i++)           // further windows may open after each other
        {
            RunFor(1.1f);
            if (Menu.currentWindow == None && PopupManager.Instance.IsAllPopupClose) quiet++;
            else if (PopupManager.Instance.IsAllPopupClose) Menu.BackGlobalWindow();
            else PopupManager.Instance.CloseAllPopups();
        }
        Assert.Equal(None, Menu.currentWindow);
    }

    [Fact]
    public void Investments_pay_every_day_until_they_are_complete()
    {
        BeginMonth(0);
        Visit(0);
        // Taken after the first visit and before the purchases, so the final sum contains the
        // payouts only.
        long soul = Soul;
        var rows = Tables.listInvestmentData;
        Window<SavingsChoiceView>(InvestmentChoose);
        ((ControlUIInvestmentChoose)Menu.GetPanelPopup(InvestmentChoose)!).Init(rows[0]);
        Menu.OpenPopupAndKeepParent(InvestmentChoose);
        // The first plan runs for 7 days, the other one bought below for 30.
        Purchases.BuyIAP(rows[0], 7);
        Assert.Equal(InvestmentDaily, Menu.currentWindow);
        Purchases.BuyIAP(rows[2], 30);
        CloseAll();
        int day = 0;
        for (; day < 50; day++)
        {
            if (day == 5) continue;                        // a missed day must not lose anything
            bool opened = Visit(day + 0.2).Contains(InvestmentDailyMultiPackage);
            // The card is visible exactly as long as the window opens by itself.
            Assert.Equal(opened, MainMenu.Cards[InvestmentDailyMultiPackage].IsShown);
            if (!opened) break;
            // -1 marks the card while something can be claimed; after claiming it is 0.
            Assert.Equal(-1, MainMenu.Cards[InvestmentDailyMultiPackage].DotCount);
            Menu.OpenPopupAndKeepParent(InvestmentDailyMultiPackage);
            foreach (var card in Window<SavingsDayView>(InvestmentDailyMultiPackage).Cards)
                for (int clicks = 0; clicks < 2; clicks++)
                {
                    card.Claim.Click();
                    PopupManager.Instance.CloseNotificationPopUp();
                }
            CloseAll();
            Assert.Equal(0, MainMenu.Cards[InvestmentDailyMultiPackage].DotCount);
        }
        // Day 32 is the first one without the window; 50 would mean that the plans never ended.
        Assert.Equal(32, day);
        Restart();
        // Each plan has paid its full total, despite the missed day and the double clicks, and the
        // sum was saved.
        Assert.Equal(soul + rows[0].TotalValueP1 + rows[2].TotalValueP2, Soul);
    }

    [Fact]
    public void Gift_received_outside_the_main_menu_is_shown_there_once()
    {
        BeginMonth(0);
        Visit(0);
        // Leaves the main menu, so that the gift arrives where its window is not shown.
        stage.Scenes.Load("heroes");
        RunFor(0.1f);
        long gold = Wallet.GetResourceGold();
        for (int i = 0; i < 3; i++) Purchases.BuyIAP(Tables.listItemShopTabSoul[1]);
        // The gold is paid at once; only the display is still due.
        Assert.True(Wallet.GetResourceGold() > gold);
        RunFor(2);
        // Closes the game without visiting the menu, so the pending display has to come from the
        // saved data.
        stage.Dispose();                                   // restart before the main menu is opened
        Begin();
        Hub.SelectPlayerStartGame(0);
        Assert.Contains(ShowItems, Visit(0.1));
        Assert.DoesNotContain(ShowItems, Visit(0.2));
    }

    [Fact]
    public void Premium_gift_and_daily_pack_are_available_once_a_day()
    {
        BeginMonth(0);
        Visit(0);
        // Three purchases lift the player into a premium tier, whose row is read below.
        for (int i = 0; i < 3; i++) Purchases.BuyIAP(Tables.listItemShopTabSoul[1]);
        CloseAll();
        var tier = Tables.generalGameData.premiumUserDatas[(int)Hub.GetMaxPremiumUser()];
        long Gold() => Wallet.GetResourceGold();
        // The gold gift depends on the player's level; the skips and the price in souls are used
        // as they stand in the table.
        int gift = tier.items[0].ScaledToLevel().value;
        int skips = tier.listItem[0].value;
        int price = tier.pricePackage.value;
        for (int day = 1; day <= 30; day++)
        {
            GameCounter.Instance.ResetBuyItemPremiumUser();                         // the menu does this on each new day
            var gold = Gold();
            var soul = Soul;
            var skip = Wallet.GetResourceSkip();
            // Two visits a day: the gift appears on the first only, and the second click on Buy
            // must neither charge nor grant anything.
            foreach (double hour in new[] { 0.1, 0.3 })
            {
                Assert.Equal(hour == 0.1, Visit(day + hour).Contains(ShowItems));
                Menu.OpenPopupAndKeepParent(PremiumUser);
                Window<MembershipView>(PremiumUser).Buy.Click();
                CloseAll();
            }
            // One gift, one price and one lot of skips for the whole day.
            Assert.Equal((gold + gift, soul - price, skip + skips), (Gold(), Soul, Wallet.GetResourceSkip()));
        }
    }
}
