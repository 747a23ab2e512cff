/*
 * Turns text tables into typed lists in the fields of this class. The usual path runs from a
 * public method through Rows to CSVReader.Read, which yields a dictionary per line, and on to a
 * constructor that picks its cells. These methods replace their field, while the drop-rate methods
 * refill a list that must already exist. No method here reads a field that another one fills, so
 * they can be called in any order.
 */
namespace Krelo.Data;

// Loads the tables about charms. Used only by the bake.
public partial class AccessoriesData
{
    /// <summary>
    /// The spread runs read on all rows before the caller assigns its field, so an exception leaves
    /// the previous list in place. The result keeps table order, and a table with only a header
    /// gives an empty list, not null.
    /// </summary>
    static List<T> Rows<T>(TextAsset table, Func<CsvRow, T> read) => [.. CSVReader.Read(table).Select(read)];

    public void ReadDataMonsterDrop(TextAsset table) => _monsterDropData = Rows(table, row => new MonsterDropData(row));
    public void ReadDataRecipes(TextAsset table) => _recipesData = Rows(table, row => new RecipeData(row));
    public void ReadDataMaterials(TextAsset table) => _materialsData = Rows(table, row => new MaterialData(row));
    public void ReadDataProperties(TextAsset table) => _propertiesData = Rows(table, row => new PropertyData(row));

    public void ReadDataAccessories(TextAsset table)
    {
        _accessoriesData = Rows(table, row => new AccessoryData(row));
        // The charms of one rarity are passed as a set of their own, with fragmentRate as the
        // weight, wherever their rows stand in the table. Each set is a new list, so
        // _accessoriesData keeps its table order.
        foreach (var grade in _accessoriesData.GroupBy(charm => charm.rarity)) Weights.Checked([.. grade], charm => charm.fragmentRate);
    }

    /// <summary>The table has one row per level, grouped by rarity.</summary>
    public void ReadDataUpgradeAccessories(TextAsset table)
    {
        _upgradeAccessoryData = [];
        foreach (var row in CSVReader.Read(table))
        {
            var rarity = row.EnumValue<RarityType>("idRarity");
            // The first row of a rarity creates its group and later rows find it. Groups therefore
            // stand in order of first appearance, and the rows of a rarity need not be adjacent.
            if (_upgradeAccessoryData.Find(known => known.rarity == rarity) is not { } group)
                _upgradeAccessoryData.Add(group = new() { rarity = rarity });
            group.goldPrices.Add(row.Item("price_1"));
            group.soulPrices.Add(row.Item("price_2"));
            // Count is read before Add, so it is the zero-based level of this row within its
            // rarity: rates 1, 0.8 and 0.5 are stored with 0, 1 and 2.
            group.combineRate.Add(new(group.combineRate.Count, row.Float("combineRate")));
        }
    }

    public void ReadDataCards(TextAsset table) => _cardsData = Rows(table, row => new CardData(row));
    public void ReadDataCrystals(TextAsset table) => _crystalsData = Rows(table, row => new CrystalData(row));

    /// <summary>Each crate has its own table of contents.</summary>
    public void ReadDataCrates(TextAsset table, TextAsset[] rates) =>
        _cratesData = [.. CSVReader.Read(table).Select((row, i) => new CrateData(row, CSVReader.Read(rates[i])))];

    public void ReadDataFragmentAccessory(TextAsset table) => _fragmentAccessoryData = Rows(table, row => new FragmentAccessoryData(row));
    public void ReadDataFragmentRarity(TextAsset table) => _fragmentRarityData = Rows(table, row => new FragmentRarityData(row));
    public void ReadDataChestItem(TextAsset table) => _chestItemData = Rows(table, row => new ChestItemData(row));
    /// <summary>
    /// The position in the list is passed on as the number of the table, so reordering the tables
    /// renumbers them.
    /// </summary>
    public void ReadDataChestItemRate(List<TextAsset> tables) =>
        _chestItemRateData = [.. tables.Select((table, i) => new ChestItemRate(i, CSVReader.Read(table)))];
    public void ReadDataRarityItemData(TextAsset table) => _rarityItemData = Rows(table, row => new ItemRarityData(row));
    public void ReadBlackMarketData(TextAsset table) => _blackMarketData = Rows(table, row => new BlackMarketData(row));
    public void ReadKeyItemData(TextAsset table) => _keyItemData = Rows(table, row => new KeyItemData(row));
    public void ReadDataResetMarket(TextAsset table) => _dataResetMarket = Rows(table, row => new DataResetMarket(row));
    public void ReadDataRewardUnlockPVE(TextAsset table) => _dataRewardUnlock = Rows(table, row => new RewardUnlockPVE(row));
    public void ReadSlotInventoryUnlock(TextAsset table) => slotInventoryData = Rows(table, row => new SlotInventoryData(row));
    public void ReadSlotPurchase(TextAsset table) => slotPurchaseData = Rows(table, row => new SlotPurchaseData(row));
    public void ReadDataMapDropRateItemsData(List<TextAsset> tables) =>
        allMapDropData = [.. tables.Select((table, i) => new MapItemDropData(i, CSVReader.Read(table)))];

    /// <summary>
    /// Refills the given list instead of replacing it, so other holders of that list see the new
    /// rows. The old rows are cleared before parsing starts; a cell that fails to parse leaves the
    /// list empty.
    /// </summary>
    public void ReadDataDropRateItemsData(TextAsset table, List<DropRateData> target)
    {
        target.Clear();
        target.AddRange(Rows(table, row => new DropRateData(row)));
    }

    public void ReadEasyDataDropRateMaterialsData(TextAsset table) => ReadDataDropRateItemsData(table, _easyDropMaterialsData);
    public void ReadNormalDataDropRateMaterialsData(TextAsset table) => ReadDataDropRateItemsData(table, _normalDropMaterialsData);
    public void ReadHardDataDropRateMaterialsData(TextAsset table) => ReadDataDropRateItemsData(table, _hardDropMaterialsData);
    public void ReadExtremeDataDropRateMaterialsData(TextAsset table) => ReadDataDropRateItemsData(table, _extremeDropMaterialsData);
    public void ReadNightmareDataDropRateMaterialsData(TextAsset table) => ReadDataDropRateItemsData(table, _nightmareDropMaterialsData);
    public void ReadHellDataDropRateMaterialsData(TextAsset table) => ReadDataDropRateItemsData(table, _hellDropMaterialsData);
    public void ReadEasyDataDropRateRecipesData(TextAsset table) => ReadDataDropRateItemsData(table, _easyDropRecipesData);
    public void ReadNormalDataDropRateRecipesData(TextAsset table) => ReadDataDropRateItemsData(table, _normalDropRecipesData);
    public void ReadHardDataDropRateRecipesData(TextAsset table) => ReadDataDropRateItemsData(table, _hardDropRecipesData);
    public void ReadExtremeDataDropRateRecipesData(TextAsset table) => ReadDataDropRateItemsData(table, _extremeDropRecipesData);
    public void ReadNightmareDataDropRateRecipesData(TextAsset table) => ReadDataDropRateItemsData(table, _nightmareDropRecipesData);
    public void ReadHellDataDropRateRecipesData(TextAsset table) => ReadDataDropRateItemsData(table, _hellDropRecipesData);
}
