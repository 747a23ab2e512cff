/*
 * Holds the rows as lists and builds dictionaries over them on demand. The first read of a
 * dictionary property creates an IdMap from its list and keeps it in a field; later reads return
 * the same map. The lists must therefore be filled before the first lookup. AccessoriesHelper
 * looks rows up by key and returns an empty record for an unknown one. Drop rates have no map: two
 * methods choose a list by difficulty, and the helper searches it by monster.
 */
namespace Krelo.Data;

/// <summary>All tables about charms (accessories): the items, their prices, drop rates and crates.</summary>
public partial class AccessoriesData
{
    public List<MonsterDropData> _monsterDropData = [];
    public List<AccessoryData> _accessoriesData = [];
    public List<UpgradeAccessoryData> _upgradeAccessoryData = [];
    public List<PropertyData> _propertiesData = [];
    public List<MaterialData> _materialsData = [];
    public List<RecipeData> _recipesData = [];
    public List<CardData> _cardsData = [];
    public List<CrystalData> _crystalsData = [];
    public List<CrateData> _cratesData = [];
    public List<BlackMarketData> _blackMarketData = [];
    public List<KeyItemData> _keyItemData = [];
    public List<FragmentAccessoryData> _fragmentAccessoryData = [];
    public List<FragmentRarityData> _fragmentRarityData = [];
    public List<ChestItemData> _chestItemData = [];
    public List<ChestItemRate> _chestItemRateData = [];
    public List<ItemRarityData> _rarityItemData = [];
    /// <summary>
    /// The helper takes the first row whose monsterID matches, so the order of rows decides between
    /// duplicates, which aren't logged here as they are in an IdMap.
    /// </summary>
    public List<DropRateData> _easyDropMaterialsData = [], _normalDropMaterialsData = [], _hardDropMaterialsData = [],
        _extremeDropMaterialsData = [], _nightmareDropMaterialsData = [], _hellDropMaterialsData = [];
    public List<DropRateData> _easyDropRecipesData = [], _normalDropRecipesData = [], _hardDropRecipesData = [],
        _extremeDropRecipesData = [], _nightmareDropRecipesData = [], _hellDropRecipesData = [];
    public List<DataResetMarket> _dataResetMarket = [];
    public List<RewardUnlockPVE> _dataRewardUnlock = [];
    /// <summary>
    /// Rows must ascend by level and by slotUnlock, because the helper stops at the first row above
    /// the hero's level. With rows for levels 1, 5 and 10, a hero of level 7 gets the slotUnlock of
    /// the row for level 5.
    /// </summary>
    public List<SlotInventoryData> slotInventoryData = [];
    public List<SlotPurchaseData> slotPurchaseData = [];
    /// <summary>One entry per stage, at index map × 15 + stage.</summary>
    public List<MapItemDropData> allMapDropData = [];

    /// <summary>
    /// These maps can be rebuilt from the lists, so they are left out of serialization. A map picks
    /// up changes to its list only if its field is null again when the property is read.
    /// </summary>
    [NonSerialized] IdMap<MonsterDropData>? monsterDrops;
    [NonSerialized] IdMap<AccessoryData>? accessories;
    [NonSerialized] IdMap<UpgradeAccessoryData>? upgrades;
    [NonSerialized] IdMap<PropertyData>? properties;
    [NonSerialized] IdMap<MaterialData>? materials;
    [NonSerialized] IdMap<RecipeData>? recipes;
    [NonSerialized] IdMap<CardData>? cards;
    [NonSerialized] IdMap<CrystalData>? crystals;
    [NonSerialized] IdMap<CrateData>? crates;
    [NonSerialized] IdMap<BlackMarketData>? offers;
    [NonSerialized] IdMap<KeyItemData>? keys;
    [NonSerialized] IdMap<FragmentAccessoryData>? fragments;
    [NonSerialized] IdMap<FragmentRarityData>? rarityFragments;
    [NonSerialized] IdMap<ChestItemData>? parcels;
    [NonSerialized] IdMap<ItemRarityData>? wildCards;
    [NonSerialized] IdMap<DataResetMarket>? resets;

