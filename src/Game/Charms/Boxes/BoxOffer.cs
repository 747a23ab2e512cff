using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Charms;

/// <summary>Data of <see cref="EventID.OpenChest"/>: a box was opened. Its content is already in the inventory.</summary>
/// <param name="inside">Content in the order in which it is revealed.</param>
public sealed record OpenBoxData(bool isMultiChest, CrateData dataChest, IReadOnlyList<Item> inside);

/// <summary>Ways to open a box: free, with keys, or for its price.</summary>
static class BoxOffer
{
    /// <summary>Id of the box that is available only during the winter event.</summary>
    public const int SnowChest = 3;

    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static DataCreatePlayer Player => GameManager.Instance.dataPlayerCreated;
    static Settings Settings => Stage.Current.Service<Settings>();

    /// <summary>Boxes that are available now.</summary>
    public static IEnumerable<CrateData> AvailableBoxes =>
        ObjectDataManager.Instance.accessoriesData.CratesDataDict.Values.Where(box => box.id != SnowChest || !GameManager.Instance.isEndNoelEvent);

    public static int KeysOf(CrateData box) => (int)Wallet.GetCountItemByIdItem(TypeResources.KeyItem, box.id);

    public static Item PriceOf(CrateData box, bool isMulti) => (isMulti ? box.priceMulti : box.priceSingle).ScaledToLevel();

    // ---- free opening

    /// <summary>Time until the box is free; zero if it is free now. Null if no free opening is left today or the server time is unknown. Starts the timer if it
    /// isn't running.</summary>
    public static TimeSpan? FreeIn(CrateData box) => FreeIn(box, UtilityGame.serverNow);

    /// <summary>A box is free now, or the player has a key for one.</summary>
    public static bool CanOpenAny => AvailableBoxes.Any(box => FreeIn(box) == TimeSpan.Zero || KeysOf(box) > 0);

    static TimeSpan? FreeIn(CrateData box, DateTime? time)
    {
        if (time is not { } now || box.freeTime <= 0 || box.freePerDay >= 0 && Player.chestFreeOnday.ElementAtOrDefault(box.id) >= box.freePerDay)
            return null;
        string key = UtilityGame.KeyTimeToChestFree + box.id;
        var wait = TimeSpan.FromSeconds(box.freeTime);
        if (Settings.GetText(key) is not { Length: > 0 } text || !Record.TryRead<TimeInGame>(text, out var start) || start.Passed(now) == TimeSpan.Zero)
        {
            StoreFreeOpening(box, now);
            return wait;
        }
        var left = wait - start.Passed(now);
        return left < TimeSpan.Zero ? TimeSpan.Zero : left;
    }

    static void StoreFreeOpening(CrateData box, DateTime now) => Settings.SetRecord(UtilityGame.KeyTimeToChestFree + box.id, new TimeInGame(now));

    // ---- opening

    /// <summary>Opens one box or ten and adds the content to the inventory. Returns null and changes nothing if the price can't be paid.</summary>
    /// <param name="price">The price that was displayed. It is used if there aren't enough keys.</param>
    /// <param name="now">Server time.</param>
    public static OpenBoxData? Open(CrateData box, bool isMulti, Item price, DateTime now)
    {
        var inside = isMulti ? BoxDraw.DrawTen(box) : [BoxDraw.DrawOne(box)];
        if (!isMulti && FreeIn(box, now) == TimeSpan.Zero)
        {
            while (Player.chestFreeOnday.Count <= box.id) Player.chestFreeOnday.Add(0);
            Player.chestFreeOnday[box.id]++;
            StoreFreeOpening(box, now);
        }
        else if (!TryPay(box, isMulti, price)) return null;
        foreach (var item in inside) Wallet.AddResource(item, save: false);
        GameManager.Instance.SaveDataPlayerCreated();
        foreach (var item in inside) LogEvent(box, isMulti, item);
        return new(isMulti, box, inside);
    }

    static bool TryPay(CrateData box, bool isMulti, Item price)
    {
        var keys = new Item(TypeResources.KeyItem, box.id, isMulti ? BoxDraw.MultiCount : 1);
        if (Wallet.CheckResource(keys)) price = keys;
        return price.value > 0 && Wallet.CheckResource(price) && Wallet.SubResource(price, save: false);
    }

    static void LogEvent(CrateData box, bool isMulti, Item item)
    {
        string name = UtilityGame.Format(isMulti ? FireBaseManager.Instance.EventOpenChestMultiFormat : FireBaseManager.Instance.EventOpenChestSingleaFormat,
            box.id);
        if (item.type == TypeResources.Recipes)
            Statistics.Instance.LogEventUserBehaviour(name, item.type, item.id, ItemDisplays.CharmOf(item.type, item.id)!.rarity);
        else Statistics.Instance.LogEventUserBehaviour(name, item.type, item.id);
    }
}
