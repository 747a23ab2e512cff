using Krelo.Balance;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Shop;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.LongGame;

/// <summary>How a simulated player spends pocket money and souls.</summary>
enum SpendingPlan
{
    /// <summary>On heroes first, then on other things.</summary>
    HeroesFirst,
    /// <summary>Never pays, but uses all shortcuts that are found.</summary>
    NeverPays,
    /// <summary>Buys souls and spends all of them on gold.</summary>
    Gold,
    /// <summary>Buys souls and spends all of them on shortcuts.</summary>
    Shortcuts,
}

// Players who spend everything on strength, as efficiently as possible.
sealed partial class SimulatedPlayer
{
    /// <summary>Souls that are kept for buying stamina.</summary>
    const int SoulReserve = 40;
    const int Many = 10;
    /// <summary>Number of days whose pocket money is granted at the start, so that a few evenings show its effect.</summary>
    const int SavedDays = 14;

    static PocketMoneyStore Store => (PocketMoneyStore)Stage.Current.ServiceOrNull<IStoreFront>()!;

    void GrantSavedAllowance()
    {
        if (LongGameTests.seeds != null) return;
        for (int day = 1; day <= SavedDays; day++) Store.PayAllowance(Now.AddDays(day));
    }

    void BuyStrength()
    {
        if (spendingPlan != SpendingPlan.NeverPays)
        {
            while (BestOffer is { } offer) PayFor(offer);
            GrowUp.ClaimReached();
            HandlePopups();
            GoHome();
        }
        do UseShortcuts(); while (spendingPlan == SpendingPlan.Shortcuts && MapLevelManager.HasAllStarsSomewhere && BuyLargest(TypeTabShop.Skip));
        while (spendingPlan == SpendingPlan.Gold && BuyLargest(TypeTabShop.Coin)) { }
    }

    /// <summary>The most valuable affordable offer; null to save up. The first purchase of souls is doubled, so it should be a larger pack. After that, only
    /// limited offers and level packs are worth their price.</summary>
    static object? BestOffer
    {
        get
        {
            var pocket = Store.Balance;
            bool CanPay(object offer) => (decimal)IAPDataInGame.PriceOf(offer) <= pocket;
            if (IAPDataInGame.IsFirstPurchase(TypeItemSell.Soul)) return Tables.listItemShopTabSoul.Skip(1).LastOrDefault(CanPay);
            var bargains = UtilityGame.serverNow is { } now && LimitedOfferSchedule.Left(now) != null ? LimitedOfferSchedule.Rows.FindAll(row =>
                row.reward.type == TypeResources.Resources && !LimitedOfferSchedule.SavedState.idsBought.Contains(row.id)) : [];
            return bargains.Concat<object>(Enumerable.Range(0, 2).Where(GrowUp.IsCanBuy).Select(GrowUp.Pack)).Where(CanPay).MaxBy(ValueOf);
        }
    }

    static double ValueOf(object offer)
    {
        int level = Hub.dataPlayerCreated.bonusLevelUp;
        return new OfferValues(Tables, level).ValueOf(offer)!.Value.WorthAtLevel(level);
    }

    void PayFor(object offer)
    {
        switch (offer)
        {
            case ShopItemValue pack: IAPManager.Instance.BuyIAP(pack); break;
            case LimitedOfferData bargain: IAPManager.Instance.BuyIAP(bargain); break;
            case GrowUpData growth: IAPManager.Instance.BuyIAP(growth); break;
        }
        Popups.Popup<CheckoutPopup>().Get<CheckoutView>()!.Pay.Click();
        Diary.AddAction($"${IAPDataInGame.PriceOf(offer)} for {(offer is ShopItemValue ? "cinnabar" : offer is GrowUpData ? "growth" : "a bargain")}");
        RunFor(0.5f);
        HandlePopups();
        GoHome();
    }

    /// <summary>Buys the largest affordable pack, since large packs are cheaper per unit. Returns false if none is affordable, or if it is better to save up
    /// for the doubled first purchase.</summary>
    bool BuyLargest(TypeTabShop page)
    {
        var rows = ShopGoods.Rows(page);
        int place = rows.FindLastIndex(pack => pack.price <= Owned(TypeResourcesValue.Soul) - SoulReserve);
        if (place < 0 || place < rows.Count - 1 && IAPDataInGame.IsFirstPurchase(rows[place].typeBuy))
            return false;
        BuyAt(page, place);
        Diary.AddAction($"{rows[place].name} for cinnabar");
        return true;
    }

    void BuyAt(TypeTabShop page, int place)
    {
        var price = new Item(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)ShopGoods.Rows(page)[place].price);
        Open(TypeWindowInMainMenu.Shop);
        Menu.GetPanelControl<ControlUIShop>(TypeWindowInMainMenu.Shop)!.OpenPanelShopOther(page);
        RunFor(0.3f);
        stage.Find<ShopView>()!.Shelves.Wares[place].Buy.Click();
        ConfirmPrice(price);
        RunFor(0.3f);
        HandlePopups();
        GoHome();
    }

    /// <summary>Uses all shortcuts on the stage that pays best, and buys stamina for them if it is affordable.</summary>
    void UseShortcuts()
    {
        Maps.SetMapProcess();
        while (Owned(TypeResourcesValue.Skip) > 0 && EasyGold.Find() is { ByShortcut: true } best)
        {
            var place = new Place(best.Level, best.Map, best.StageId);
            int many = Owned(TypeResourcesValue.Skip) >= Many ? Many : 1;
            if (spendingPlan != SpendingPlan.NeverPays && Stamina < many * place.Stage.stamina && Owned(TypeResourcesValue.Soul) >= SoulReserve)
                BuyAt(TypeTabShop.Stamina, Tables.listItemShopTabStamina.Count - 1);
            if (Stamina < many * place.Stage.stamina) many = 1;
            MakeRoom();
            long before = Owned(TypeResourcesValue.Skip);
            OpenStage(place);
            Menu.GetPanelControl<ControlRequestMap>(MapRequest)!.SkipButtonOnClick();
            RunFor(0.5f);
            var sheet = stage.Find<SweepView>()!;
            (many == Many ? sheet.TenTimes : sheet.Once).Click();
            RunFor(1);
            HandlePopups();
            GoHome();
            if (Owned(TypeResourcesValue.Skip) == before) Fail($"a shortcut through {place.Name} leads nowhere");
            for (int i = 0; i < many; i++) Diary.AddAction("shortcut");
        }
    }
}
