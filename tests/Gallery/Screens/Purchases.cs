/*
 * Shows the shop, the offers and the savings on top of the real main menu. At prepares a player,
 * the server time, the remote settings, the shop service and a balance of souls, enters the menu,
 * and calls the given action once at two seconds. Shop and Window build on At: they clear away
 * offers that opened on their own, then open one page or one window. The remaining exhibits pass
 * At an action of their own.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Services;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Gallery;

/// <summary>The shop and its offers, opened from the main menu, with a real wallet.</summary>
static class Purchases
{
    static ObjectDataManager Tables => ObjectDataManager.Instance;
    /// <summary>
    /// Read anew at each use. It needs an open menu, so use it in the delayed action and not while
    /// the player is being prepared.
    /// </summary>
    static PanelController Menu => PanelController.Instance!;

    /// <summary>Opens the main menu, then calls <paramref name="then"/>.</summary>
    static Exhibit At(string name, Action then, int won = 30, float at = 3.6f) => new("buying/" + name, () =>
    {
        // The count of soul purchases is picked by the exhibit's name: only shop-first gets 0.
        // Renaming that exhibit would also change what it shows.
        Stage.Current.Service<Settings>().SetInt(UtilityGame.PurchaseMoneyCount + "Soul", name == "shop-first" ? 0 : 1);
        Menus.CreatePlayer(won);
        // A fixed time, so that offers that depend on the clock look the same in each run. It is
        // set before the menu is entered.
        UtilityGame.currentTimeServerTimeZoneZero = new(2026, 5, 1, 12, 0, 0);
        UtilityGame.haveTimeServer = true;
        RemoteConfig.Instance.Init();
        RemoteConfig.Instance.FetchData();
        IAPManager.Instance.Init();
        // Added after CreatePlayer, so that the souls go to the new player.
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, 386, save: true);
        var account = GameManager.Instance.dataAccount;
        account.starterPackData.wasActiveNext = true;
        TutorialUiManager.Instance.isTurnOffTutorial = true;
        // Comes last, so that the menu starts with all the state set above.
        Menus.Enter();
    }) { PictureTime = at, FrameInterval = 0.1f, Play = time => { if (MathF.Abs(time - 2) < Clock.Tick / 2) then(); } };

    /// <summary>Closes open offers, and prevents others from opening on their own.</summary>
    static void Clear()
    {
        var hub = GameManager.Instance.dataAccount;
        var player = GameManager.Instance.dataPlayerCreated;
        // The flags are cleared before the popups are closed, so that no offer takes the place of
        // a closed one. Offer-opens leaves Clear out on purpose, to show what comes up by itself.
        hub.starterPackData.isAutoShow = hub.advancePackData.isAutoShow = player.UserLimitedOffer.isAutoShow = false;
        Menu.CloseToNonePopup();
    }

    static Exhibit Shop(string name, TypeTabShop page) => At(name, () => { Clear(); IShopWindow.Open(page); });
    /// <summary>
    /// `before` runs between Clear and the opening, so that the window finds the changed state.
    /// Bargains-sold completes a purchase there and then opens the same window as bargains.
    /// </summary>
    static Exhibit Window(string name, TypeWindowInMainMenu type, Action? before = null, int won = 30) =>
        At(name, () => { Clear(); before?.Invoke(); Menu.OpenPopupAndKeepParent(type); }, won);

    static void Spend(float dollars) => GameCounter.Instance.AddSpendLocalMoney(dollars);

    /// <summary>
    /// Hands over a saving with isSpendMoney off, so that an exhibit can own one without going
    /// through a purchase.
    /// </summary>
    static void Save(int saving, int way) => ResourcesUtil.Instance.ReceiveInvesment(saving, way, isSpendMoney: false);

    public static IEnumerable<Exhibit> All =>
    [
        At("street", Clear, at: 2.8f),
        At("offer-opens", () => { }),
        Shop("shop", TypeTabShop.Soul),
        Shop("shop-first", TypeTabShop.Soul),
        Shop("shop-skip", TypeTabShop.Skip),
        Shop("shop-tea", TypeTabShop.Stamina),
        Shop("shop-gold", TypeTabShop.Coin),
        Shop("shop-boxes", TypeTabShop.Package),
        Shop("shop-savings", TypeTabShop.Invesment),
        Shop("shop-bits", TypeTabShop.Accessories),
        At("dear", () => { Clear(); IShopWindow.Open(TypeTabShop.Accessories); Stage.Current.FindAll<ShopOfferView>()[1].Buy.Click(); }),
        At("till", () => { Clear(); IShopWindow.Open(TypeTabShop.Package); IAPManager.Instance.BuyIAP(Tables.listPackageData[2]); }),
        At("missing", () => { Clear(); PopupManager.Instance.OpenBuyItems(TypeResources.Resources, TypeResourcesValue.Soul, 600); }),
        Window("starter", TypeWindowInMainMenu.StarterPackage),
        Window("hero", TypeWindowInMainMenu.AdvancePackage),
        Window("first-coin", TypeWindowInMainMenu.FirstPurchase),
        Window("first-coin-gone", TypeWindowInMainMenu.FirstPurchase, () => Spend(0.5f)),
        Window("bargains", TypeWindowInMainMenu.LimitedOffer),
        Window("bargains-sold", TypeWindowInMainMenu.LimitedOffer, () => IAPManager.Instance.BuyItemsCompleted("offer_0_1")),
        At("saving-choice", () =>
        {
            // The panel must get its saving through Init before it is shown, which is why this
            // doesn't use Window alone. Index 2 requires at least three entries in the table.
            Clear();
            Menu.GetPanelControl<ControlUIInvestmentChoose>(TypeWindowInMainMenu.InvestmentChoose)!.Init(Tables.listInvestmentData[2]);
            Menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.InvestmentChoose);
        }),
        Window("savings", TypeWindowInMainMenu.InvestmentDailyMultiPackage, () => { Save(0, 0); Save(2, 1); GameManager.Instance.ClaimInvestment(0); }),
        Window("films", TypeWindowInMainMenu.AdsRewardMain, () => GameManager.Instance.dataAccount.rewardAdsMain.countVideoMainInDay = 2),
        Window("patrons", TypeWindowInMainMenu.PremiumUser, () => { GameCounter.Instance.LastPremiumUser = TypePremiumUser.Diamond; GameManager.Instance.dataPlayerCreated.timeGiftDailyRewardVip = new(UtilityGame.serverNow!.Value); Spend(16); }),
        At("patron-rise", () => { Clear(); Spend(6); }),
    ];
}
