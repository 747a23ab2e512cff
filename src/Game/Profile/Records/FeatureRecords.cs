using Krelo.Data;

namespace Krelo.Profile;

/// <summary>The current daily quests.</summary>
public sealed partial class UserQuestData
{
    /// <summary>Hero level by which the rewards are calculated.</summary>
    public int levelRewardQuest;
    public List<UserQuestState> allQuestState = [];

    public UserQuestState? GetQuest(int id) => allQuestState.Find(quest => quest.id == id);

    public void ClaimQuest(int id)
    {
        if (GetQuest(id) is { } quest) quest.wasClaim = true;
    }
}

/// <summary>Progress of a daily quest.</summary>
public sealed partial class UserQuestState : IComparable<UserQuestState>
{
    public int id;
    public int value;
    /// <summary>Id of the enemy to defeat; 0 for other quests.</summary>
    public int target;
    public bool wasClaim;

    public bool isComplete => ObjectDataManager.Instance.questData.GetQuestById(id) is { } quest && value >= quest.Required;

    /// <summary>Sorts claimable quests first and claimed ones last.</summary>
    public int CompareTo(UserQuestState? other)
    {
        if (other == null) return -1;
        int order = wasClaim.CompareTo(other.wasClaim);
        if (order == 0 && !wasClaim) order = other.isComplete.CompareTo(isComplete);
        return order != 0 ? order : id.CompareTo(other.id);
    }
}

/// <summary>Claimed achievements, and the statistics behind them.</summary>
public sealed partial class UserAchievementData
{
    public List<int> achievementClaimed = [];
    public AllTimeCounterData allTimeCounterData = new();

    /// <summary>Adds the statistics of another hero. Older versions counted separately for each hero.</summary>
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

/// <summary>Amounts won and lost by bets in a season of duels.</summary>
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

/// <summary>The rewarded videos of the main menu.</summary>
public sealed partial class UserAdsRewardData
{
    /// <summary>Settings key of the rewards that today's videos have paid. Deleted on a new day.</summary>
    public const string KeySaveRewarded = "RewardedInDay";

    public bool isEnableVipSkip = true;
    public int countVideoMainInDay;
    public TimeInGame? lastTimeWatchVideo;
}

/// <summary>Progress of the welcome gifts.</summary>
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

/// <summary>Progress of the online gifts.</summary>
public sealed partial class UserDataOnlineGift
{
    public int idOnlineGiftCurent;
    public int timeInGameFromLastReceive;
}

/// <summary>State of the starter package offer.</summary>
public sealed partial class UserStarterPackData : StateEventAndFeature
{
    public bool isCanBought;
    public TimeInGame? timeStartStarterPack;
    public bool isAutoShow;
    /// <summary>Whether the offer is about to start.</summary>
    public bool wasActiveNext;
    public bool wasActive;
}

/// <summary>State of the offer for the first purchase.</summary>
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
