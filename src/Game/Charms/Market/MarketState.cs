using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Charms;

/// <summary>State of the black market: the current offers, which of them are sold, and when they can be replaced.</summary>
sealed class MarketState
{
    static readonly TimeSpan untilFree = TimeSpan.FromHours(6);

    DataBlackMarketUser user = new();

    static Settings Settings => Stage.Current.Service<Settings>();
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    /// <summary>Server time; the local time in UTC as long as the server time is unknown.</summary>
    static DateTime Now => UtilityGame.serverNow ?? Time.LocalNow.ToUniversalTime();

    /// <summary>Ids of the offers, by their place.</summary>
    public IReadOnlyList<int> Offers => user.itemsIdCurrent;
    public bool IsSold(int place) => user.itemsHaveBuy.Contains(place);

    // ---- replacing the offers

    /// <summary>Time until the offers can be replaced for free.</summary>
    public TimeSpan FreeIn => untilFree - user.timeLastReset.Passed(Now) is var left && left > TimeSpan.Zero ? left : TimeSpan.Zero;
    public bool IsFree => FreeIn == TimeSpan.Zero;

    /// <summary>The offers can be replaced for free. Reads the stored state, for use outside the market's window.</summary>
    public static bool HasFreeReplacement
    {
        get
        {
            var desk = new MarketState();
            desk.Load();
            return desk.IsFree;
        }
    }

    /// <summary>Number of paid replacements today.</summary>
    public int Paid => user.numberResetOnday;
    /// <summary>Price of each replacement of a day, for the player's premium level.</summary>
    public static IReadOnlyList<Item> Prices => AccessoriesHelper.GetResetMarketData((int)GameManager.Instance.dataPlayerCreated.lastPremiumUser).resetPrices;
    /// <summary>Price of the next replacement; null if none is left today.</summary>
    public Item? Price => Prices.ElementAtOrDefault(Paid);

    /// <summary>Loads the stored state. A new day resets the paid replacements and makes the first one free.</summary>
    public void Load()
    {
        var now = Now;
        user = Settings.GetText(UtilityGame.KeyBlackMarketUserData) is { Length: > 0 } text && Record.TryRead<DataBlackMarketUser>(text, out var stored)
            ? stored
            : new() { timeLastReset = new(now - untilFree) };
        bool isNewDay = user.timeLogin.IsDayOver(now);
        if (isNewDay)
        {
            user.numberResetOnday = 0;
            user.timeLogin = new(now);
            user.timeLastReset = new(now - untilFree);
        }
        user.itemsIdCurrent.RemoveAll(id => !ObjectDataManager.Instance.accessoriesData.BlackMarketDataDict.ContainsKey(id));
        if (user.itemsIdCurrent.Count == 0) DrawOffers();
        else if (isNewDay) Save();
    }

    /// <summary>Replaces the offers, free or for the current price. Returns false and changes nothing if the price can't be paid.</summary>
    public bool ReplaceOffers()
    {
        if (IsFree) user.timeLastReset = new(Now);
        else
        {
            if (Price is not { } price || !Wallet.CheckResource(price)) return false;
            user.numberResetOnday++;
            Wallet.SubResource(price, save: true);
        }
        DrawOffers();
        return true;
    }

    void DrawOffers()
    {
        user.itemsIdCurrent = MarketDraw.DrawOffers(MarketView.Offers);
        user.itemsHaveBuy.Clear();
        Save();
    }

    void Save() => Settings.SetRecord(UtilityGame.KeyBlackMarketUserData, user);

    // ---- buying

    public ItemBlackMarket this[int place] =>
        new() { dataItem = AccessoriesHelper.GetBlackmarketData(user.itemsIdCurrent[place]), isBought = IsSold(place), indexOnShop = place };

    /// <summary>Marks an offer as sold. Returns false if the offer was replaced in the meantime, since a payment may take a while.</summary>
    public bool Sell(ItemBlackMarket offer)
    {
        int place = offer.indexOnShop;
        if (place < 0 || place >= Offers.Count || Offers[place] != offer.dataItem.id || IsSold(place))
            return false;
        user.itemsHaveBuy.Add(place);
        Save();
        return true;
    }
}
