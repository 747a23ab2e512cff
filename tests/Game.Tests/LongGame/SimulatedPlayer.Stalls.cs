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
    const int Thrift = 3;

    /// <summary>Called once an evening.</summary>
    void GoShopping()
    {
        if (purse != Purse.Open)
        {
            BuyStrength();
            return;
        }
        SpendPocketMoney();
        BuyGold();
        Browse();
        if (Modes.CanUnlockBlackMarket && Hub.HeroLv.UILevel >= Modes.dataUnlockBlackMarket.levelRequired) LookUnderTheTable();
        ChooseCostume();
        TurnTheWheel();
        if (Seasons.AutumnLeft > TimeSpan.Zero) Knock();
    }

    /// <summary>Buys the first-purchase offer, and then saves up for the first good pack of souls.</summary>
    void SpendPocketMoney()
    {
        var till = (PocketMoneyStore)stage.ServiceOrNull<IStoreFront>()!;
        var (first, cinnabar) = (Tables.generalGameData.firstPurchaseData, Tables.listItemShopTabSoul[1]);
        bool isFirst = Hub.dataPlayerCreated.accumulateSpendLocal == 0;
        if ((decimal)(isFirst ? first.price : cinnabar.price) > till.Balance) return;
        if (isFirst) IAPManager.Instance.BuyIAP(first);
        else IAPManager.Instance.BuyIAP(cinnabar);
        Popups.Popup<TillPopup>().Get<TillView>()!.Take.Click();
        Diary.Did(isFirst ? "pocket money: the first coin" : "pocket money: cinnabar");
        RunFor(0.5f);
        Attend();
        GoHome();
    }

    /// <summary>The price is affordable and small. Souls are saved for heroes until all are unlocked.</summary>
    static bool IsPetty(Item price) =>
        price.value > 0
            && Wallet.GetCountItemByIdItem(price.type, price.id) >= Thrift * price.value
            && (price.id != (int)TypeResourcesValue.Soul || Missing == null);

    /// <summary>Minimum ratio of the value of a purchase to its price, both in minutes of play.</summary>
    const double Bargain = 1.5;
    /// <summary>Minimum balance of souls for buying gold, since large packs are cheaper per unit and the first purchase is doubled.</summary>
    const int Heap = 100;

    static double WorthOf(double gold, double soul) => new Deal("", soul, gold).WorthAt(Hub.dataPlayerCreated.bonusLevelUp);

    /// <summary>Buys gold for souls if it is worth more than the time for earning it, or if all heroes are unlocked.</summary>
    void BuyGold()
    {
        while (Owned(TypeResourcesValue.Soul) >= Heap)
        {
            var (row, place) = ShopGoods.Rows(TypeTabShop.Coin).Select((row, i) => (row, i)).Where(pack => pack.row.price <= Owned(TypeResourcesValue.Soul))
                .MaxBy(pack => IAPDataInGame.AmountOf(pack.row) / pack.row.price);
            if (Missing != null && WorthOf(IAPDataInGame.AmountOf(row), row.price) < Bargain) return;
            Open(TypeWindowInMainMenu.Shop);
            Menu.GetPanelControl<ControlUIShop>(TypeWindowInMainMenu.Shop)!.OpenPanelShopOther(TypeTabShop.Coin);
            RunFor(0.5f);
            stage.Find<ShopView>()!.Shelves.Wares[place].Buy.Click();
            Agree(new(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)row.price));
            Diary.Did($"gold for cinnabar: {row.name}");
            RunFor(0.5f);
            Attend();
            GoHome();
        }
    }

    /// <summary>Buys a cheap item. Chest items are left out: they may contain souls, which would disturb the check of the balance.</summary>
    void Browse()
    {
        var rows = Tables.generalGameData.listItemShopAccessories;
        if (rows.FindIndex(row => row is { StoreID: "", type: not TypeResources.ChestItem } && IsPetty(row.price)) is not (>= 0 and var wanted)) return;
        Open(TypeWindowInMainMenu.Shop);
        Menu.GetPanelControl<ControlUIShop>(TypeWindowInMainMenu.Shop)!.OpenPanelShopOther(TypeTabShop.Accessories);
        RunFor(0.5f);
        stage.Find<ShopView>()!.Shelves.Wares[wanted].Buy.Click();
        Agree(rows[wanted].price);
        Diary.Did($"bought {AccessoriesHelper.GetItemData(rows[wanted].type, rows[wanted].idItem)?.NameLocalize}");
        RunFor(0.5f);
        Attend();
        GoHome();
    }

    /// <summary>Confirms an expensive purchase.</summary>
    void Agree(Item price)
    {
        if (ExpensivePurchase.Is(price)) Popups.controlNotification.ClickBtnYes();
    }

    void LookUnderTheTable()
    {
        Open(BlackMarket);
        var desk = new MarketState();
        desk.Load();
        for (int place = 0; place < desk.Offers.Count; place++)
        {
            var offer = desk[place].dataItem;
            if (offer.StoreID != "" || !IsPetty(offer.price) || desk.IsSold(place)) continue;
            stage.Find<MarketView>()!.Things[place].Buy.Click();
            Agree(offer.price);
            Diary.Did($"under the table: {Reward.Of(offer.reward).Name}");
            RunFor(0.5f);
            Attend();
        }
        GoHome();
    }

    void ChooseCostume()
    {
        if (Tables.GetListSkinData(Hub.selectedHeroId).Find(skin => skin is { IsEvent: false, Soul: >= 1 }
            && !CostumeListController.IsOwned(skin)
            && IsPetty(new(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)skin.Soul))) is not { } skin)
            return;
        Open(Costume);
        CostumeListController.BuyGem(skin);
        RunFor(0.5f);
        Popups.controlNotification.ClickBtnYes();
        Diary.Did($"a costume: {skin.SkinName}");
        RunFor(0.5f);
        Attend();
        GoHome();
    }

    // ---- events

    void TurnTheWheel()
    {
        var wheel = LuckyWheel.Market;
        if (LimitedEvents.Left(LimitedEventTab.EventWheel) <= TimeSpan.Zero || wheel.Coins < 1) return;
        Menu.GetPanelControl<ControlUILuckyPrizeWheel>(LuckyPrizeWheel)!.type = TypeLuckyPrize.Peasant;
        Open(LuckyPrizeWheel);
        while (wheel.Coins >= 1 && Menu.currentWindow == LuckyPrizeWheel)
        {
            stage.Find<LuckyWheelView>()!.Once.Click();
            Diary.Did("a turn of the wheel");
            Settle(LuckyPrizeWheel);
        }
        GoHome();
    }

    /// <summary>Uses the autumn event's wheel.</summary>
    void Knock()
    {
        Open(HaloweenTrickOrTreat);
        while (AutumnWheel.Now.Price <= PumpkinWheel.Pumpkins && Menu.currentWindow == HaloweenTrickOrTreat)
        {
            stage.Find<PumpkinWheelView>()!.SpinButton.Click();
            Diary.Did("a knock at the door");
            Settle(HaloweenTrickOrTreat);
        }
        GoHome();
    }

    /// <summary>Waits until the wheel has stopped and closes the reward.</summary>
    void Settle(TypeWindowInMainMenu wheel)
    {
        RunFor(0.5f);
        Until(() => Menu.GetControllerUI(wheel)!.CanClose, "the end of the turn", 20);
        RunFor(1);
        Attend();
        if (Menu.currentWindow == wheel) return;
        stage.Service<Input>().Tap(Key.Escape);
        RunFor(0.5f);
    }
}
