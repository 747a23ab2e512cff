/*
 * Sells goods for game currencies, hands goods out by their table ids, and records purchases. A
 * purchase runs through DeliverAndPay, which calls an IAPSuccess overload or AddResource and then
 * takes the price. The Receive methods skip the purchase counters and the log that IAPSuccess
 * adds. Counters are kept in Settings, while the log goes to Statistics and stays silent as long
 * as ProfileNeeds marks a restore.
 */
using System.Globalization;
using Krelo.Data;

namespace Krelo.Profile;

// Purchases with game currencies, free deliveries, and purchase statistics.
public sealed partial class ResourcesUtil
{
    // ---- purchases with game currencies: first the goods, then the price, with a single save

    public void BuyItembyIngameMoneySuccess(int heroId, SkinData? data, Item price)
    {
        // Null ends the purchase before DeliverAndPay, so nothing is paid for a costume that
        // wasn't found.
        if (data != null) DeliverAndPay(() => IAPSuccess(data, heroId, isSpendMoney: false), price);
    }

    public void BuyItembyIngameMoneySuccess(PurchaseHeroData? data, Item price)
    {
        if (data != null) DeliverAndPay(() => IAPSuccess(data, isSpendMoney: false), price);
    }

    /// <summary>
    /// With isSpendMoney false, the purchase counter still rises, but no money is added and no
    /// purchase event is logged.
    /// </summary>
    public void BuyItembyIngameMoneySuccess(ItemBlackMarket data, Item price) => DeliverAndPay(() => IAPSuccess(data, isSpendMoney: false), price);
    public void BuyItembyIngameMoneySuccess(ItemShopAccessoriesData data, Item price) => DeliverAndPay(() => IAPSuccess(data, isSpendMoney: false), price);

    [PublicApi] public void BuyResourceByIngameMoney(Item reward, Item price)
    {
        // AddResource reports failure only by returning false; the exception made from it keeps
        // DeliverAndPay from taking the price.
        DeliverAndPay(() => ThrowUnlessGiven(AddResource(reward, save: false), $"{reward}"), price);
        this.PostEvent(EventID.BuyMoneySuccess, reward);
    }

    /// <summary>
    /// The caller must have checked the balance, since the goods go out first. An exception in
    /// handOut leaves before the price is touched.
    /// </summary>
    void DeliverAndPay(Action handOut, Item price)
    {
        handOut();
        // This save also stores goods that were added without one, such as the reward in
        // BuyResourceByIngameMoney.
        SubResource(price, save: true);
    }

    // ---- free deliveries, by shop tab

    public void ReceiveItem(TypeTabShop type, int index, int subIndex)
    {
        // The meaning of index depends on the tab: a hero id for costumes, with subIndex as the
        // costume, otherwise the id of the offer. Tabs not listed do nothing.
        switch (type)
        {
            case TypeTabShop.Skin: ReceiveSkin(index, subIndex, isSpendMoney: false); break;
            case TypeTabShop.Package: ReceivePackage(index, isSpendMoney: false); break;
            case TypeTabShop.Invesment: ReceiveInvesment(index, subIndex, isSpendMoney: false); break;
            case TypeTabShop.StartedPackage: ReceiveStartedPackage(0, isSpendMoney: false); break;
            case TypeTabShop.GrowUp: ReceiveGrowUp(index, isSpendMoney: false); break;
        }
    }

    public void ReceiveSkin(int heroId, int idData, bool isSpendMoney)
    {
        // GetDataSkin takes the costume before the hero, the reverse of SetSkinOwned. A costume
        // without a table row counts as a price of 0.
        Spend(isSpendMoney, ObjectDataHelper.GetDataSkin(idData, heroId)?.Price ?? 0);
        Hub.SetSkinOwned(heroId, idData);
    }

    public void ReceivePackage(int idPackage, bool isSpendMoney)
    {
        var package = ObjectDataHelper.GetPackageData(idPackage);
        ThrowUnlessGiven(package != null, $"Package {idPackage}");
        // The rewards are those that ScaledToLevel returns, whereas BuySuccessPackage delivers the
        // package as it was passed.
        Deliver(package!.ScaledToLevel(), $"Package {idPackage}");
    }

    /// <summary>Ignores an investment that is missing in the tables, because it could never pay.</summary>
    public void ReceiveInvesment(int idData, int subIdData, bool isSpendMoney)
    {
        if (ObjectDataHelper.GetInvesmentData(idData) is { } data) BuySuccessInvesment(data, subIdData, isSpendMoney);
        else Log.Error("Can't find investment: " + idData);
    }

