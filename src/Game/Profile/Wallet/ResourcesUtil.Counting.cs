/*
 * Tells what the player owns and what a resource is called. Apart from experience, balances, lists
 * and counts go through GetResource, which yields the collection for a kind; a missing one reads
 * as 0 or as an empty list. Inventory items have two ids, one in the tables and one for the
 * inventory entry, and the lookups here lead from the first to the second, which removal needs.
 * GetItemsByIdItems also writes the kind into the entries it finds. The names come in two steps: a
 * key or data text first, then the displayed text made from it or from the item's data.
 */
using Krelo.Data;

namespace Krelo.Profile;

// Balances, contents and names of resources.
public sealed partial class ResourcesUtil
{
    /// <summary>
    /// A missing collection counts as a balance of 0, so the getters below need no check of their
    /// own.
    /// </summary>
    long Currency(TypeResourcesValue currency) => GetResource(TypeResources.Resources)?.GetValue((int)currency) ?? 0;

    public long GetResourceGold() => Currency(TypeResourcesValue.Gold);
    public long GetResourceSoul() => Currency(TypeResourcesValue.Soul);
    public long GetResourceSkip() => Currency(TypeResourcesValue.Skip);
    public long GetResourceStamina() => Currency(TypeResourcesValue.Stamina);
    public long GetResourceLadderPoint() => Currency(TypeResourcesValue.LadderPoint);
    public long GetResourceCoinNormal() => Currency(TypeResourcesValue.CoinNormal);
    public long GetResourceCoinVip() => Currency(TypeResourcesValue.CoinVip);
    public long GetResourceEventCoin() => Currency(TypeResourcesValue.EventCoin);
    /// <summary>
    /// Experience isn't kept with the other currencies: TryAdd sends it to Hub.HeroLv, so it has to
    /// be read there too.
    /// </summary>
    public float GetResourceEXP() => Hub.HeroLv.ExpCurrent;

    /// <summary>The power-ups for the current match mode.</summary>
    public List<DataPowerUp> GetResourcePowerUp() => GetResource<UserResourceCollectionValue>(TypeResources.PowerUp)?.CollectionsValue ?? [];
    public List<int> GetResourceSkin() => GetResource<UserResourceCollection>(TypeResources.Skin)?.CollectionsValue ?? [];

    /// <summary>
    /// The type argument must be the one the kind is stored with, since a collection of ItemStack
    /// is not one of ItemDistinc. If there is no collection, the caller gets a new empty list, and
    /// adding to that stores nothing.
    /// </summary>
    List<T> DisplayedItems<T>(TypeResources type) where T : ItemAccessories, new() => GetResource<UserResourceCollectionItem<T>>(type)?.CollectionsValue ?? [];

    // Charms and recipes are the stored items. Stacks are copies, split into piles for display.
    public List<ItemDistinc> GetResourceAccessory() => DisplayedItems<ItemDistinc>(TypeResources.Accessory);
    public List<ItemDistinc> GetResourceRecipes() => DisplayedItems<ItemDistinc>(TypeResources.Recipes);
    public List<ItemStack> GetResourceMaterials() => DisplayedItems<ItemStack>(TypeResources.Materials);
    public List<ItemStack> GetResourceCards() => DisplayedItems<ItemStack>(TypeResources.Cards);
    public List<ItemStack> GetResourceCrystals() => DisplayedItems<ItemStack>(TypeResources.Crystals);
    public List<ItemStack> GetResourceKey() => DisplayedItems<ItemStack>(TypeResources.KeyItem);
    public List<ItemStack> GetResourceFragmentAccessory() => DisplayedItems<ItemStack>(TypeResources.FragmentAccessory);
    public List<ItemStack> GetResourceFragmentRarity() => DisplayedItems<ItemStack>(TypeResources.FragmentRarityAccessory);
    public List<ItemStack> GetResourceChestItem() => DisplayedItems<ItemStack>(TypeResources.ChestItem);

    /// <summary>
    /// This is the check to make before spending, because SubResource leaves it to its callers.
    /// Owning exactly the value is enough, and a value of 0 passes with nothing owned.
    /// </summary>
    public bool CheckResource(TypeResources type, int id, int value) => GetCountItemByIdItem(type, id) >= value;
    public bool CheckResource(Item item) => CheckResource(item.type, item.id, item.value);

    /// <summary>The owned amount of an item, by its id in the tables.</summary>
    public long GetCountItemByIdItem(TypeResources type, int idItem)
    {
        if (type == TypeResources.RarityItem)
        {
            // A rarity item stands for a kind and a rarity, so its amount is the number of
            // matching inventory entries. An entry that holds several items still counts as 1.
            var wildCard = AccessoriesHelper.GetRarityItemData(idItem);
            return GetItemsByRarityItem(wildCard.typeItem, wildCard.rarity).Count;
        }
        // For power-ups the id is a position in the list, and a position outside it gives 0. A
        // skin is either owned or not, hence 1 or 0. The var pattern also matches null, so a
        // missing collection ends in the last arm and gives 0.
        return GetResource(type) switch
        {
            UserResourceCollectionValue powers => powers.CollectionsValue.ElementAtOrDefault(idItem)?.total ?? 0,
            UserResourceCollection skins => skins.CollectionsValue.Contains(idItem) ? 1 : 0,
            var part => part?.GetValue(idItem) ?? 0,
        };
    }

