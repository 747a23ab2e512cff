using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Charms;

/// <summary>Parcels are opened and torn pieces are put together. Whatever is used up and whatever comes of it change in one save.</summary>
static class Unpacking
{
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static GameManager Hub => GameManager.Instance;
    static AccessoriesData Tables => ObjectDataManager.Instance.accessoriesData;

    // ---- parcels

    /// <summary>The first kind of things that might be inside a parcel and has no room left in the bag; None if there is room for all.</summary>
    public static TypeResources FullKind =>
        Tables.ChestItemRateData.SelectMany(parcel => parcel.itemAndRate).Select(inside => inside.itemRange.type).FirstOrDefault(Wallet.Inventory.IsFullSlot);

    /// <summary>Null if so many aren't there any more.</summary>
    public static ItemGroup? Open(ItemAccessories parcel, int count)
    {
        if (Tables.ChestItemRateData.Find(row => row.id == parcel.idItem) is not { } rates || !Wallet.TakeFromBag(parcel, count)) return null;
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

    // ---- torn pieces

    /// <summary>How many make a whole charm; 0 for things that aren't torn.</summary>
    public static int Needs(ItemAccessories pieces) => pieces.type switch
    {
        TypeResources.FragmentAccessory => AccessoriesHelper.GetFragmentAccessoryData(pieces.idItem).fragmentNeed,
        TypeResources.FragmentRarityAccessory => AccessoriesHelper.GetFragmentRarityData(pieces.idItem).fragmentNeed,
        _ => 0,
    };

    /// <summary>How many there are in all; a cell shows only a pile of them.</summary>
    public static int Has(ItemAccessories pieces) => (int)Wallet.GetCountItemByIdItem(pieces.type, pieces.idItem);

    /// <summary>Makes one charm. Null if there are too few pieces, or no charm could come of them.</summary>
    public static AccessoryData? PutTogether(ItemAccessories pieces)
    {
        var charm = pieces.type == TypeResources.FragmentAccessory ? ThingBook.CharmOf(pieces.type, pieces.idItem) : DrawCharm((RarityType)pieces.idItem);
        if (charm == null || !Wallet.TakeFromBag(pieces, Needs(pieces))) return null;
        Wallet.AddResource(TypeResources.Accessory, charm.id, 1, false);
        Hub.SaveDataPlayerCreated();
        return charm;
    }

    /// <summary>Any charm of a grade.</summary>
    public static AccessoryData? DrawCharm(RarityType grade) =>
        Weights.Draw(Tables.listAccessoriesData.FindAll(charm => charm.rarity == grade), charm => charm.fragmentRate, RandNumber.Random01());
}
