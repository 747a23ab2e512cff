using Krelo.Data;

namespace Krelo.Profile;

/// <summary>The daily quests.</summary>
public sealed partial class UserQuestData
{
    /// <summary>The level that the rewards are reckoned for.</summary>
    public int levelRewardQuest;
    public List<UserQuestState> allQuestState = [];

    public UserQuestState? GetQuest(int id) => allQuestState.Find(quest => quest.id == id);

    public void ClaimQuest(int id)
    {
        if (GetQuest(id) is { } quest) quest.wasClaim = true;
    }
}

/// <summary>How far one daily quest is.</summary>
public sealed partial class UserQuestState : IComparable<UserQuestState>
{
    public int id;
    public int value;
    /// <summary>The enemy to beat; 0 for quests that need none.</summary>
    public int target;
    public bool wasClaim;

    public bool isComplete => ObjectDataManager.Instance.questData.GetQuestById(id) is { } quest && value >= quest.Required;

    /// <summary>What can be claimed comes first, what was claimed last.</summary>
    public int CompareTo(UserQuestState? other)
    {
        if (other == null) return -1;
        int order = wasClaim.CompareTo(other.wasClaim);
        if (order == 0 && !wasClaim) order = other.isComplete.CompareTo(isComplete);
        return order != 0 ? order : id.CompareTo(other.id);
    }
}

/// <summary>What was achieved, and the figures behind it.</summary>
public sealed partial class UserAchievementData
{
    public List<int> achievementClaimed = [];
    public AllTimeCounterData allTimeCounterData = new();

    /// <summary>Adds what another hero did, from the time when each had figures of his own.</summary>
    public void AddCounter(AllTimeCounterData dataTemp)
    {
        var all = allTimeCounterData;
        all.totalPlayedTimeMinutes = ValueChecking.CheckedAdd(all.totalPlayedTimeMinutes, dataTemp.totalPlayedTimeMinutes);
        all.winBetTimes = Math.Min(all.winBetTimes, dataTemp.winBetTimes);
        all.spenedSoul = ValueChecking.CheckedAdd(all.spenedSoul, dataTemp.spenedSoul);
        all.winBattleCount = ValueChecking.CheckedAdd(all.winBattleCount, dataTemp.winBattleCount);
        all.winPVPBattleCount = ValueChecking.CheckedAdd(all.winPVPBattleCount, dataTemp.winPVPBattleCount);
        all.winPVPBattleInBetCount = ValueChecking.CheckedAdd(all.winPVPBattleInBetCount, dataTemp.winPVPBattleInBetCount);
        all.passBattleCount = ValueChecking.CheckedAdd(all.passBattleCount, dataTemp.passBattleCount);
        all.passPVPBattleCount = ValueChecking.CheckedAdd(all.passPVPBattleCount, dataTemp.passPVPBattleCount);
        all.passPVPBattleInBetCount = ValueChecking.CheckedAdd(all.passPVPBattleInBetCount, dataTemp.passPVPBattleInBetCount);
        foreach (var killed in dataTemp.killedEnemies) all.AddKilledEnemy(killed.enemyId, killed.number);
        foreach (int enemy in dataTemp.sawEnemies)
            if (!all.sawEnemies.Contains(enemy)) all.sawEnemies.Add(enemy);
    }
}

/// <summary>What was won and lost with bets in one season of duels.</summary>
public sealed partial class UserBetData
{
    public bool isEnable = true;
    public int session;
    public int totalGoldBetWin, totalGoldBetLose, totalSoulBetWin, totalSoulBetLose;

    public bool IsEnable => isEnable;

    public void ResetBetData(int session)
    {
        if (session == this.session) return;
        this.session = session;
        totalGoldBetWin = totalGoldBetLose = totalSoulBetWin = totalSoulBetLose = 0;
    }
}

/// <summary>The rewarded films of the main menu.</summary>
public sealed partial class UserAdsRewardData
{
    public bool isEnableVipSkip = true;
    public int countVideoMainInDay;
    public TimeInGame? lastTimeWatchVideo;
}

/// <summary>The welcome gifts.</summary>
public sealed partial class UserPlayGiftData : StateEventAndFeature
{
    public int currentGift;

    public UserPlayGiftData() { }

    public UserPlayGiftData(int currentGift)
    {
        SetState(true);
        this.currentGift = currentGift;
    }
}

/// <summary>The gifts for staying.</summary>
public sealed partial class UserDataOnlineGift
{
    public int idOnlineGiftCurent;
    public int timeInGameFromLastReceive;
}

/// <summary>The offer of the starter pack.</summary>
public sealed partial class UserStarterPackData : StateEventAndFeature
{
    public bool isCanBought;
    public TimeInGame? timeStartStarterPack;
    public bool isAutoShow;
    /// <summary>It is about to start.</summary>
    public bool wasActiveNext;
    public bool wasActive;
}

/// <summary>The offer that ends with the first purchase.</summary>
public sealed partial class UserFirstPurchaseData : StateEventAndFeature
{
    public bool wasClaim;

    public UserFirstPurchaseData() { }

    public UserFirstPurchaseData(bool wasClaim)
    {
        SetState(true);
        this.wasClaim = wasClaim;
    }

    public bool IsShow { get => !wasClaim; set => wasClaim = !value; }
}
