using Krelo.Balance;
using Krelo.Charms;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.HeroRooms;
using Krelo.Profile;
using Krelo.Shop;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.LongGame;

// Shopping with earned currencies.
sealed partial class SimulatedPlayer
{
    /// <summary>Things are bought only if the balance is this many times their price.</summary>
    const int SavingFactor = 3;

    /// <summary>Called once an evening.</summary>
    void GoShopping()
    {
        if (spendingPlan != SpendingPlan.HeroesFirst)
        {
            BuyStrength();
            return;
        }
        SpendPocketMoney();
        BuyGold();
        BuyItem();
        if (Modes.CanUnlockBlackMarket && Hub.HeroLv.UILevel >= Modes.dataUnlockBlackMarket.levelRequired)
            BuyFromMarket();
        ChooseCostume();
        TurnTheWheel();
        if (Seasons.AutumnLeft > TimeSpan.Zero) SpinPumpkinWheel();
    }

    /// <summary>Buys the first-purchase offer, and then saves up for the first good pack of souls.</summary>
    void SpendPocketMoney()
    {
        var till = (PocketMoneyStore)stage.ServiceOrNull<IStoreFront>()!;
        var first = Tables.generalGameData.firstPurchaseData;
        var cinnabar = Tables.listItemShopTabSoul[1];
        bool isFirst = Hub.dataPlayerCreated.accumulateSpendLocal == 0;
        if ((decimal)(isFirst ? first.price : cinnabar.price) > till.Balance) return;
        if (isFirst) IAPManager.Instance.BuyIAP(first);
        else IAPManager.Instance.BuyIAP(cinnabar);
        Popups.Popup<CheckoutPopup>().Get<CheckoutView>()!.Pay.Click();
        Diary.AddAction(isFirst ? "pocket money: the first coin" : "pocket money: cinnabar");
        RunFor(0.5f);
        HandlePopups();
        GoHome();
    }

    /// <summary>The price is affordable and small. Souls are saved for heroes until all are unlocked.</summary>
    static bool IsSmall(Item price) =>
        price.value > 0
            && Wallet.GetCountItemByIdItem(price.type, price.id) >= SavingFactor * price.value
            && (price.id != (int)TypeResourcesValue.Soul || LockedHero == null);

    /// <summary>Minimum ratio of the value of a purchase to its price, both in minutes of play.</summary>
    const double MinValueRatio = 1.5;
    /// <summary>Minimum balance of souls for buying gold, since large packs are cheaper per unit and the first purchase is doubled.</summary>
    const int MinSoulsForGold = 100;

    static double WorthOf(double gold, double soul) => new Deal("", soul, gold).WorthAtLevel(Hub.dataPlayerCreated.bonusLevelUp);