    /// <summary>
    /// An empty list also gives a map that is kept: if this is read before the list is filled, rows
    /// added later are not found.
    /// </summary>
    public Dictionary<int, MonsterDropData> MonsterDropDict => monsterDrops ??= new(_monsterDropData, row => row.monsterId);
    public Dictionary<int, AccessoryData> AccessoriesDataDict => accessories ??= new(_accessoriesData, row => row.id);
    public Dictionary<int, PropertyData> PropertiesDataDict => properties ??= new(_propertiesData, row => row.id);
    public Dictionary<int, MaterialData> MaterialsDataDict => materials ??= new(_materialsData, row => row.id);
    /// <summary>
    /// The helper also looks up recipes here by the id of a charm, which works only while both ids
    /// are equal.
    /// </summary>
    public Dictionary<int, RecipeData> RecipesDataDict => recipes ??= new(_recipesData, row => row.id);
    public Dictionary<int, CardData> CardsDataDict => cards ??= new(_cardsData, row => row.id);
    public Dictionary<int, CrystalData> CrystalsDataDict => crystals ??= new(_crystalsData, row => row.id);
    public Dictionary<int, CrateData> CratesDataDict => crates ??= new(_cratesData, row => row.id);
    public Dictionary<int, BlackMarketData> BlackMarketDataDict => offers ??= new(_blackMarketData, row => row.id);
    /// <summary>
    /// The key is a level and must match exactly; a level between two rows doesn't fall back to the
    /// lower one.
    /// </summary>
    public Dictionary<int, DataResetMarket> DataResetMarket => resets ??= new(_dataResetMarket, row => row.levelMember);
    /// <summary>
    /// Keyed by the number of the rarity, such as 2 for ELITE, so there is room for one row per
    /// rarity.
    /// </summary>
    public Dictionary<int, UpgradeAccessoryData> DataUpgradeAccessoryDict => upgrades ??= new(_upgradeAccessoryData, row => (int)row.rarity);
    public Dictionary<int, KeyItemData> DataKeyItemDataDict => keys ??= new(_keyItemData, row => row.id);
    public Dictionary<int, FragmentAccessoryData> DataFragmentAccessoryDict => fragments ??= new(_fragmentAccessoryData, row => row.id);
    public Dictionary<int, FragmentRarityData> DataFragmentRarityDict => rarityFragments ??= new(_fragmentRarityData, row => row.id);
    public Dictionary<int, ChestItemData> DataChestItemDict => parcels ??= new(_chestItemData, row => row.id);
    public Dictionary<int, ItemRarityData> DataRarityItemDict => wildCards ??= new(_rarityItemData, row => row.id);

    /// <summary>
    /// This is the table itself, not a copy: changes reach the stored rows, and duplicates that the
    /// map leaves out are still present.
    /// </summary>
    public List<AccessoryData> listAccessoriesData => _accessoriesData;
    public List<MaterialData> listMaterialData => _materialsData;
    public List<RecipeData> listRecipesData => _recipesData;
    [PublicApi] public List<CardData> listCardData => _cardsData;
    [PublicApi] public List<CrystalData> listCrystalData => _crystalsData;
    [PublicApi] public List<KeyItemData> listKeyItemData => _keyItemData;
    [PublicApi] public List<FragmentAccessoryData> listFragmentAccessoryData => _fragmentAccessoryData;
    public List<FragmentRarityData> listFragmentRarityData => _fragmentRarityData;
    public List<ChestItemData> ChestItemData => _chestItemData;
    public List<ChestItemRate> ChestItemRateData => _chestItemRateData;
    [PublicApi] public List<ItemRarityData> RarityItemData => _rarityItemData;

    /// <summary>
    /// A difficulty without a case, such as None, gives a new empty list, so the helper's search
    /// ends in an empty record; the other cases return the stored list itself.
    /// </summary>
    public List<DropRateData> GetDropRateMaterialsData(TypeLevelMap typeMap) => typeMap switch
    {
        TypeLevelMap.Normal => _normalDropMaterialsData,
        TypeLevelMap.Hard => _hardDropMaterialsData,
        TypeLevelMap.Extreme => _extremeDropMaterialsData,
        TypeLevelMap.Nightmare => _nightmareDropMaterialsData,
        TypeLevelMap.Hell => _hellDropMaterialsData,
        _ => [],
    };

    public List<DropRateData> GetDropRateRecipesData(TypeLevelMap typeMap) => typeMap switch
    {
        TypeLevelMap.Normal => _normalDropRecipesData,
        TypeLevelMap.Hard => _hardDropRecipesData,
        TypeLevelMap.Extreme => _extremeDropRecipesData,
        TypeLevelMap.Nightmare => _nightmareDropRecipesData,
        TypeLevelMap.Hell => _hellDropRecipesData,
        _ => [],
    };
}

/// <summary>The rows of a table by id. A duplicate id is logged, and its first row is kept.</summary>
sealed class IdMap<T> : Dictionary<int, T>
{
    public IdMap(IReadOnlyCollection<T> rows, Func<T, int> id) : base(rows.Count)
    {
        // TryAdd lets the loop go on after a duplicate, where Add would throw and the indexer
        // would keep the last row. Ids 3, 5, 3 give two entries and one log line.
        foreach (var row in rows)
            if (!TryAdd(id(row), row)) Log.Error($"Two rows of {typeof(T).Name} have the id {id(row)}");
    }
}
