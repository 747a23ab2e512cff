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
enum Purse
{
    /// <summary>On heroes first, then on other things.</summary>
    Open,
    /// <summary>Never pays, but uses all shortcuts that are found.</summary>
    Shut,
    /// <summary>Buys souls and spends all of them on gold.</summary>
    Gold,
    /// <summary>Buys souls and spends all of them on shortcuts.</summary>
    Shortcuts,
}

// Players who spend everything on strength, as efficiently as possible.
sealed partial class SimulatedPlayer
{
    /// <summary>Souls that are kept for buying stamina.</summary>
    const int Change = 40;
    const int Many = 10;
    /// <summary>Number of days whose pocket money is granted at the start, so that a few evenings show its effect.</summary>
    const int Saved = 14;

    static PocketMoneyStore Till => (PocketMoneyStore)Stage.Current.ServiceOrNull<IStoreFront>()!;

    void BringSavings()
    {
        if (purse is not (Purse.Gold or Purse.Shortcuts) || LongGameTests.seeds != null) return;
        for (int day = 1; day <= Saved; day++) Till.PayAllowance(Now.AddDays(day));
    }

    void BuyStrength()
    {
        if (purse != Purse.Shut)
        {
            while (BestOffer is { } offer) PayFor(offer);
            GrowUp.ClaimReached();
            Attend();
            GoHome();
        }
        do UseShortcuts(); while (purse == Purse.Shortcuts && MapLevelManager.HasAllStarsSomewhere && BuyLargest(TypeTabShop.Skip));
        while (purse == Purse.Gold && BuyLargest(TypeTabShop.Coin)) { }
    }

    /// <summary>The most valuable affordable offer; null to save up. The first purchase of souls is doubled, so it should be a larger pack. After that, only
    /// limited offers and level packs are worth their price.</summary>
    static object? BestOffer
    {
        get
        {
            var pocket = Till.Balance;
            bool CanPay(object offer) => (decimal)IAPDataInGame.PriceOf(offer) <= pocket;
            if (IAPDataInGame.IsFirstPurchase(TypeItemSell.Soul)) return Tables.listItemShopTabSoul.Skip(1).LastOrDefault(CanPay);
            var bargains = UtilityGame.serverNow is { } now && LimitedOfferSchedule.Left(now) != null ? LimitedOfferSchedule.Rows.FindAll(row =>
                row.reward.type == TypeResources.Resources && !LimitedOfferSchedule.Mine.idsBought.Contains(row.id)) : [];
            return bargains.Concat<object>(Enumerable.Range(0, 2).Where(GrowUp.IsCanBuy).Select(GrowUp.Pack)).Where(CanPay).MaxBy(Brings);
        }
    }

    static double Brings(object offer)
    {
        int level = Hub.dataPlayerCreated.bonusLevelUp;
        return new OfferValues(Tables, level).ValueOf(offer)!.Value.WorthAt(level);
    }

    void PayFor(object offer)
    {
        switch (offer)
        {
            case ShopItemValue pack: IAPManager.Instance.BuyIAP(pack); break;
            case LimitedOfferData bargain: IAPManager.Instance.BuyIAP(bargain); break;
            case GrowUpData growth: IAPManager.Instance.BuyIAP(growth); break;
        }
        Popups.Popup<TillPopup>().Get<TillView>()!.Take.Click();
        Diary.Did($"${IAPDataInGame.PriceOf(offer)} for {(offer is ShopItemValue ? "cinnabar" : offer is GrowUpData ? "growth" : "a bargain")}");
        RunFor(0.5f);
        Attend();
        GoHome();
    }

    /// <summary>Buys the largest affordable pack, since large packs are cheaper per unit. Returns false if none is affordable, or if it is better to save up
    /// for the doubled first purchase.</summary>
    bool BuyLargest(TypeTabShop page)
    {
        var rows = ShopGoods.Rows(page);
        int place = rows.FindLastIndex(pack => pack.price <= Owned(TypeResourcesValue.Soul) - Change);
        if (place < 0 || place < rows.Count - 1 && IAPDataInGame.IsFirstPurchase(rows[place].typeBuy)) return false;
        BuyAt(page, place);
        Diary.Did($"{rows[place].name} for cinnabar");
        return true;
    }

    void BuyAt(TypeTabShop page, int place)
    {
        var price = new Item(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)ShopGoods.Rows(page)[place].price);
        Open(TypeWindowInMainMenu.Shop);
        Menu.GetPanelControl<ControlUIShop>(TypeWindowInMainMenu.Shop)!.OpenPanelShopOther(page);
        RunFor(0.3f);
        stage.Find<ShopView>()!.Shelves.Wares[place].Buy.Click();
        Agree(price);
        RunFor(0.3f);
        Attend();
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
            if (purse != Purse.Shut && Tea < many * place.Stage.stamina && Owned(TypeResourcesValue.Soul) >= Change)
                BuyAt(TypeTabShop.Stamina, Tables.listItemShopTabStamina.Count - 1);
            if (Tea < many * place.Stage.stamina) many = 1;
            MakeRoom();
            long before = Owned(TypeResourcesValue.Skip);
            Ask(place);
            Menu.GetPanelControl<ControlRequestMap>(MapRequest)!.SkipButtonOnClick();
            RunFor(0.5f);
            var sheet = stage.Find<SweepView>()!;
            (many == Many ? sheet.TenTimes : sheet.Once).Click();
            RunFor(1);
            Attend();
            GoHome();
            if (Owned(TypeResourcesValue.Skip) == before) Fail($"a shortcut through {place.Name} leads nowhere");
            for (int i = 0; i < many; i++) Diary.Did("shortcut");
        }
    }
}
