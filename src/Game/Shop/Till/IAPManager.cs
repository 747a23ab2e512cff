/*
 * Offers the goods of the tables to the platform's store, turns the player's choice into an order
 * there and answers questions about prices. InitializePurchasing hands the catalogue to the front,
 * which answers through OnInitialized; until then store is null and prices are 0. For goods sold
 * for money, BuyIAP notes the offer in iapData and BuyProductID orders its id. The payment comes
 * back through ProcessPurchase, where BuyItemsCompleted grants the noted offer and clears it. Rows
 * paid in souls bypass the store and go through BuyForSoul.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>In-app purchases: buys products in the store and grants each paid product exactly once, even after a crash.</summary>
public sealed partial class IAPManager : SingletonMonoDontDestroy<IAPManager>, IStoreListener
{
    /// <summary>
    /// The id of the ad removal is also the settings key under which OnInitialized saves its price.
    /// </summary>
    public const string kProductIDNonConsumableNoAds = "com.krelo.tovan.brushkin.sagas.noads",
        kProductIDConsumableStarterPackageOrigin = "com.krelo.tovan.brushkin.sagas.package_5.99", keyIsoCurrencyCode = "IsoCurrencyCode";
    const float NoAdsPrice = 0.99f, StarterPriceBefore = 5.99f;

    readonly IAPDataInGame iapData = new();
    /// <summary>
    /// Filled on demand by GetPriceById. An id that the store doesn't know is kept as 0, so it is
    /// looked up only once.
    /// </summary>
    readonly Dictionary<string, decimal> localPrices = [];
    /// <summary>Products that were ordered since the game started. Any other payment is an earlier one that the store repeats.</summary>
    readonly HashSet<string> ordered = [];
    IStoreFront? store;
    /// <summary>
    /// Ends with a space once the store is open, such as "USD ", so code that needs the bare
    /// currency has to trim it, as PurchaseLog does.
    /// </summary>
    string isoCurrencyCode = "";

    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static GameManager Hub => GameManager.Instance;
    Settings Settings => Stage.Service<Settings>();

    /// <summary>An earlier purchase is being granted, so no messages are shown.</summary>
    public bool isRestore { get; private set; }
    public bool IsInitialized() => store != null;

    protected override void OnCreate() => className = nameof(IAPManager);

    public void Init() => InitializePurchasing();

    // ---- the store

    public void InitializePurchasing()
    {
        // Without a front this returns silently; BuyProductID calls it again at the next purchase.
        if (IsInitialized() || Stage.ServiceOrNull<IStoreFront>() is not { } front) return;
        // Only heroes and the ad removal are non-consumable. A saving plan yields two products,
        // one for each of its ids, at the same price.
        var sold = IAPDataInGame.All.SelectMany(offer =>
            IAPDataInGame.IdsOf(offer).Select(id => new Product(id, offer is not PurchaseHeroData, (decimal)IAPDataInGame.PriceOf(offer))))
            .Concat(Tiers.Select(tier => new Product(tier.keyIap, IsConsumable: true, (decimal)tier.require)))
            .Concat(ObjectDataManager.Instance.inAppPurchaseHero.purchaseHeroDatas.Select(hero =>
                new Product(hero.keyIapSalePrice, IsConsumable: false, (decimal)hero.beforeSalePrice)))
            .Append(new(kProductIDConsumableStarterPackageOrigin, IsConsumable: true, (decimal)StarterPriceBefore))
            .Append(new(kProductIDNonConsumableNoAds, IsConsumable: false, (decimal)NoAdsPrice));
        // Ids must be unique, because PocketMoneyStore builds a dictionary from them and would
        // throw on a duplicate. The first entry wins, so an offer from All goes before a tier with
        // the same id. That store calls OnInitialized and repeats its open payments before Open
        // returns.
        front.Open([.. sold.Where(product => product.Id != "").DistinctBy(product => product.Id)], this);
    }

    /// <summary>Spending tiers. They aren't sold: their products only provide the thresholds in the player's currency.</summary>
    static IEnumerable<AccumulateSpendData> Tiers =>
        ObjectDataManager.Instance.listAccumulateSpendData.Concat(ObjectDataManager.Instance.dataNoelEvent.spendDataEvent);

    public void OnInitialized(IStoreFront store)
    {
        // Must come first, because GetPriceById below returns 0 while the store is null.
        this.store = store;
        isoCurrencyCode = store.Currency + " ";
        Settings.SetText(keyIsoCurrencyCode, isoCurrencyCode);
        // A price of 0 isn't saved, so one from an earlier session stays.
        if (GetPriceById(kProductIDNonConsumableNoAds) is > 0 and var price) Settings.SetFloat(kProductIDNonConsumableNoAds, (float)price);
    }

    public void OnInitializeFailed(string reason) => Log.Info("OnInitializeFailed InitializationFailureReason:" + reason);

    // ---- prices

    /// <summary>Price of a product in the store's currency; 0 if the store doesn't know the product.</summary>
    public decimal GetPriceById(string id)
    {
        // Leaves before the cache is touched; otherwise a 0 from before the opening would stick
        // for the whole session.
        if (id == "" || store == null) return 0;
        if (!localPrices.TryGetValue(id, out var price)) localPrices[id] = price = store.Find(id)?.Price ?? 0;
        return price;
    }

    public string GetPriceStringById(string id) => GetPriceById(id) is > 0 and var price ? Store.FormatMoney(isoCurrencyCode, price) : "";

    /// <summary>
    /// Before the store opens, this is the code saved by an earlier session, or "USD" if there is
    /// none.
    /// </summary>
    public string IsoCurrencyCode => isoCurrencyCode != "" ? isoCurrencyCode : Settings.GetText(keyIsoCurrencyCode, "USD");

    // ---- buying

    public void BuyIAP(ShopItemValue row)
    {
        // The price of these rows is a number of souls; for the others it is money that the store
        // charges.
        if (row.isSoul || row.typeBuy == TypeItemSell.Stamina) BuyForSoul(row);
        else Buy(row, row.idStore);
    }

    public void BuyIAP(SkinData skin) => Buy(skin, skin.IdStore);
    public void BuyIAP(PackageData box) => Buy(box, box.idStore);
    public void BuyIAP(PurchaseHeroData hero) => Buy(hero, hero.keyIap);
    public void BuyIAP(ItemBlackMarket offer) => Buy(offer, offer.dataItem.StoreID);
    public void BuyIAP(StarterPackageData pack) => Buy(pack, pack.StoreID);
    public void BuyIAP(AdvancePackData pack) => Buy(pack, pack.StoreID);
    public void BuyIAP(GrowUpData growth) => Buy(growth, growth.ServerId);
    public void BuyIAP(ItemShopAccessoriesData row) => Buy(row, row.StoreID);
    public void BuyIAP(FirstPurchaseData pack) => Buy(pack, pack.StoreID);
    /// <param name="days">Duration of the plan in days; 7 is the short one.</param>
    public void BuyIAP(InvestmentData saving, int days) => Buy(saving, saving.GetIdStore(saving.GetPackageId(days)));

    public void BuyIAP(LimitedOfferData bargain)
    {
        AnalyticManager.Instance.LogEventClickItem((int)ItemTypeBuy.LimitedOffer, bargain.id);
        Buy(bargain, bargain.idStore);
    }

    public void RemoveAd()
    {
        AnalyticManager.Instance.LogEventClickItem((int)ItemTypeBuy.RemoveAds, -1);
        // Drops an offer left from an earlier choice. IAPDataInGame treats a null offer as the ad
        // removal when it describes the content.
        iapData.SetNull();
        BuyProductID(kProductIDNonConsumableNoAds);
    }

    void Buy(object offer, string id)
    {
        // Noted before the order, because BuyItemsCompleted grants this very offer if it has the
        // paid id. Otherwise it would take the first offer in All with that id.
        iapData.AddItemCurrent(offer);
        BuyProductID(id);
    }

    public void BuyProductID(string id)
    {
        InitializePurchasing();                            // the store may not have been available at the start
        if (store?.Find(id) == null)
        {
            Log.Info(store == null
                ? "BuyProductID FAIL. Not initialized."
                : "BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase");
            iapData.SetNull();
            PopupManager.Instance.OpenNotification(Localize.GetLocalizedString("till_stuck"));
            return;
        }
        // Must precede the order: ProcessPurchase treats a payment for a product that isn't in
        // this set as a restored one.
        ordered.Add(id);
        store.Buy(id);
    }

    public void OnPurchaseFailed(string id, StoreFailure reason)
    {
        Log.Info(UtilityGame.Format("OnPurchaseFailed: FAIL. Product: '{0}', PurchaseFailureReason: {1}", id, reason));
        // Forgets the choice, so that a later payment is matched by its product id alone.
        iapData.SetNull();
    }

    /// <summary>Buys a row that is paid in souls. If the player has too little, offers more of it.</summary>
    void BuyForSoul(ShopItemValue row)
    {
        // The cast drops any fraction, so a price of 9.9 costs 9 souls.
        var price = new Item(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)row.price);
        if (Wallet.CheckResource(price))
        {
            ExpensivePurchase.Confirm(price, ShopGoods.Of(row).Note, () =>
            {
                // Checked again, because the souls may have been spent between the question and
                // the answer.
                if (!Wallet.CheckResource(price)) return;
                Wallet.IAPSuccess(row, isSpendMoney: false);
                Wallet.SubResource(price, save: true);
            });
            return;
        }
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.Deined);
        // Passes the full price, not the shortfall: with 30 souls and a price of 80, it passes 80.
        PopupManager.Instance.OfferMissing(TypeResourcesValue.Soul, price.value);
    }
}
