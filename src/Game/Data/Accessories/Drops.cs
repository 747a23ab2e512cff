namespace Krelo.Data;

/// <summary>What kind of item an enemy drops. The probabilities are cumulative, from 0 to 1.</summary>
public class MonsterDropData
{
    public int monsterId;
    public float materialDrop;
    public float recipeDrop;
    public float none;

    public MonsterDropData() { }

    public MonsterDropData(CsvRow row)
    {
        monsterId = row.Int("monsterId");
        float material = row.Float("materialDrop"), recipe = row.Float("recipeDrop"), total = material + recipe + row.Float("none");
        if (total <= 0) throw new CellException("none", "the three weights add up to nothing");
        materialDrop = material / total;
        recipeDrop = (material + recipe) / total;
        none = 1;
    }
}

/// <summary>The items that an enemy can drop, with their weights.</summary>
public class DropRateData
{
    public int monsterID;
    public List<DropItemRange> dropRate = [];

    public DropRateData() { }

    public DropRateData(CsvRow row)
    {
        monsterID = row.Int("monsterID");
        if (row.ContainsKey("dropRate"))
        {
            dropRate = row.List("dropRate", piece => new DropItemRange(piece));
            Limit(row, "count_min", (item, count) => item.minNumber = count);
            Limit(row, "count_max", (item, count) => item.maxNumber = count);
        }
        else
        {
            for (int id = 0, last = row.Int("endIndex"); id <= last; id++)
                if (row.ContainsKey($"{id}") && row.Float($"{id}") is var weight and not 0) dropRate.Add(new(id, weight));
        }
        Weights.Checked(dropRate, item => item.rate);
    }

    void Limit(CsvRow row, string column, Action<DropItemRange, int> set)
    {
        foreach (var count in row.List(column, piece => new RateItem(piece)))
            set(GetDropItem(count.idItem) ?? throw new CellException(column, $"item {count.idItem} is not in dropRate"), (int)count.rate);
    }

    public DropItemRange? GetDropItem(int id) => dropRate.Find(item => item.idItem == id);
}

/// <summary>The possible contents of a chest item, of which one is drawn by weight.</summary>
public class ChestItemRate
{
    public int id;
    public List<ItemRangeAndRate> itemAndRate = [];

    public ChestItemRate() { }

    public ChestItemRate(int id, List<CsvRow> rows)
    {
        this.id = id;
        itemAndRate = Weights.Checked([.. rows.Select(row => new ItemRangeAndRate(row.Read("reward", text => new ItemRange(text)), row.Float("rate")))],
            item => item.rate);
    }
}

/// <summary>A campaign stage that drops an item.</summary>
public class InfoMapContainItem
{
    public TypeLevelMap typeMap;
    public int mapId;
    public int stageId;

    public InfoMapContainItem() { }

    public InfoMapContainItem(TypeLevelMap typeMap, int mapId, int stageId)
    {
        this.typeMap = typeMap;
        this.mapId = mapId;
        this.stageId = stageId;
    }
}

/// <summary>The sources of an item.</summary>
public class AccessoryCollection
{
    public int id;
    public List<int> cratesSingle = [];
    public List<int> cratesMulti = [];
    public List<InfoMapContainItem> dropAccessoryCollectionMap = [];
    public bool onShop;
    public bool onBlackMarket;

    /// <summary>The stages that drop the item, without duplicates.</summary>
    public List<InfoMapContainItem> GetMapDropItem() =>
        [.. dropAccessoryCollectionMap.DistinctBy(place => (int)place.typeMap * 10000 + place.mapId * 100 + place.stageId)];

    /// <summary>Sorts the stages by map, stage and difficulty.</summary>
    public void Sort() => dropAccessoryCollectionMap =
        [.. dropAccessoryCollectionMap.OrderBy(place => place.mapId).ThenBy(place => place.stageId).ThenBy(place => place.typeMap)];
}

/// <summary>The sources of all charms and materials, for the collection book.</summary>
public class CollectionAccessoryData
{
    public List<AccessoryCollection> accessoryCollection = [];
    public List<AccessoryCollection> materialCollection = [];

    public void Clear()
    {
        accessoryCollection.Clear();
        materialCollection.Clear();
    }
}
