using Krelo.Engine;

namespace Krelo.Data;

/// <summary>Finds rows of the shop by id or by their name in the store, and tells prices in the player's money.</summary>
public static class ObjectDataHelper
{
    sealed class Memory { public ExchangeRate? Rate; }

    static ObjectDataManager Data => ObjectDataManager.Instance;

    /// <summary>The row of the player's country, once something has looked for it.</summary>
    public static ExchangeRate? cacheExchangeRate
    {
        get => Stage.Current.Service<Memory>().Rate;
        set => Stage.Current.Service<Memory>().Rate = value;
    }

    [Offered] public static ShopItemValue? GetitemValueSkip(int id) => Data.listItemShopTabSkip.Find(row => row.id == id);
    [Offered] public static ShopItemValue? GetitemValueSoul(int id) => Data.listItemShopTabSoul.Find(row => row.id == id);
    [Offered] public static ShopItemValue? GetitemValueStamina(int id) => Data.listItemShopTabStamina.Find(row => row.id == id);

    [Offered] public static ShopItemValue? FindShopItemValueIAPBuyProductID(string productId) =>
        Data.listItemShopTabSkip.Find(row => row.idStore == productId) ?? Data.listItemShopTabSoul.Find(row => row.idStore == productId);

    public static SkinData? GetDataSkin(int skinId, int heroId) => Data.GetSkinData(heroId, skinId);

    /// <summary>The selected hero's costumes come first, but a late purchase may fit another.</summary>
    [Offered] public static SkinData? FindShopSkinDataIAPBuyProductID(string productId) => Data.GetListSkinData(PlayerFacts.Instance.selectedHeroId)
        .Concat(Data.listSkinsData.SelectMany(hero => hero.GetListSkins())).FirstOrDefault(skin => skin.IdStore == productId);

    public static PackageData? GetPackageData(int id)
    {
        if (id >= Data.listPackageData.Count) return null;
        var package = Data.listPackageData[id];
        package.id = id;
        return package;
    }

    [Offered] public static PackageData? FindPackageDataByProductID(string productId) => Data.listPackageData.Find(row => row.idStore == productId);

    public static LimitedOfferData? GetLimitedOfferData(int id) => Data.listLimitedOfferData.Find(row => row.id == id);
    public static List<LimitedOfferData> GetPackLimitedOffer(int idPack) => Data.listLimitedOfferData.FindAll(row => row.idPack == idPack);
    [Offered] public static LimitedOfferData? FindLimitefOfferDataByProductID(string productId) =>
        Data.listLimitedOfferData.Find(row => row.idStore == productId);

    public static InvestmentData? GetInvesmentData(int id) => Data.listInvestmentData.Find(row => row.Id == id);
    [Offered] public static InvestmentData? FindInvesmentDataByProductID(string productId) =>
        Data.listInvestmentData.Find(row => row.GetIdStore(0) == productId || row.GetIdStore(1) == productId);

    public static PurchaseHeroData? GetHeroDataIAP(int heroId) => Data.inAppPurchaseHero.purchaseHeroDatas.Find(hero => hero.HeroId == heroId);
    [Offered] public static PurchaseHeroData? FindHeroDataIAPByProductID(string productId) =>
        Data.inAppPurchaseHero.purchaseHeroDatas.Find(hero => hero.keyIap == productId);

    [Offered] public static LadderRank GetLadderRankByRank(int rank) => Data.generalGameData.listRankLadder[rank];
    public static List<EventViralData> GetDataEventViralByDay(int day) => Data.generalGameData.allDataEventViral.FindAll(row => row.idDay == day);

    // ---- prices

    public static string GetCurrency(string countryCode)
    {
        if (Data.generalGameData.listExchangeRate.Find(row => row.countryCode == countryCode) is not { } rate) return "USD";
        cacheExchangeRate = rate;
        return rate.currency;
    }

    /// <summary>The price in short, in the player's money: 115K VND. Without a known country it stays in dollars. What the game shows
    /// comes from Store.PriceText.</summary>
    [Offered] public static string GetLocalPrice(float price, string? countryCode) => FindRate(countryCode) is { } rate
        ? $"{UtilityGame.ConvertKMT(rate.exchangeRate * MathF.Round(price))} {rate.currency}" : $"{price}$";

    [Offered] public static float GetValuePriceLocal(float price, string? countryCode) => FindRate(countryCode) is { } rate ? rate.exchangeRate * price : price;

    /// <summary>How much of a currency is a dollar; 1 if nobody knows it.</summary>
    public static float GetRate(string currency) => Data.generalGameData.listExchangeRate.Find(row => row.currency == currency.Trim())?.exchangeRate ?? 1;

    static ExchangeRate? FindRate(string? countryCode)
    {
        if (string.IsNullOrEmpty(countryCode)) countryCode = UtilityGame.country_code;
        if (string.Equals(cacheExchangeRate?.countryCode, countryCode, StringComparison.OrdinalIgnoreCase)) return cacheExchangeRate;
        if (Data.generalGameData.listExchangeRate.Find(row => row.countryCode == countryCode) is not { } rate) return null;
        return cacheExchangeRate = rate;
    }
}
