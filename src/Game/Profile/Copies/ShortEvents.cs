/*
 * Converts the progress of the live events to compact copies for a backup and back. Each event has
 * a pair of mirrored constructors, and its period goes through ShortTimeEvent one way and Full the
 * other. Lists of numbers are handed over as the same object, while the exchange rewards and
 * challenge history are rebuilt entry by entry. The short names are local to each class: the same
 * name can stand for different values in two events.
 */
namespace Krelo.Profile;

// The live events as stored in backups.

public sealed class UserDataEventSaleShort
{
    /// <summary>
    /// The two indexes start at -1, so an untouched copy doesn't claim the first pack or the first
    /// day, both at index 0; the count of days starts at 0.
    /// </summary>
    public int ip = -1, ndc, ild = -1;
    public List<int> ahr = [];
    public ShortTimeEvent te = new();

    public UserDataEventSaleShort() { }

    /// <summary>
    /// Despite the name of this class, its counterpart is the continuous spending event, not one
    /// called a sale.
    /// </summary>
    public UserDataEventSaleShort(UserDataEventContinuousSpend d)
    {
        ip = d.indexPackReward;
        ndc = d.numberDaycomplete;
        ild = d.indexLastDayComplete;
        // Passes on the list itself, so a reward received before the backup is written out appears
        // here as well.
        ahr = d.allRewardHasReceived;
        te = new(d.timeEvent);
    }
}

public sealed partial class UserDataEventContinuousSpend
{
    public UserDataEventContinuousSpend() { }

    public UserDataEventContinuousSpend(UserDataEventSaleShort d)
    {
        indexPackReward = d.ip;
        numberDaycomplete = d.ndc;
        indexLastDayComplete = d.ild;
        allRewardHasReceived = d.ahr;
        // Full is called without a null check; the initial value of te covers a copy whose period
        // was never filled.
        timeEvent = d.te.Full();
    }
}

public sealed class ShortUserDataEventViral
{
    public List<int> rvr = [];
    public ShortTimeEvent te = new();

    public ShortUserDataEventViral() { }

    public ShortUserDataEventViral(UserDataEventViral d)
    {
        // The same list object as in the live event, not a snapshot.
        rvr = d.allRewardViralReceived;
        te = new(d.timeEvent);
    }
}

public sealed partial class UserDataEventViral
{
    public UserDataEventViral() { }

    public UserDataEventViral(ShortUserDataEventViral d)
    {
        allRewardViralReceived = d.rvr;
        timeEvent = d.te.Full();
    }
}

public sealed class ShortUserDataEventLogin
{
    /// <summary>
    /// Here rlr holds the login rewards; in the ladder copy the same name holds ladder rewards.
    /// </summary>
    public List<int> rlr = [];
    public int ndl;
    public ShortTimeEvent te = new();

    public ShortUserDataEventLogin() { }

    public ShortUserDataEventLogin(UserDataEventLogin d)
    {
        rlr = d.allRewardLoginReceived;
        ndl = d.numberDayLogin;
        te = new(d.timeEvent);
    }
}

public sealed partial class UserDataEventLogin
{
    public UserDataEventLogin() { }

    public UserDataEventLogin(ShortUserDataEventLogin d)
    {
        // After this the event and the backup object share one list, so the backup shouldn't be
        // reused for a second record that is meant to be independent.
        allRewardLoginReceived = d.rlr;
        numberDayLogin = d.ndl;
        timeEvent = d.te.Full();
    }
}

public sealed class ShortUserDataEventStage
{
    public ShortTimeEvent te = new();
    public List<int> rsr = [], esc = [];

    public ShortUserDataEventStage() { }

    public ShortUserDataEventStage(UserDataEventStage d)
    {
        te = new(d.timeEvent);
        // Rewards and completed stages are separate lists, both shared with the live event. They
        // have the same type, so exchanging them would go unnoticed by the compiler.
        rsr = d.allRewardStageReceived;
        esc = d.allIdEventStageComplete;
    }
}

public sealed partial class UserDataEventStage
{
    public UserDataEventStage() { }

    public UserDataEventStage(ShortUserDataEventStage d)
    {
        timeEvent = d.te.Full();
        allRewardStageReceived = d.rsr;
        allIdEventStageComplete = d.esc;
    }
}

public sealed class ShortUserDataEventWheel
{
    public bool cf;
    public int ro;
    public List<int> ir = [];
    public ShortTimeEvent te = new();

    public ShortUserDataEventWheel() { }

    public ShortUserDataEventWheel(UserDataEventWheel d)
    {
        // The free turn's flag travels with the period, so restoring doesn't grant the turn again
        // within a period in which it was claimed.
        cf = d.claimedFreeTurn;
        ro = d.roll;
        ir = d.listIdReward;
        te = new(d.timeEvent);
    }
}

