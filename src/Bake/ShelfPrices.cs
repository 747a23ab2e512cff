namespace Krelo.Bake;

/// <summary>What things cost at the Market Stall for whoever buys cleverly: the yardstick for everything that calls itself cheaper.</summary>
sealed class ShelfPrices(GeneralGameData shop)
{
    /// <summary>In cinnabar; null for what isn't sold there.</summary>
    public int? InSoul(Item thing)
    {
        (int Amount, double Price)[] packs = thing.type == TypeResources.Resources
            ? [.. (thing.id switch
            {
                (int)TypeResourcesValue.Skip => shop.listItemShopTabSkip,
                (int)TypeResourcesValue.Stamina => shop.listItemShopTabStamina,
                (int)TypeResourcesValue.Gold => shop.listItemShopTabCoin,
                _ => [],
            }).Select(pack => (pack.value + pack.bonus, (double)pack.price))]
            : [.. shop.listItemShopAccessories.Where(row => row.type == thing.type
                && row.idItem == thing.id).Select(row => (row.count, (double)row.price.value))];
        if (thing is { type: TypeResources.Resources, id: (int)TypeResourcesValue.Soul }) return thing.value;
        return packs.Length == 0 ? null : (int)Least(packs, thing.value);
    }

    public double? InDollars(Item thing) =>
        InSoul(thing) is { } soul ? Least([.. shop.listItemShopTabSoul.Select(pack => (pack.value + pack.bonus, (double)pack.price))], soul) : null;

    /// <summary>The cheapest way to so much or more.</summary>
    static double Least((int Amount, double Price)[] packs, int wanted)
    {
        int step = packs.Min(pack => pack.Amount) > 100 ? 100 : 1;         // gold is counted in hundreds
        var cost = new double[(wanted + step - 1) / step + 1];
        for (int amount = 1; amount < cost.Length; amount++) cost[amount] = packs.Min(pack => pack.Price + cost[Math.Max(0, amount - pack.Amount / step)]);
        return cost[^1];
    }
}
