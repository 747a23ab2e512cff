using System.Reflection;

namespace Krelo.Profile;

// Stored data of the live events. To add an event, start here: add its enum member, its switch, its record, and the record's fields in the account and in
// backups. The rest belongs in its class in Events.

/// <summary>The live events, each with its own tab.</summary>
public enum LimitedEventTab { EventSale, EventLadder, EventWheel, EventViral, EventStage, EventLogin, EventExchange, EventLevelChallenges }

public static class LimitedEventSwitches
{
#pragma warning disable CS8524                             // unnamed values need no switch; a named value without one stays an error
    /// <summary>Name of the remote switch with the days of the event.</summary>
    public static string SwitchKey(this LimitedEventTab tab) => tab switch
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
        dataEventContinuousSpend = new(d.ecs);
        dataEventViral = new(d.ev);
        dataEventLogin = new(d.eln);
        dataEventStage = new(d.es);
        dataEventWheel = new(d.ew);
        dataEventLadder = new(d.elr);
        dataEventExchange = new(d.eex);
        dataEventLevelChallenges = new(d.elc);
    }
}

/// <summary>The backup formats of these records are in ShortEvents.cs. A new record doesn't need one: backups can contain it unchanged.</summary>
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
        ecs = new(d.dataEventContinuousSpend);
        ev = new(d.dataEventViral);
        eln = new(d.dataEventLogin);
        es = new(d.dataEventStage);
        ew = new(d.dataEventWheel);
        elr = new(d.dataEventLadder);
        eex = new(d.dataEventExchange);
        elc = new(d.dataEventLevelChallenges);
    }
}

/// <summary>The player's progress in a live event.</summary>
public abstract class LimitedEventRecord
{
    /// <summary>The run of the event to which the progress belongs.</summary>
    public TimeEvent? timeEvent;

    /// <summary>Restores the progress of an earlier run that is active again, for example after the event's date was wrong for a while.</summary>
    public virtual void RestoreProgress(LimitedEventRecord earlier)
    {
        foreach (var field in GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
            field.SetValue(this, field.GetValue(earlier));
    }
}

/// <summary>Event for purchases on several days.</summary>
public sealed partial class UserDataEventContinuousSpend : LimitedEventRecord
{
    public int indexPackReward = -1;
    public int indexLastDayComplete = -1;
    public int numberDaycomplete;
    public List<int> allRewardHasReceived = [];
    public bool isEnable = true;
}

/// <summary>Event for being online at certain times.</summary>
public sealed partial class UserDataEventViral : LimitedEventRecord
{
    public List<int> allRewardViralReceived = [];
}

/// <summary>Event for logging in every day.</summary>
public sealed partial class UserDataEventLogin : LimitedEventRecord
{
    public List<int> allRewardLoginReceived = [];
    public int numberDayLogin;
}

/// <summary>Event for winning certain stages.</summary>
public sealed partial class UserDataEventStage : LimitedEventRecord
{
    public List<int> allRewardStageReceived = [];
    public List<int> allIdEventStageComplete = [];
}

/// <summary>Event for winning on the Ladder.</summary>
public sealed partial class UserDataEventLadder : LimitedEventRecord
{
    public int currentLadderSeason;
    public List<int> winLadder = [];
    public List<int> allRewardLadderReceived = [];

    public int CurrentWinLadderWeek => winLadder.Sum();
}

/// <summary>Event with a prize wheel.</summary>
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

/// <summary>Event for exchanging items.</summary>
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

/// <summary>Number of times that a reward was claimed.</summary>
public sealed class RewardedExchange
{
    public int id, times;

    public RewardedExchange() { }

    public RewardedExchange(int id, int times)
    {
        this.id = id;
        this.times = times;
    }
}

/// <summary>Event for reaching levels with a selected hero.</summary>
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
        foreach (var challenge in historyChallenges.Where(challenge => !challenge.isEnd))
        {
            challenge.isEnd = true;
            challenge.endedWith = timeEvent?.timeStart;
        }
    }

    /// <summary>Does nothing: each hero can take the challenge only once, so all runs share one record.</summary>
    public override void RestoreProgress(LimitedEventRecord earlier) { }

    /// <summary>Continues a challenge that ended with this run, if the run is active again.</summary>
    public void Resume()
    {
        if (historyChallenges.Find(challenge => challenge.isEnd && challenge.endedWith != null && challenge.endedWith == timeEvent?.timeStart) is { } challenge)
        {
            challenge.isEnd = false;
            challenge.endedWith = null;
        }
    }
}

/// <summary>The challenge of a selected hero.</summary>
public sealed partial class ChallengesEventSelected
{
    public bool isEnd;
    public int heroId;
    public int createIndexSlot;
    public int levelMaxReach;
    public List<int> rewarded = [];
    public List<int> rewardedSkinIds = [];
    /// <summary>Start time of the event's run with which the challenge ended.</summary>
    public string? endedWith;

    public ChallengesEventSelected() { }

    public ChallengesEventSelected(int heroId, int createIndexSlot)
    {
        this.heroId = heroId;
        this.createIndexSlot = createIndexSlot;
    }
}
