namespace Krelo.Profile;

/// <summary>Lifetime statistics of the player.</summary>
public sealed partial class AllTimeCounterData
{
    /// <summary>Whether the separate statistics of each hero, from older versions, have been merged.</summary>
    public bool isConvert;
    public List<int> sawEnemies = [];
    public List<KilledEnemyCounter> killedEnemies = [];
    public long spenedSoul;
    public int passBattleCount, winBattleCount;
    public int passPVPBattleCount, winPVPBattleCount;
    public int passPVPBattleInBetCount, winPVPBattleInBetCount;
    public int bestPVPRank = 1_000_000;
    /// <summary>Duration of the shortest duel won, in seconds.</summary>
    public int winBetTimes = 360;
    public int highestWinstreak, highestCombo;
    /// <summary>Current winning streak in duels and on the Ladder.</summary>
    public int winsInRow;
    public int joinedBattesArena;
    public int totalPlayedTimeMinutes;
    public TimeInGame? createTime = new(Engine.Time.LocalNow);
    public int highestElo;
    [PublicApi] public int passSurvivalBattleCount, winSurvivalBattleCount;
    /// <summary>Ids of the one-time drop groups that have dropped, for each stage (map × 15 + stage).</summary>
    public List<List<int>> allGroupDroppedItemMap = [];
    public long score;

    public long SpenedSoul { get => spenedSoul; set => spenedSoul = value; }
    public long Score { get => score; set => score = value; }
    public int PassPVEBattleCount { get => passBattleCount; set => passBattleCount = value; }
    public int WinPVEBattleCount { get => winBattleCount; set => winBattleCount = value; }
    public int LosePVEBattleCount => passBattleCount - winBattleCount;
    public int PassPVPBattleCount { get => passPVPBattleCount; set => passPVPBattleCount = value; }
    public int WinPVPBattleCount { get => winPVPBattleCount; set => winPVPBattleCount = value; }
    [PublicApi] public int LosePVPBattleCount => passPVPBattleCount - winPVPBattleCount;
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
    /// <summary>Sets the creation date when the first hero is created. Later calls have no effect.</summary>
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

    [PublicApi] public int GetKilledEnemy(string enemyId) => killedEnemies.Find(killed => killed.enemyId == enemyId)?.number ?? 0;
    public int GetAllKilledEnemies() => (int)Math.Min(killedEnemies.Sum(killed => (long)killed.number), int.MaxValue);
    public int GetTotalKilledEnemyType() => killedEnemies.Count;
}

/// <summary>Number of defeated enemies of one kind.</summary>
public sealed class KilledEnemyCounter
{
    /// <summary>The enemy's id as text.</summary>
    public string enemyId = "";
    public int number;

    public KilledEnemyCounter() { }

    public KilledEnemyCounter(string enemyId, int number)
    {
        this.enemyId = enemyId;
        this.number = number;
    }

    public void Add(int delta) => number = ValueChecking.CheckedAdd(number, delta);
}

/// <summary>Daily statistics of the player.</summary>
public sealed class DailyCounterData
{
    public int bestSurvivalTime, winPVPBattleCount, watchAdsCount, watchAdsRewardMainCount;

    public int BestSurvivalTime { get => bestSurvivalTime; set => bestSurvivalTime = value; }
    public int WinPVPBattleCount { get => winPVPBattleCount; set => winPVPBattleCount = value; }
    public int WatchAdsCount { get => watchAdsCount; set => watchAdsCount = value; }
    [PublicApi] public int WatchAdsRewardMainCount { get => watchAdsRewardMainCount; set => watchAdsRewardMainCount = value; }

    /// <summary>Resets only the survival time; the other counters continue.</summary>
    public void Reset() => bestSurvivalTime = 0;
}

/// <summary>Number of shares and invitations today.</summary>
public sealed class AllSlotDailyCounterData
{
    public int shareNumber, inviteNumber;

    public int ShareNumber { get => shareNumber; set => shareNumber = value; }
    public int InviteNumber { get => inviteNumber; set => inviteNumber = value; }

    public void Reset() => shareNumber = inviteNumber = 0;
}

/// <summary>The player's score in the autumn event.</summary>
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

/// <summary>Total money spent, in the prices of the tables.</summary>
public sealed class SpentMoneyCounter
{
    public float spentMoney;

    public float SpentMoney { get => spentMoney; set => spentMoney = value; }
}

/// <summary>Purchases in the members' shop since the last daily reset.</summary>
public sealed class BuyItemPremiumUserData
{
    public List<int> listId = [];

    public void Save() => GameCounter.Instance.SaveBuyItemPremiumUserData();
    public void Reset() => listId = [];
}

/// <summary>Data of the event wheel in the format of older versions.</summary>
public sealed class EventWheelCounterData
{
    public bool claimedFreeTurn;
    public int roll;
    public List<int> listId = [];

    [PublicApi] public void ResetAll()
    {
        claimedFreeTurn = false;
        roll = 0;
        listId = [];
    }
}