    public void ReceiveRemoveAds(bool isSpendMoney) => Spend(isSpendMoney, 0.99f);

    [PublicApi] public void ReceiveHero(int idHero, bool isSpendMoney)
    {
        Hub.BuyHeroComplete(idHero);
        Spend(isSpendMoney, ObjectDataHelper.GetHeroDataIAP(idHero)?.PriceCsv ?? 0);
    }

    public void ReceiveGrowUp(int idGrowUp, bool isSpendMoney)
    {
        // OpenGrowUp accepts just 0 and 1, so the id is checked before it serves as an index here.
        if (OpenGrowUp(idGrowUp)) Spend(isSpendMoney, ObjectDataManager.Instance.generalGameData.growUpDatas[idGrowUp].Price);
    }

    public void ReceiveStartedPackage(int idStartedPackage, bool isSpendMoney)
    {
        Deliver(ObjectDataManager.Instance.starterPackageData.rewardData, "The starter pack");
        // Set after Deliver, which throws on failure, so a pack that wasn't handed out isn't
        // marked as bought.
        Settings.SetInt(UtilityGame.KeyIsBoughtStarterPackage, UtilityGame.TRUE);
    }

    // ---- statistics

    /// <summary>Counts a purchase. The number of purchases of each product is stored in the settings.</summary>
    public void SetPrefBuyItemByID(ItemTypeBuy type, int index)
    {
        // The enum's name is part of the key, as in "Skin5" at its end, so renaming a member would
        // cut off the stored counts.
        var key = $"{UtilityGame.PurchaseCounter}{type}{index}";
        Settings.SetInt(key, Settings.GetInt(key) + 1);
    }

    void Count(ItemTypeBuy type, int id, bool isSpendMoney = true, int? logIndex = null)
    {
        SetPrefBuyItemByID(type, id);
        if (isSpendMoney) LogBuyItem(type, logIndex ?? id);
        else LogBuyItembyIngameMoney(type, logIndex ?? id);
    }

    public void LogBuyItem(ItemTypeBuy type, int logIndex)
    {
        if (ProfileNeeds.Instance.isRestore) return;
        // Packs without an index pass -1, which becomes 0 in the event name; the two calls below
        // receive the -1 itself.
        Statistics.Instance.LogEventUserBehaviour(UtilityGame.Format("IAP_{0}_{1}", type, Math.Max(logIndex, 0)));
        Statistics.Instance.LogEventFacebook("InAppPurchase", $"{type}", $"{logIndex}");
        Statistics.Instance.LogEventIAPItemSuccess(type, logIndex,
            ProfileNeeds.Instance.IsBuyItemPopup ? UtilityGame.ValueShopTypeSuggest : UtilityGame.ValueShopTypeNormal);
    }

    public void LogBuyItembyIngameMoney(ItemTypeBuy type, int logIndex)
    {
        if (!ProfileNeeds.Instance.isRestore) Statistics.Instance.LogEventUserBehaviour("EventBuyItemByInGameMoney", $"{type}_{Math.Max(logIndex, 0)}");
    }

    // ---- parsing of package texts

    /// <summary>The selected hero's costumes in a text such as "0:1:2~1:4".</summary>
    [PublicApi] public List<int> GetSkin(string data) => Entries(data).FirstOrDefault(entry => entry[0] == Hub.selectedHeroId)?.Skip(1).ToList() ?? [];

    [PublicApi] public List<int[]> GetBooster(string data) => ConvertBoosters(data);

    public List<int[]> ConvertBoosters(string data) => [.. Entries(data).Select(entry =>
    {
        // Without this check, the resize below would silently cut off the extra numbers.
        if (entry.Length > 3) throw new FormatException($"\"{data}\" has an entry of more than three numbers.");
        // Short entries are filled with zeros: "1:5~2:3:4" gives [1, 5, 0] and [2, 3, 4].
        Array.Resize(ref entry, 3);
        return entry;
    })];

    /// <summary>
    /// Entries are parsed as they are read, so GetSkin stops at its match and leaves later ones
    /// unparsed. An empty entry, as after a trailing "~", throws a FormatException.
    /// </summary>
    static IEnumerable<int[]> Entries(string data) =>
        data.Trim().Split('~').Select(entry => entry.Trim().Split(':').Select(piece => int.Parse(piece, CultureInfo.InvariantCulture)).ToArray());
}
