namespace Krelo.Data;

/// <summary>What an achievement counts.</summary>
public enum AchievementType
{
    None, Level, Perfectionism, MonsterHunter, Combative, GenerousMan, Bloodthirsty, FearOfDeath, Immortal, Artificer, PerfectArmed, CombatExpert,
    CavalrymanIsNothing, ObnoxiousInsect, StopFallOnIce, CantBeBlowedByWind, DragonSlayer, InsectAgain, BecomeAGod, BattleTime, GoodGambler,
    UnluckyMan, RoadToGlory,
}

/// <summary>One level of an achievement.</summary>
public class AchievementCsv : IComparable<AchievementCsv>
{
    public int id = -1;
    /// <summary>Localization key; for maps it also contains the difficulty.</summary>
    public string idString = "";
    string rawName = "";
    public string localizeName = "";
    public AchievementType type;
    public int totalSteps;
    public int rewardValue;
    public Item reward = new();
    public bool isIncremental;
    /// <summary>Whether the progress must reach the total from below; otherwise it must fall to it.</summary>
    public bool isCompareGreater = true;
    public string androidServerId = "", iosServerId = "";
    public bool isLastOfType;
    public string description = "";
    public int oldStep = -1;
    public bool wasChange;

    public AchievementCsv() { }

    public AchievementCsv(CsvRow row)
    {
        id = row.Int("id");
        idString = row.String("idString");
        type = XMathf.ParseEnum<AchievementType>(row.String("type"));
        rawName = row.String("name");
        localizeName = row.String("localize");
        isIncremental = row.Bool("is_incremental");
        totalSteps = row.Int("total_steps");
        rewardValue = row.Int("reward_value");
        reward = row.Item("reward");
        isCompareGreater = row.Bool("is_compare_greater");
        androidServerId = row.String("android_server_key");
        iosServerId = row.String("ios_server_key");
    }

    public string name { get => Localize.GetLocalizedString(localizeName) is { Length: > 0 } text ? text : rawName; set => rawName = value; }

    /// <summary>Id at the platform's game service.</summary>
    public string ServerId => OperatingSystem.IsAndroid() ? androidServerId : OperatingSystem.IsIOS() ? iosServerId : "";

    /// <summary>The player's progress. A change is marked for synchronization with the game service.</summary>
    public int CurrentStep
    {
        get
        {
            int step = PlayerFacts.Instance.GetCurrentStepAchievement(this);
            if (step != oldStep && ServerId != "") { oldStep = step; wasChange = true; }
            return step;
        }
    }

    public bool IsRewarded => PlayerFacts.Instance.IsClaimedAchievement(id);
    public bool IsCanReward => !IsRewarded && (isCompareGreater ? CurrentStep >= totalSteps : CurrentStep <= totalSteps);

    /// <summary>Sort key: claimable achievements first, then by progress, claimed ones last.</summary>
    public float processSort
    {
        get
        {
            int step = CurrentStep;
            return IsCanReward ? -1 : IsRewarded ? 3 : isIncremental ? 1 - (float)step / totalSteps : 2;
        }
    }

    public int CompareTo(AchievementCsv? other)
    {
        if (other == null) return 1;
        int order = IsRewarded.CompareTo(other.IsRewarded);
        if (order == 0) order = processSort.CompareTo(other.processSort);
        return order != 0 ? order : type.CompareTo(other.type);
    }
}
