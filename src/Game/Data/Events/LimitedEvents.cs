namespace Krelo.Data;

/// <summary>Rewards for buying something on several days.</summary>
public class EventSaleData
{
    public List<DayEventSaleData> daysSaleData = [];

    public EventSaleData() { }
    public EventSaleData(List<CsvRow> rows) => daysSaleData = [.. rows.Select((row, day) => new DayEventSaleData(day, row))];

    public List<DayEventSaleData> DaysSaleData => daysSaleData;
}

/// <summary>The rewards of one of those days, and which of them stands for it.</summary>
public class DayEventSaleData
{
    public int id;
    public ItemGroup dataItem = new();
    public TypeResources priorityType;
    public int priorityId;
    /// <summary>Comes in place of a costume that the player has.</summary>
    public Item? overrideSkin;

    public DayEventSaleData() { }

    public DayEventSaleData(int id, CsvRow row)
    {
        this.id = id;
        dataItem.allItem = AccessoriesHelper.GetListItemFromDictionary("Event Continuous Spend", row, "reward_");
        priorityType = row.Name<TypeResources>("priorityType");
        priorityId = dataItem.allItem.Find(item => item.type == priorityType)?.id ?? 0;
        if (row.Cell("overideSkin") != "") overrideSkin = row.Item("overideSkin");
    }
}

/// <summary>A number of ladder wins.</summary>
public class EventLadderData
{
    public int id;
    public int winRequired;
    public ItemGroup rewards = new();

    public EventLadderData() { }

    public EventLadderData(CsvRow row)
    {
        (id, winRequired) = (row.Whole("id"), row.Whole("winRequired"));
        rewards.allItem = AccessoriesHelper.GetListItemFromDictionary("Ladder Event", row, "reward_");
    }
}

/// <summary>A stage to win; the row without a difficulty asks for all of them.</summary>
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
        (id, typeMap, map, stage) = (row.Whole("id"), row.Name<TypeLevelMap>("typeMap"), row.Whole("map"), row.Whole("stage"));
        rewardItems.allItem = AccessoriesHelper.GetListItemFromDictionary("Event Stage Data", row, "reward_");
    }

    public int GetIdStage => typeMap == TypeLevelMap.None ? 99999999 : (int)typeMap * 10000 + map * 100 + stage;
}

/// <summary>An hour to come by, on a day of the week from Monday 0.</summary>
public class EventViralData
{
    public int idDay;
    public int idOnDay;
    public TimeOnDay timeStart = new(), timeEnd = new();
    public ItemGroup rewardItems = new();

    public EventViralData() { }

    public EventViralData(CsvRow row)
    {
        (idDay, idOnDay) = (row.Whole("idDay"), row.Whole("idOnDay"));
        (timeStart, timeEnd) = (row.Read("timeStart", text => new TimeOnDay(text)), row.Read("timeEnd", text => new TimeOnDay(text)));
        rewardItems.allItem = AccessoriesHelper.GetListItemFromDictionary("Event Viral Data", row, "reward_");
    }

    public int idDefine => idDay * 100 + idOnDay;
    public bool IsInTime(TimeSpan time) => time > timeStart.GetTime() && time < timeEnd.GetTime();
}

/// <summary>The reward of the n-th day in the game.</summary>
public class EventLoginData
{
    public int id;
    public ItemGroup rewardItems = new();

    public EventLoginData() { }

    public EventLoginData(CsvRow row)
    {
        id = row.Whole("id");
        rewardItems.allItem = AccessoriesHelper.GetListItemFromDictionary("Event Login Data", row, "reward_");
    }
}

/// <summary>A swap table.</summary>
public class EventExchangeGroupData
{
    public List<EventExchangeData> allDataExchange = [];
}

/// <summary>One swap: what goes, and what comes.</summary>
public class EventExchangeData
{
    public int id;
    public int maxClaim = 1;
    public ItemGroup rewards = new();
    public ItemGroup prices = new();
    /// <summary>How many things the player picks one by one.</summary>
    public int numberItemRequired;

    public EventExchangeData() { }

    public EventExchangeData(CsvRow row)
    {
        id = row.Whole("id");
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

/// <summary>The level marks of one hero.</summary>
public class EventLevelChallengesData
{
    public List<EventLevelChallengesRewardData> dataEvent = [];

    public EventLevelChallengesData() { }
    public EventLevelChallengesData(List<CsvRow> rows) => dataEvent = [.. rows.Select(row => new EventLevelChallengesRewardData(row))];
}

/// <summary>A level, and what reaching it pays.</summary>
public class EventLevelChallengesRewardData
{
    public int id;
    public int levelRequired;
    public ItemGroup rewards = new();
    /// <summary>Comes in place of a costume that the player has.</summary>
    public Item? overrideSkin;

    public EventLevelChallengesRewardData() { }

    public EventLevelChallengesRewardData(CsvRow row)
    {
        (id, levelRequired) = (row.Whole("id"), row.Whole("levelRequired"));
        rewards.allItem = AccessoriesHelper.GetListItemFromDictionary("Level Challenges", row, "reward_");
        if (row.Cell("overideSkin") != "") overrideSkin = row.Item("overideSkin");
    }
}
