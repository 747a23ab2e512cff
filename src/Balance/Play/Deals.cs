namespace Krelo.Balance;

/// <summary>An offer for souls of something that gold buys too.</summary>
/// <param name="Soul">Its price in souls.</param>
/// <param name="Gold">The gold that it brings or saves.</param>
/// <param name="HasMore">Whether it also contains something without a price of its own, such as a costume or a recipe.</param>
readonly record struct Deal(string Name, double Soul, double Gold, bool HasMore = false)
{
    /// <summary>Minutes of play that it saves a hero of this level, for each minute that it takes to earn its price. At 1, paying in souls and in gold is
    /// equally good.</summary>
    public double WorthAtLevel(int level) => Gold / Curve.GoldAt(level) / (Soul * Curve.MinutesPerSoul);
}

/// <summary>All ways to turn souls or money into things that gold buys. If one were much better than the others, players would use only that one, and could
/// skip half of the game.</summary>
static class Deals
{
    /// <summary>Displayed hero levels for which offers are compared.</summary>
    public static readonly int[] Levels = [5, 15, 25, 40, 60, 82, 120, 200];

    /// <summary>Id of the chest that is sold for gold while its key is sold for souls.</summary>
    const int paintChest = 1;

    /// <summary>All offers to a hero of this displayed level.</summary>
    public static IEnumerable<Deal> At(ObjectDataManager data, int level)
    {
        for (int piece = PlannedGearLevel(level) * 9 / 10; piece < Min(level - 1, Curve.GearLevels - 1); piece++)
            if (data.equipmentCollection.GetDataLevel(piece) is { } row) yield return new($"gear {piece}", row.PriceSoul, row.PriceGold);
        foreach (int node in Assumptions.SkillOrder)
            if (Enumerable.Range(0, Curve.SkillLevels - 1).LastOrDefault(step => Opens(node, step) <= level, -1) is >= 0 and var step)
                yield return new($"skill {node}, step {step}", data.GetTier(node, step).soulUpgrade, data.GetTier(node, step).goldUpgrade);
        var goods = data.accessoriesData;
        var newest = goods.listAccessoriesData.Where(charm => charm.levelRequired <= level).MaxBy(charm => charm.rarity)!;
        var recipe = goods.RecipesDataDict[newest.id];
        yield return new($"craft a {newest.rarity} charm", recipe.craftPriceSoul, recipe.craftPriceGold);
        var glue = goods.DataUpgradeAccessoryDict[(int)newest.rarity];
        foreach (var (gold, soul) in glue.goldPrices.Zip(glue.soulPrices)) yield return new($"combine a {newest.rarity} charm", soul.value, gold.value);
        var box = goods.CratesDataDict[paintChest];
        var key = data.generalGameData.listItemShopAccessories.Find(row => row is { type: TypeResources.KeyItem, idItem: paintChest })!;
        yield return new("open a Paint Box", key.price.value, GoldScaling.At(level, box.priceSingle.value));
        var scales = new OfferValues(data, level);
        foreach (var row in PricedRecords.In(data))
            if (scales.ValueOf(row) is { } deal) yield return deal;

        int Opens(int node, int step) => data.skillCollection.GetSkill(data.GetSkillData(0, node).typeName).DataLevel[step].nextlv;
    }

    /// <summary>The shop's packs of gold, the smallest first.</summary>
    public static IEnumerable<Deal> Gold(ObjectDataManager data, int level)
    {
        var scales = new OfferValues(data, level);
        return data.listItemShopTabCoin.Select(pack => scales.ValueOf(pack)!.Value);
    }

    /// <summary>Souls for one skip ticket and the stamina that it takes.</summary>
    public static double SkipPrice(ObjectDataManager data, int tea) =>
        LowestUnitPrice(data.listItemShopTabSkip) + tea * LowestUnitPrice(data.listItemShopTabStamina);

    /// <summary>Lowest price per unit among the packs.</summary>
    public static double LowestUnitPrice(List<ShopItemValue> packs) => packs.Min(pack => (double)pack.price / (pack.value + pack.bonus));

    /// <summary>Equipment level of a hero who follows the planned curve. Buying with souls, a player can go beyond it, up to the hero's level.</summary>
    static int PlannedGearLevel(int level) => Enumerable.Range(0, Curve.GearLevels).Last(gear => Curve.GearStrength(gear) <= Curve.HeroStrength(level - 1));
}
