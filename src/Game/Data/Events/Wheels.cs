namespace Krelo.Data;

/// <summary>The wheel event: free spins for members, and prizes for a number of spins.</summary>
public class EventWheelData
{
    public List<EventWheelFreeTurnData> listFreeTurnData = [];
    public List<EventWheelRollPrize> listRollPrizeData = [];

    public EventWheelData() { }

    public EventWheelData(TextAsset freeTurns, TextAsset prizes)
    {
        LoadDataFreeTurn(freeTurns);
        LoadDataPrize(prizes);
    }

    public void LoadDataFreeTurn(TextAsset table) => listFreeTurnData = [.. CSVReader.Read(table).Select(row => new EventWheelFreeTurnData
    {
        id = row.Int("id"), type = row.EnumValue<TypePremiumUser>("type"), freeTurn = row.Int("freeTurn"),
    })];

    public void LoadDataPrize(TextAsset table) => listRollPrizeData = [.. CSVReader.Read(table).Where(row => row.Int("roll") != 0).Select(row =>
        new EventWheelRollPrize { roll = row.Int("roll"), listItems = row.List("prize", text => new Item(text)) })];
}

public class EventWheelFreeTurnData
{
    public int id;
    public TypePremiumUser type;
    public int freeTurn;
}

public class EventWheelRollPrize
{
    public int roll;
    public List<Item> listItems = [];
}

/// <summary>Prizes and prices of the Market Wheel and the Palace Wheel.</summary>
public class LuckyPrizeData
{
    public int refreshPrice;
    public int normalCoinPrice;
    public int freeRefreshMax;
    /// <summary>Price of ten spins.</summary>
    public int coinMultiCost;
    /// <summary>Interval between free refreshes, in seconds.</summary>
    public int timeRefreshFree;
    /// <summary>The last row replaces costumes that the player owns already.</summary>
    public List<LuckyPrizeItem> listPeasantPrize = [], listRoyalPrize = [];

    public void LoadData(TextAsset? prizeTable, TextAsset? settingsTable)
    {
        if (prizeTable != null)
        {
            var rows = CSVReader.Read(prizeTable);
            listPeasantPrize = [.. rows.Where(row => row.Int("id") == 0).Select(row => new LuckyPrizeItem(row))];
            listRoyalPrize = [.. rows.Where(row => row.Int("id") == 1).Select(row => new LuckyPrizeItem(row))];
        }
        if (settingsTable == null) return;
        foreach (var row in CSVReader.Read(settingsTable))
        {
            refreshPrice = row.Int("refreshPrice");
            normalCoinPrice = row.Int("normalCoinPrice");
            freeRefreshMax = row.Int("freeRefreshMax");
            coinMultiCost = row.Int("coinMultiCost");
            timeRefreshFree = row.Int("timeRefreshFree");
        }
    }
}

/// <summary>A prize of the Market Wheel or the Palace Wheel.</summary>
public struct LuckyPrizeItem
{
    public float rate;
    /// <summary>Additional weight per luck point.</summary>
    public float lucky;
    public bool isSpecial;
    /// <summary>One item for each set of prizes.</summary>
    public List<ItemValueGrowup> listResouces;

    public LuckyPrizeItem(CsvRow row)
    {
        rate = row.Float("rate");
        lucky = row.Float("lucky");
        isSpecial = row.Bool("isSpecial");
        listResouces = [];
        for (int set = 1; row.ContainsKey("group_" + set); set++) listResouces.Add(row.Read("group_" + set, text => new ItemValueGrowup(text)));
    }
}

/// <summary>The slots of the pumpkin wheel.</summary>
public class SpinHalloweenData
{
    public List<ItemSpinHalloweenData> dataSpinHalloween = [];
}

/// <summary>A slot of the pumpkin wheel. The type is gold, soul, skip, pumpkin, or skin with a value such as 0_8 (hero and costume).</summary>
public class ItemSpinHalloweenData
{
    public float rate;
    public string type = "";
    public string value = "";
    public int increase;

    public ItemSpinHalloweenData() { }

    public ItemSpinHalloweenData(float rate, string type, string value, int increase)
    {
        this.rate = rate;
        this.type = type;
        this.value = value;
        this.increase = increase;
    }

    public int GetHeroId => int.Parse(value.Split('_')[0]);
    public int GetSkinId => int.Parse(value.Split('_')[1]);
    public int GetValue => int.Parse(value) + increase * (PlayerFacts.Instance.currentLevel + 1);
}

/// <summary>Price of a spin, by the number of spins so far.</summary>
public class PeasantWheelCost(int time, int cost)
{
    public int time = time;
    public int cost = cost;

    [PublicApi] public static List<PeasantWheelCost> GetDataCost(TextAsset table) =>
        [.. CSVReader.Read(table).Select(row => new PeasantWheelCost(row.Int("times"), row.Int("cost")))];
}
