namespace Krelo.Data;

/// <summary>Finds the records of <see cref="AccessoriesData"/> by id. An unknown id is logged and gives an empty record.</summary>
public static class AccessoriesHelper
{
    static AccessoriesData Tables => ObjectDataManager.Instance.accessoriesData;

    public static MonsterDropData GetMonsterDropData(int id) => Find(Tables.MonsterDropDict, id, "monster");
    public static PropertyData GetPropertyData(int id) => Find(Tables.PropertiesDataDict, id, "property");
    public static MaterialData GetMaterialsData(int id) => Find(Tables.MaterialsDataDict, id, "material");
    public static RecipeData GetRecipesData(int id) => Find(Tables.RecipesDataDict, id, "recipe");
    /// <summary>A recipe has the same id as the charm that it makes; the bake checks this.</summary>
    public static RecipeData GetRecipesDataByAccessoryId(int id) => GetRecipesData(id);
    public static AccessoryData GetAccessoryData(int id) => Find(Tables.AccessoriesDataDict, id, "accessory");
    public static CardData GetCardData(int id) => Find(Tables.CardsDataDict, id, "card");
    public static CrystalData GetCrystalData(int id) => Find(Tables.CrystalsDataDict, id, "crystal");
    public static KeyItemData GetKeyItemData(int id) => Find(Tables.DataKeyItemDataDict, id, "key item");
    public static ChestItemData GetChestItemData(int id) => Find(Tables.DataChestItemDict, id, "chest item");
    public static ItemRarityData GetRarityItemData(int id) => Find(Tables.DataRarityItemDict, id, "item rarity");
    public static FragmentAccessoryData GetFragmentAccessoryData(int id) => Find(Tables.DataFragmentAccessoryDict, id, "fragment");
    public static FragmentRarityData GetFragmentRarityData(int id) => Find(Tables.DataFragmentRarityDict, id, "fragment");
    public static BlackMarketData GetBlackmarketData(int id) => Find(Tables.BlackMarketDataDict, id, "black market offer");
    public static DataResetMarket GetResetMarketData(int level) => Find(Tables.DataResetMarket, level, "reset market");

    public static UpgradeAccessoryData GetUpgradeAccessoryData(RarityType rarity)
    {
        if (Tables.DataUpgradeAccessoryDict.TryGetValue((int)rarity, out var found)) return found;
        Log.Error($"No price to raise charms of the rarity {rarity}");
        return new();
    }

    static T Find<T>(Dictionary<int, T> rows, int id, string what) where T : new()
    {
        if (rows.TryGetValue(id, out var found)) return found;
        Log.Error($"There is no {what} {id}");
        return new();
    }

    /// <summary>The definition of an item; null for kinds without a table.</summary>
    public static BaseItem? GetItemData(TypeResources type, int id) => type switch
    {
        TypeResources.Accessory => GetAccessoryData(id),
        TypeResources.Materials => GetMaterialsData(id),
        TypeResources.Recipes => GetRecipesData(id),
        TypeResources.Cards => GetCardData(id),
        TypeResources.Crystals => GetCrystalData(id),
        TypeResources.KeyItem => GetKeyItemData(id),
        TypeResources.FragmentAccessory => GetFragmentAccessoryData(id),
        TypeResources.FragmentRarityAccessory => GetFragmentRarityData(id),
        TypeResources.ChestItem => GetChestItemData(id),
        TypeResources.RarityItem => GetRarityItemData(id),
        _ => null,
    };

    /// <summary>Number of inventory slots that are unlocked at a hero level.</summary>
    public static int GetSlotInventoryUnlock(int level) =>
        Tables.slotInventoryData.TakeWhile(row => row.level <= level).LastOrDefault()?.slotUnlock ?? 0;

    /// <summary>Hero level that unlocks an inventory slot.</summary>
    public static int GetLevelUnlock(int slot) => Tables.slotInventoryData.Find(row => row.slotUnlock >= slot)?.level ?? 0;

    public static DropRateData GetDropRateMaterialData(TypeLevelMap typeMap, int enemyId) =>
        Tables.GetDropRateMaterialsData(typeMap).Find(row => row.monsterID == enemyId) ?? new();

    public static DropRateData GetDropRateRecipeData(TypeLevelMap typeMap, int enemyId) =>
        Tables.GetDropRateRecipesData(typeMap).Find(row => row.monsterID == enemyId) ?? new();

    /// <summary>Ids of all charms or recipes of a rarity; empty for other kinds.</summary>
    public static List<int> GetItemsWithRarity(TypeResources type, RarityType rarity)
    {
        var charms = Tables.listAccessoriesData.Where(row => row.rarity == rarity).Select(row => row.id);
        if (type == TypeResources.Accessory) return [.. charms];
        if (type != TypeResources.Recipes) return [];
        var made = charms.ToHashSet();
        return [.. Tables.listRecipesData.Where(row => made.Contains(row.idAccessory)).Select(row => row.id)];
    }

    // ---- table cells

    const int Columns = 50;

    /// <summary>Reads the items in the columns <paramref name="keyDict"/> + 0 to 49. A cell can contain several, separated by "~".</summary>
    public static List<Item> GetListItemFromDictionary(string csvname, CsvRow row, string keyDict) =>
        Numbered(csvname, row, keyDict, text => new Item(text), "{0} items read from {1}");

    /// <summary>Reads the item ranges in the columns rewardRange_0 to rewardRange_49.</summary>
    public static List<ItemRange> GetListItemRangeFromDictionary(string csvname, CsvRow row) =>
        Numbered(csvname, row, "rewardRange_", text => new ItemRange(text), "{0} ranges of items read from {1}");

    static List<T> Numbered<T>(string csvname, CsvRow row, string keyDict, Func<string, T> read, string message)
    {
        var items = new List<T>();
        for (int i = 0; i < Columns; i++)
            if (row.Optional(keyDict + i) != "") items.AddRange(row.Read(keyDict + i, text => text.Split('~').Select(read).ToList()));
        var line = UtilityGame.Format(message, items.Count, csvname);
        if (items.Count == 0) Log.Error(line);
        else Log.Info(line);
        return items;
    }

    /// <summary>Reads the items of one cell, separated by "~".</summary>
    public static List<Item> GetListItemFromDictionary(CsvRow row, string keyData) => row.List(keyData, text => new Item(text));

    /// <summary>Reads items of one kind from a cell such as "3:2~5:1": id and amount.</summary>
    public static List<Item> GetListItemFromDictionary(TypeResources type, CsvRow row, string keyData)
    {
        if (!row.ContainsKey(keyData)) return [];
        return row.Read(keyData, text => text.Split('~', StringSplitOptions.RemoveEmptyEntries).Select(pair =>
        {
            var parts = pair.Split(':');
            if (parts.Length < 2) throw new FormatException($"\"{pair}\" should be an id and an amount, like 3:2");
            return new Item(type, Cells.Int(parts[0]), Cells.Int(parts[1]));
        }).ToList());
    }
}
