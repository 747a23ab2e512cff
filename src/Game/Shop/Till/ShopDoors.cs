/*
 * Connects the abstract Store and PurchaseService to IAPManager, so that callers needn't know the
 * manager. Price queries tolerate a manager that doesn't exist yet, while purchases go straight to
 * its instance. Balance questions bypass the manager and ask the store front.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Gives the other subjects access to prices and currency of the store.</summary>
sealed class ShopStore : Store
{
    /// <summary>Null until the manager has been created.</summary>
    static IAPManager? Manager => Stage.Current.Service<Latest<IAPManager>>().Current;
    /// <summary>
    /// Null if there is no store, and also if the store is of another kind.
    /// </summary>
    static PocketMoneyStore? PocketStore => Stage.Current.ServiceOrNull<IStoreFront>() as PocketMoneyStore;

    public override decimal GetPriceById(string id) => Manager?.GetPriceById(id) ?? 0;
    public override string GetPriceStringById(string id) => Manager?.GetPriceStringById(id) ?? "";
    /// <summary>
    /// Only limited pocket money can say no: a balance of 0.50 fails for 0.99, while any other
    /// store passes.
    /// </summary>
    public override bool CanPay(float dollars) => PocketStore is not { HasUnlimitedMoney: false } till || till.Balance >= (decimal)dollars;
    public override decimal? Balance => PocketStore?.Balance;
    /// <summary>
    /// Without a manager, falls back to the code that OnInitialized saved.
    /// </summary>
    public override string IsoCurrencyCode => Manager?.IsoCurrencyCode ?? Stage.Current.Service<Settings>().GetText(IAPManager.keyIsoCurrencyCode);
}

/// <summary>Lets other subjects sell their own offers for money.</summary>
sealed class ShopPurchaseService : PurchaseService
{
    static IAPManager Manager => IAPManager.Instance;

    public override void Buy(SkinData skin) => Manager.BuyIAP(skin);
    public override void Buy(PurchaseHeroData hero) => Manager.BuyIAP(hero);
    public override void Buy(ItemBlackMarket offer) => Manager.BuyIAP(offer);
    public override void Buy(GrowUpData growth) => Manager.BuyIAP(growth);
    public override void RemoveAd() => Manager.RemoveAd();
    public override void RestorePurchases() => Manager.RestorePurchases();
}
