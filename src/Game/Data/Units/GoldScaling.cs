namespace Krelo.Data;

/// <summary>Scales gold amounts of the tables with the player's highest hero level, so that they are worth the same play time at any level. Displayed and paid
/// amounts must both be scaled.</summary>
public static class GoldScaling
{
    /// <summary>Growth per level, as a share of the amount in the table. It follows the gold earned per minute: GoldAt in src/Balance.</summary>
    const double PerLevel = 0.05;

    static int Level => PlayerFacts.Instance.bestLevel;

    /// <summary>The amount at a level, rounded to two significant digits.</summary>
    public static int At(int level, int gold)
    {
        double grown = gold * (1 + PerLevel * level), unit = Math.Pow(10, Math.Max(0, (int)Math.Log10(Math.Max(1, grown)) - 1));
        return (int)(Math.Round(grown / unit) * unit);
    }

    /// <summary>Scales gold; other items stay unchanged.</summary>
    public static Item At(int level, Item thing) =>
        thing is { type: TypeResources.Resources, id: (int)TypeResourcesValue.Gold, value: > 0 } ? new(thing.type, thing.id, At(level, thing.value)) : thing;

    public static Item ScaledToLevel(this Item thing) => At(Level, thing);

    public static ShopItemValue ScaledToLevel(this ShopItemValue pack) => pack.typeBuy == TypeItemSell.Gold
        ? pack.With(At(Level, pack.value), At(Level, pack.bonus)) : pack;
    public static ItemGroup ScaledToLevel(this ItemGroup things) => new() { allItem = things.allItem.ConvertAll(ScaledToLevel), pu = things.pu };
    public static PackageData ScaledToLevel(this PackageData box) => box.With(box.allItem.ConvertAll(ScaledToLevel));
}