public sealed partial class UserDataEventWheel
{
    public UserDataEventWheel() { }

    public UserDataEventWheel(ShortUserDataEventWheel d)
    {
        claimedFreeTurn = d.cf;
        roll = d.ro;
        listIdReward = d.ir;
        timeEvent = d.te.Full();
    }
}

public sealed class ShortUserDataEventLadder
{
    public int cls;
    public List<int> wl = [], rlr = [];
    public ShortTimeEvent te = new();

    public ShortUserDataEventLadder() { }

    public ShortUserDataEventLadder(UserDataEventLadder d)
    {
        // Stored beside the wins and rewards, so all three come back as they stood together in one
        // season.
        cls = d.currentLadderSeason;
        wl = d.winLadder;
        rlr = d.allRewardLadderReceived;
        te = new(d.timeEvent);
    }
}

public sealed partial class UserDataEventLadder
{
    public UserDataEventLadder() { }

    public UserDataEventLadder(ShortUserDataEventLadder d)
    {
        currentLadderSeason = d.cls;
        winLadder = d.wl;
        allRewardLadderReceived = d.rlr;
        timeEvent = d.te.Full();
    }
}

public sealed class ShortUserDataEventExchange
{
    public ShortTimeEvent te = new();
    public List<ShortRewardedExchange> re = [];

    public ShortUserDataEventExchange() { }

    public ShortUserDataEventExchange(UserDataEventExchange d)
    {
        te = new(d.timeEvent);
        // Creates a new entry per reward, so later exchanges don't alter the counts in this copy.
        re = [.. d.rewardedEvent.Select(reward => new ShortRewardedExchange(reward))];
    }
}

public sealed class ShortRewardedExchange
{
    public int i, t;

    public ShortRewardedExchange() { }

    public ShortRewardedExchange(RewardedExchange d)
    {
        i = d.id;
        t = d.times;
    }
}

public sealed partial class UserDataEventExchange
{
    public UserDataEventExchange() { }

    public UserDataEventExchange(ShortUserDataEventExchange d)
    {
        timeEvent = d.te.Full();
        // Both arguments are int, so their order matters: a reward with id 4 taken 2 times is
        // stored as i = 4, t = 2 and comes back as RewardedExchange(4, 2).
        rewardedEvent = [.. d.re.Select(reward => new RewardedExchange(reward.i, reward.t))];
    }
}

public sealed class ShortUserDataEventLevelChallenges
{
    public ShortTimeEvent te = new();
    public List<ShortChallengesEventSelected> hc = [];

    public ShortUserDataEventLevelChallenges() { }

    public ShortUserDataEventLevelChallenges(UserDataEventLevelChallenges d)
    {
        te = new(d.timeEvent);
        // Keeps the order of the history. The entries are new, but the reward lists inside each
        // are still those of the live entry.
        hc = [.. d.historyChallenges.Select(one => new ShortChallengesEventSelected(one))];
    }
}

public sealed class ShortChallengesEventSelected
{
    /// <summary>
    /// Here ie stands for isEnd and starts as false, whereas in the bet copy it stands for isEnable
    /// and starts as true.
    /// </summary>
    public bool ie;
    public int hi, ids, lv;
    public List<int> rw = [], rsi = [];
    /// <summary>
    /// May be null, and null passes unchanged in both directions.
    /// </summary>
    public string? ew;

    public ShortChallengesEventSelected() { }

    public ShortChallengesEventSelected(ChallengesEventSelected d)
    {
        ie = d.isEnd;
        hi = d.heroId;
        ids = d.createIndexSlot;
        lv = d.levelMaxReach;
        rw = d.rewarded;
        rsi = d.rewardedSkinIds;
        ew = d.endedWith;
    }
}

public sealed partial class UserDataEventLevelChallenges
{
    public UserDataEventLevelChallenges() { }

    public UserDataEventLevelChallenges(ShortUserDataEventLevelChallenges d)
    {
        timeEvent = d.te.Full();
        // Every stored challenge becomes a new entry, ended ones included, since nothing is
        // filtered by isEnd.
        historyChallenges = [.. d.hc.Select(one => new ChallengesEventSelected(one))];
    }
}

public sealed partial class ChallengesEventSelected
{
    public ChallengesEventSelected(ShortChallengesEventSelected d)
    {
        isEnd = d.ie;
        heroId = d.hi;
        createIndexSlot = d.ids;
        levelMaxReach = d.lv;
        // Hands over the stored lists without copying, so they must not be null if the record's
        // users expect lists; their initial values are empty lists.
        rewarded = d.rw;
        rewardedSkinIds = d.rsi;
        endedWith = d.ew;
    }
}
