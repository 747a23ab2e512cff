using System.Globalization;

namespace Krelo.Services;

/// <summary>Recurring events. Their switches are converted to the start and end of the latest run.</summary>
/// <remarks>
/// "true~12-01~01-20" runs every year from the 1st of December until the 20th of January.
/// "true~20260105000000~7/28" runs for 7 days from that moment, and again every 28 days.
/// </remarks>
public static class RecurringEvents
{
    const char FieldSeparator = '~', PeriodSeparator = '/', Dash = '-';
    const string DateFormat = "yyyyMMddHHmmss";

    /// <summary>Returns the switch with plain dates. Other switches and invalid ones are returned unchanged.</summary>
    public static string ResolveDates(string text, DateTime now)
    {
        var parts = text.Split(FieldSeparator);
        if (parts.Length < 3 || (Yearly(parts[1], parts[2], now) ?? Repeated(parts[1], parts[2], now)) is not { } run)
            return text;
        (parts[1], parts[2]) = (run.From.ToString(DateFormat, CultureInfo.InvariantCulture), run.Until.ToString(DateFormat, CultureInfo.InvariantCulture));
        return string.Join(FieldSeparator, parts);
    }

    static (DateTime From, DateTime Until)? Yearly(string from, string until, DateTime now)
    {
        if (Day(from) is not { } first || Day(until) is not { } last) return null;
        var begins = On(first, now.Year);
        if (begins > now) begins = On(first, now.Year - 1);
        var ends = On(last, begins.Year);
        return (begins, ends > begins ? ends : On(last, begins.Year + 1));
    }

    /// <summary>Parses month and day: "12-01".</summary>
    static (int Month, int Day)? Day(string text) =>
        text.Split(Dash) is [{ Length: 2 } left, { Length: 2 } right] && int.TryParse(left, out int month) && int.TryParse(right,
            out int day) && month is >= 1 and <= 12 && day is >= 1 and <= 31
            ? (month, day)
            : null;

    /// <summary>In years without a February 29, the last day of February is used.</summary>
    static DateTime On((int Month, int Day) date, int year) => new(year, date.Month, Math.Min(date.Day, DateTime.DaysInMonth(year, date.Month)));

    static (DateTime From, DateTime Until)? Repeated(string from, string times, DateTime now)
    {
        if (times.Split(PeriodSeparator) is not [var left, var right]
            || !int.TryParse(left, out int runDays)
            || !int.TryParse(right, out int periodDays)
            || runDays < 1
            || periodDays < runDays)
            return null;
        if (!DateTime.TryParseExact(from, DateFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var first))
            return null;
        var begins = now < first ? first : first.AddDays((int)((now - first).TotalDays / periodDays) * periodDays);
        return (begins, begins.AddDays(runDays));
    }
}
