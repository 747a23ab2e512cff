/*
 * Buys through Purchases and checks wallet, heroes, costumes and open payments afterwards. Tests
 * that assign `store` before Play() or Begin() pay through that scripted store, whose Pay, Fail
 * and Answer decide when a payment arrives; the ones that leave it unset go through
 * PocketMoneyStore and its checkout popup. The store object outlives the stage, so disposing the
 * stage and calling Begin() and Enter() again imitates closing the game with payments still open.
 * KilledWhileBuyingTests does the same with real processes that are killed while they buy.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Tests.Shop;

public class StorePurchaseTests : ShopTest
{
    static ShopItemValue Souls => Tables.listItemShopTabSoul[1];
    static long Soul => Wallet.GetResourceSoul();

    [Fact]
    public void Every_kind_of_offer_can_be_bought_and_survives_a_restart()
    {
        // The store must be assigned before Play(), which starts the game that uses it.
        store = new();
        Play();
        long soul = Soul, gold = Wallet.GetResourceGold();
        // Two purchases of 525 souls give 2 * 525 + 525 = 1575, which is 525 * 3.
        Purchases.BuyIAP(Souls);
        Purchases.BuyIAP(Souls);
        Assert.Equal(soul + 525 * 3, Soul);                 // the first purchase is doubled
        Purchases.BuyIAP(Tables.listPackageData[0]);
        Purchases.BuyIAP(Tables.GetSkinData(0, 3)!);
        Purchases.BuyIAP(Tables.listLimitedOfferData[2]);
        Purchases.BuyIAP(Tables.listInvestmentData[1], 7);
        Purchases.BuyIAP(Tables.listInvestmentData[1], 30);
        Purchases.BuyIAP(Tables.inAppPurchaseHero.purchaseHeroDatas[0]);
        Purchases.BuyIAP(Tables.generalGameData.growUpDatas[1]);
        Purchases.BuyIAP(Tables.starterPackageData);
        Purchases.BuyIAP(Tables.generalGameData.advancePackageData[2]);
        Purchases.BuyIAP(Tables.generalGameData.firstPurchaseData);
        Purchases.RemoveAd();
        // A payment leaves Open once its goods are granted, so an empty list means that nothing
        // was paid without delivery.
        Assert.Empty(store.Open);
        Restart();
        // Compared after Restart(), so the amounts come from the saved profile and not from
        // memory. The terms after 525 * 3 are what the bundles add to the souls, and the gold is
        // 28000 in all.
        Assert.Equal((soul + 525 * 3 + 300 + 300 + 60, gold + 8000 + 15000 + 5000), (Soul, Wallet.GetResourceGold()));
        Assert.True(Hub.IsOwnedSkin(0, 3) && Hub.IsOwnedSkin(0, 12) && Player.IsUnlockedHero(1) && Player.IsUnlockedHero(3));
        // The same investment bought for 7 and for 30 days is kept as two entries, told apart by
        // packageId 0 and 1.
        Assert.Equal([(1, 0), (1, 1)], Player.listInvestmentPlayerPrefData.Select(saving => (saving.id, saving.packageId)));
        Assert.True(Hub.currentDataPlayer!.isBoughtGrowUpPackageSkip && Hub.removeAds);
        Assert.Contains(Player.Inventory.keyItem, key => key is { idItem: 1, count: >= 11 });
        Assert.Contains(Player.Inventory.accessories, charm => charm.idItem == 21);
        // Prices are added up as floats, hence the tolerance of 0.01 in the comparison.
        float spent = 4.99f * 4 + 2.99f + Tables.GetSkinData(0, 3)!.Price + Tables.listLimitedOfferData[2].price + 4.99f + 6.99f + 1.99f + 7.99f + 0.99f;
        Assert.Equal(spent, Player.accumulateSpendLocal, 0.01f);
    }

    [Fact]
    public void Payments_before_hero_selection_are_granted_at_once_or_kept_open()
    {
        store = new();
        // Begin() stops before a hero is selected; Enter() further down goes on from there.
        Begin();
        foreach (var id in new[] { "soul_1", "package_0", "soul_1", "hero_1" }) store.Pay(id);
        Assert.Equal("package_0", Assert.Single(store.Open).Product);          // the others don't need a hero
        // The two soul payments give 1050 + 525 = 1575, although no hero has been chosen yet.
        Assert.True(Player.IsUnlockedHero(1) && Soul == Tables.dataCreatePlayer.soul + 1575);
        stage.Dispose();                                   // the game is closed
        Begin();
        store.Answer();                                    // the store repeats the payments
        Enter();
        // Read after Enter(), when package_0 has been granted too. The difference of 1575 at the
        // end therefore shows that the repeated answer didn't grant the soul payments a second
        // time.
        long soul = Soul;
        Assert.Empty(store.Open);
        Restart();
        Assert.Equal((soul, 1575L), (Soul, soul - Tables.dataCreatePlayer.soul));
    }

    [Fact]
    public void Payment_stays_open_if_its_goods_cannot_be_granted()
    {
        store = new();
        Play();
        var box = Tables.listPackageData[0];
        // Item 77 makes the whole package impossible to grant. The gold in the same package must
        // be held back as well, since a partial grant would be repeated when the payment is tried
        // again.
        box.allItem.Add(new(TypeResources.PowerUp, 77, 1));
        long gold = Wallet.GetResourceGold();
        Purchases.BuyIAP(box);
        Assert.Equal((gold, 0f, 1), (Wallet.GetResourceGold(), Player.accumulateSpendLocal, store.Open.Count));
        Assert.True(PopupManager.Instance.IsNotificationOpening);
        stage.Dispose();
        // The new start no longer has the item added above, so the open payment can now be granted
        // by Enter().
        Begin();
        // A payment for an unknown product must neither stop the others from being granted nor be
        // closed itself.
        store.Open.Add(new() { Number = "x", Product = "from another game" });
        Enter();
        Assert.Equal((gold + 8400, "from another game"), (Wallet.GetResourceGold(), Assert.Single(store.Open).Product));
    }

    [Fact]
    public void Payment_grants_its_own_product_even_if_another_was_requested()
    {
        // With IsSlow a request stays unanswered until the test calls Pay or Fail, so another
        // product can be paid in between.
        store = new() { IsSlow = true };
        Play();
        long soul = Soul;
        Purchases.BuyIAP(Tables.listPackageData[0]);
        store.Pay("soul_0");
        Assert.Equal(soul + 200, Soul);
        Purchases.BuyIAP(Tables.inAppPurchaseHero.purchaseHeroDatas[0]);
        store.Fail("hero_1");
        // Left pending during the restore below. When it is paid at last it must still go to hero
        // 2, not to the costume with the same index of hero 0.
        Purchases.BuyIAP(Tables.GetSkinData(2, 3)!);            // a costume of another hero
        store.Owned.AddRange(["hero_2", IAPManager.kProductIDNonConsumableNoAds]);
        Purchases.RestorePurchases();
        Assert.Equal((false, true, true), (Player.IsUnlockedHero(1), Player.IsUnlockedHero(2), Hub.removeAds));
        store.Pay(Tables.GetSkinData(2, 3)!.IdStore);
        Assert.True(Hub.IsOwnedSkin(2, 3) && !Hub.IsOwnedSkin(0, 3));
    }

    /// <summary>
    /// Replaces the analytics manager and notes the product id and currency of each reported
    /// purchase.
    /// </summary>
    sealed class Counter : Krelo.Services.FacebookManager
    {
        public readonly List<string> Purchases = [];
        public override void LogPurchase(float value, string currency, Dictionary<string, object> parameter) => Purchases.Add($"{parameter["id"]} {currency}");
    }

    [Fact]
    public void Purchases_are_reported_to_analytics_but_restored_ones_are_not()
    {
        store = new();
        Begin();
        // Has to be registered before Instance is first used, as the cast on the next line needs
        // the manager to be created from this template.
        stage.Templates.Register<Counter>("Managers/FacebookManager");
        var counter = (Counter)Krelo.Services.FacebookManager.Instance;
        Enter();
        Purchases.BuyIAP(Souls);
        Purchases.BuyIAP(Tables.inAppPurchaseHero.purchaseHeroDatas[0]);
        store.Owned.Add("hero_2");
        Purchases.RestorePurchases();
        Assert.True(Player.IsUnlockedHero(2));
        Assert.Equal(["soul_1 USD", "hero_1 USD"], counter.Purchases);
    }

    [Fact]
    public void Unavailable_store_is_reported_and_contacted_again()
    {
        store = new() { IsClosed = true };
        Play();
        Purchases.BuyIAP(Souls);
        Assert.True(PopupManager.Instance.IsNotificationOpening);
        // Without an answer from the store, the price text falls back to the given dollar price.
        // The failed contact must not leave a saved entry for the removal of ads either.
        Assert.Equal(("$4.99", false), (Store.PriceText("soul_1", 4.99f), stage.Service<Settings>().Has(IAPManager.kProductIDNonConsumableNoAds)));
        long soul = Soul;
        store.IsClosed = false;
        store.Currency = "VND";
        store.Rate = 25000;
        Purchases.BuyIAP(Souls);
        // The gain of 1050 is the doubled first purchase, so the failed attempt didn't use up the
        // doubling. The price is 4.99 * 25000 = 124750.
        Assert.Equal((soul + 1050, "VND 124750"), (Soul, Store.PriceText("soul_1", 4.99f)));
        Assert.Equal("VND 248750", Tables.starterPackageData.OriginPriceString);
        Assert.Equal(1, GameCounter.Instance.GetAccumulateSpentLevel());
        stage.Dispose();
        store = new() { IsClosed = true };
        stage = null!;
        Play();
        Assert.Equal(1, GameCounter.Instance.GetAccumulateSpentLevel());       // still in the same currency
    }

    /// <summary>The player must be able to tell apart two purchases that follow each other.</summary>
    [Fact]
    public void Checkout_shows_the_product_and_its_price()
    {
        Play();
        var saving = Tables.listInvestmentData[1];
        var pack = Tables.listPackageData[0];
        // Both investment packages cost the same, so name and reward are what distinguishes them
        // on the sheet.
        foreach (var (ask, name, price, pays) in new (Action, string, float, int)[]
        {
            (() => Purchases.BuyIAP(pack), pack.Name, pack.price, pack.allItem[0].ScaledToLevel().value),
            (() => Purchases.BuyIAP(saving, 7), $"{saving.Name}, {saving.Package1Title}", saving.Price, saving.TotalValueP1),
            (() => Purchases.BuyIAP(saving, 30), $"{saving.Name}, {saving.Package2Title}", saving.Price, saving.TotalValueP2),
        })
        {
            ask();
            var sheet = PopupManager.Instance.Popup<CheckoutPopup>().Get<CheckoutView>()!;
            var words = sheet.Object.GetAllInDescendants<Label>().Select(label => label.Text).ToList();
            Assert.Contains(name, words);
            Assert.Contains(Store.FormatMoney("USD", (decimal)price), words);
            Assert.Contains(sheet.Object.GetAllInDescendants<RewardCell>(), cell => cell.Reward?.Amount == UtilityGame.ConvertKMT(pays));
            // Closes the checkout without paying, so that the next request opens its own.
            sheet.Cancel.Click();
        }
    }

    /// <summary>The event asks for a purchase on each of several days.</summary>
    [Fact]
    public void Pocket_money_suffices_for_a_purchase_on_each_day_of_the_sale_event()
    {
        Play();
        var run = Krelo.Services.RemoteConfigValue.Instance.GetTimeStartEvent(LimitedEventTab.EventSale, new());
        int days = (UtilityGame.ConvertStringTime(run.timeEnd!) - UtilityGame.ConvertStringTime(run.timeStart!)).Days,
            wet = Tables.generalGameData.allDataEventSale[0].daysSaleData.Count;
        decimal cheapest = IAPDataInGame.All.Min(offer => (decimal)IAPDataInGame.PriceOf(offer));
        // The first day pays FirstAllowance and each later one DailyAllowance: an event of 7 days
        // gives the first plus 6 daily ones, which must cover the cheapest offer once per required
        // day.
        Assert.InRange(wet * cheapest, 0, PocketMoneyStore.FirstAllowance + (days - 1) * PocketMoneyStore.DailyAllowance);
    }

    [Fact]
    public void Double_click_on_a_price_does_not_confirm_the_checkout()
    {
        Play();
        var till = (PocketMoneyStore)stage.ServiceOrNull<IStoreFront>()!;
        till.PayAllowance(now);
        var sheet = PopupManager.Instance.Popup<CheckoutPopup>().Get<CheckoutView>()!;
        Purchases.BuyIAP(Tables.generalGameData.firstPurchaseData);
        // The clicks fall about 0.05, 0.22 and 0.39 seconds after the request and must be ignored;
        // the one after the loop, at about 0.61, pays. They go through Input because a direct
        // Pay.Click() isn't delayed, as the next test shows.
        foreach (float later in new[] { 0.05f, 0.15f, 0.15f })
        {
            RunFor(later);
            stage.Service<Input>().ClickOn(sheet.Pay);
            RunFor(0.02f);
            Assert.Equal((PocketMoneyStore.FirstAllowance, true), (till.Balance, sheet.Window.IsOpen));
        }
        RunFor(0.2f);
        stage.Service<Input>().ClickOn(sheet.Pay);
        RunFor(0.1f);
        Assert.True(till.Balance < PocketMoneyStore.FirstAllowance);
    }

    [Fact]
    public void Pocket_money_is_paid_daily_and_a_purchase_beyond_it_is_declined()
    {
        Play();
        // View and Counter look their objects up on each call, because Restart() replaces them.
        CheckoutView View() => PopupManager.Instance.Popup<CheckoutPopup>().Get<CheckoutView>()!;
        PocketMoneyStore Counter() => (PocketMoneyStore)stage.ServiceOrNull<IStoreFront>()!;
        // Comes twice on the same day; the second visit must not pay again.
        void Visit(int day)
        {
            Counter().PayAllowance(new(2026, 5, day, 23, 0, 0));
            Counter().PayAllowance(new(2026, 5, day, 23, 59, 0));
        }
        Visit(1);
        Visit(2);
        Visit(1);                                          // a wrong date in the past
        const decimal TwoDays = PocketMoneyStore.FirstAllowance + PocketMoneyStore.DailyAllowance;
        Assert.Equal(TwoDays, Counter().Balance);
        Assert.InRange((decimal)Tables.generalGameData.firstPurchaseData.price, 0.01m, PocketMoneyStore.FirstAllowance);
        long soul = Soul;
        Purchases.BuyIAP(Souls);                                // $4.99
        Assert.True(View().Pay.IsDisabled);
        // Clicking the disabled button must change neither souls nor balance.
        View().Pay.Click();
        View().Cancel.Click();
        Assert.Equal((soul, TwoDays), (Soul, Counter().Balance));
        while (Counter().Balance < 4.99m) Visit(3 + (int)(Counter().Balance / PocketMoneyStore.DailyAllowance));
        // The loop above takes its date from the balance: one more allowance moves it one day
        // ahead, so no visit falls on a day already paid.
        var saved = Counter().Balance;
        Restart();
        Purchases.BuyIAP(Souls);
        View().Pay.Click();
        // A second click on the same sheet must not buy again: 1050 souls are one doubled
        // purchase.
        View().Pay.Click();
        Assert.Equal((soul + 1050, saved - 4.99m), (Soul, Counter().Balance));
        Restart();
        Assert.Equal((soul + 1050, saved - 4.99m), (Soul, Counter().Balance));
        Counter().HasUnlimitedMoney = true;                          // developer option
        Purchases.BuyIAP(Souls);
        View().Pay.Click();
        // Unlimited money grants another 525 souls but leaves the balance untouched.
        Assert.Equal((soul + 1575, saved - 4.99m), (Soul, Counter().Balance));
    }
}

/// <summary>
/// Runs the buyer in separate processes, since only a real kill can interrupt saving at an
/// arbitrary instruction.
/// </summary>
[Trait("Takes", "long")]
public class KilledWhileBuyingTests(Xunit.Abstractions.ITestOutputHelper output)
{
    /// <summary>After a crash at any moment, every paid product must have been granted exactly once.</summary>
    [Fact]
    public async Task Killing_the_game_never_loses_or_repeats_a_purchase()
    {
        const int Lanes = 4, Kills = 26;
        var folder = Directory.CreateTempSubdirectory("buying").FullName;
        try
        {
            // Lanes run in parallel, each with its own folder, so no two games share a save.
            var words = await Task.WhenAll(Enumerable.Range(0, Lanes).Select(lane => Task.Run(() => BuyUntilKilled(Path.Combine(folder, $"{lane}"), lane, Kills))));
            foreach (var line in words)
            {
                output.WriteLine(line);
                Assert.EndsWith("all there once", line);
                // At least 13 purchases are required for 26 kills; otherwise a run that was killed
                // too early each time would pass without testing anything.
                Assert.InRange(int.Parse(line.Split(' ')[0]), Kills / 2, int.MaxValue);
            }
        }
        finally { Directory.Delete(folder, true); }
    }

    static string BuyUntilKilled(string folder, int lane, int kills)
    {
        Directory.CreateDirectory(folder);
        var dice = new Random(lane);
        for (int kill = 0; kill < kills; kill++)
        {
            using var game = Start(folder, lane * 1000 + kill);
            int bought = dice.Next(30);                                             // counting purchases makes the test independent of the machine's speed
            // One time in five the game is killed without waiting for output, so that its start is
            // hit too. Otherwise the loop reads one line more than `bought`: with 2 it stops after
            // the third. It also ends if the process closes its output.
            if (dice.Next(5) > 0) while (game.StandardOutput.ReadLine() != null && bought-- > 0) { }
            Thread.Sleep(dice.Next(10));
            game.Kill();
            // The process must be gone before the next one opens the same folder.
            game.WaitForExit();
        }
        // The last run isn't killed; its output is the report that the test checks, with the
        // number of purchases as first word.
        using var last = Start(folder, lane, "last");
        return last.StandardOutput.ReadToEnd().Trim();
    }

    /// <summary>
    /// Starts the test assembly itself through dotnet. Output must be redirected, because the
    /// caller counts purchases by its lines.
    /// </summary>
    static System.Diagnostics.Process Start(string folder, int seed, params string[] more) =>
        System.Diagnostics.Process.Start(new System.Diagnostics.ProcessStartInfo("dotnet",
            [typeof(BuyerProcess).Assembly.Location, "buy", folder, $"{seed}", .. more]) { RedirectStandardOutput = true })!;
}
