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
        (ma, re, ac, ca, cr) = (Short(bag.materials), Short(bag.recipes), Short(bag.accessories), Short(bag.cards), Short(bag.crystals));
        (ki, fa, fra, ch) = (Short(bag.keyItem), Short(bag.fragmentAccessories), Short(bag.fragmentRarityAccessories), Short(bag.chestItem));
    }

    static List<ShortItemAccessories> Short(IEnumerable<ItemAccessories> items) => [.. items.Select(item => new ShortItemAccessories(item))];
}

public sealed class ShortItemResources
{
    public int tp, iI;
    public long va;

    public ShortItemResources() { }
    public ShortItemResources(ItemResources item) => (tp, iI, va) = ((int)item.type, item.idItem, item.value);
}

public sealed class ShortItemAccessories
{
    public int tp, io, iI, co, le;

    public ShortItemAccessories() { }
    public ShortItemAccessories(ItemAccessories item) => (tp, io, iI, co, le) = ((int)item.type, item.idOnInventory, item.idItem, item.count, item.level);
}

public sealed partial class Inventory
{
    public Inventory() { }

    public Inventory(ShortInventory bag)
    {
        resources = [.. bag.rs.Select(item => new ItemResources { type = (TypeResources)item.tp, idItem = item.iI, value = item.va })];
        (recipes, accessories) = (Single(bag.re), Single(bag.ac));
        (materials, cards, crystals, keyItem, chestItem) = (Stacks(bag.ma), Stacks(bag.ca), Stacks(bag.cr), Stacks(bag.ki), Stacks(bag.ch));
        (fragmentAccessories, fragmentRarityAccessories) = (Stacks(bag.fa), Stacks(bag.fra));
    }

    static List<ItemStack> Stacks(List<ShortItemAccessories> items) =>
        [.. items.Select(item => new ItemStack { type = (TypeResources)item.tp, idOnInventory = item.io, idItem = item.iI, count = item.co, level = item.le })];

    static List<ItemDistinc> Single(List<ShortItemAccessories> items) =>
        [.. items.Select(item =>
            new ItemDistinc { type = (TypeResources)item.tp, idOnInventory = item.io, idItem = item.iI, count = item.co, level = item.le })];
}
