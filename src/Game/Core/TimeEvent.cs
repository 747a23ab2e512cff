using System.Runtime.CompilerServices;

namespace Krelo.Core;

/// <summary>Start and end of an event, each written as "yyyyMMddHHmmss".</summary>
public sealed class TimeEvent
{
    public string? timeStart, timeEnd;

    public TimeEvent() { }
    public TimeEvent(ShortTimeEvent time) => (timeStart, timeEnd) = (time.ts, time.te);

    /// <summary>Number of days from the start date to the end date.</summary>
    [PublicApi] public int GetTotalDayEvent() => GetRemainingDay(UtilityGame.ConvertStringTime(timeStart!));

    /// <summary>Number of days from a date to the end date; negative after the end.</summary>
    public int GetRemainingDay(DateTime current) => (UtilityGame.ConvertStringTime(timeEnd!).Date - current.Date).Days;

    /// <summary>Compares only the start, since the end of a running event may be moved.</summary>
    public override bool Equals(object? obj) => obj is TimeEvent time && time.timeStart == timeStart;

    // By reference, because the fields may change while a dictionary contains the object.
    public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
}

/// <summary>Start and end of an event as stored in backups.</summary>
public sealed class ShortTimeEvent
{
    public string? ts = "", te = "";

    public ShortTimeEvent() { }

    public ShortTimeEvent(TimeEvent? time)
    {
        ts = time?.timeStart ?? "";
        te = time?.timeEnd ?? "";
    }

    /// <summary>Null if the event has no period.</summary>
    public TimeEvent? Full() => string.IsNullOrEmpty(ts) ? null : new(this);
}
