using Krelo.Engine;

namespace Krelo.Core;

/// <summary>A moment as records store it. All parts 0 stand for never.</summary>
public sealed class TimeInGame : IComparable<TimeInGame>
{
    static readonly TimeSpan ClockChange = TimeSpan.FromHours(3);

    public int Day, Month, Year, Minutes, Hours, Second;

    /// <summary>The last moment that can be told.</summary>
    public TimeInGame() : this(DateTime.MaxValue) { }
    public TimeInGame(DateTime time) => SetTime(time);
    public TimeInGame(int year, int month, int day, int hours, int minutes, int second) => SetTime(day, month, year, minutes, hours, second);
    public TimeInGame(ShortTimeInGame? time)
    {
        if (time != null) SetTime(time.d, time.mo, time.y, time.mi, time.h, time.s);
    }

    /// <summary>A new one with all parts 0.</summary>
    public static TimeInGame Never => new(0, 0, 0, 0, 0, 0);

    /// <summary>Null if the zeros of a copy stand for something that never happened.</summary>
    public static TimeInGame? Known(ShortTimeInGame time) => new TimeInGame(time) is { IsNever: false } known ? known : null;

    public bool IsNever => (Day | Month | Year | Minutes | Hours | Second) == 0;

    /// <summary>A real moment. It is none if nothing ever happened (zeros), or if it happened when nobody knew the time (the last year
    /// that can be told).</summary>
    public bool IsKnown => Year > DateTime.MinValue.Year && Month > 0 && Year < DateTime.MaxValue.Year;

    /// <summary>The present moment, with a line in the log, if the parts form no date.</summary>
    public DateTime DateTime
    {
        get
        {
            try { return new(Year, Month, Day, Hours, Minutes, Second); }
            catch (ArgumentOutOfRangeException error) { Log.Warning(error); return Time.LocalNow; }
        }
    }

    public void SetTime(int day, int month, int year, int minutes, int hours, int second) =>
        (Day, Month, Year, Minutes, Hours, Second) = (day, month, year, minutes, hours, second);

    public void SetTime(DateTime time) => SetTime(time.Day, time.Month, time.Year, time.Minute, time.Hour, time.Second);

    public bool IsSameDay(DateTime time) => Day == time.Day && Month == time.Month && Year == time.Year;

    // ---- the clock may have been wrong when a moment was written down

    /// <summary>A moment that lies after now counts as now.</summary>
    /// <param name="planned">So far ahead it may lie by right.</param>
    public static DateTime Since(DateTime moment, DateTime now, TimeSpan planned = default) => moment - now > planned ? now : moment;

    /// <summary>The same for this one, which is set right: its time goes on from here.</summary>
    public DateTime Since(DateTime now, TimeSpan planned = default)
    {
        var since = Since(DateTime, now, planned);
        if (since != DateTime) SetTime(since);
        return since;
    }

    /// <summary>How long it has been since then.</summary>
    public TimeSpan Passed(DateTime now) => now - Since(now);

    /// <summary>Another day has come since. A clock that was set back over midnight by an hour or two brings none: what a day gives is given once.</summary>
    public bool IsDayOver(DateTime now) => !IsSameDay(now) && (!IsKnown || DateTime - now is var ahead && (ahead <= TimeSpan.Zero || ahead > ClockChange));

    /// <summary>The same for a day that is kept as one number; 0 for none.</summary>
    public static bool IsDayOver(int day, DateTime now) => new TimeInGame(day / 10000, day / 100 % 100, day % 100, 0, 0, 0).IsDayOver(now);

    /// <summary>Year, month and day in one number.</summary>
    public static int DayOf(DateTime now) => now.Year * 10000 + now.Month * 100 + now.Day;

    /// <summary>Never comes before every date.</summary>
    public int CompareTo(TimeInGame? other) =>
        other == null
            ? 1
            : (Year, Month, Day, Hours, Minutes, Second).CompareTo((other.Year, other.Month, other.Day, other.Hours, other.Minutes, other.Second));

    public override string ToString() => $"{Day}/{Month}/{Year}";
}

/// <summary>A moment as the backup stores it.</summary>
public sealed class ShortTimeInGame
{
    public int d, mo, y, mi, h, s;

    public ShortTimeInGame() { }
    public ShortTimeInGame(TimeInGame? time)
    {
        if (time != null) (d, mo, y, mi, h, s) = (time.Day, time.Month, time.Year, time.Minutes, time.Hours, time.Second);
    }
}
