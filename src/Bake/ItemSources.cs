/*
 * Builds two collections of the places where charms and materials are found, one by stage and one
 * by enemy, and stores them in the data. Fill makes a lookup from type and id to places with
 * StageDrops or EnemyDrops, and Collect hands it to Of for each charm and material. Of adds the
 * boxes, the shop and the black market, which don't depend on the lookup, so both collections
 * contain them. The tables that are read here must be loaded before Fill is called.
 */
namespace Krelo.Bake;

/// <summary>Collects where each charm and material can be found, for the game's collection.</summary>
static class ItemSources
{
    public static void Fill(ObjectDataManager data)
    {
        data.collectionAccessoryDataByMap = Collect(data, StageDrops(data));
        data.collectionAccessoryDataByMonster = Collect(data, EnemyDrops(data));
    }

    /// <summary>Charms are found as recipes, which have the same ids.</summary>
    static CollectionAccessoryData Collect(ObjectDataManager data, ILookup<(TypeResources, int), InfoMapContainItem> places) => new()
    {
        accessoryCollection = [.. data.accessoriesData.listAccessoriesData.Select(charm =>
            Of(data, places, TypeResources.Recipes, charm.id, box => box.singleRateRecipes, box => box.multiRateRecipes))],
        materialCollection = [.. data.accessoriesData.listMaterialData.Select(thing =>
            Of(data, places, TypeResources.Materials, thing.id, box => box.singleRateMaterials, box => box.multiRateMaterials))],
    };

    /// <summary>
    /// A lookup gives an empty sequence for an unknown key, so an item that nothing drops gets an
    /// empty list of places and no exception.
    /// </summary>
    static AccessoryCollection Of(ObjectDataManager data, ILookup<(TypeResources, int), InfoMapContainItem> places, TypeResources type, int id,
        Func<CrateData, List<RateItem>> single, Func<CrateData, List<RateItem>> multi)
    {
        // A box is listed once, however many of its rows name the item, and only if one of these
        // rows has a rate above 0.
        List<int> Boxes(Func<CrateData, List<RateItem>> inside) =>
            [.. data.accessoriesData._cratesData.Where(box => inside(box).Exists(item => item.idItem == id && item.rate > 0)).Select(box => box.id)];
        var sources = new AccessoryCollection
        {
            id = id, cratesSingle = Boxes(single), cratesMulti = Boxes(multi), dropAccessoryCollectionMap = [.. places[(type, id)]],
            onShop = data.generalGameData.listItemShopAccessories.Exists(row => row.type == type && row.idItem == id),
            onBlackMarket = data.accessoriesData._blackMarketData.Exists(row => row.reward.type == type && row.reward.id == id),
        };
        // The result of GetMapDropItem replaces the raw list assigned above; Sort comes after
        // that, so that it works on the final list.
        sources.dropAccessoryCollectionMap = sources.GetMapDropItem();
        sources.Sort();
        return sources;
    }

    /// <summary>Drops of the stages. The first stage drops nothing.</summary>
    static ILookup<(TypeResources, int), InfoMapContainItem> StageDrops(ObjectDataManager data) =>
        (from stage in data.accessoriesData.allMapDropData.Skip(1)
         from block in stage.dataDrop
         from item in block.dropGroup.SelectMany(drops => drops.reward)
         select (Key: (item.type, item.id), Place: new InfoMapContainItem(block.typeMap, stage.mapId, stage.stageId))).ToLookup(drop =>
             drop.Key, drop => drop.Place);

    /// <summary>
    /// Combines each stage with each difficulty, and takes the drops of its enemies from the rows
    /// of that difficulty. The id of a map is its position in listAllMap, from 0. Two enemies of a
    /// stage that drop the same thing give two entries for one place.
    /// </summary>
    static ILookup<(TypeResources, int), InfoMapContainItem> EnemyDrops(ObjectDataManager data) =>
        (from difficulty in UtilityGame.listTypeMap
         from map in data.campaign.listAllMap.Select((map, id) => (id, map.listMapState))
         from stage in map.listMapState
         from enemy in stage.listEnemyId.Keys
         from drop in Drops(data.accessoriesData, difficulty, enemy)
         select (Key: drop, Place: new InfoMapContainItem(difficulty, map.id, stage.stageId))).ToLookup(drop => drop.Key, drop => drop.Place);

    static IEnumerable<(TypeResources, int)> Drops(AccessoriesData data, TypeLevelMap difficulty, int enemy)
    {
        // An enemy without rows gives nothing. This local function hides the method Of of the
        // class.
        IEnumerable<(TypeResources, int)> Of(TypeResources type, List<DropRateData> rows) =>
            rows.Where(row => row.monsterID == enemy).SelectMany(row => row.dropRate).Select(item => (type, item.idItem));
        return Of(TypeResources.Materials,
            data.GetDropRateMaterialsData(difficulty)).Concat(Of(TypeResources.Recipes, data.GetDropRateRecipesData(difficulty)));
    }
}
