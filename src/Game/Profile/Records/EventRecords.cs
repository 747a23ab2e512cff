using System.Reflection;

namespace Krelo.Profile;

// What the profile knows of the live events. A new one begins here: its name, its switch, its record, and that one's places in the account and in copies.
// Its class in Events says all the rest.

/// <summary>The live events, by their tabs.</summary>
public enum LimitedEventTab { EventSale, EventLadder, EventWheel, EventViral, EventStage, EventLogin, EventExchange, EventLevelChallenges }

public static class LimitedEventSwitches
{
#pragma warning disable CS8524                             // numbers without a name are no events; a name without a switch is an error
    /// <summary>What says on which days it runs.</summary>
    public static string Switch(this LimitedEventTab tab) => tab switch
    {
        LimitedEventTab.EventSale => "event_continuous_spend_on",
        LimitedEventTab.EventLadder => "event_ladder_on",
        LimitedEventTab.EventWheel => "event_spin_on",
        LimitedEventTab.EventViral => "event_viral_on",
        LimitedEventTab.EventStage => "event_stage_on",
        LimitedEventTab.EventLogin => "event_login_on",
        LimitedEventTab.EventExchange => "event_exchange_on",
        LimitedEventTab.EventLevelChallenges => "event_level_challenges_on",
    };
#pragma warning restore CS8524
}

public sealed partial class DataDailyLocal
{
    public bool wasNotiLimitedEventSale, wasNotiLimitedEventLadder, wasNotiLimitedEventViral, wasNotiLimitedEventStage,
        wasNotiLimitedEventLogin, wasNotiLimitedEventWheel, wasNotiLimitedEventExchange, wasNotiLimitedEventLevelChallenges;
}

public sealed partial class DataAccount
{
    public UserDataEventContinuousSpend dataEventContinuousSpend = new();
    public UserDataEventViral dataEventViral = new();
    public UserDataEventLogin dataEventLogin = new();
    public UserDataEventStage dataEventStage = new();
    public UserDataEventLadder dataEventLadder = new();
    public UserDataEventWheel dataEventWheel = new();
    public UserDataEventExchange dataEventExchange = new();
    public UserDataEventLevelChallenges dataEventLevelChallenges = new();

    void Unpack(ShortDataAccount d)
    {
        (dataEventContinuousSpend, dataEventViral, dataEventLogin, dataEventStage) = (new(d.ecs), new(d.ev), new(d.eln), new(d.es));
        (dataEventWheel, dataEventLadder, dataEventExchange, dataEventLevelChallenges) = (new(d.ew), new(d.elr), new(d.eex), new(d.elc));
    }
}

/// <summary>These have short forms of their own, in ShortEvents.cs. A new record needs none: a copy can hold it as it is.</summary>
public sealed partial class ShortDataAccount
{
    public UserDataEventSaleShort ecs = new();
    public ShortUserDataEventViral ev = new();
    public ShortUserDataEventLogin eln = new();
    public ShortUserDataEventStage es = new();
    public ShortUserDataEventWheel ew = new();
    public ShortUserDataEventLadder elr = new();
    public ShortUserDataEventExchange eex = new();
    public ShortUserDataEventLevelChallenges elc = new();

    void Pack(DataAccount d)
    {
        (ecs, ev, eln, es) = (new(d.dataEventContinuousSpend), new(d.dataEventViral), new(d.dataEventLogin), new(d.dataEventStage));
        (ew, elr, eex, elc) = (new(d.dataEventWheel), new(d.dataEventLadder), new(d.dataEventExchange), new(d.dataEventLevelChallenges));
    }
}

/// <summary>How far the player is in a live event.</summary>
public abstract class LimitedEventRecord
{
    /// <summary>Which run of the event that was.</summary>
    public TimeEvent? timeEvent;

    /// <summary>Another run was only thought to have begun: all is as it was in this one.</summary>
    public virtual void GoOn(LimitedEventRecord earlier)
    {
        foreach (var field in GetType().GetFields(BindingFlags.Instance | BindingFlags.Public)) field.SetValue(this, field.GetValue(earlier));
    }
}

/// <summary>Spending on several days in a row.</summary>
public sealed partial class UserDataEventContinuousSpend : LimitedEventRecord
{
    public int indexPackReward = -1;
    public int indexLastDayComplete = -1;
    public int numberDaycomplete;
    public List<int> allRewardHasReceived = [];
    public bool isEnable = true;
}

/// <summary>Telling others about the game.</summary>
public sealed partial class UserDataEventViral : LimitedEventRecord
{
    public List<int> allRewardViralReceived = [];
}

/// <summary>Coming back every day.</summary>
public sealed partial class UserDataEventLogin : LimitedEventRecord
{
    public List<int> allRewardLoginReceived = [];
    public int numberDayLogin;
}

/// <summary>Winning certain stages.</summary>
public sealed partial class UserDataEventStage : LimitedEventRecord
{
    public List<int> allRewardStageReceived = [];
    public List<int> allIdEventStageComplete = [];
}

/// <summary>Winning on the ladder.</summary>
public sealed partial class UserDataEventLadder : LimitedEventRecord
{
    public int currentLadderSeason;
    public List<int> winLadder = [];
    public List<int> allRewardLadderReceived = [];

    public int CurrentWinLadderWeek => winLadder.Sum();
}

/// <summary>The wheel that only turns now and then.</summary>
public sealed partial class UserDataEventWheel : LimitedEventRecord
{
    public bool claimedFreeTurn;
    public int roll;
    public List<int> listIdReward = [];

    public void IncreaseEventWheelRoll(int count)
    {
        roll = ValueChecking.CheckedAdd(roll, count);
        GameManager.Instance.PostEvent(EventID.UpdateNotiEvent);
    }

    public bool ClaimedRollPrize(int id) => listIdReward.Contains(id);
}

/// <summary>Bringing things and taking others home.</summary>
public sealed partial class UserDataEventExchange : LimitedEventRecord
{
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
public sealed partial class UserDataEventLevelChallenges : LimitedEventRecord
{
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
        foreach (var challenge in historyChallenges.Where(challenge => !challenge.isEnd)) (challenge.isEnd, challenge.endedWith) = (true, timeEvent?.timeStart);
    }

    /// <summary>Every hero is measured once, whatever run it was.</summary>
    public override void GoOn(LimitedEventRecord earlier) { }

    /// <summary>The challenge that ended with this run goes on, if the run does.</summary>
    public void Resume()
    {
        if (historyChallenges.Find(challenge => challenge.isEnd && challenge.endedWith != null && challenge.endedWith == timeEvent?.timeStart) is { } challenge)
            (challenge.isEnd, challenge.endedWith) = (false, null);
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
    /// <summary>The beginning of the run with which it ended.</summary>
    public string? endedWith;

    public ChallengesEventSelected() { }
    public ChallengesEventSelected(int heroId, int createIndexSlot) => (this.heroId, this.createIndexSlot) = (heroId, createIndexSlot);
}
