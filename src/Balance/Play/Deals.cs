namespace Krelo.Balance;

/// <summary>Something that souls buy, and gold too.</summary>
/// <param name="Soul">Its price.</param>
/// <param name="Gold">The gold that it brings, or that needn't be paid for it.</param>
/// <param name="HasMore">There is something in it, too, that nobody sells by itself: a costume, a pattern.</param>
readonly record struct Deal(string Name, double Soul, double Gold, bool HasMore = false)
{
    /// <summary>Minutes of play that it brings for one that it costs, to a hero of this level. At 1 both ways to pay are alike.</summary>
    public double WorthAt(int level) => Gold / Curve.GoldAt(level) / (Soul * Curve.SoulMinutes);
}

/// <summary>Every way to turn souls or pocket money into what gold buys. A better one than all others would be the only one, and could skip half of the
/// game.</summary>
static class Deals
{
    /// <summary>Shown hero levels that are looked at.</summary>
    public static readonly int[] Levels = [5, 15, 25, 40, 60, 82, 120, 200];

    /// <summary>The box that is sold for gold, and its key for souls.</summary>
    const int paintBox = 1;

    /// <summary>Everything that somebody of this level can buy.</summary>
    public static IEnumerable<Deal> At(ObjectDataManager data, int level)
    {
        for (int piece = Worn(level) * 9 / 10; piece < Min(level - 1, Curve.GearLevels - 1); piece++)
            if (data.equipmentCollection.GetDataLevel(piece) is { } row) yield return new($"gear {piece}", row.PriceSoul, row.PriceGold);
        foreach (int node in Habits.Path)
            if (Enumerable.Range(0, Curve.SkillLevels - 1).LastOrDefault(step => Opens(node, step) <= level, -1) is >= 0 and var step)
                yield return new($"skill {node}, step {step}", data.GetTier(node, step).soulUpgrade, data.GetTier(node, step).goldUpgrade);
        var goods = data.accessoriesData;
        var newest = goods.listAccessoriesData.Where(charm => charm.levelRequired <= level).MaxBy(charm => charm.rarity)!;
        var recipe = goods.RecipesDataDict[newest.id];
        yield return new($"make a {newest.rarity} charm", recipe.craftPriceSoul, recipe.craftPriceGold);
        var glue = goods.DataUpgradeAccessoryDict[(int)newest.rarity];
        foreach (var (gold, soul) in glue.goldPrices.Zip(glue.soulPrices)) yield return new($"glue a {newest.rarity} charm", soul.value, gold.value);
        var (box, key) = (goods.CratesDataDict[paintBox],
            data.generalGameData.listItemShopAccessories.Find(row => row is { type: TypeResources.KeyItem, idItem: paintBox })!);
        yield return new("open a Paint Box", key.price.value, GoldToday.At(level, box.priceSingle.value));
        var scales = new Scales(data, level);
        foreach (var row in Priced.In(data))
            if (scales.Weigh(row) is { } deal) yield return deal;

        int Opens(int node, int step) => data.skillCollection.GetSkill(data.GetSkillData(0, node).typeName).DataLevel[step].nextlv;
    }

    /// <summary>The stall's gold, from the smallest pack on.</summary>
    public static IEnumerable<Deal> Gold(ObjectDataManager data, int level)
    {
        var scales = new Scales(data, level);
        return data.listItemShopTabCoin.Select(pack => scales.Weigh(pack)!.Value);
    }

    /// <summary>The souls for a ticket, and for so much tea.</summary>
    public static double ShortcutPrice(ObjectDataManager data, int tea) => Least(data.listItemShopTabSkip) + tea * Least(data.listItemShopTabStamina);

    /// <summary>The price of one, in the pack where it is lowest.</summary>
    public static double Least(List<ShopItemValue> packs) => packs.Min(pack => (double)pack.price / (pack.value + pack.bonus));

    /// <summary>The gear of somebody of this level who keeps to the plan. With souls he may go on until his level is the limit.</summary>
    static int Worn(int level) => Enumerable.Range(0, Curve.GearLevels).Last(gear => Curve.GearStrength(gear) <= Curve.HeroStrength(level - 1));
}
