using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Charms;

/// <summary>Crafts charms from recipes and materials. All changes are made in one save.</summary>
static class Crafting
{
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    /// <summary>The materials of a recipe and how many of them the player has. If a material is listed twice, the first row gets its share first.</summary>
    public static List<(MaterialRequiredData Need, int Has)> NeedsOf(RecipeData recipe)
    {
        var needs = new List<(MaterialRequiredData Need, int Has)>();
        foreach (var need in recipe.materialsRequired)
        {
            long left = Wallet.GetCountItemByIdItem(TypeResources.Materials, need.idMat);
            foreach (var (earlier, has) in needs)
                if (earlier.idMat == need.idMat) left -= has;
            needs.Add((need, (int)Math.Clamp(left, 0, need.count)));
        }
        return needs;
    }

    public static bool HasAll(RecipeData recipe)
    {
        foreach (var need in recipe.materialsRequired)
        {
            int all = 0;
            foreach (var other in recipe.materialsRequired)
                if (other.idMat == need.idMat) all += other.count;
            if (Wallet.GetCountItemByIdItem(TypeResources.Materials, need.idMat) < all) return false;
        }
        return true;
    }

    /// <summary>A recipe can be crafted now, for gold.</summary>
    public static bool IsAnyReady => !Wallet.Inventory.IsFullSlot(TypeResources.Accessory)
        && Wallet.GetResourceRecipes().Exists(pattern => AccessoriesHelper.GetRecipesData(pattern.idItem) is { craftPriceGold: > 0 } recipe && HasAll(recipe)
            && Wallet.CheckResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, recipe.craftPriceGold));

    public static int PriceOf(RecipeData recipe, TypeResourcesValue coin) => coin == TypeResourcesValue.Gold ? recipe.craftPriceGold : recipe.craftPriceSoul;

    /// <summary>Crafts a charm. Returns null and changes nothing if materials or money are missing.</summary>
    public static AccessoryData? Make(ItemAccessories pattern, TypeResourcesValue coin)
    {
        var recipe = AccessoriesHelper.GetRecipesData(pattern.idItem);
        int price = PriceOf(recipe, coin);
        if (price < 1 || !HasAll(recipe) || !Wallet.CheckResource(TypeResources.Resources, (int)coin, price) || !Wallet.TakeFromBag(pattern, 1))
            return null;
        Wallet.SubResource(TypeResources.Resources, (int)coin, price, save: false);
        foreach (var need in recipe.materialsRequired) Wallet.SubResource(new Item(TypeResources.Materials, need.idMat, need.count), save: false);
        Wallet.AddResource(TypeResources.Accessory, recipe.idAccessory, 1, save: false);
        GameManager.Instance.SaveDataPlayerCreated();
        ProfileNeeds.Instance.AddValueToQuest(QuestType.Craft, 1, 0);
        return AccessoriesHelper.GetAccessoryData(recipe.idAccessory);
    }
}
