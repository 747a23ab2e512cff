using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>The offer that a purchase pays for: the one that the player has chosen, or the one that belongs to the product id.</summary>
public sealed class IAPDataInGame
{
    static ObjectDataManager Tables => ObjectDataManager.Instance;
    static GeneralGameData General => Tables.generalGameData;

    /// <summary>Row of the tables; null if there is none.</summary>
    public object? Offer { get; private set; }
    [PublicApi] public bool IsNone => Offer == null;

    public void SetNull() => Offer = null;
    public void AddItemCurrent(object offer) => Offer = offer;

    /// <summary>The current offer is sold under this product id.</summary>
    public bool Has(string id) => Offer != null && IdsOf(Offer).Contains(id);

    /// <summary>Finds the offer that is sold under a product id. Returns false and changes nothing if there is none.</summary>
    public bool GetDataById(string id)
    {
        if (id == "" || All.FirstOrDefault(offer => IdsOf(offer).Contains(id)) is not { } found)
            return false;
        Offer = found;
        return true;
    }

    /// <summary>All offers that are sold for money. If several have the same product id, the first one is used.</summary>
    public static IEnumerable<object> All =>
    [
        .. Tables.listItemShopTabSoul, .. Tables.listItemShopTabSkip, .. ShopGoods.Rows(TypeTabShop.Coin), .. ShopGoods.Boxes,
        .. Tables.listSkinsData.SelectMany(hero => hero.GetListSkins()),
        .. Tables.listLimitedOfferData.Select(LimitedOfferSchedule.WithOriginalContent), .. Tables.listInvestmentData, .. General.growUpDatas,
        Tables.starterPackageData, .. Tables.accessoriesData.BlackMarketDataDict.Values.Select(offer => new ItemBlackMarket { dataItem = offer }),
        .. General.listItemShopAccessories, .. Tables.inAppPurchaseHero.purchaseHeroDatas, General.firstPurchaseData, .. General.advancePackageData,
    ];

    /// <summary>Product ids of an offer.</summary>
    public static string[] IdsOf(object offer) => offer switch
    {
        ShopItemValue row => [row.idStore],
        PackageData box => [box.idStore],
        SkinData skin => [skin.IdStore],
        LimitedOfferData bargain => [bargain.idStore],
        InvestmentData saving => [saving.GetIdStore(0), saving.GetIdStore(1)],
        GrowUpData growth => [growth.ServerId],
        TimedPack pack => [pack.StoreID],
        ItemBlackMarket market => [market.dataItem.StoreID],
        ItemShopAccessoriesData row => [row.StoreID],
        PurchaseHeroData hero => [hero.keyIap],
        FirstPurchaseData first => [first.StoreID],
        _ => [],
    };

    /// <summary>Price in US dollars.</summary>
    public static float PriceOf(object offer) => offer switch
    {
        ShopItemValue row => row.price,
        PackageData box => box.price,
        SkinData skin => skin.Price,
        LimitedOfferData bargain => bargain.price,
        InvestmentData saving => saving.Price,
        GrowUpData growth => growth.Price,
        TimedPack pack => pack.price,
        ItemBlackMarket market => market.dataItem.money_price,
        ItemShopAccessoriesData row => row.money_price,
        PurchaseHeroData hero => hero.PriceCsv,
        FirstPurchaseData first => first.price,
        _ => 0,
    };

    // ---- display in the checkout popup

    public string Name => Offer switch
    {
        ShopItemValue { typeBuy: TypeItemSell.Soul } row => Text("shop_gem_name_" + row.id),
        ShopItemValue row => row.name,
        PackageData box => box.Name,
        InvestmentData saving => saving.Name,
        LimitedOfferData bargain => Text("limited_offer_" + bargain.idPack),
        GrowUpData growth => Text(growth.Id == 0 ? "grow_up" : "grow_up_2"),
        StarterPackageData => Text("starter_bundle"),
        AdvancePackData => Text("advance_pack_title"),
        FirstPurchaseData => Text("first_purchase"),
        null => Text("no_more_films"),
        _ => Content is [var only, ..] ? only.Name : "",
    };

    public IReadOnlyList<Reward> Content => Offer switch
    {
        ShopItemValue row => [Reward.Of(CurrencyOf(row.typeBuy), AmountOf(row))],
        ItemGroup box => Rewards(box.allItem),
        SkinData skin => [Reward.Of(new Item(TypeResources.Skin, skin.PlayerId, skin.Id))],
        LimitedOfferData bargain => [Reward.Of(bargain.reward)],
        InvestmentData saving => [Reward.Of(TypeResourcesValue.Soul, saving.package1FirstDayValue)],
        GrowUpData growth => [Reward.Of(new Item(growth.ListRewardData[0].Item) { value = growth.ListRewardData.Sum(step => step.Item.value) })],
        TimedPack pack => Rewards(pack.rewardData.allItem),
        ItemBlackMarket market => [Reward.Of(market.dataItem.reward)],
        ItemShopAccessoriesData row => [Reward.Of(new Item(row.type, row.idItem, row.count))],
        PurchaseHeroData hero => [Reward.Of(new Item(TypeResources.Hero, hero.HeroId, 1))],
        FirstPurchaseData first => Rewards(first.rewards.allItem),
        null => [new(OfferMenuModule.NoAdsPicture)],
        _ => [],
    };

    static IReadOnlyList<Reward> Rewards(List<Item> items) => [.. items.Select(Reward.Of)];

    public static TypeResourcesValue CurrencyOf(TypeItemSell kind) => kind switch
    {
        TypeItemSell.Soul => TypeResourcesValue.Soul,
        TypeItemSell.Skip => TypeResourcesValue.Skip,
        TypeItemSell.Stamina => TypeResourcesValue.Stamina,
        _ => TypeResourcesValue.Gold,
    };

    /// <summary>Amount that a row gives now. The first purchase of each currency is doubled, except for stamina.</summary>
    public static int AmountOf(ShopItemValue row) => (row.value + row.bonus) * (IsFirstPurchase(row.typeBuy) ? 2 : 1);

    public static bool IsFirstPurchase(TypeItemSell kind) => kind != TypeItemSell.Stamina &&
        Stage.Current.Service<Settings>().GetInt(UtilityGame.PurchaseMoneyCount + (kind == TypeItemSell.Gold ? "Coin" : kind.ToString())) == 0;
}
