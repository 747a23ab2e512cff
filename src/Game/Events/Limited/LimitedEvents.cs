using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>The events that run for a while: which are on, for how long, and whether something waits in them. The street asks as well as the window.</summary>
public static class LimitedEvents
{
    /// <summary>Those that are asked; a window makes its own, with their pages.</summary>
    static readonly ILimitedEvent[] all = [.. Enum.GetValues<LimitedEventTab>().Select(Make)];

    /// <summary>In which order a page is looked for when none was chosen.</summary>
    internal static readonly LimitedEventTab[] Order = [.. Enum.GetValues<LimitedEventTab>().OrderBy(tab =>
        Of(tab).After is { } other ? (int)other + 0.5f : (int)tab)];

    static RemoteConfigValue Switches => RemoteConfigValue.Instance;

#pragma warning disable CS8524                             // numbers without a name are no events; a name without a class is an error
    internal static ILimitedEvent Make(LimitedEventTab tab) => tab switch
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

    /// <summary>The pictures and names of their tabs.</summary>
    internal static (string Icon, string Name)[] Signs => Array.ConvertAll(all, one => one.Sign);

    // ---- when

    public static TimeEvent? Period(LimitedEventTab tab) => Of(tab).Record.timeEvent;

    /// <summary>How long it still runs; zero if it doesn't, or while nobody knows the time.</summary>
    public static TimeSpan Left(LimitedEventTab tab)
    {
        if (UtilityGame.serverNow is not { } now || !Switches.IsOn(tab) || !Of(tab).HasGifts || Period(tab) is not { timeEnd.Length: > 0 } period)
            return TimeSpan.Zero;
        var left = UtilityGame.ConvertStringTime(period.timeEnd) - now;
        return left > TimeSpan.Zero ? left : TimeSpan.Zero;
    }

    public static bool IsAnyOn => Order.Any(tab => Left(tab) > TimeSpan.Zero);
    public static bool IsWorthACard => Order.Any(tab => Of(tab).IsWorthACard && Left(tab) > TimeSpan.Zero);

    /// <summary>What is on by now, and since when.</summary>
    internal static string Running() => string.Join(' ', Order.Where(Switches.IsOn).Select(tab => tab + Switches.GetTimeStartEvent(tab, new()).timeStart));

    /// <summary>An event begins anew when its switch names another beginning. If only its end was moved, it is still the same.</summary>
    internal static void CheckPeriod(LimitedEventTab tab)
    {
        var (one, stored) = (Of(tab), Period(tab));
        var offered = Switches.GetTimeStartEvent(tab, stored ?? new());
        bool isOther = !string.IsNullOrEmpty(offered.timeStart) && !offered.Equals(stored);
        if (!Switches.IsOn(tab))
        {
            if (isOther || Switches.IsEventOver(tab)) one.End();
            return;
        }
        if (isOther) Change(tab, offered);
        else if (stored != null) stored.timeEnd = offered.timeEnd;
        one.Meet();
    }

    static void Change(LimitedEventTab tab, TimeEvent run)
    {
        var (one, record) = (Of(tab), Of(tab).Record);
        bool isFirst = string.IsNullOrEmpty(record.timeEvent?.timeStart);
        if (!isFirst)
        {
            one.Leave();
            EarlierRuns.Keep($"{tab}", record.timeEvent!.timeStart!, record);
        }
        if (EarlierRuns.Find($"{tab}", run.timeStart!, record.GetType()) is LimitedEventRecord earlier)
        {
            record.GoOn(earlier);
            one.NewDay();
        }
        else one.Begin(isFirst);
        record.timeEvent = run;
    }

    internal static void NewDay()
    {
        foreach (var one in all) one.NewDay();
    }

    // ---- news

    /// <summary>Its page was looked at today.</summary>
    public static ref bool Seen(LimitedEventTab tab) => ref Of(tab).Seen(ManagerFeatureMain.Instance.dataDaiLyResetOnDay);

    /// <summary>A red dot: how much waits, or below 0 that the page is new today.</summary>
    public static int News(LimitedEventTab tab) => Of(tab).Waiting is > 0 and var count ? count : !Seen(tab) || Of(tab).IsInviting ? -1 : 0;

    /// <summary>The first page where something can be taken.</summary>
    public static LimitedEventTab? WithGift => Order.Where(tab => Left(tab) > TimeSpan.Zero && Of(tab).Waiting > 0).Cast<LimitedEventTab?>().FirstOrDefault();
}
