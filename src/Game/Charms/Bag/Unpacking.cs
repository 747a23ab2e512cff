using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Charms;

/// <summary>Opens chest items and combines fragments into charms. Used and received items are exchanged in one save.</summary>
static class Unpacking
{
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static GameManager Hub => GameManager.Instance;
    static AccessoriesData Tables => ObjectDataManager.Instance.accessoriesData;

    // ---- chest items

    /// <summary>The first item type that a chest item may contain and whose inventory list is full; None if there is enough space.</summary>
    public static TypeResources FullKind =>
        Tables.ChestItemRateData.SelectMany(parcel => parcel.itemAndRate).Select(inside => inside.itemRange.type).FirstOrDefault(Wallet.Inventory.IsFullSlot);

    /// <summary>Opens a number of chest items and returns their total content; null if there aren't enough of them.</summary>
    public static ItemGroup? Open(ItemAccessories parcel, int count)
    {
        if (Tables.ChestItemRateData.Find(row => row.id == parcel.idItem) is not { } rates || !Wallet.TakeFromBag(parcel, count))
            return null;
        var inside = new ItemGroup();
        for (int i = 0; i < count; i++) Add(inside.allItem, Draw(rates));
        Wallet.ReceiveItem(inside);
        Hub.SaveDataPlayerCreated();
        return inside;
    }

    static Item Draw(ChestItemRate rates) =>
        Weights.Draw(rates.itemAndRate, row => row.rate, RandNumber.Random01())!.itemRange.GetValueGrowUp(Hub.dataPlayerCreated.bonusLevelUp);

    static void Add(List<Item> items, Item item)
    {
        if (items.Find(known => (known.type, known.id) == (item.type, item.id)) is { } same) same.value += item.value;
        else items.Add(item);
    }

    // ---- fragments

    /// <summary>Number of fragments that make a charm; 0 for items that aren't fragments.</summary>
    public static int RequiredFragments(ItemAccessories pieces) => pieces.type switch
    {
        TypeResources.FragmentAccessory => AccessoriesHelper.GetFragmentAccessoryData(pieces.idItem).fragmentNeed,
        TypeResources.FragmentRarityAccessory => AccessoriesHelper.GetFragmentRarityData(pieces.idItem).fragmentNeed,
        _ => 0,
    };

    /// <summary>Total number of these fragments. An entry may be only a part of them.</summary>
    public static int CountOf(ItemAccessories pieces) => (int)Wallet.GetCountItemByIdItem(pieces.type, pieces.idItem);

    /// <summary>Combines fragments into a charm. Returns null and changes nothing if there are too few, or if no charm matches them.</summary>
    public static AccessoryData? CombineFragments(ItemAccessories pieces)
    {
        var charm = pieces.type == TypeResources.FragmentAccessory ? ItemDisplays.CharmOf(pieces.type, pieces.idItem) : DrawCharm((RarityType)pieces.idItem);
        if (charm == null || !Wallet.TakeFromBag(pieces, RequiredFragments(pieces))) return null;
        Wallet.AddResource(TypeResources.Accessory, charm.id, 1, save: false);
        Hub.SaveDataPlayerCreated();
        return charm;
    }

    /// <summary>Draws a random charm of a rarity.</summary>
    public static AccessoryData? DrawCharm(RarityType grade) =>
        Weights.Draw(Tables.listAccessoriesData.FindAll(charm => charm.rarity == grade), charm => charm.fragmentRate, RandNumber.Random01());
}
