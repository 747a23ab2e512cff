/*
 * Converts the inventory to compact lists for a backup and rebuilds it from them. Every item list
 * except the resources uses the same short entry, which doesn't record whether it was a stack or a
 * distinct item. The list it sits in decides that: the Inventory constructor sends recipes and
 * accessories through Single and the others through Stacks.
 */
using Krelo.Data;

namespace Krelo.Profile;

// The inventory as stored in backups.

public sealed class ShortInventory
{
    public List<ShortItemResources> rs = [];
    public List<ShortItemAccessories> ma = [], re = [], ac = [], ca = [], cr = [], ki = [], fa = [], fra = [];
    /// <summary>Chests. Missing in older backups.</summary>
    public List<ShortItemAccessories> ch = [];

    public ShortInventory() { }

    public ShortInventory(Inventory bag)
    {
        rs = [.. bag.resources.Select(item => new ShortItemResources(item))];
        ma = Short(bag.materials);
        re = Short(bag.recipes);
        ac = Short(bag.accessories);
        ca = Short(bag.cards);
        cr = Short(bag.crystals);
        ki = Short(bag.keyItem);
        fa = Short(bag.fragmentAccessories);
        fra = Short(bag.fragmentRarityAccessories);
        ch = Short(bag.chestItem);
    }

    /// <summary>
    /// Takes the base type, so one method serves both stacks and distinct items; each entry is a
    /// new object, detached from the bag.
    /// </summary>
    static List<ShortItemAccessories> Short(IEnumerable<ItemAccessories> items) => [.. items.Select(item => new ShortItemAccessories(item))];
}

public sealed class ShortItemResources
{
    public int tp, iI;
    /// <summary>
    /// Resource amounts are long, unlike the int counts of other items; narrowing this would cut
    /// large balances.
    /// </summary>
    public long va;

    public ShortItemResources() { }

    public ShortItemResources(ItemResources item)
    {
        // Stored as a number, so the numbering of TypeResources is part of the backup format.
        tp = (int)item.type;
        iI = item.idItem;
        va = item.value;
    }
}

public sealed class ShortItemAccessories
{
    public int tp, io, iI, co, le;

    public ShortItemAccessories() { }

    public ShortItemAccessories(ItemAccessories item)
    {
        tp = (int)item.type;
        io = item.idOnInventory;
        iI = item.idItem;
        co = item.count;
        le = item.level;
    }
}

public sealed partial class Inventory
{
    public Inventory() { }

    public Inventory(ShortInventory bag)
    {
        resources = [.. bag.rs.Select(item => new ItemResources { type = (TypeResources)item.tp, idItem = item.iI, value = item.va })];
        recipes = Single(bag.re);
        accessories = Single(bag.ac);
        materials = Stacks(bag.ma);
        cards = Stacks(bag.ca);
        crystals = Stacks(bag.cr);
        keyItem = Stacks(bag.ki);
        chestItem = Stacks(bag.ch);
        fragmentAccessories = Stacks(bag.fa);
        fragmentRarityAccessories = Stacks(bag.fra);
    }

    static List<ItemStack> Stacks(List<ShortItemAccessories> items) =>
        [.. items.Select(item => new ItemStack { type = (TypeResources)item.tp, idOnInventory = item.io, idItem = item.iI, count = item.co, level = item.le })];

    /// <summary>
    /// Sets the same fields as Stacks, so a field added to one must be added to the other.
    /// </summary>
    static List<ItemDistinc> Single(List<ShortItemAccessories> items) =>
        [.. items.Select(item =>
            new ItemDistinc { type = (TypeResources)item.tp, idOnInventory = item.io, idItem = item.iI, count = item.co, level = item.le })];
}