    /// <summary>Buys gold for souls if it is worth more than the time for earning it, or if all heroes are unlocked.</summary>
    void BuyGold()
    {
        while (Owned(TypeResourcesValue.Soul) >= MinSoulsForGold)
        {
            var (row, place) = ShopGoods.Rows(TypeTabShop.Coin).Select((row, i) => (row, i)).Where(pack => pack.row.price <= Owned(TypeResourcesValue.Soul))
                .MaxBy(pack => IAPDataInGame.AmountOf(pack.row) / pack.row.price);
            if (LockedHero != null && WorthOf(IAPDataInGame.AmountOf(row), row.price) < MinValueRatio)
                return;
            Open(TypeWindowInMainMenu.Shop);
            Menu.GetPanelControl<ControlUIShop>(TypeWindowInMainMenu.Shop)!.OpenPanelShopOther(TypeTabShop.Coin);
            RunFor(0.5f);
            stage.Find<ShopView>()!.Shelves.Wares[place].Buy.Click();
            ConfirmPrice(new(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)row.price));
            Diary.AddAction($"gold for cinnabar: {row.name}");
            RunFor(0.5f);
            HandlePopups();
            GoHome();
        }
    }

    /// <summary>Buys a cheap item. Chest items are left out: they may contain souls, which would disturb the check of the balance.</summary>
    void BuyItem()
    {
        var rows = Tables.generalGameData.listItemShopAccessories;
        if (rows.FindIndex(row => row is { StoreID: "", type: not TypeResources.ChestItem } && IsSmall(row.price)) is not (>= 0 and var wanted))
            return;
        Open(TypeWindowInMainMenu.Shop);
        Menu.GetPanelControl<ControlUIShop>(TypeWindowInMainMenu.Shop)!.OpenPanelShopOther(TypeTabShop.Accessories);
        RunFor(0.5f);
        stage.Find<ShopView>()!.Shelves.Wares[wanted].Buy.Click();
        ConfirmPrice(rows[wanted].price);
        Diary.AddAction($"bought {AccessoriesHelper.GetItemData(rows[wanted].type, rows[wanted].idItem)?.NameLocalize}");
        RunFor(0.5f);
        HandlePopups();
        GoHome();
    }

    /// <summary>Confirms an expensive purchase.</summary>
    void ConfirmPrice(Item price)
    {
        if (ExpensivePurchase.IsExpensive(price)) Popups.controlNotification.ClickBtnYes();
    }

    void BuyFromMarket()
    {
        Open(BlackMarket);
        var desk = new MarketState();
        desk.Load();
        for (int place = 0; place < desk.Offers.Count; place++)
        {
            var offer = desk[place].dataItem;
            if (offer.StoreID != "" || !IsSmall(offer.price) || desk.IsSold(place)) continue;
            stage.Find<MarketView>()!.OfferCards[place].Buy.Click();
            ConfirmPrice(offer.price);
            Diary.AddAction($"under the table: {Reward.Of(offer.reward).Name}");
            RunFor(0.5f);
            HandlePopups();
        }
        GoHome();
    }

    void ChooseCostume()
    {
        if (Tables.GetListSkinData(Hub.selectedHeroId).Find(skin => skin is { IsEvent: false, Soul: >= 1 }
            && !CostumeListController.IsOwned(skin)
            && IsSmall(new(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)skin.Soul))) is not { } skin)
            return;
        Open(Costume);
        CostumeListController.BuyGem(skin);
        RunFor(0.5f);
        Popups.controlNotification.ClickBtnYes();
        Diary.AddAction($"a costume: {skin.SkinName}");
        RunFor(0.5f);
        HandlePopups();
        GoHome();
    }

    // ---- events

    void TurnTheWheel()
    {
        var wheel = LuckyWheel.Market;
        if (LimitedEvents.Left(LimitedEventTab.EventWheel) <= TimeSpan.Zero || wheel.Coins < 1)
            return;
        Menu.GetPanelControl<ControlUILuckyPrizeWheel>(LuckyPrizeWheel)!.type = TypeLuckyPrize.Peasant;
        Open(LuckyPrizeWheel);
        while (wheel.Coins >= 1 && Menu.currentWindow == LuckyPrizeWheel)
        {
            stage.Find<LuckyWheelView>()!.Once.Click();
            Diary.AddAction("a turn of the wheel");
            WaitForWheel(LuckyPrizeWheel);
        }
        GoHome();
    }

    /// <summary>Uses the autumn event's wheel.</summary>
    void SpinPumpkinWheel()
    {
        Open(HaloweenTrickOrTreat);
        while (AutumnWheel.Instance.Price <= PumpkinWheel.Pumpkins && Menu.currentWindow == HaloweenTrickOrTreat)
        {
            stage.Find<PumpkinWheelView>()!.SpinButton.Click();
            Diary.AddAction("a knock at the door");
            WaitForWheel(HaloweenTrickOrTreat);
        }
        GoHome();
    }

    /// <summary>Waits until the wheel has stopped and closes the reward.</summary>
    void WaitForWheel(TypeWindowInMainMenu wheel)
    {
        RunFor(0.5f);
        Until(() => Menu.GetControllerUI(wheel)!.CanClose, "the end of the turn", 20);
        RunFor(1);
        HandlePopups();
        if (Menu.currentWindow == wheel) return;
        stage.Service<Input>().Tap(Key.Escape);
        RunFor(0.5f);
    }
}
