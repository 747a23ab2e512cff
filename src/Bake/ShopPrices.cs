namespace Krelo.Bake;

/// <summary>Lowest prices in the shop, with which offers that are labelled as discounts are compared.</summary>
sealed class ShopPrices(GeneralGameData shop)
{
    /// <summary>Price in souls; null for things that the shop doesn't sell. Gold in an offer is an extra and counts as 0.</summary>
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

    /// <summary>Price in money of the souls that a thing costs.</summary>
    public double? InDollars(Item thing) =>
        InSoul(thing) is { } soul ? Least([.. shop.listItemShopTabSoul.Select(pack => (pack.value + pack.bonus, (double)pack.price))], soul) : null;

    /// <summary>Lowest total price of packs that contain at least the wanted amount.</summary>
    static double Least((int Amount, double Price)[] packs, int wanted)
    {
        var cost = new double[wanted + 1];
        for (int amount = 1; amount < cost.Length; amount++) cost[amount] = packs.Min(pack => pack.Price + cost[Math.Max(0, amount - pack.Amount)]);
        return cost[^1];
    }
}
