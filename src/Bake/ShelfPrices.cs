namespace Krelo.Bake;

/// <summary>What things cost at the Market Stall for whoever buys cleverly: the yardstick for everything that calls itself cheaper.</summary>
sealed class ShelfPrices(GeneralGameData shop)
{
    /// <summary>In cinnabar; null for what isn't sold there. Gold counts for nothing: it comes on top.</summary>
    public int? InSoul(Item thing)
    {
        if (thing is { type: TypeResources.Resources, id: (int)TypeResourcesValue.Gold }) return 0;
        (int Amount, double Price)[] packs = thing.type == TypeResources.Resources
            ? [.. (thing.id switch
            {
                (int)TypeResourcesValue.Skip => shop.listItemShopTabSkip,
                (int)TypeResourcesValue.Stamina => shop.listItemShopTabStamina,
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
        var cost = new double[wanted + 1];
        for (int amount = 1; amount < cost.Length; amount++) cost[amount] = packs.Min(pack => pack.Price + cost[Math.Max(0, amount - pack.Amount)]);
        return cost[^1];
    }
}
