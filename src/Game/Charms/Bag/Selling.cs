using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Charms;

/// <summary>Selling price of inventory items, and the sale itself. Items and money are exchanged in one save.</summary>
static class Selling
{
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    /// <summary>Currency of sales: gold, or pumpkins during the winter event.</summary>
    public static TypeResourcesValue Coin => GameManager.Instance.isEndNoelEvent ? TypeResourcesValue.Gold : TypeResourcesValue.EventCoin;
    public static string Symbol => UtilityGame.GetSymbolItem(Coin);

    /// <summary>Price of a number of items of one entry. Pumpkins are rounded down over the whole amount, so a few cheap items may be worth none.</summary>
    public static int PriceOf(ItemAccessories entry, int count)
    {
        long gold = (long)(AccessoriesHelper.GetItemData(entry.type, entry.idItem)?.priceSell.value ?? 0) * count
            * (entry.type == TypeResources.Accessory ? entry.level + 1 : 1);
        return (int)Math.Clamp(Coin == TypeResourcesValue.Gold ? gold : gold / UtilityGame.RATE_GOLD_TO_EVENT_COIN, 0, int.MaxValue);
    }

    /// <summary>Smallest amount whose price isn't 0.</summary>
    public static int MinimumAmountOf(ItemAccessories entry)
    {
        int count = 1;
        while (count < UtilityGame.RATE_GOLD_TO_EVENT_COIN && PriceOf(entry, count) < 1) count++;
        return count;
    }

    /// <summary>Why an entry can't be sold: a hero wears it, or its price would be 0. Null if it can be sold.</summary>
    public static string? WhyNot(ItemAccessories entry) =>
        entry.type == TypeResources.Accessory && Wearing.DescribeWearer(entry) is { } worn ? worn
        : MinimumAmountOf(entry) is var least && least > entry.count ? CharmUi.Text("sell_too_few", least)
        : null;

    public static bool CanSell(ItemAccessories entry) => WhyNot(entry) == null;

    /// <summary>Sells a number of items of one entry. Returns the price, or -1 if the items can't be sold or no longer exist.</summary>
    public static int Sell(ItemAccessories entry, int count)
    {
        int price = PriceOf(entry, count);
        if (!CanSell(entry) || !Wallet.TakeFromBag(entry, count)) return -1;
        Wallet.AddResource(TypeResources.Resources, (int)Coin, price, save: true);
        return price;
    }

    /// <summary>Sells whole entries and returns their total price. Entries that can't be sold are skipped.</summary>
    public static int Sell(IEnumerable<ItemAccessories> entries)
    {
        long sum = 0;
        foreach (var entry in entries)
            if (CanSell(entry) && Wallet.TakeFromBag(entry, entry.count)) sum += entry.GetGoldSell(entry.type);
        int paid = (int)Math.Min(sum, int.MaxValue);
        Wallet.AddResource(TypeResources.Resources, (int)Coin, paid, save: true);
        return paid;
    }
}
