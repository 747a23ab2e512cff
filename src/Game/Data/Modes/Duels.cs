using System.Numerics;

namespace Krelo.Data;

/// <summary>How heroes lose health over time in a duel.</summary>
public class RulesPVPData
{
    /// <summary>Share of the maximum health that is lost in the first step.</summary>
    public float valueLostHpFirst;
    /// <summary>Interval between the steps, in seconds.</summary>
    public int timeStepLostHp;
    /// <summary>Increase of the loss with each step.</summary>
    public float valueLostHpStep;

    public RulesPVPData() { }

    public RulesPVPData(float first, int time, float step)
    {
        valueLostHpFirst = first;
        timeStepLostHp = time;
        valueLostHpStep = step;
    }
}

/// <summary>The weekly prize for a range of ranks.</summary>
public class PrizeRankWeekData
{
    public int minRank, maxRank;
    public List<Item> listPrizeResources = [];

    public PrizeRankWeekData() { }
    public PrizeRankWeekData(int minRank, int maxRank) => (this.minRank, this.maxRank) = (minRank, maxRank);

    public PrizeRankWeekData(CsvRow row)
    {
        (minRank, maxRank) = row.Read("rank", Bounds);
        listPrizeResources = AccessoriesHelper.GetListItemFromDictionary("Reward rank PVP", row, "reward_");
    }

    public void AddResource(Item item) => listPrizeResources.Add(item);

    internal static (int, int) Bounds(string text)
    {
        var parts = text.Split('~');
        return parts.Length == 2 ? (Cells.Int(parts[0]), Cells.Int(parts[1])) : throw new FormatException($"\"{text}\" should be two numbers, like 4~10");
    }
}

/// <summary>The charms of generated opponents who play one hero, by hero level.</summary>
public class ListDataRandomAccessories
{
    public List<DataRandomAccessory> listDataRandomAccessories = [];
}

/// <summary>The charms and charm levels of generated opponents for a range of hero levels, each with its weight.</summary>
public class DataRandomAccessory
{
    /// <summary>Range of hero levels; the upper bound is excluded.</summary>
    public Vector2Int level = new();
    public List<Vector2> listAccessories = [];
    public List<Vector2> listTierSlot1 = [];
    public List<Vector2> listTierSlot2 = [];
}

/// <summary>Rating changes, prices and prizes of duels.</summary>
public class ManagerPVPData
{
    /// <summary>Two rows: for the stronger hero, then for the weaker one.</summary>
    public List<RulesPVPData> listRulesPvpData = [];
    public List<PrizeRankWeekData> listPrizeRankWeekData = [];
    public int eloWin, eloLose, eloQuit, eloFindNext;
    /// <summary>Price of each further search for an opponent.</summary>
    public List<int> listSoulNextFind = [];
    public List<int> listSoulStreak = [];
    public int goldMax, soulMax, goldDefault, soulDefault, stepGold, stepSoul, stepElo;
    public List<ListDataRandomAccessories> listDataRandomAccessories = [];

    const int Searches = 100;

    public void LoadAllPVPData(TextAsset rulesPvpDataAsset, TextAsset eloDataAsset, TextAsset betPrizeDataAsset, TextAsset prizeRewardedAsset,
        TextAsset[] listRandomAccessoriesTextAssets)
    {
        LoadRulesPvpData(rulesPvpDataAsset);
        LoadEloPvpData(eloDataAsset);
        LoadBetPrize(betPrizeDataAsset);
        LoadPrizeRewardedAsset(prizeRewardedAsset);
        LoadRandomAccessories(listRandomAccessoriesTextAssets);
    }

    public void LoadRulesPvpData(TextAsset table) => listRulesPvpData =
        [.. CSVReader.Read(table).Select(row => new RulesPVPData(row.Float("valueLostHpFirst"), row.Int("timeStepLostHp"), row.Float("valueLostHpStep")))];

    public void LoadEloPvpData(TextAsset table)
    {
        var row = CSVReader.Read(table)[0];
        eloWin = row.Int("eloWin");
        eloLose = row.Int("eloLose");
        eloQuit = row.Int("eloQuit");
        eloFindNext = row.Int("eloFindNext");
        int third = row.Int("findNext3rd"), step = row.Int("stepFindNext"), second = row.Int("winStreakSecondPrize");
        listSoulNextFind = [0, 0, third];
        for (int i = 3; i < Searches; i++) listSoulNextFind.Add(listSoulNextFind[^1] + i + 2);
        listSoulStreak = [0, second];
        for (int i = 2; i < Searches; i++) listSoulStreak.Add(listSoulStreak[^1] + i + step);
    }

    public void LoadBetPrize(TextAsset table)
    {
        var row = CSVReader.Read(table)[0];
        goldMax = row.Int("goldMax");
        soulMax = row.Int("soulMax");
        goldDefault = row.Int("goldDefault");
        soulDefault = row.Int("soulDefault");
        stepGold = row.Int("stepGold");
        stepSoul = row.Int("stepSoul");
        stepElo = row.Int("stepElo");
    }

    public void LoadPrizeRewardedAsset(TextAsset table) => listPrizeRankWeekData = [.. CSVReader.Read(table).Select(row => new PrizeRankWeekData(row))];

    public void LoadRandomAccessories(TextAsset[] tables) => listDataRandomAccessories = [.. tables.Select(table => new ListDataRandomAccessories
    {
        listDataRandomAccessories = [.. CSVReader.Read(table).Select(row =>
        {
            var (low, high) = row.Read("level", PrizeRankWeekData.Bounds);
            return new DataRandomAccessory
            {
                level = new(low, high),
                listAccessories = GetListVector2FromString(row, "idAccessories", check: false),
                listTierSlot1 = GetListVector2FromString(row, "tierSlot1", check: true),
                listTierSlot2 = GetListVector2FromString(row, "tierSlot2", check: true),
            };
        })],
    })];

    /// <summary>Parses pairs of a value and its weight, such as "5:1~7:3".</summary>
    public List<Vector2> GetListVector2FromString(CsvRow row, string content, bool check)
    {
        var pairs = row.List(content, piece => new RateItem(piece));
        if (check && pairs.Exists(pair => pair.idItem is < 0 or > 9)) Log.Error("Item level wrong: " + row.String(content));
        return [.. Weights.Checked(pairs, pair => pair.rate).Select(pair => new Vector2(pair.idItem, pair.rate))];
    }
}
