namespace Krelo.Data;

/// <summary>All tables of the winter event.</summary>
public class NoelEventData
{
    public List<BankData> listBankData = [];
    public List<EventShopData> shopData = [];
    public List<AccumulateSpendData> spendDataEvent = [];
    public QuestData questEvent = new();
    public List<ItemSpinData> dataSpin = [];

    public void LoadDataBank(TextAsset table) => listBankData = [.. CSVReader.Read(table).Select(row => new BankData(row))];
    public void LoadEventShopData(TextAsset table) => shopData = [.. CSVReader.Read(table).Select(row => new EventShopData(row))];
    public void LoadAccumualteSpendData(TextAsset table) => spendDataEvent = [.. CSVReader.Read(table).Select(row => new AccumulateSpendData(row))];
    public void LoadQuestEventData(TextAsset table) => questEvent.LoadData(table);

    public void LoadSpinData(TextAsset table) => dataSpin = [.. CSVReader.Read(table).Select(row => new ItemSpinData(row))];
}

/// <summary>Pumpkins for money spent during the event, within a range of the total amount.</summary>
public class BankData
{
    public int id;
    /// <summary>Bounds in dollars. If <c>to</c> is 0 or less, there is no upper bound.</summary>
    public float from, to;
    /// <summary>Amount in dollars for which the player gets <see cref="profitPerExchangeRate"/> pumpkins.</summary>
    public float exchangeRate;
    public int profitPerExchangeRate;

    public BankData() { }

    public BankData(CsvRow row)
    {
        id = row.Int("id");
        from = row.Float("from");
        to = row.Float("to");
        exchangeRate = row.Int("exchangeRate");
        profitPerExchangeRate = row.Int("profitPerExchangeRate");
    }
}

/// <summary>An offer of the event shop.</summary>
public class EventShopData
{
    public int id;
    public Item reward = new();
    [PublicApi] public SkinIdData skinSource = new();
    public Item price = new();
    public int maxBuyTimes;

    public EventShopData() { }

    public EventShopData(CsvRow row)
    {
        id = row.Int("id");
        reward = row.Item("reward");
        price = row.Item("price");
        maxBuyTimes = row.Int("maxBuyTimes");
    }
}

/// <summary>A slot of the winter event's wheel.</summary>
public class ItemSpinData
{
    public float rate;
    public Item reward = new();
    public int increase;

    public ItemSpinData() { }

    public ItemSpinData(CsvRow row)
    {
        rate = row.Float("rate");
        reward = row.Item("reward");
        if (row.String("increaseValue") != "") increase = row.Int("increaseValue");
    }

    [PublicApi] public int GetValueIncrease => reward.value + increase * (PlayerFacts.Instance.currentLevel + 1);
}

/// <summary>Drop rates of event coins. The listed stages have the special rate.</summary>
public class EventCoinMapData
{
    public float _normalRate, _survivalRate, _specialRate;
    public List<StageData> _listStateData = [];

    [PublicApi] public float NormalRate => _normalRate;
    public float SurvivalRate => _survivalRate;
    [PublicApi] public float SpecialRate => _specialRate;

    public float GetPVERate(TypeLevelMap typeLevelMap, int mapId, int stageId)
    {
        var place = new StageData { typeLevelMap = typeLevelMap, mapId = mapId, stageId = stageId };
        return _listStateData.Exists(place.IsEqual) ? _specialRate : _normalRate;
    }

    public class StageData
    {
        public TypeLevelMap typeLevelMap;
        public int mapId, stageId;

        public bool IsEqual(StageData other) => other.typeLevelMap == typeLevelMap && other.mapId == mapId && other.stageId == stageId;
    }
}
