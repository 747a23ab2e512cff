namespace Krelo.Profile;

// The live events as stored in backups.

public sealed class UserDataEventSaleShort
{
    public int ip = -1, ndc, ild = -1;
    public List<int> ahr = [];
    public ShortTimeEvent te = new();

    public UserDataEventSaleShort() { }
    public UserDataEventSaleShort(UserDataEventContinuousSpend d) =>
        (ip, ndc, ild, ahr, te) = (d.indexPackReward, d.numberDaycomplete, d.indexLastDayComplete, d.allRewardHasReceived, new(d.timeEvent));
}

public sealed partial class UserDataEventContinuousSpend
{
    public UserDataEventContinuousSpend() { }
    public UserDataEventContinuousSpend(UserDataEventSaleShort d) =>
        (indexPackReward, numberDaycomplete, indexLastDayComplete, allRewardHasReceived, timeEvent) = (d.ip, d.ndc, d.ild, d.ahr, d.te.Full());
}

public sealed class ShortUserDataEventViral
{
    public List<int> rvr = [];
    public ShortTimeEvent te = new();

    public ShortUserDataEventViral() { }
    public ShortUserDataEventViral(UserDataEventViral d) => (rvr, te) = (d.allRewardViralReceived, new(d.timeEvent));
}

public sealed partial class UserDataEventViral
{
    public UserDataEventViral() { }
    public UserDataEventViral(ShortUserDataEventViral d) => (allRewardViralReceived, timeEvent) = (d.rvr, d.te.Full());
}

public sealed class ShortUserDataEventLogin
{
    public List<int> rlr = [];
    public int ndl;
    public ShortTimeEvent te = new();

    public ShortUserDataEventLogin() { }
    public ShortUserDataEventLogin(UserDataEventLogin d) => (rlr, ndl, te) = (d.allRewardLoginReceived, d.numberDayLogin, new(d.timeEvent));
}

public sealed partial class UserDataEventLogin
{
    public UserDataEventLogin() { }
    public UserDataEventLogin(ShortUserDataEventLogin d) => (allRewardLoginReceived, numberDayLogin, timeEvent) = (d.rlr, d.ndl, d.te.Full());
}

public sealed class ShortUserDataEventStage
{
    public ShortTimeEvent te = new();
    public List<int> rsr = [], esc = [];

    public ShortUserDataEventStage() { }
    public ShortUserDataEventStage(UserDataEventStage d) => (te, rsr, esc) = (new(d.timeEvent), d.allRewardStageReceived, d.allIdEventStageComplete);
}

public sealed partial class UserDataEventStage
{
    public UserDataEventStage() { }
    public UserDataEventStage(ShortUserDataEventStage d) => (timeEvent, allRewardStageReceived, allIdEventStageComplete) = (d.te.Full(), d.rsr, d.esc);
}

public sealed class ShortUserDataEventWheel
{
    public bool cf;
    public int ro;
    public List<int> ir = [];
    public ShortTimeEvent te = new();

    public ShortUserDataEventWheel() { }
    public ShortUserDataEventWheel(UserDataEventWheel d) => (cf, ro, ir, te) = (d.claimedFreeTurn, d.roll, d.listIdReward, new(d.timeEvent));
}

public sealed partial class UserDataEventWheel
{
    public UserDataEventWheel() { }
    public UserDataEventWheel(ShortUserDataEventWheel d) => (claimedFreeTurn, roll, listIdReward, timeEvent) = (d.cf, d.ro, d.ir, d.te.Full());
}

public sealed class ShortUserDataEventLadder
{
    public int cls;
    public List<int> wl = [], rlr = [];
    public ShortTimeEvent te = new();

    public ShortUserDataEventLadder() { }
    public ShortUserDataEventLadder(UserDataEventLadder d) =>
        (cls, wl, rlr, te) = (d.currentLadderSeason, d.winLadder, d.allRewardLadderReceived, new(d.timeEvent));
}

public sealed partial class UserDataEventLadder
{
    public UserDataEventLadder() { }
    public UserDataEventLadder(ShortUserDataEventLadder d) =>
        (currentLadderSeason, winLadder, allRewardLadderReceived, timeEvent) = (d.cls, d.wl, d.rlr, d.te.Full());
}

public sealed class ShortUserDataEventExchange
{
    public ShortTimeEvent te = new();
    public List<ShortRewardedExchange> re = [];

    public ShortUserDataEventExchange() { }
    public ShortUserDataEventExchange(UserDataEventExchange d) =>
        (te, re) = (new(d.timeEvent), [.. d.rewardedEvent.Select(reward => new ShortRewardedExchange(reward))]);
}

public sealed class ShortRewardedExchange
{
    public int i, t;

    public ShortRewardedExchange() { }
    public ShortRewardedExchange(RewardedExchange d) => (i, t) = (d.id, d.times);
}

public sealed partial class UserDataEventExchange
{
    public UserDataEventExchange() { }
    public UserDataEventExchange(ShortUserDataEventExchange d) =>
        (timeEvent, rewardedEvent) = (d.te.Full(), [.. d.re.Select(reward => new RewardedExchange(reward.i, reward.t))]);
}

public sealed class ShortUserDataEventLevelChallenges
{
    public ShortTimeEvent te = new();
    public List<ShortChallengesEventSelected> hc = [];

    public ShortUserDataEventLevelChallenges() { }
    public ShortUserDataEventLevelChallenges(UserDataEventLevelChallenges d) =>
        (te, hc) = (new(d.timeEvent), [.. d.historyChallenges.Select(one => new ShortChallengesEventSelected(one))]);
}

public sealed class ShortChallengesEventSelected
{
    public bool ie;
    public int hi, ids, lv;
    public List<int> rw = [], rsi = [];
    public string? ew;

    public ShortChallengesEventSelected() { }
    public ShortChallengesEventSelected(ChallengesEventSelected d) =>
        (ie, hi, ids, lv, rw, rsi, ew) = (d.isEnd, d.heroId, d.createIndexSlot, d.levelMaxReach, d.rewarded, d.rewardedSkinIds, d.endedWith);
}

public sealed partial class UserDataEventLevelChallenges
{
    public UserDataEventLevelChallenges() { }
    public UserDataEventLevelChallenges(ShortUserDataEventLevelChallenges d) =>
        (timeEvent, historyChallenges) = (d.te.Full(), [.. d.hc.Select(one => new ChallengesEventSelected(one))]);
}

public sealed partial class ChallengesEventSelected
{
    public ChallengesEventSelected(ShortChallengesEventSelected d) =>
        (isEnd, heroId, createIndexSlot, levelMaxReach, rewarded, rewardedSkinIds, endedWith) = (d.ie, d.hi, d.ids, d.lv, d.rw, d.rsi, d.ew);
}
