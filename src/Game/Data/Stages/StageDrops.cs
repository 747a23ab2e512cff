namespace Krelo.Data;

/// <summary>The drops of a campaign stage, by difficulty.</summary>
public class MapItemDropData
{
    public int mapId;
    public int stageId;
    public List<MapItemDropTypeMapData> dataDrop = [];

    public MapItemDropData() { }

    /// <summary>Consecutive rows with the same difficulty and group are combined.</summary>
    public MapItemDropData(int index, List<CsvRow> rows)
    {
        mapId = index / UtilityGame.MAX_STAGE_IN_MAP;
        stageId = index % UtilityGame.MAX_STAGE_IN_MAP;
        MapItemDropGroupData? group = null;
        foreach (var row in rows)
        {
            var typeMap = row.EnumValue<TypeLevelMap>("typeMap");
            int key = row.Int("group") + (int)typeMap * 1000;
            if (dataDrop.Count == 0 || dataDrop[^1].typeMap != typeMap)
            {
                dataDrop.Add(new() { typeMap = typeMap });
                group = null;
            }
            if (group?.group != key) dataDrop[^1].dropGroup.Add(group = new() { group = key });
            group.totalRate += row.Float("rate");
            group.reward.Add(new(row.Item("reward_range"), group.totalRate));
        }
    }

    public List<MapItemDropGroupData>? GetDataDropByTypeMap(TypeLevelMap typeMap) => dataDrop.Find(block => block.typeMap == typeMap)?.dropGroup;
}

/// <summary>The drops of a stage on one difficulty.</summary>
public class MapItemDropTypeMapData
{
    public TypeLevelMap typeMap;
    public List<MapItemDropGroupData> dropGroup = [];
}

/// <summary>A group of items of which at most one drops. If the rates add up to 100 % or more, the group drops only once per account.</summary>
public class MapItemDropGroupData
{
    public List<ItemRate> reward = [];
    public int group;
    public float totalRate;

    /// <summary>Randomly decides whether the group drops an item. Each call draws again.</summary>
    public bool IsRandomTrue => RandNumber.Random(0f, 100f) < totalRate;

    public Item? GetItemRandom()
    {
        float draw = RandNumber.Random(0, totalRate);
        return IsRandomTrue ? reward.Find(item => item.rate > draw) : null;
    }
}

/// <summary>The characteristic drop of a stage.</summary>
public class RewardUnlockPVE
{
    public int mapId;
    public int stageId;
    public int idItem;

    public RewardUnlockPVE() { }

    public RewardUnlockPVE(CsvRow row)
    {
        mapId = row.Int("map");
        stageId = row.Int("stage");
        idItem = row.Int("idDrop");
    }
}

/// <summary>The items that drop on a difficulty.</summary>
public class DropAccessoryCollectionInMap
{
    public TypeLevelMap typeMap = TypeLevelMap.Normal;
    [PublicApi] public List<int> idRecipe = [];
    [PublicApi] public List<int> idMaterial = [];
}

/// <summary>The maps of a difficulty that drop an item.</summary>
public class DropAccessoryCollectionMap
{
    public List<DropAccessoryCollectionMapId> map = [];
    public TypeLevelMap typeMap = TypeLevelMap.Normal;
}

/// <summary>The stages of a map that drop an item.</summary>
public class DropAccessoryCollectionMapId
{
    public int mapId;
    public List<int> stage = [];
}
