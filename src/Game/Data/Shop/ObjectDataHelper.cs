/*
 * Looks up rows in the tables held by ObjectDataManager and turns dollar prices into a local
 * currency. The Find lookups scan a list on every call and return the stored row itself, so a
 * change to the result changes the table for everyone. The price methods share one remembered
 * rate: GetCurrency replaces it after a successful search, while GetLocalPrice and
 * GetValuePriceLocal reach it through FindRate, which searches the table only if the remembered
 * country differs. GetRate goes by currency instead of country and leaves the remembered rate
 * alone.
 */
using Krelo.Engine;

namespace Krelo.Data;

/// <summary>Finds rows of the shop tables by id or store product id, and converts prices to the player's currency.</summary>
public static class ObjectDataHelper
{
    /// <summary>
    /// Held as a service of the current stage and not in a static field, so the remembered rate
    /// belongs to whatever Stage.Current is at the time of the call.
    /// </summary>
    sealed class Memory { public ExchangeRate? Rate; }

    static ObjectDataManager Data => ObjectDataManager.Instance;

    /// <summary>The exchange rate that was last looked up; null before.</summary>
    public static ExchangeRate? cacheExchangeRate
    {
        get => Stage.Current.Service<Memory>().Rate;
        set => Stage.Current.Service<Memory>().Rate = value;
    }

    /// <summary>
    /// Each tab is searched by itself, so an id has a meaning only together with its tab. The first
    /// match wins, and an absent id gives null.
    /// </summary>
    [PublicApi] public static ShopItemValue? GetitemValueSkip(int id) => Data.listItemShopTabSkip.Find(row => row.id == id);
    [PublicApi] public static ShopItemValue? GetitemValueSoul(int id) => Data.listItemShopTabSoul.Find(row => row.id == id);
    [PublicApi] public static ShopItemValue? GetitemValueStamina(int id) => Data.listItemShopTabStamina.Find(row => row.id == id);

    /// <summary>
    /// Searches the Skip tab, then the Soul tab; the Stamina tab isn't consulted. If both had the
    /// product, the Skip row would be returned. The comparison uses idStore, which is the id for
    /// the platform the game runs on.
    /// </summary>
    [PublicApi] public static ShopItemValue? FindShopItemValueIAPBuyProductID(string productId) =>
        Data.listItemShopTabSkip.Find(row => row.idStore == productId) ?? Data.listItemShopTabSoul.Find(row => row.idStore == productId);

    /// <summary>
    /// The parameters are in the opposite order to those of GetSkinData. Both are ints, so the
    /// compiler won't notice if they are swapped.
    /// </summary>
    public static SkinData? GetDataSkin(int skinId, int heroId) => Data.GetSkinData(heroId, skinId);

    /// <summary>Searches the selected hero's costumes first, then those of the others, because a purchase may complete after a change of hero.</summary>
    [PublicApi] public static SkinData? FindShopSkinDataIAPBuyProductID(string productId) => Data.GetListSkinData(PlayerFacts.Instance.selectedHeroId)
        .Concat(Data.listSkinsData.SelectMany(hero => hero.GetListSkins())).FirstOrDefault(skin => skin.IdStore == productId);

    public static PackageData? GetPackageData(int id)
    {
        // The id is the position in the list, so the last valid one is Count - 1: with 5 packages,
        // 4 is found and 5 gives null. The position is also written into the row, replacing the id
        // that was read from the table.
        if (id >= Data.listPackageData.Count) return null;
        var package = Data.listPackageData[id];
        package.id = id;
        return package;
    }

    [PublicApi] public static PackageData? FindPackageDataByProductID(string productId) => Data.listPackageData.Find(row => row.idStore == productId);

