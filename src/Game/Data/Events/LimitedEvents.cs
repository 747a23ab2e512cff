namespace Krelo.Data;

/// <summary>Rewards for purchases on several days.</summary>
public class EventSaleData
{
    public List<DayEventSaleData> daysSaleData = [];

    public EventSaleData() { }
    public EventSaleData(List<CsvRow> rows) => daysSaleData = [.. rows.Select((row, day) => new DayEventSaleData(day, row))];

    public List<DayEventSaleData> DaysSaleData => daysSaleData;
}

/// <summary>The rewards of one day. The item of the priority type is displayed as the main one.</summary>
public class DayEventSaleData
{
    public int id;
    public ItemGroup dataItem = new();
    public TypeResources priorityType;
    public int priorityId;
    /// <summary>Replaces a costume that the player owns already.</summary>
    public Item? overrideSkin;

    public DayEventSaleData() { }

    public DayEventSaleData(int id, CsvRow row)
    {
        this.id = id;
        dataItem.allItem = AccessoriesHelper.GetListItemFromDictionary("Event Continuous Spend", row, "reward_");
        priorityType = row.EnumValue<TypeResources>("priorityType");
        priorityId = dataItem.allItem.Find(item => item.type == priorityType)?.id ?? 0;
        if (row.String("overideSkin") != "") overrideSkin = row.Item("overideSkin");
    }
}

/// <summary>The reward for a number of wins on the Ladder.</summary>
public class EventLadderData
{
    public int id;
    public int winRequired;
    public ItemGroup rewards = new();

    public EventLadderData() { }

    public EventLadderData(CsvRow row)
    {
        id = row.Int("id");
        winRequired = row.Int("winRequired");
        rewards.allItem = AccessoriesHelper.GetListItemFromDictionary("Ladder Event", row, "reward_");
    }
}

/// <summary>The reward for winning a stage. The row without a difficulty is for winning all of them.</summary>
public class EventStageData
{
    public int id;
    public TypeLevelMap typeMap;
    public int map;
    public int stage;
    public ItemGroup rewardItems = new();

    public EventStageData() { }

    public EventStageData(CsvRow row)
    {
        id = row.Int("id");
        typeMap = row.EnumValue<TypeLevelMap>("typeMap");
        map = row.Int("map");
        stage = row.Int("stage");
        rewardItems.allItem = AccessoriesHelper.GetListItemFromDictionary("Event Stage Data", row, "reward_");
    }

    public int GetIdStage => typeMap == TypeLevelMap.None ? 99999999 : (int)typeMap * 10000 + map * 100 + stage;
}

/// <summary>A reward for logging in within a time window on a day of the week; Monday is 0.</summary>
public class EventViralData
{
    public int idDay;
    public int idOnDay;
    public TimeOnDay timeStart = new(), timeEnd = new();
    public ItemGroup rewardItems = new();

    public EventViralData() { }

    public EventViralData(CsvRow row)
    {
        idDay = row.Int("idDay");
        idOnDay = row.Int("idOnDay");
        (timeStart, timeEnd) = (row.Read("timeStart", text => new TimeOnDay(text)), row.Read("timeEnd", text => new TimeOnDay(text)));
        rewardItems.allItem = AccessoriesHelper.GetListItemFromDictionary("Event Viral Data", row, "reward_");
    }

    public int idDefine => idDay * 100 + idOnDay;
    public bool IsInTime(TimeSpan time) => time > timeStart.GetTime() && time < timeEnd.GetTime();
}

/// <summary>The reward for the n-th login day.</summary>
public class EventLoginData
{
    public int id;
    public ItemGroup rewardItems = new();

    public EventLoginData() { }

    public EventLoginData(CsvRow row)
    {
        id = row.Int("id");
        rewardItems.allItem = AccessoriesHelper.GetListItemFromDictionary("Event Login Data", row, "reward_");
    }
}

/// <summary>The offers of one exchange event.</summary>
public class EventExchangeGroupData
{
    public List<EventExchangeData> allDataExchange = [];
}

/// <summary>An exchange offer: the items to give and the items received.</summary>
public class EventExchangeData
{
    public int id;
    public int maxClaim = 1;
    public ItemGroup rewards = new();
    public ItemGroup prices = new();
    /// <summary>Number of items that the player has to select individually.</summary>
    public int numberItemRequired;

    public EventExchangeData() { }

    public EventExchangeData(CsvRow row)
    {
        id = row.Int("id");
        if (!int.TryParse(row.Optional("maxClaim"), out maxClaim))
        {
            Log.Error($"\"{row.Optional("maxClaim")}\" should be a whole number");
            maxClaim = 1;
        }
        rewards.allItem = AccessoriesHelper.GetListItemFromDictionary("Event Exchange Data", row, "reward_");
        prices.allItem = AccessoriesHelper.GetListItemFromDictionary("Event Exchange Data", row, "price_");
        numberItemRequired = prices.allItem.Where(item => UtilityGame.IsUnixWithSameId(item.type)).Sum(item => item.value);
    }
}

/// <summary>The level challenges of one hero.</summary>
public class EventLevelChallengesData
{
    public List<EventLevelChallengesRewardData> dataEvent = [];

    public EventLevelChallengesData() { }
    public EventLevelChallengesData(List<CsvRow> rows) => dataEvent = [.. rows.Select(row => new EventLevelChallengesRewardData(row))];
}

/// <summary>The reward for reaching a level.</summary>
public class EventLevelChallengesRewardData
{
    public int id;
    public int levelRequired;
    public ItemGroup rewards = new();
    /// <summary>Replaces a costume that the player owns already.</summary>
    public Item? overrideSkin;

    public EventLevelChallengesRewardData() { }

    public EventLevelChallengesRewardData(CsvRow row)
    {
        id = row.Int("id");
        levelRequired = row.Int("levelRequired");
        rewards.allItem = AccessoriesHelper.GetListItemFromDictionary("Level Challenges", row, "reward_");
        if (row.String("overideSkin") != "") overrideSkin = row.Item("overideSkin");
    }
}
