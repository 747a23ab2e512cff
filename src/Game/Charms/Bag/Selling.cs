using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Charms;

/// <summary>What things of the bag bring, and the sale itself: goods and money change hands in one save.</summary>
static class Selling
{
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    /// <summary>In the days of the winter event everything is paid in pumpkins.</summary>
    public static TypeResourcesValue Coin => GameManager.Instance.isEndNoelEvent ? TypeResourcesValue.Gold : TypeResourcesValue.EventCoin;
    public static string Symbol => UtilityGame.GetSymbolItem(Coin);

    /// <summary>For so many of one entry. A few cheap things are worth no pumpkin: one by one they bring no more than in a heap.</summary>
    public static int PriceOf(ItemAccessories entry, int count)
    {
        long gold = (long)(AccessoriesHelper.GetItemData(entry.type, entry.idItem)?.priceSell.value ?? 0) * count
            * (entry.type == TypeResources.Accessory ? entry.level + 1 : 1);
        return (int)Math.Clamp(Coin == TypeResourcesValue.Gold ? gold : gold / UtilityGame.RATE_GOLD_TO_EVENT_COIN, 0, int.MaxValue);
    }

    /// <summary>The fewest that bring something.</summary>
    public static int LeastOf(ItemAccessories entry)
    {
        int count = 1;
        while (count < UtilityGame.RATE_GOLD_TO_EVENT_COIN && PriceOf(entry, count) < 1) count++;
        return count;
    }

    /// <summary>Worn charms stay with whoever wears them, and nothing goes for nothing. Null if it may be sold.</summary>
    public static string? WhyNot(ItemAccessories entry) =>
        entry.type == TypeResources.Accessory && Wearing.Tell(entry) is { } worn ? worn
        : LeastOf(entry) is var least && least > entry.count ? Props.Text("sell_too_few", least)
        : null;

    public static bool MaySell(ItemAccessories entry) => WhyNot(entry) == null;

    /// <summary>Sells some of an entry; the answer is what they brought, or -1 if they aren't there any more.</summary>
    public static int Sell(ItemAccessories entry, int count)
    {
        int price = PriceOf(entry, count);
        if (!MaySell(entry) || !Wallet.TakeFromBag(entry, count)) return -1;
        Wallet.AddResource(TypeResources.Resources, (int)Coin, price, true);
        return price;
    }

    /// <summary>Sells whole entries.</summary>
    public static int Sell(IEnumerable<ItemAccessories> entries)
    {
        long sum = 0;
        foreach (var entry in entries)
            if (MaySell(entry) && Wallet.TakeFromBag(entry, entry.count)) sum += entry.GetGoldSell(entry.type);
        int paid = (int)Math.Min(sum, int.MaxValue);
        Wallet.AddResource(TypeResources.Resources, (int)Coin, paid, true);
        return paid;
    }
}
