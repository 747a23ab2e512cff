using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Charms;

/// <summary>One list of the bag: what lies in it, in the wallet's order, and how many places it has.</summary>
sealed class BagList(int number)
{
    /// <summary>Charms; patterns and materials; everything else.</summary>
    public const int Charms = 0, Materials = 1, Others = 2, Count = 3;

    readonly List<ItemAccessories> entries = [];
    readonly List<Thing?> things = [];
    Novelty.Seen seen = new();

    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static DataCreatePlayer Player => GameManager.Instance.dataPlayerCreated;

    public IReadOnlyList<ItemAccessories> Entries => entries;

    /// <summary>The kind that stands for the list where places are counted and bought.</summary>
    public TypeResources Kind => number switch { Charms => TypeResources.Accessory, Materials => TypeResources.Materials, _ => TypeResources.Cards };

    /// <summary>Where things of a kind lie.</summary>
    public static int Of(TypeResources kind) =>
        kind switch { TypeResources.Accessory => Charms, TypeResources.Materials or TypeResources.Recipes => Materials, _ => Others };

    /// <summary>Everything in a list. Stacks come in piles, which are copies.</summary>
    public static IEnumerable<ItemAccessories> All(int list) => list switch
    {
        Charms => Wallet.GetResourceAccessory(),
        Materials => Wallet.GetResourceRecipes().Concat<ItemAccessories>(Wallet.GetResourceMaterials()),
        _ => Wallet.GetResourceCards().Concat(Wallet.GetResourceCrystals()).Concat(Wallet.GetResourceKey()).Concat(Wallet.GetResourceFragmentAccessory())
            .Concat(Wallet.GetResourceFragmentRarity()).Concat(Wallet.GetResourceChestItem()),
    };

    /// <param name="seen">What isn't new.</param>
    public void Load(Novelty.Seen seen)
    {
        this.seen = seen;
        entries.Clear();
        entries.AddRange(All(number));
        things.Clear();
        things.AddRange(Enumerable.Repeat<Thing?>(null, entries.Count));
    }

    /// <summary>What a cell shows. It is made when it is first seen: a bag may hold thousands.</summary>
    public Thing this[int index] => things[index] ??= Make(entries[index]);

    Thing Make(ItemAccessories entry) => ThingBook.Of(entry) with
    {
        IsNew = !seen.Has(entry),
        IsReady = entry.type == TypeResources.Recipes
            ? Crafting.HasAll(AccessoriesHelper.GetRecipesData(entry.idItem))
            : Unpacking.Needs(entry) is > 0 and var needs && Unpacking.Has(entry) >= needs,
    };

    /// <summary>The entry that is the same as one of an earlier list; -1 if it is gone.</summary>
    public int Find(ItemAccessories? entry) =>
        entry == null ? -1 : entries.FindIndex(known => known.type == entry.type && known.idOnInventory == entry.idOnInventory);

    // ---- places

    public int Used => Wallet.Inventory.Used(Kind);

    public int Room =>
        number switch { Charms => Player.totalSlotAccessoryUnlock, Materials => Player.totalSlotMaterialUnlock, _ => Player.totalSlotOtherUnlock };

    /// <summary>Places that can be used. What is too much has a place all the same.</summary>
    public int Open => Math.Max(entries.Count, Room);

    /// <summary>With those that the hero's level will open one day.</summary>
    public int Places => Math.Max(Open, Room + Math.Max(0, MostFree - Player.slotInventoryUnlockFree));

    static int MostFree => ObjectDataManager.Instance.accessoriesData.slotInventoryData is [.., var last] ? last.slotUnlock : 0;

    /// <summary>The level that opens a place.</summary>
    public int LevelOf(int place) => AccessoriesHelper.GetLevelUnlock(Player.slotInventoryUnlockFree + 1 + place - Open);
}
