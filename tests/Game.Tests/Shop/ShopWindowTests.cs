/*
 * Buys from the shop and its related windows by clicking their buttons, then compares the wallet,
 * the inventory and the store's requests with the displayed offers. Tests that spend real money
 * assign a FakeStore before Play, and it pays at once. Most tests note the balance first and check
 * the difference, because a new hero may already own something. Two tests also restart the game to
 * prove that purchases were saved.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Shop;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Shop;

/// <summary>Tests of the shop window through its buttons.</summary>
public class ShopWindowTests : ShopTest
{
    /// <summary>
    /// Reads the current balance on each use, so a test has to copy it before a purchase to compare
    /// later.
    /// </summary>
    static long Soul => Wallet.GetResourceSoul();

    ShopView Shop => Window<ShopView>(TypeWindowInMainMenu.Shop);

    /// <summary>
    /// Saves at once, so the souls are still there after a restart.
    /// </summary>
    void GiveSouls(int soul) => Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, soul, save: true);

    static void CloseNotice()
    {
        PopupManager.Instance.CloseNotificationPopUp();
    }

    /// <summary>Order of the pages: souls, shortcuts, stamina, gold, packages, investments, items.</summary>
    [Theory]
    [InlineData(0, "1001000")]
    [InlineData(5, "1111110")]
    [InlineData(6, "1111111")]                             // charms and their materials are unlocked
    public void Shop_pages_are_unlocked_by_progress(int won, string pages)
    {
        Play();
        // Wins the first stages of map 0 in order, as many as the case asks for, to reach the
        // progress that unlocks pages.
        for (int i = 0; i < won; i++) MapLevelManager.Instance.WinStage(0, i);
        Hub.SaveDataPlayerCreated();
        Menu.OpenPopupOnly(TypeWindowInMainMenu.Shop);
        Assert.Equal(pages, Shown());
        IShopWindow.Open(TypeTabShop.Accessories);           // a direct link shows the page regardless
        // With five wins or fewer the items page was hidden a moment ago; the link must both
        // choose page 6 and make its tab visible.
        Assert.Equal((6, '1'), (Shop.Window.Tabs!.Chosen, Shown()[6]));

        // Writes one digit per tab in page order, so "1001000" means that only souls and gold are
        // visible.
        string Shown() => string.Concat(Shop.Window.Tabs!.Tabs.Select(tab => tab.Object.IsShown ? '1' : '0'));
    }

    [Fact]
    public void Every_page_sells_the_displayed_goods()
    {
        store = new();
        Play();
        GiveSouls(2000);
        IShopWindow.Open(TypeTabShop.Gold);                  // another name of the gold page
        Assert.Equal((TypeWindowInMainMenu.Shop, 3), (Menu.currentWindow, Shop.Window.Tabs!.Chosen));
        // Balances before shopping. The four purchases below cost 148 souls together.
        var soul = Soul;
        var gold = Wallet.GetResourceGold();
        var skip = Wallet.GetResourceSkip();
        var tea = Wallet.GetResourceStamina();
        Shop.Shelves.Wares[1].Buy.Click();
        CloseNotice();
        IShopWindow.Open(TypeTabShop.Skip);
        Shop.Shelves.Wares[0].Buy.Click();
        PopupManager.Instance.controlNotification.ClickBtnYes();               // expensive purchases ask for a confirmation
        CloseNotice();
        IShopWindow.Open(TypeTabShop.Stamina);
        Shop.Shelves.Wares[0].Buy.Click();
        CloseNotice();
        IShopWindow.Open(TypeTabShop.Accessories);
        Shop.Shelves.Wares[0].Buy.Click();
        CloseNotice();
        Assert.Equal((soul - 20 - 100 - 10 - 18, gold + 966, skip + 4, tea + 50),
            (Soul, Wallet.GetResourceGold(), Wallet.GetResourceSkip(), Wallet.GetResourceStamina()));
        Assert.Contains(Player.Inventory.keyItem, key => key is { idItem: 1, count: 1 });
        // Goods priced in souls must not reach the store; only the soul pack and the package that
        // follow do.
        Assert.Empty(store.RequestedProducts);
        IShopWindow.Open(TypeTabShop.Soul);
        Shop.Shelves.Wares[0].Buy.Click();
        CloseNotice();
        IShopWindow.Open(TypeTabShop.Package);
        // Moves from the first package to the second, which is why the store is asked for
        // "package_1".
        Shop.Packages.Next.Click();
        Shop.Packages.Buy.Click();
        IShopWindow.Open(TypeTabShop.Invesment);
        Assert.Equal(["soul_0", "package_1"], store.RequestedProducts);
        // The fake store outlives the restart and repeats payments that are still open, so a
        // package that wasn't completed would be granted again. Recipe 53 must be there exactly
        // once.
        Restart();
        Assert.Equal((gold + 966, skip + 4, 1),
            (Wallet.GetResourceGold(), Wallet.GetResourceSkip(), Player.Inventory.recipes.Count(recipe => recipe.idItem == 53)));
    }

    [Fact]
    public void Items_cannot_be_bought_with_a_full_inventory()
    {
        Play();
        GiveSouls(2000);
        var full = new List<object?>();
        EventDispatcher.Instance.RegisterListener(EventID.ShowFullSlotPopup, (_, bag) => full.Add(bag));
        var ware = Tables.generalGameData.listItemShopAccessories[0];
        // With no room, the purchase reports a full bag and costs nothing. With 500 slots it goes
        // through at the normal price, and the number of reports stays at 1.
        foreach (int room in new[] { 0, 500 })
        {
            Player.slotInventoryUnlockFree = room;
            long soul = Soul;
            IShopWindow.Open(TypeTabShop.Accessories);
            Shop.Shelves.Wares[0].Buy.Click();
            CloseNotice();
            Assert.Equal((1, room == 0 ? soul : soul - ware.price.value), (full.Count, Soul));
        }
    }

    /// <summary>The gold that ten souls buy grows with the best hero's level, and the shop displays the same amount.</summary>
    [Theory, InlineData(3, "250"), InlineData(40, "660"), InlineData(82, "1100")]
    public void Gold_amounts_grow_with_the_best_hero_level(int level, string shown)
    {
        store = new();
        Play();
        Player.bonusLevelUp = level;
        GiveSouls(200);
        IShopWindow.Open(TypeTabShop.Coin);
        var ware = Shop.Shelves.Wares[0];
        // The label shows the plain amount both times, even though the first purchase pays double:
        // at level 3 it says 250, and the gold grows by 500, then by 250.
        foreach (int times in new[] { 2, 1 })              // the first purchase is doubled
        {
            long gold = Wallet.GetResourceGold();
            Assert.Contains(ware.Object.GetAllInDescendants<Label>(), label => label.Text == ":gold: " + shown);
            ware.Buy.Click();
            CloseNotice();
            Assert.Equal(gold + times * int.Parse(shown), Wallet.GetResourceGold());
        }
        // The package shown first is Boxes[0], and the gold it pays out must match the value of
        // its first item.
        var box = ShopGoods.Boxes[0];
        long before = Wallet.GetResourceGold();
        IShopWindow.Open(TypeTabShop.Package);
        Shop.Packages.Buy.Click();
        Assert.Equal(before + box.allItem[0].value, Wallet.GetResourceGold());
    }

    [Fact]
    public void Missing_currency_is_offered_in_the_smallest_sufficient_pack()
    {
        store = new();
        Play();
        // Empties the wallet before adding 5, so the missing amount is known exactly: the ware
        // costs 60, which leaves 55 to buy.
        Wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)Soul, save: true);
        GiveSouls(5);
        IShopWindow.Open(TypeTabShop.Coin);
        Shop.Shelves.Wares[4].Buy.Click();
        var offer = PopupManager.Instance.controlBuyItems;
        Assert.Equal((PopupType.BuyItem, 55), (PopupManager.Instance.currentPopup, offer.requireValue));
        ShopOfferView[] wares = [.. offer.Object.GetAllInDescendants<ShopOfferView>()];
        wares[0].Buy.Click();                              // the smallest pack that covers the missing amount
        // The pack adds 200 souls to the 5. The gold isn't bought along with it, or the balance
        // would be lower.
        Assert.Equal(("soul_0", 205L), (Assert.Single(store.RequestedProducts), Soul));
        // Pairs of a missing amount and the pack expected first. The step lies between 99, still
        // pack 0, and 100, already pack 1. For 20000 the list starts with pack 0 again, as it does
        // for 0.
        foreach (var (missing, first) in new[] { (0, 0), (99, 0), (100, 1), (600, 2), (5000, 3), (9000, 3), (20000, 0) })
        {
            // Updates the open popup in place, so the views collected above remain the ones to
            // check.
            PopupManager.Instance.UpdateBuyItems(missing, "", TypeTabShop.Soul);
            Assert.Contains(UtilityGame.FormatNumber(Tables.listItemShopTabSoul[first].value), wares[0].Object.GetAllInDescendants<Label>().First().Text);
        }
    }

    [Fact]
    public void Daily_pack_of_a_premium_tier_can_be_bought_once_a_day()
    {
        Play();
        GiveSouls(500);
        // Spending 6 reaches tier 1 but not tier 2, which the test needs for both its allowed and
        // its refused purchase.
        GameCounter.Instance.AddSpendLocalMoney(6);
        UtilityGame.currentTimeServerTimeZoneZero = now;
        Menu.OpenPopupAndKeepParent(PremiumUser);
        var view = Window<MembershipView>(PremiumUser);
        // Visits Patron first, so that the view ends on Regular, the tier whose pack is bought
        // next.
        foreach (var (name, place) in new[] { ("Patron", 2), ("Regular", 1) })
        {
            view.Object.GetAllInDescendants<Button>().Last(button => button.Object.GetInDescendants<Label>()?.Text == name).Click();
            Assert.Equal(place, view.ShownTier);
        }
        long soul = Soul;
        long skip = Wallet.GetResourceSkip();
        view.Buy.Click();
        // The second click must do nothing: only 60 souls are gone and only 2 shortcuts were
        // added.
        view.Buy.Click();
        Assert.Equal((soul - 60, skip + 2, false), (Soul, Wallet.GetResourceSkip(), view.Buy.Object.IsShown));
        view.ShowTier(2);
        view.Buy.Click();                                  // the player hasn't reached this tier
        // Tier 0 is still for sale, so each tier remembers its own purchase of the day.
        view.ShowTier(0);
        Assert.True(view.Buy.Object.IsShown);
        view.ShowTier(1);
        Assert.False(view.Buy.Object.IsShown);
        GameCounter.Instance.ResetBuyItemPremiumUser();    // a new day
        // The window stays open and has to bring the button back by itself within this time. The
        // balance still shows a single payment, so the click on tier 2 cost nothing either.
        RunFor(1.5f);
        Assert.Equal((soul - 60, true), (Soul, view.Buy.Object.IsShown));
    }

    [Fact]
    public void Highest_premium_tier_lists_a_text_for_each_of_its_benefits()
    {
        Play();
        var account = GameManager.Instance.dataAccount;
        // Switches on the features that some benefits depend on, so that their texts are listed as
        // well.
        account.betData.isEnable = account.rewardAdsMain.isEnableVipSkip = true;
        Hub.SaveDataAccount();
        var rights = Tables.premiumUserLocalizes.Where(row => row.bigBoss).Select(row => row.localize).ToList();
        var texts = MembershipBenefits.Of(TypePremiumUser.BigBoss);
        // Compares only the words before the first placeholder, because the finished text has a
        // number there: "Sale {0}%" is matched by "Sale ". Comparing the leftovers with an empty
        // list makes a failure name the missing benefits.
        Assert.Equal([], rights.Where(right => !texts.Any(text => text.StartsWith(Localize.GetLocalizedString(right).Split('{')[0]))));
    }

    [Fact]
    public void Expensive_daily_pack_asks_for_confirmation()
    {
        Play();
        GiveSouls(500);
        GameCounter.Instance.AddSpendLocalMoney(1000);
        UtilityGame.currentTimeServerTimeZoneZero = now;
        Menu.OpenPopupAndKeepParent(PremiumUser);
        var view = Window<MembershipView>(PremiumUser);
        long soul = Soul;
        // The table is one ahead of the tiers: entry 0 is for players without a tier, as in the
        // raid test below, so tier 0 is found at entry 1.
        int price = Tables.generalGameData.premiumUserDatas[view.ShownTier + 1].pricePackage.value;
        view.Buy.Click();
        // Nothing is paid until the player agrees; the click has only opened the question.
        Assert.Equal((soul, PopupType.Notification), (Soul, PopupManager.Instance.currentPopup));
        PopupManager.Instance.controlNotification.ClickBtnYes();
        Assert.Equal((soul - price, false), (Soul, view.Buy.Object.IsShown));
    }

    [Fact]
    public void Raid_attempts_can_be_bought_up_to_the_limit_and_are_saved()
    {
        Play();
        GiveSouls(100);
        // Entry 0 holds the limit and price for a player who hasn't spent money. The 100 souls
        // above must cover the whole limit.
        int most = Tables.generalGameData.premiumUserDatas[0].turnRaid;
        int price = Tables.generalGameData.premiumUserDatas[0].priceTurn;
        int free = Player.TurnRaid[1];
        int told = 0;
        IRaidTurns.Open(1, () => told++);
        var view = Window<BuyTurnView>(BuyTurnRaid);
        // Asks for more attempts than are allowed; the charge of most * price shows that the
        // amount stops at the limit.
        for (int i = 0; i < 5; i++) view.More.Click();
        long soul = Soul;
        view.Buy.Click();
        Assert.Equal((soul - most * price, 1, None), (Soul, told, Menu.currentWindow));
        Restart();
        Assert.Equal((free + most, soul - most * price), (Player.TurnRaid[1], Soul));
        // The used-up limit was saved too: after the restart another click buys nothing, so the
        // callback isn't called a second time.
        IRaidTurns.Open(1, () => told++);
        Window<BuyTurnView>(BuyTurnRaid).Buy.Click();
        Assert.Equal(1, told);
    }
}
