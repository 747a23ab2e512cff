namespace Krelo.Profile;

// How far the player is in each live event, and which run of the event that was.

/// <summary>Spending on several days in a row.</summary>
public sealed partial class UserDataEventContinuousSpend
{
    public int indexPackReward = -1;
    public int indexLastDayComplete = -1;
    public int numberDaycomplete;
    public TimeEvent? timeEvent;
    public List<int> allRewardHasReceived = [];
    public bool isEnable = true;
}

/// <summary>Telling others about the game.</summary>
public sealed partial class UserDataEventViral
{
    public List<int> allRewardViralReceived = [];
    public TimeEvent? timeEvent;
}

/// <summary>Coming back every day.</summary>
public sealed partial class UserDataEventLogin
{
    public List<int> allRewardLoginReceived = [];
    public int numberDayLogin;
    public TimeEvent? timeEvent;
}

/// <summary>Winning certain stages.</summary>
public sealed partial class UserDataEventStage
{
    public List<int> allRewardStageReceived = [];
    public List<int> allIdEventStageComplete = [];
    public TimeEvent? timeEvent;
}

/// <summary>Winning on the ladder.</summary>
public sealed partial class UserDataEventLadder
{
    public int currentLadderSeason;
    public List<int> winLadder = [];
    public List<int> allRewardLadderReceived = [];
    public TimeEvent? timeEvent;

    public int CurrentWinLadderWeek => winLadder.Sum();
}

/// <summary>The wheel that only turns now and then.</summary>
public sealed partial class UserDataEventWheel
{
    public bool claimedFreeTurn;
    public int roll;
    public List<int> listIdReward = [];
    public TimeEvent? timeEvent;

    public void IncreaseEventWheelRoll(int count)
    {
        roll = ValueChecking.CheckedAdd(roll, count);
        GameManager.Instance.PostEvent(EventID.UpdateNotiEvent);
    }

    public bool ClaimedRollPrize(int id) => listIdReward.Contains(id);
}

/// <summary>Bringing things and taking others home.</summary>
public sealed partial class UserDataEventExchange
{
    public TimeEvent? timeEvent;
    public List<RewardedExchange> rewardedEvent = [];

    public int NumberTimesClaim(int id) => rewardedEvent.Find(reward => reward.id == id)?.times ?? 0;

    public void ClaimExchange(int id)
    {
        if (rewardedEvent.Find(reward => reward.id == id) is { } known) known.times++;
        else rewardedEvent.Add(new(id, 1));
    }
}

/// <summary>How often a reward was taken.</summary>
public sealed class RewardedExchange
{
    public int id, times;

    public RewardedExchange() { }
    public RewardedExchange(int id, int times) => (this.id, this.times) = (id, times);
}

/// <summary>Climbing to a level with one hero.</summary>
public sealed partial class UserDataEventLevelChallenges
{
    public TimeEvent? timeEvent;
    public List<ChallengesEventSelected> historyChallenges = [];

    public void ChallengesLevel(int heroId, int createIndexSlot)
    {
        if (GetEventData(heroId) is { } known) known.createIndexSlot = createIndexSlot;
        else historyChallenges.Add(new(heroId, createIndexSlot));
    }

    public ChallengesEventSelected? GetCurrentData() => historyChallenges.Find(challenge => !challenge.isEnd);
    public ChallengesEventSelected? GetEventData(int currentHeroID) => historyChallenges.Find(challenge => challenge.heroId == currentHeroID);

    public void EndAllChallenges()
    {
        foreach (var challenge in historyChallenges) challenge.isEnd = true;
    }
}

/// <summary>The hero whom the player sent into the challenge.</summary>
public sealed partial class ChallengesEventSelected
{
    public bool isEnd;
    public int heroId;
    public int createIndexSlot;
    public int levelMaxReach;
    public List<int> rewarded = [];
    public List<int> rewardedSkinIds = [];

    public ChallengesEventSelected() { }
    public ChallengesEventSelected(int heroId, int createIndexSlot) => (this.heroId, this.createIndexSlot) = (heroId, createIndexSlot);
}
