using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Charms;

/// <summary>One list of the inventory: its entries, in the wallet's order, and its number of slots.</summary>
sealed class BagList(int number)
{
    /// <summary>Indices of the lists: charms; recipes and materials; everything else.</summary>
    public const int Charms = 0, Materials = 1, Others = 2, Count = 3;

    readonly List<ItemAccessories> entries = [];
    readonly List<ItemDisplay?> things = [];
    NewItems.Seen seen = new();

    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static DataCreatePlayer Player => GameManager.Instance.dataPlayerCreated;

    public IReadOnlyList<ItemAccessories> Entries => entries;

    /// <summary>Item type that stands for the whole list when slots are counted or bought.</summary>
    public TypeResources Kind => number switch { Charms => TypeResources.Accessory, Materials => TypeResources.Materials, _ => TypeResources.Cards };

    /// <summary>Index of the list that holds items of a type.</summary>
    public static int ListOf(TypeResources kind) =>
        kind switch { TypeResources.Accessory => Charms, TypeResources.Materials or TypeResources.Recipes => Materials, _ => Others };

    /// <summary>All entries of a list. Large stacks are split into several entries, which are copies.</summary>
    public static IEnumerable<ItemAccessories> All(int list) => list switch
    {
        Charms => Wallet.GetResourceAccessory(),
        Materials => Wallet.GetResourceRecipes().Concat<ItemAccessories>(Wallet.GetResourceMaterials()),
        _ => Wallet.GetResourceCards().Concat(Wallet.GetResourceCrystals()).Concat(Wallet.GetResourceKey()).Concat(Wallet.GetResourceFragmentAccessory())
            .Concat(Wallet.GetResourceFragmentRarity()).Concat(Wallet.GetResourceChestItem()),
    };

    /// <summary>Reads the entries from the wallet.</summary>
    /// <param name="seen">Items that aren't marked as new.</param>
    public void Load(NewItems.Seen seen)
    {
        this.seen = seen;
        entries.Clear();
        entries.AddRange(All(number));
        things.Clear();
        things.AddRange(Enumerable.Repeat<ItemDisplay?>(null, entries.Count));
    }

    /// <summary>Display data of an entry. Created on first use, since an inventory may hold thousands of entries.</summary>
    public ItemDisplay this[int index] => things[index] ??= Make(entries[index]);

    ItemDisplay Make(ItemAccessories entry) => ItemDisplays.Of(entry) with
    {
        IsNew = !seen.Has(entry),
        IsReady = entry.type == TypeResources.Recipes
            ? Crafting.HasAll(AccessoriesHelper.GetRecipesData(entry.idItem))
            : Unpacking.RequiredFragments(entry) is > 0 and var needs && Unpacking.CountOf(entry) >= needs,
    };

    /// <summary>Index of the entry that matches one of an earlier list; -1 if it no longer exists.</summary>
    public int Find(ItemAccessories? entry) =>
        entry == null ? -1 : entries.FindIndex(known => known.type == entry.type && known.idOnInventory == entry.idOnInventory);

    // ---- slots

    public int Used => Wallet.Inventory.UsedSlots(Kind);

    public int UnlockedSlots =>
        number switch { Charms => Player.totalSlotAccessoryUnlock, Materials => Player.totalSlotMaterialUnlock, _ => Player.totalSlotOtherUnlock };

    /// <summary>Number of usable slots. An overfull list keeps a slot for each entry.</summary>
    public int Open => Math.Max(entries.Count, UnlockedSlots);

    /// <summary>Number of slots including those that the hero's level will unlock.</summary>
    public int TotalSlots => Math.Max(Open, UnlockedSlots + Math.Max(0, MostFree - Player.slotInventoryUnlockFree));

    static int MostFree => ObjectDataManager.Instance.accessoriesData.slotInventoryData is [.., var last] ? last.slotUnlock : 0;

    /// <summary>Hero level that unlocks a slot.</summary>
    public int LevelOf(int place) => AccessoriesHelper.GetLevelUnlock(Player.slotInventoryUnlockFree + 1 + place - Open);
}
