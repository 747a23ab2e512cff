namespace Krelo.Data;

/// <summary>A crafting material.</summary>
public class MaterialData : BaseItem
{
    public MaterialData() { }
    public MaterialData(CsvRow row) : base(row, price: "sellGold") { }
}

/// <summary>An item that keeps a charm's level when combining fails.</summary>
public class CardData : BaseItem
{
    public CardData() { }
    public CardData(CsvRow row) : base(row) { }
}

/// <summary>An item that raises the success rate of combining.</summary>
public class CrystalData : BaseItem
{
    public float value;

    public CrystalData() { }
    public CrystalData(CsvRow row) : base(row) => value = row.Float("value");
}

/// <summary>A key for the crate with the same id.</summary>
public class KeyItemData : BaseItem
{
    public KeyItemData() { }
    public KeyItemData(CsvRow row) : base(row, sprite: "spriteName") { }
}

/// <summary>A chest that is opened from the inventory.</summary>
public class ChestItemData : BaseItem
{
    public ChestItemData() { }
    public ChestItemData(CsvRow row) : base(row) { }

    public override string NameLocalize { get => Localize.GetLocalizedString(_name); set => _name = value; }

    /// <summary>Lists the possible contents for a player's level with their probabilities, one a line.</summary>
    public override string GetStat(int level)
    {
        if (ObjectDataManager.Instance.accessoriesData.ChestItemRateData.Find(row => row.id == id)?.itemAndRate is not { } inside)
            return "";
        float all = inside.Sum(row => row.rate);
        return string.Join('\n', inside.Select(row =>
            $"{Name(row.itemRange.GetValueGrowUp(level))} ({UtilityGame.Format(Localize.GetLocalizedString("chance_percent"), MathF.Round(100 * row.rate / all))})"));

        static string Name(Item thing) => thing.type == TypeResources.Resources
            ? $"{UtilityGame.FormatNumber(thing.value)} {UtilityGame.GetSymbolItem((TypeResourcesValue)thing.id)}"
            : (thing.value > 1 ? thing.value + " " : "") + AccessoriesHelper.GetItemData(thing.type, thing.id)!.NameLocalize;
    }
}

/// <summary>A placeholder in prices for any owned item of one kind and rarity.</summary>
public class ItemRarityData : BaseItem
{
    public TypeResources typeItem;
    public RarityType rarity;

    public ItemRarityData() { }

    public ItemRarityData(CsvRow row) : base(row)
    {
        typeItem = row.EnumValue<TypeResources>("typeItem");
        rarity = row.EnumValue<RarityType>("rarity");
    }
}

/// <summary>A fragment of a specific charm.</summary>
public class FragmentAccessoryData : BaseItem
{
    public int idAccessory;
    public int fragmentNeed;

    public FragmentAccessoryData() { }

    public FragmentAccessoryData(CsvRow row) : base(row, price: "fragmentSellPrice")
    {
        idAccessory = row.Int("idAccessory");
        fragmentNeed = row.Int("fragmentNeed");
    }

    public override string NameLocalize
    {
        get => UtilityGame.FragmentOf(AccessoriesHelper.GetAccessoryData(idAccessory).NameLocalize);
        set => _name = value;
    }
}

/// <summary>A fragment for crafting a random charm of a rarity. The rarity is its id.</summary>
public class FragmentRarityData : BaseItem
{
    public int fragmentNeed;

    public FragmentRarityData() { }

    public FragmentRarityData(CsvRow row) : base(row, "spriteName", "fragmentSellPrice", "fragmentName", "idRarity") =>
        fragmentNeed = row.Int("fragmentNeed");

    public override string NameLocalize { get => UtilityGame.FragmentOf(UtilityGame.GetLocalizeRarity(id)); set => _name = value; }

    public override string GetDescription() => UtilityGame.CraftFragmentAccessoryRandom(fragmentNeed, UtilityGame.GetLocalizeRarity(id));
}
