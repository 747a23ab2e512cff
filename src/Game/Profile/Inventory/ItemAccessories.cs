/*
 * Defines the entries of the inventory and what they sell for. GetGoldSell picks a pricing method
 * by kind, which looks up the item's table row and passes it with a multiplier to Gold. Stacks
 * change their count through Add and Sub, while single items reject both. Entries of the old
 * format are converted by constructors that call Take.
 */
using Krelo.Data;

namespace Krelo.Profile;

/// <summary>An inventory entry: a single item, or a stack of equal ones.</summary>
public abstract class ItemAccessories : ItemInventory
{
    /// <summary>Id of the entry, unique within its section of the inventory.</summary>
    public int idOnInventory;
    public int count;
    public int level;

    public override long Value => count;
    public abstract bool IsCanStack { get; }

    private protected void Take(ItemAccessoriesOld old)
    {
        idOnInventory = old.idOnInventory;
        idItem = old.idItem;
        count = old.count;
        level = old.level;
    }

    // ---- selling prices

    /// <summary>During the event, items are sold for event coins, at a tenth of their price in gold.</summary>
    static int Divisor => GameManager.Instance.isEndNoelEvent ? 1 : UtilityGame.RATE_GOLD_TO_EVENT_COIN;

    /// <summary>
    /// The multiplier is long, so a large count isn't multiplied as an int, and the result is
    /// limited to 0 through int.MaxValue. Multiplying before dividing drops the fraction once for
    /// the whole stack: at a ratio of 10, price 15 and count 3 give 45 / 10 = 4.
    /// </summary>
    static int Gold(BaseItem item, long times) => (int)Math.Clamp(item.priceSell.value * times / Divisor, 0, int.MaxValue);

    /// <summary>
    /// An entry doesn't know its own kind, so the caller must pass the one of its section; another
    /// kind would look up idItem in the wrong table. Kinds without a case sell for 0.
    /// </summary>
    public int GetGoldSell(TypeResources typeResources) => typeResources switch
    {
        TypeResources.Accessory => GetGollAccessorySell(),
        TypeResources.Materials => GetGollMaterialSell(),
        TypeResources.Recipes => GetGollRecipeSell(),
        TypeResources.Cards => GetGollCardSell(),
        TypeResources.Crystals => GetGollCrystalSell(),
        TypeResources.KeyItem => GetGollKeySell(),
        TypeResources.FragmentAccessory => GetGollFragmentAccessorySell(),
        TypeResources.FragmentRarityAccessory => GetGollFragmentRandomSell(),
        TypeResources.ChestItem => GetGollChestItemSell(),
        _ => 0,
    };

    /// <summary>
    /// Levels start at 0, so a level 0 charm sells for its base price and a level 4 charm for five
    /// times that.
    /// </summary>
    public int GetGollAccessorySell() => Gold(AccessoriesHelper.GetAccessoryData(idItem), level + 1L);
    public int GetGollMaterialSell() => Gold(AccessoriesHelper.GetMaterialsData(idItem), count);
    /// <summary>
    /// A recipe is a single item, so its price ignores count.
    /// </summary>
    public int GetGollRecipeSell() => Gold(AccessoriesHelper.GetRecipesData(idItem), 1);
    public int GetGollCardSell() => Gold(AccessoriesHelper.GetCardData(idItem), count);
    public int GetGollCrystalSell() => Gold(AccessoriesHelper.GetCrystalData(idItem), count);
    public int GetGollKeySell() => Gold(AccessoriesHelper.GetKeyItemData(idItem), count);
    public int GetGollFragmentAccessorySell() => Gold(AccessoriesHelper.GetFragmentAccessoryData(idItem), count);
    public int GetGollFragmentRandomSell() => Gold(AccessoriesHelper.GetFragmentRarityData(idItem), count);
    public int GetGollChestItemSell() => Gold(AccessoriesHelper.GetChestItemData(idItem), count);
}

/// <summary>A stack of equal items.</summary>
public sealed class ItemStack : ItemAccessories
{
    public ItemStack() { }
    public ItemStack(ItemAccessoriesOld old) => Take(old);

    public override bool IsCanStack => true;
    /// <summary>
    /// The sum is computed as long and then limited, so 2,147,483,640 plus 100 stays at
    /// 2,147,483,647 instead of wrapping to a negative count.
    /// </summary>
    public override void Add(long number) => count = (int)Math.Clamp(count + number, int.MinValue, int.MaxValue);
    public override void Sub(long number) => Add(-number);
}

/// <summary>A single item with its own level.</summary>
public sealed class ItemDistinc : ItemAccessories
{
    public ItemDistinc() { }
    public ItemDistinc(ItemAccessoriesOld old) => Take(old);

    public override bool IsCanStack => false;
    public override void Add(long number) => throw new NotImplementedException("A single thing comes and goes as a whole.");
    /// <summary>
    /// Throws as well, because it goes through Add. To change the number of single items, add or
    /// remove whole entries in the list.
    /// </summary>
    public override void Sub(long number) => Add(-number);
}

/// <summary>The inventory format of older versions.</summary>
public sealed class InventoryOld
{
    public List<ItemAccessoriesOld> materials = [], recipes = [], accessories = [], cards = [], crystals = [], keyItem = [];
}

/// <summary>An inventory entry of older versions.</summary>
public sealed class ItemAccessoriesOld
{
    /// <summary>
    /// count starts at 1, so an old entry that is never given a count converts to one item rather
    /// than none.
    /// </summary>
    public int idOnInventory, idItem, count = 1, level;
}
