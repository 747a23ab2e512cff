using Krelo.Data;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>The eight events that run for a while: which are on, for how long, and whether something waits in them. The street asks as well as the window.</summary>
public static class LimitedEvents
{
    static DataAccount Account => GameManager.Instance.dataAccount;
    static GeneralGameData Tables => ObjectDataManager.Instance.generalGameData;
    static RemoteConfigValue Switches => RemoteConfigValue.Now;
    static DataDailyLocal Today => ManagerFeatureMain.Instance.dataDaiLyResetOnDay;

    /// <summary>In which order a page is looked for when none was chosen.</summary>
    internal static readonly LimitedEventTab[] Order =
    [
        LimitedEventTab.EventSale, LimitedEventTab.EventLadder, LimitedEventTab.EventWheel, LimitedEventTab.EventViral,
        LimitedEventTab.EventLogin, LimitedEventTab.EventStage, LimitedEventTab.EventExchange, LimitedEventTab.EventLevelChallenges,
    ];

    // ---- when

    static bool IsOn(LimitedEventTab tab) => Switches.IsOn(tab) && (tab != LimitedEventTab.EventSale || Account.dataEventContinuousSpend.indexPackReward >= 0);

    public static TimeEvent? Period(LimitedEventTab tab) => tab switch
    {
        LimitedEventTab.EventSale => Account.dataEventContinuousSpend.timeEvent,
        LimitedEventTab.EventLadder => Account.dataEventLadder.timeEvent,
        LimitedEventTab.EventWheel => Account.dataEventWheel.timeEvent,
        LimitedEventTab.EventViral => Account.dataEventViral.timeEvent,
        LimitedEventTab.EventStage => Account.dataEventStage.timeEvent,
        LimitedEventTab.EventLogin => Account.dataEventLogin.timeEvent,
        LimitedEventTab.EventExchange => Account.dataEventExchange.timeEvent,
        LimitedEventTab.EventLevelChallenges => Account.dataEventLevelChallenges.timeEvent,
        _ => null,
    };

    /// <summary>How long it still runs; zero if it doesn't, or while nobody knows the time.</summary>
    public static TimeSpan Left(LimitedEventTab tab)
    {
        if (UtilityGame.serverNow is not { } now || !IsOn(tab) || Period(tab) is not { timeEnd.Length: > 0 } period) return TimeSpan.Zero;
        var left = UtilityGame.ConvertStringTime(period.timeEnd) - now;
        return left > TimeSpan.Zero ? left : TimeSpan.Zero;
    }

    public static bool IsAnyOn => Order.Any(tab => Left(tab) > TimeSpan.Zero);

    /// <summary>Nobody is called to the street for the door frame alone.</summary>
    public static bool IsWorthACard => Order.Any(tab => tab != LimitedEventTab.EventLevelChallenges && Left(tab) > TimeSpan.Zero);

    // ---- news

    /// <summary>Its page was looked at today.</summary>
    public static ref bool Seen(LimitedEventTab tab)
    {
        var day = Today;
        switch (tab)
        {
            case LimitedEventTab.EventSale: return ref day.wasNotiLimitedEventSale;
            case LimitedEventTab.EventLadder: return ref day.wasNotiLimitedEventLadder;
            case LimitedEventTab.EventWheel: return ref day.wasNotiLimitedEventWheel;
            case LimitedEventTab.EventViral: return ref day.wasNotiLimitedEventViral;
            case LimitedEventTab.EventStage: return ref day.wasNotiLimitedEventStage;
            case LimitedEventTab.EventLogin: return ref day.wasNotiLimitedEventLogin;
            case LimitedEventTab.EventExchange: return ref day.wasNotiLimitedEventExchange;
            default: return ref day.wasNotiLimitedEventLevelChallenges;
        }
    }

    /// <summary>A red dot: how much waits, or below 0 that the page is new today.</summary>
    public static int News(LimitedEventTab tab) =>
        Waiting(tab) is > 0 and var count ? count : !Seen(tab) || tab == LimitedEventTab.EventLevelChallenges && GrowthChart.IsFree ? -1 : 0;

    /// <summary>The first page where something can be taken.</summary>
    public static LimitedEventTab? WithGift => Order.Where(tab => Left(tab) > TimeSpan.Zero && Waiting(tab) > 0).Cast<LimitedEventTab?>().FirstOrDefault();

    /// <summary>How many gifts can be taken.</summary>
    static int Waiting(LimitedEventTab tab)
    {
        switch (tab)
        {
            case LimitedEventTab.EventSale:
                var sale = Account.dataEventContinuousSpend;
                int days = Tables.allDataEventSale.ElementAtOrDefault(sale.indexPackReward)?.DaysSaleData.Count ?? 0;
                return Math.Min(sale.numberDaycomplete, days) - sale.allRewardHasReceived.Count;
            case LimitedEventTab.EventLadder:
                var ladder = Account.dataEventLadder;
                return Tables.allDataEventLadder.Count(goal => goal.winRequired <= ladder.CurrentWinLadderWeek && !ladder.allRewardLadderReceived.Contains(goal.id));
            case LimitedEventTab.EventWheel:
                var wheel = Account.dataEventWheel;
                int free = !wheel.claimedFreeTurn && GameManager.Instance.GetMaxPremiumUser() > TypePremiumUser.None ? 1 : 0;
                return free + Tables.eventWheelData.listRollPrizeData.Where((prize, i) => prize.roll <= wheel.roll && !wheel.ClaimedRollPrize(i)).Count();
            case LimitedEventTab.EventViral:
                return UtilityGame.serverNow is not { } now ? 0 : Hours(now).Count(hour => hour.IsInTime(now.TimeOfDay) && !Account.dataEventViral.allRewardViralReceived.Contains(hour.idDefine));
            case LimitedEventTab.EventStage:
                return Account.dataEventStage.allIdEventStageComplete.Count - Account.dataEventStage.allRewardStageReceived.Count;
            case LimitedEventTab.EventLogin:
                return Math.Min(Account.dataEventLogin.numberDayLogin, Tables.allDataEventLogin.Count) - Account.dataEventLogin.allRewardLoginReceived.Count;
            case LimitedEventTab.EventLevelChallenges: return GrowthChart.Waiting;
            default: return 0;
        }
    }

    /// <summary>The hours of a day on which a house is open.</summary>
    internal static IEnumerable<EventViralData> Hours(DateTime day) =>
        ObjectDataHelper.GetDataEventViralByDay(((int)day.DayOfWeek + 6) % 7).OrderBy(hour => hour.timeStart.GetTime());
}