    public static LimitedOfferData? GetLimitedOfferData(int id) => Data.listLimitedOfferData.Find(row => row.id == id);
    /// <summary>
    /// Several offers can share an idPack, so this returns all of them, in table order, or an empty
    /// list if there are none.
    /// </summary>
    public static List<LimitedOfferData> GetPackLimitedOffer(int idPack) => Data.listLimitedOfferData.FindAll(row => row.idPack == idPack);
    [PublicApi] public static LimitedOfferData? FindLimitefOfferDataByProductID(string productId) =>
        Data.listLimitedOfferData.Find(row => row.idStore == productId);

    public static InvestmentData? GetInvesmentData(int id) => Data.listInvestmentData.Find(row => row.Id == id);
    /// <summary>
    /// An investment has two store ids, and a purchase under either of them leads to the same row.
    /// </summary>
    [PublicApi] public static InvestmentData? FindInvesmentDataByProductID(string productId) =>
        Data.listInvestmentData.Find(row => row.GetIdStore(0) == productId || row.GetIdStore(1) == productId);

    public static PurchaseHeroData? GetHeroDataIAP(int heroId) => Data.inAppPurchaseHero.purchaseHeroDatas.Find(hero => hero.HeroId == heroId);
    [PublicApi] public static PurchaseHeroData? FindHeroDataIAPByProductID(string productId) =>
        Data.inAppPurchaseHero.purchaseHeroDatas.Find(hero => hero.keyIap == productId);

    /// <summary>
    /// The rank is used directly as an index, so it counts from 0 and must exist in the list; there
    /// is no null result as in the lookups by id.
    /// </summary>
    [PublicApi] public static LadderRank GetLadderRankByRank(int rank) => Data.generalGameData.listRankLadder[rank];
    public static List<EventViralData> GetDataEventViralByDay(int day) => Data.generalGameData.allDataEventViral.FindAll(row => row.idDay == day);

    // ---- prices

    public static string GetCurrency(string countryCode)
    {
        // The code must match the table exactly, including case. For an unknown country the result
        // is USD and the remembered rate stays as it was.
        if (Data.generalGameData.listExchangeRate.Find(row => row.countryCode == countryCode) is not { } rate)
            return "USD";
        cacheExchangeRate = rate;
        return rate.currency;
    }

    /// <summary>A short price in the player's currency, such as "115K VND"; in dollars if the country is unknown. The game itself displays <see
    /// cref="Store.PriceText"/>.</summary>
    [PublicApi] public static string GetLocalPrice(float price, string? countryCode) => FindRate(countryCode) is { } rate
        ? $"{UtilityGame.ConvertKMT(rate.exchangeRate * MathF.Round(price))} {rate.currency}" : $"{price}$";

    /// <summary>
    /// Multiplies the exact price, whereas GetLocalPrice first rounds to whole dollars. At a rate
    /// of 23000, a price of 4.99 gives about 114770 here but 115000 there. Without a rate the
    /// dollar amount comes back unchanged.
    /// </summary>
    [PublicApi] public static float GetValuePriceLocal(float price, string? countryCode) =>
        FindRate(countryCode) is { } rate ? rate.exchangeRate * price : price;

    /// <summary>Units of a currency per dollar; 1 for an unknown currency.</summary>
    public static float GetRate(string currency) => Data.generalGameData.listExchangeRate.Find(row => row.currency == currency.Trim())?.exchangeRate ?? 1;

    static ExchangeRate? FindRate(string? countryCode)
    {
        // A missing code stands for the player's own country, and must be replaced before the
        // comparison with the remembered rate.
        if (string.IsNullOrEmpty(countryCode)) countryCode = UtilityGame.country_code;
        // Case is ignored here, so with VN remembered, vn is answered without a search. If nothing
        // is remembered and the code is still null, the two count as equal and the result is null.
        if (string.Equals(cacheExchangeRate?.countryCode, countryCode, StringComparison.OrdinalIgnoreCase))
            return cacheExchangeRate;
        if (Data.generalGameData.listExchangeRate.Find(row => row.countryCode == countryCode) is not { } rate)
            return null;
        // Only a rate that was found is remembered; a failed search returns earlier and keeps the
        // previous one.
        return cacheExchangeRate = rate;
    }
}
