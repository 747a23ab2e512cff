/*
 * Puts the inventory's sections in order in place, leaving resources and chestItem as they are.
 * SortAll runs one method per section, and each passes its list and a comparison to the generic
 * Sort. Plain sections compare item ids only, while recipes, charms and charm fragments first look
 * up a rarity in the content tables.
 */
using Krelo.Data;

namespace Krelo.Profile;

// Sorting of the inventory. It runs at every save, so it must be fast for lists that are sorted already.
public sealed partial class Inventory
{
    static AccessoriesData Tables => ObjectDataManager.Instance.accessoriesData;

    public void SortAll()
    {
        SortMaterials();
        SortRecipes();
        SortAccessories();
        SortCard();
        SortCrystal();
        SortKeyItem();
        SortFragmentAccessories();
        SortFragmentReratyAccessories();
    }

    public void SortMaterials() => Sort(materials, ByItem);
    public void SortCard() => Sort(cards, ByItem);
    public void SortCrystal() => Sort(crystals, ByItem);
    public void SortKeyItem() => Sort(keyItem, ByItem);
    public void SortFragmentReratyAccessories() => Sort(fragmentRarityAccessories, ByItemDown);

    public void SortRecipes()
    {
        var recipes = Tables.RecipesDataDict;
        var charms = Tables.AccessoriesDataDict;
        // A recipe ranks by the rarity of the charm it refers to. An id missing from either table
        // gets the enum's default value instead of failing.
        Sort(this.recipes, (a, b) => Order(Rarity(a), Rarity(b)) is var order and not 0 ? order : ByItemDown(a, b));
        RarityType Rarity(ItemDistinc item) => recipes.TryGetValue(item.idItem, out var recipe) ? RarityOf(charms, recipe.idAccessory) : default;
    }

    public void SortAccessories()
    {
        var charms = Tables.AccessoriesDataDict;
        // Copies of one charm tie on rarity and id, so the level decides: level 5 comes before
        // level 2.
        Sort(accessories, (a, b) => Order(RarityOf(charms, a.idItem), RarityOf(charms, b.idItem)) is var order and not 0 ? order
            : ByItemDown(a, b) is var item and not 0 ? item : b.level.CompareTo(a.level));
    }

    public void SortFragmentAccessories()
    {
        var pieces = Tables.DataFragmentAccessoryDict;
        var charms = Tables.AccessoriesDataDict;
        Sort(fragmentAccessories, (a, b) => Order(Rarity(a), Rarity(b)) is var order and not 0 ? order : ByItemDown(a, b));
        RarityType Rarity(ItemStack item) => pieces.TryGetValue(item.idItem, out var piece) ? RarityOf(charms, piece.idAccessory) : default;
    }

    static RarityType RarityOf(Dictionary<int, AccessoryData> charms, int id) => charms.TryGetValue(id, out var charm) ? charm.rarity : default;

    /// <summary>Compares rarities, highest first.</summary>
    static int Order(RarityType a, RarityType b) => (int)b - (int)a;

    static int ByItem(ItemAccessories a, ItemAccessories b) => a.idItem.CompareTo(b.idItem);
    static int ByItemDown(ItemAccessories a, ItemAccessories b) => b.idItem.CompareTo(a.idItem);

    /// <summary>
    /// Compares neighbours first, so a sorted list costs one pass and isn't touched. That also
    /// keeps equal entries in place, since List.Sort isn't stable. Lists with fewer than two
    /// entries skip the loop.
    /// </summary>
    static void Sort<T>(List<T> items, Comparison<T> order)
    {
        for (int i = 1; i < items.Count; i++)
            if (order(items[i - 1], items[i]) > 0)
            {
                items.Sort(order);
                return;
            }
    }
}
