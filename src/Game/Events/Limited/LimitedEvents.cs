using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>Schedule and state of all limited events: which ones are running, for how long, and whether rewards can be claimed.</summary>
public static class LimitedEvents
{
    /// <summary>Instances for queries, by tab. The window creates its own ones, which have pages.</summary>
    static readonly ILimitedEvent[] all = [.. Enum.GetValues<LimitedEventTab>().Select(Create)];

    /// <summary>Order in which a tab is selected automatically.</summary>
    internal static readonly LimitedEventTab[] Order = [.. Enum.GetValues<LimitedEventTab>().OrderBy(tab =>
        Of(tab).SelectedAfter is { } other ? (int)other + 0.5f : (int)tab)];

    static RemoteConfigValue Config => RemoteConfigValue.Instance;

#pragma warning disable CS8524                             // an unnamed enum value can't occur, but a missing case must stay an error
    internal static ILimitedEvent Create(LimitedEventTab tab) => tab switch
    {
        LimitedEventTab.EventSale => new ControlTabLimitedEventSale(),
        LimitedEventTab.EventLadder => new ControlTabLimitedEventLadder(),
        LimitedEventTab.EventWheel => new ControlTabLimitedEventWheel(),
        LimitedEventTab.EventViral => new ControlTabLimitedEventViral(),
        LimitedEventTab.EventStage => new ControlTabLimitedEventStage(),
        LimitedEventTab.EventLogin => new ControlTabLimitedEventLogin(),
        LimitedEventTab.EventExchange => new ControlTabLimitedEventExchange(),
        LimitedEventTab.EventLevelChallenges => new ControlTabLimitedEventLevel(),
    };
#pragma warning restore CS8524

    static ILimitedEvent Of(LimitedEventTab tab) => all[(int)tab];

    /// <summary>Icons and text keys of the tabs.</summary>
    internal static (string Icon, string Name)[] TabLabels => Array.ConvertAll(all, one => one.TabLabel);

    // ---- schedule

    public static TimeEvent? Period(LimitedEventTab tab) => Of(tab).Record.timeEvent;

    /// <summary>Remaining time of an event; zero if it isn't running or the server time is unknown.</summary>
    public static TimeSpan Left(LimitedEventTab tab)
    {
        if (UtilityGame.serverNow is not { } now || !Config.IsOn(tab) || !Of(tab).HasGifts || Period(tab) is not { timeEnd.Length: > 0 } period)
            return TimeSpan.Zero;
        var left = UtilityGame.ConvertStringTime(period.timeEnd) - now;
        return left > TimeSpan.Zero ? left : TimeSpan.Zero;
    }

    public static bool IsAnyOn => Order.Any(tab => Left(tab) > TimeSpan.Zero);
    public static bool IsWorthACard => Order.Any(tab => Of(tab).IsWorthACard && Left(tab) > TimeSpan.Zero);

    /// <summary>The running events and their start times as a text, for detecting changes.</summary>
    internal static string DescribeRunning() => string.Join(' ', Order.Where(Config.IsOn).Select(tab => tab + Config.GetTimeStartEvent(tab, new()).timeStart));

    /// <summary>Starts a new run if the configured start has changed. If only the end has changed, the current run continues.</summary>
    internal static void CheckPeriod(LimitedEventTab tab)
    {
        var one = Of(tab);
        var stored = Period(tab);
        var offered = Config.GetTimeStartEvent(tab, stored ?? new());
        bool isOther = !string.IsNullOrEmpty(offered.timeStart) && !offered.Equals(stored);
        if (!Config.IsOn(tab))
        {
            if (isOther || Config.IsEventOver(tab)) one.OnEnded();
            return;
        }
        if (isOther) StartRun(tab, offered);
        else if (stored != null) stored.timeEnd = offered.timeEnd;
        one.OnVisit();
    }

    static void StartRun(LimitedEventTab tab, TimeEvent run)
    {
        var one = Of(tab);
        var record = Of(tab).Record;
        bool isFirst = string.IsNullOrEmpty(record.timeEvent?.timeStart);
        if (!isFirst)
        {
            one.OnReplaced();
            EarlierRuns.Save($"{tab}", record.timeEvent!.timeStart!, record);
        }
        if (EarlierRuns.Find($"{tab}", run.timeStart!, record.GetType()) is LimitedEventRecord earlier)
        {
            record.RestoreProgress(earlier);
            one.NewDay();
        }
        else one.OnStarted(isFirst);
        record.timeEvent = run;
    }

    internal static void NewDay()
    {
        foreach (var one in all) one.NewDay();
    }

    // ---- notifications

    /// <summary>Reference to the flag that tells whether an event's page was seen today.</summary>
    public static ref bool SeenFlag(LimitedEventTab tab) => ref Of(tab).SeenFlag(ManagerFeatureMain.Instance.dataDaiLyResetOnDay);

    /// <summary>Value for the red dot: the number of rewards to claim, or below 0 if the page is new today.</summary>
    public static int DotCount(LimitedEventTab tab) => Of(tab).Waiting is > 0 and var count ? count : !SeenFlag(tab) || Of(tab).CanStartChallenge ? -1 : 0;

    /// <summary>The first running event with a reward to claim; null if there is none.</summary>
    public static LimitedEventTab? FirstWithReward => Order.Where(tab => Left(tab) > TimeSpan.Zero && Of(tab).Waiting > 0).Cast<LimitedEventTab?>().FirstOrDefault();
}
