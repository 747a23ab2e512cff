using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Charms;

/// <summary>What lies under the table for this player, what he bought of it, and when he may look for other things.</summary>
sealed class MarketDesk
{
    static readonly TimeSpan untilFree = TimeSpan.FromHours(6);

    DataBlackMarketUser user = new();

    static Settings Settings => Stage.Current.Service<Settings>();
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    /// <summary>The far end's time; until it is known, that of this machine in the same zone.</summary>
    static DateTime Now => UtilityGame.serverNow ?? Time.LocalNow.ToUniversalTime();

    /// <summary>The offers by their place on the carpet.</summary>
    public IReadOnlyList<int> Offers => user.itemsIdCurrent;
    public bool IsSold(int place) => user.itemsHaveBuy.Contains(place);

    // ---- other things

    public TimeSpan FreeIn => untilFree - user.timeLastReset.Passed(Now) is var left && left > TimeSpan.Zero ? left : TimeSpan.Zero;
    public bool IsFree => FreeIn == TimeSpan.Zero;

    /// <summary>The same for somebody who only passes by.</summary>
    public static bool HasFreeLook
    {
        get
        {
            var desk = new MarketDesk();
            desk.Load();
            return desk.IsFree;
        }
    }

    /// <summary>Looks paid for today, and what each costs.</summary>
    public int Paid => user.numberResetOnday;
    public static IReadOnlyList<Item> Prices => AccessoriesHelper.GetResetMarketData((int)GameManager.Instance.dataPlayerCreated.lastPremiumUser).resetPrices;
    /// <summary>Null when no more can be had today.</summary>
    public Item? Price => Prices.ElementAtOrDefault(Paid);

    /// <summary>Reads what is stored. A new day brings its looks back, and the first one for nothing.</summary>
    public void Load()
    {
        var now = Now;
        user = Settings.GetText(UtilityGame.KeyBlackMarketUserData) is { Length: > 0 } text && Record.TryRead<DataBlackMarketUser>(text, out var stored)
            ? stored
            : new() { timeLastReset = new(now - untilFree) };
        bool isNewDay = user.timeLogin.IsDayOver(now);
        if (isNewDay) (user.numberResetOnday, user.timeLogin, user.timeLastReset) = (0, new(now), new(now - untilFree));
        user.itemsIdCurrent.RemoveAll(id => !ObjectDataManager.Instance.accessoriesData.BlackMarketDataDict.ContainsKey(id));
        if (user.itemsIdCurrent.Count == 0) Deal();
        else if (isNewDay) Save();
    }

    /// <summary>Other things, for nothing or for the price of this look. False, with nothing changed, if it can't be paid.</summary>
    public bool Look()
    {
        if (IsFree) user.timeLastReset = new(Now);
        else
        {
            if (Price is not { } price || !Wallet.CheckResource(price)) return false;
            user.numberResetOnday++;
            Wallet.SubResource(price, true);
        }
        Deal();
        return true;
    }

    void Deal()
    {
        user.itemsIdCurrent = MarketDraw.Deal(MarketView.Offers);
        user.itemsHaveBuy.Clear();
        Save();
    }

    void Save() => Settings.SetRecord(UtilityGame.KeyBlackMarketUserData, user);

    // ---- buying

    public ItemBlackMarket this[int place] =>
        new() { dataItem = AccessoriesHelper.GetBlackmarketData(user.itemsIdCurrent[place]), isBought = IsSold(place), indexOnShop = place };

    /// <summary>Takes a bought thing off the carpet. Payments take their time: false if something else lies in its place by now.</summary>
    public bool Sell(ItemBlackMarket offer)
    {
        int place = offer.indexOnShop;
        if (place < 0 || place >= Offers.Count || Offers[place] != offer.dataItem.id || IsSold(place)) return false;
        user.itemsHaveBuy.Add(place);
        Save();
        return true;
    }
}
