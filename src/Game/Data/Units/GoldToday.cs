namespace Krelo.Data;

/// <summary>Gold that is sold, given away, or asked for in a fixed sum, grows with the player's best hero: it is worth the same minutes to everybody. What is shown and what
/// is paid are one number.</summary>
public static class GoldToday
{
    /// <summary>What each level adds, as a share of the sum in the table. The gold of a minute's play grows nearly so: GoldAt in src/Balance.</summary>
    const double PerLevel = 0.05;

    static int Level => PlayerFacts.Instance.bestLevel;

    /// <summary>With two leading digits.</summary>
    public static int At(int level, int gold)
    {
        double grown = gold * (1 + PerLevel * level), unit = Math.Pow(10, Math.Max(0, (int)Math.Log10(Math.Max(1, grown)) - 1));
        return (int)(Math.Round(grown / unit) * unit);
    }

    /// <summary>Gold as it is at a level; other things as they are.</summary>
    public static Item At(int level, Item thing) =>
        thing is { type: TypeResources.Resources, id: (int)TypeResourcesValue.Gold, value: > 0 } ? new(thing.type, thing.id, At(level, thing.value)) : thing;

    public static Item Today(this Item thing) => At(Level, thing);

    public static ShopItemValue Today(this ShopItemValue pack) => pack.typeBuy == TypeItemSell.Gold ? pack.With(At(Level, pack.value), At(Level, pack.bonus)) : pack;
    public static ItemGroup Today(this ItemGroup things) => new() { allItem = things.allItem.ConvertAll(Today), pu = things.pu };
    public static PackageData Today(this PackageData box) => box.With(box.allItem.ConvertAll(Today));
}
