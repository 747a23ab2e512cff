using Krelo.Engine;

namespace Krelo.Core;

/// <summary>A date and time as stored in records. If all parts are 0, it stands for "never".</summary>
public sealed class TimeInGame : IComparable<TimeInGame>
{
    static readonly TimeSpan ClockChange = TimeSpan.FromHours(3);

    public int Day, Month, Year, Minutes, Hours, Second;

    /// <summary>Creates the latest possible time, which stands for "recorded while the time was unknown".</summary>
    public TimeInGame() : this(DateTime.MaxValue) { }
    public TimeInGame(DateTime time) => SetTime(time);
    public TimeInGame(int year, int month, int day, int hours, int minutes, int second) => SetTime(day, month, year, minutes, hours, second);
    public TimeInGame(ShortTimeInGame? time)
    {
        if (time != null) SetTime(time.d, time.mo, time.y, time.mi, time.h, time.s);
    }

    /// <summary>A new instance with all parts 0.</summary>
    public static TimeInGame Never => new(0, 0, 0, 0, 0, 0);

    /// <summary>Converts a time from a backup; null if it stands for "never".</summary>
    public static TimeInGame? Known(ShortTimeInGame time) => new TimeInGame(time) is { IsNever: false } known ? known : null;

    public bool IsNever => (Day | Month | Year | Minutes | Hours | Second) == 0;

    /// <summary>Whether this is a real time: neither "never" nor recorded while the time was unknown.</summary>
    public bool IsKnown => Year > DateTime.MinValue.Year && Month > 0 && Year < DateTime.MaxValue.Year;

    /// <summary>The value as a <see cref="System.DateTime"/>. If the parts form no valid date, logs a warning and returns the current time.</summary>
    public DateTime DateTime
    {
        get
        {
            try { return new(Year, Month, Day, Hours, Minutes, Second); }
            catch (ArgumentOutOfRangeException error) { Log.Warning(error); return Time.LocalNow; }
        }
    }

    public void SetTime(int day, int month, int year, int minutes, int hours, int second)
    {
        Day = day;
        Month = month;
        Year = year;
        Minutes = minutes;
        Hours = hours;
        Second = second;
    }

    public void SetTime(DateTime time) => SetTime(time.Day, time.Month, time.Year, time.Minute, time.Hour, time.Second);

    public bool IsSameDay(DateTime time) => Day == time.Day && Month == time.Month && Year == time.Year;

    // ---- protection against a wrong clock when the time was recorded

    /// <summary>Returns the recorded time, or now if it lies in the future.</summary>
    /// <param name="planned">How far in the future it may validly lie.</param>
    public static DateTime Since(DateTime moment, DateTime now, TimeSpan planned = default) => moment - now > planned ? now : moment;

    /// <summary>Returns this time, or now if it lies in the future; stores the corrected time.</summary>
    public DateTime Since(DateTime now, TimeSpan planned = default)
    {
        var since = Since(DateTime, now, planned);
        if (since != DateTime) SetTime(since);
        return since;
    }

    /// <summary>Time elapsed since this moment; never negative.</summary>
    public TimeSpan Passed(DateTime now) => now - Since(now);

    /// <summary>Whether a new day has begun since this moment. Setting the clock back across midnight by up to three hours doesn't count, so that daily rewards
    /// are given once.</summary>
    public bool IsDayOver(DateTime now) => !IsSameDay(now) && (!IsKnown || DateTime - now is var ahead && (ahead <= TimeSpan.Zero || ahead > ClockChange));

    /// <summary>Whether a new day has begun since a day in the format of <see cref="DayOf"/>; 0 stands for none.</summary>
    public static bool IsDayOver(int day, DateTime now) => new TimeInGame(day / 10000, day / 100 % 100, day % 100, 0, 0, 0).IsDayOver(now);

    /// <summary>The date as a single number, yyyyMMdd.</summary>
    public static int DayOf(DateTime now) => now.Year * 10000 + now.Month * 100 + now.Day;

    /// <summary>"Never" is sorted before all dates.</summary>
    public int CompareTo(TimeInGame? other) =>
        other == null
            ? 1
            : (Year, Month, Day, Hours, Minutes, Second).CompareTo((other.Year, other.Month, other.Day, other.Hours, other.Minutes, other.Second));

    public override string ToString() => $"{Day}/{Month}/{Year}";
}

/// <summary>A date and time as stored in backups.</summary>
public sealed class ShortTimeInGame
{
    public int d, mo, y, mi, h, s;

    public ShortTimeInGame() { }
    public ShortTimeInGame(TimeInGame? time)
    {
        if (time != null)
        {
            d = time.Day;
            mo = time.Month;
            y = time.Year;
            mi = time.Minutes;
            h = time.Hours;
            s = time.Second;
        }
    }
}
