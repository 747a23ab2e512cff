namespace Krelo.Profile;

/// <summary>What the player did since the first day.</summary>
public sealed partial class AllTimeCounterData
{
    /// <summary>The figures of the single heroes are in it.</summary>
    public bool isConvert;
    public List<int> sawEnemies = [];
    public List<KilledEnemyCounter> killedEnemies = [];
    public long spenedSoul;
    public int passBattleCount, winBattleCount;
    public int passPVPBattleCount, winPVPBattleCount;
    public int passPVPBattleInBetCount, winPVPBattleInBetCount;
    public int bestPVPRank = 1_000_000;
    /// <summary>Seconds of the shortest duel that was won.</summary>
    public int winBetTimes = 360;
    public int highestWinstreak, highestCombo;
    /// <summary>Duels and fights on the Ladder that were won since the last one that wasn't.</summary>
    public int winsInRow;
    public int joinedBattesArena;
    public int totalPlayedTimeMinutes;
    public TimeInGame? createTime = new(Engine.Time.LocalNow);
    public int highestElo;
    [Offered] public int passSurvivalBattleCount, winSurvivalBattleCount;
    /// <summary>By campaign place: the groups of sure drops that fell already.</summary>
    public List<List<int>> allGroupDroppedItemMap = [];
    public long score;

    public long SpenedSoul { get => spenedSoul; set => spenedSoul = value; }
    public long Score { get => score; set => score = value; }
    public int PassPVEBattleCount { get => passBattleCount; set => passBattleCount = value; }
    public int WinPVEBattleCount { get => winBattleCount; set => winBattleCount = value; }
    public int LosePVEBattleCount => passBattleCount - winBattleCount;
    public int PassPVPBattleCount { get => passPVPBattleCount; set => passPVPBattleCount = value; }
    public int WinPVPBattleCount { get => winPVPBattleCount; set => winPVPBattleCount = value; }
    [Offered] public int LosePVPBattleCount => passPVPBattleCount - winPVPBattleCount;
    public int PassPVPBattleInBetCount { get => passPVPBattleInBetCount; set => passPVPBattleInBetCount = value; }
    public int WinPVPBattleInBetCount { get => winPVPBattleInBetCount; set => winPVPBattleInBetCount = value; }
    public int LosePVPBattleInBetCount => passPVPBattleInBetCount - winPVPBattleInBetCount;
    public int BestPVPRank { get => bestPVPRank; set => bestPVPRank = value; }
    public int WinBetTimes { get => winBetTimes; set => winBetTimes = value; }
    public int HighestWinstreak { get => highestWinstreak; set => highestWinstreak = value; }
    public int HighestCombo { get => highestCombo; set => highestCombo = value; }
    public int HighestElo { get => highestElo; set => highestElo = value; }
    public int JoinedBattesArena { get => joinedBattesArena; set => joinedBattesArena = value; }
    public int TotalPlayedTimeMinutes { get => totalPlayedTimeMinutes; set => totalPlayedTimeMinutes = value; }
    /// <summary>His first hero is made: a later one doesn't change the day.</summary>
    public void Begin() => createTime ??= new(Engine.Time.LocalNow);
    public TimeInGame CreateTime { get => createTime ??= new(Engine.Time.LocalNow); set => createTime = value; }
    public List<List<int>> AllGroupDropped => allGroupDroppedItemMap;

    public void AddKilledEnemy(string enemyId, int killedEnemyNumber)
    {
        foreach (var killed in killedEnemies)
            if (killed.enemyId == enemyId)
            {
                killed.Add(killedEnemyNumber);
                return;
            }
        killedEnemies.Add(new(enemyId, killedEnemyNumber));
    }

    [Offered] public int GetKilledEnemy(string enemyId) => killedEnemies.Find(killed => killed.enemyId == enemyId)?.number ?? 0;
    public int GetAllKilledEnemies() => (int)Math.Min(killedEnemies.Sum(killed => (long)killed.number), int.MaxValue);
    public int GetTotalKilledEnemyType() => killedEnemies.Count;
}

/// <summary>How many of one kind were beaten.</summary>
public sealed class KilledEnemyCounter
{
    /// <summary>Its number, as text.</summary>
    public string enemyId = "";
    public int number;

    public KilledEnemyCounter() { }
    public KilledEnemyCounter(string enemyId, int number) => (this.enemyId, this.number) = (enemyId, number);

    public void Add(int delta) => number = ValueChecking.CheckedAdd(number, delta);
}

/// <summary>What the player did today.</summary>
public sealed class DailyCounterData
{
    public int bestSurvivalTime, winPVPBattleCount, watchAdsCount, watchAdsRewardMainCount;

    public int BestSurvivalTime { get => bestSurvivalTime; set => bestSurvivalTime = value; }
    public int WinPVPBattleCount { get => winPVPBattleCount; set => winPVPBattleCount = value; }
    public int WatchAdsCount { get => watchAdsCount; set => watchAdsCount = value; }
    [Offered] public int WatchAdsRewardMainCount { get => watchAdsRewardMainCount; set => watchAdsRewardMainCount = value; }

    /// <summary>Only the survival time begins anew each day; the rest counts on.</summary>
    public void Reset() => bestSurvivalTime = 0;
}

/// <summary>What the player told others today.</summary>
public sealed class AllSlotDailyCounterData
{
    public int shareNumber, inviteNumber;

    public int ShareNumber { get => shareNumber; set => shareNumber = value; }
    public int InviteNumber { get => inviteNumber; set => inviteNumber = value; }

    public void Reset() => shareNumber = inviteNumber = 0;
}

/// <summary>The score of the pumpkin days.</summary>
public sealed class AllTimeAllSlotCounterData
{
    public int pumkinScore;

    public int PumkinScore
    {
        get => pumkinScore;
        set
        {
            pumkinScore = value;
            Save();
        }
    }

    public void Save() => GameCounter.Instance.SaveAllTimeAllSlotData();
}

/// <summary>What was spent in the store, by the prices of the tables.</summary>
public sealed class SpentMoneyCounter
{
    public float spentMoney;

    public float SpentMoney { get => spentMoney; set => spentMoney = value; }
}

/// <summary>What a member bought since the last new day.</summary>
public sealed class BuyItemPremiumUserData
{
    public List<int> listId = [];

    public void Save() => GameCounter.Instance.SaveBuyItemPremiumUserData();
    public void Reset() => listId = [];
}

/// <summary>The event wheel as older versions kept it.</summary>
public sealed class EventWheelCounterData
{
    public bool claimedFreeTurn;
    public int roll;
    public List<int> listId = [];

    [Offered] public void ResetAll() => (claimedFreeTurn, roll, listId) = (false, 0, []);
}