    /// <summary>Inventory id of the first entry of an item; -1 if there is none.</summary>
    public int GetIdOnInventoryOfItemStackByIdItem(TypeResources type, int idItem) => GetResource(type) switch
    {
        UserResourceCollectionItem<ItemStack> stacks => stacks.GetItemById(idItem)?.idOnInventory ?? -1,
        UserResourceCollectionItem<ItemDistinc> things => things.GetItemById(idItem)?.idOnInventory ?? -1,
        _ => -1,
    };

    /// <summary>All inventory entries of a kind.</summary>
    public IEnumerable<ItemAccessories> GetItems(TypeResources type) => GetResource(type) switch
    {
        UserResourceCollectionItem<ItemStack> stacks => stacks.CollectionsValue,
        UserResourceCollectionItem<ItemDistinc> things => things.CollectionsValue,
        _ => [],
    };

    public List<ItemAccessories> GetItemsByIdItems(TypeResources type, List<int> ids)
    {
        // The result follows the order of the inventory, not that of the ids, and an id listed
        // twice doesn't repeat an entry.
        var found = GetItems(type).Where(item => ids.Contains(item.idItem)).ToList();
        // TakeFromBag and GiveItem read the kind from the entry to find its collection, so it has
        // to be set before the entry is passed on.
        foreach (var item in found) item.type = type;
        return found;
    }

    public List<ItemAccessories> GetItemsByIdItem(TypeResources type, int id) => GetItemsByIdItems(type, [id]);
    public List<ItemAccessories> GetItemsByRarityItem(TypeResources type, RarityType rarity) =>
        GetItemsByIdItems(type, AccessoriesHelper.GetItemsWithRarity(type, rarity));

    /// <summary>
    /// Expects the id of the inventory entry, not the one in the tables. TakeFromBag looks its
    /// entry up here again and stops on null.
    /// </summary>
    public ItemAccessories? GetItemByIdOnInventory(TypeResources type, int idOnInventory) => GetResource(type) switch
    {
        UserResourceCollectionItem<ItemDistinc> things => things.GetItemByIdInInventory(idOnInventory),
        _ => GetItemByIdOnInventoryStack(type, idOnInventory),
    };

    public ItemStack? GetItemByIdOnInventoryStack(TypeResources type, int idOnInventory) =>
        GetResource<UserResourceCollectionItem<ItemStack>>(type)?.GetItemByIdInInventory(idOnInventory);

    /// <summary>Number of slots that stacks occupy: one per 99 items, rounded up.</summary>
    public int GetNumberSlot(List<ItemStack> stacks)
    {
        int slots = 0;
        // With 99 per slot, a count of 99 gives (99 + 98) / 99 = 1, 100 gives 198 / 99 = 2, and 0
        // gives 98 / 99 = 0. The 1L makes the sum a long, so a huge count can't overflow, and Max
        // keeps a negative count from taking slots away from the total.
        foreach (var stack in stacks) slots += (int)((Math.Max(stack.count, 0) + (UtilityGame.limitSlotInventory1 - 1L)) / UtilityGame.limitSlotInventory1);
        return slots;
    }

    // ---- names

    /// <summary>Name of a resource in keys and data texts.</summary>
    public string GetNameFromType(TypeResources type, int id) => type switch
    {
        TypeResources.Resources => Core.Currency.Of((TypeResourcesValue)id).Key,
        TypeResources.PowerUp => "pu",
        TypeResources.Skin => "skin",
        TypeResources.Level => "level",
        TypeResources.Recipes => "recipe",
        TypeResources.ChestItem => AccessoriesHelper.GetChestItemData(id).localizeName,
        TypeResources.Accessory or TypeResources.Materials or TypeResources.Cards or TypeResources.Crystals or TypeResources.KeyItem
            or TypeResources.FragmentRarityAccessory => "fragment",
        _ => $"{type}{id}",
    };

    /// <summary>Displayed name of a resource.</summary>
    public string GetNameLocalizeFromType(TypeResources type, int id) => type switch
    {
        TypeResources.Resources or TypeResources.PowerUp or TypeResources.Skin or TypeResources.Level => Localize.GetLocalizedString(GetNameFromType(type, id)),
        TypeResources.FragmentAccessory or TypeResources.RarityItem => $"{type}{id}",
        _ => AccessoriesHelper.GetItemData(type, id)?.NameLocalize ?? $"{type}{id}",
    };
}
