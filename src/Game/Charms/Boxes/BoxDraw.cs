using Krelo.Data;

namespace Krelo.Charms;

/// <summary>Draws the content of a box: materials and recipes. Uses the weights that the player can look up.</summary>
static class BoxDraw
{
    /// <summary>Number of boxes in a multiple opening.</summary>
    public const int MultiCount = 10;
    /// <summary>Maximum number of recipes of the highest rarity in ten boxes. After the first one, their weight is divided by ten.</summary>
    const int MaxTopRecipes = 2;

    public static Item DrawOne(CrateData box) => Draw(box, box.singleRateMaterials, box.singleRateRecipes, 0);

    public static List<Item> DrawTen(CrateData box)
    {
        var inside = new List<Item>(MultiCount);
        int topRecipes = 0;
        for (int i = 0; i < MultiCount; i++)
        {
            var item = Draw(box, box.multiRateMaterials, box.multiRateRecipes, topRecipes);
            if (item.type == TypeResources.Recipes && IsTopRarity(item.id)) topRecipes++;
            inside.Add(item);
        }
        return inside;
    }

    static bool IsTopRarity(int recipe) => ItemDisplays.CharmOf(TypeResources.Recipes, recipe)!.rarity == RarityType.RELIC;

    static Item Draw(CrateData box, List<RateItem> materials, List<RateItem> recipes, int topRecipes)
    {
        float Weight(RateItem recipe) => topRecipes == 0 || !IsTopRarity(recipe.idItem) ? recipe.rate : topRecipes < MaxTopRecipes ? recipe.rate / 10 : 0;
        var all = materials.Select(item => (Kind: TypeResources.Materials, item.idItem, Weight: item.rate))
            .Concat(recipes.Select(item => (Kind: TypeResources.Recipes, item.idItem, Weight: Weight(item)))).Where(row => row.Weight > 0).ToList();
        float left = RandNumber.Random(0f, all.Sum(row => row.Weight));
        int drawn = all.FindIndex(row => (left -= row.Weight) < 0);
        var (kind, id, _) = all[drawn < 0 ? ^1 : drawn];   // rounding may leave a remainder; the last row gets it
        return new(kind, id, kind == TypeResources.Materials ? Count(box, id) : 1);
    }

    static int Count(CrateData box, int material)
    {
        int Of(List<NumberItem> counts) => counts.Find(row => row.id == material)?.count ?? 1;
        return RandNumber.Random(Of(box.minNumberMaterial), Of(box.maxNumberMaterial) + 1);
    }
}
