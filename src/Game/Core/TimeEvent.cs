using System.Runtime.CompilerServices;

namespace Krelo.Core;

/// <summary>From when to when an event runs, in texts of 14 digits.</summary>
public sealed class TimeEvent
{
    public string? timeStart, timeEnd;

    public TimeEvent() { }
    public TimeEvent(ShortTimeEvent time) => (timeStart, timeEnd) = (time.ts, time.te);

    /// <summary>Whole days from its first date to its last.</summary>
    [Offered] public int GetTotalDayEvent() => GetRemainingDay(UtilityGame.ConvertStringTime(timeStart!));

    /// <summary>Whole days from a date to its last; negative when it is over.</summary>
    public int GetRemainingDay(DateTime current) => (UtilityGame.ConvertStringTime(timeEnd!).Date - current.Date).Days;

    /// <summary>The same event begins at the same time; its end may be moved.</summary>
    public override bool Equals(object? other) => other is TimeEvent time && time.timeStart == timeStart;

    // Its texts may change while a table holds it.
    public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
}

/// <summary>An event's time as the backup stores it.</summary>
public sealed class ShortTimeEvent
{
    public string? ts = "", te = "";

    public ShortTimeEvent() { }
    public ShortTimeEvent(TimeEvent? time) => (ts, te) = (time?.timeStart ?? "", time?.timeEnd ?? "");

    /// <summary>None if the event has no time.</summary>
    public TimeEvent? Full() => string.IsNullOrEmpty(ts) ? null : new(this);
}
