using System.Globalization;

namespace Krelo.Server;

/// <summary>A week of duels or a season of the Ladder.</summary>
public readonly record struct Week(int Number, DateTime Start, DateTime End)
{
    /// <summary>Elapsed share, 0 to 1.</summary>
    public double Progress(DateTime now) => Math.Clamp((now - Start) / (End - Start), 0, 1);
}

/// <summary>Server time in UTC, weeks of duels and seasons of the Ladder. Time never goes back, except to correct a wrong clock.</summary>
public sealed class ServerClock
{
    const string LatestTimeName = "latest_time", FirstWeekName = "first_week", CustomWeeksName = "other_week", NumberOffsetName = "count_from";
    public const int DateLength = 14;
    static readonly TimeSpan SaveInterval = TimeSpan.FromMinutes(1), MinRemainder = TimeSpan.FromDays(3);

    readonly Store store;
    readonly SteadyTime time;
    readonly Lock syncLock = new();
    /// <summary>Weeks with custom start and end, in order.</summary>
    List<(DateTime Start, DateTime End)> customWeeks = [];
    DateTime latest, saved;
    Week? cachedWeek;
    int numberOffset;
    bool wasWrong;

    public ServerClock(Store store, ServerSettings settings)
    {
        this.store = store;
        time = new(settings.Clock, settings.Uptime, settings.Log) { State = store.Setting(LatestTimeName) ?? "" };
        latest = time.Latest;
        FirstWeek = store.Setting(FirstWeekName) is { } first && Read(first) is { } monday ? monday : MondayOf(time.Now());
        store.Set(FirstWeekName, Write(FirstWeek));
        numberOffset = int.TryParse(store.Setting(NumberOffsetName), CultureInfo.InvariantCulture, out int count) ? count : 0;
        foreach (var week in (store.Setting(CustomWeeksName) ?? "").Chunk(2 * DateLength))
            if (week.Length == 2 * DateLength && Read(new(week.AsSpan(0, DateLength))) is { } start && Read(new(week.AsSpan(DateLength))) is { } end)
                customWeeks.Add((start, end));
        Save(Now());
    }

    /// <summary>Monday of the server's first week.</summary>
    public DateTime FirstWeek { get; private set; }

    public DateTime Now()
    {
        lock (syncLock)
        {
            var now = time.Now();
            wasWrong |= now < latest;
            latest = now;
            // The clock was wrong or not set at the first start.
            if (now < FirstWeek || FirstWeek <= SteadyTime.Oldest && time.IsSet && MondayOf(now) > FirstWeek)
            {
                FirstWeek = MondayOf(now);
                cachedWeek = null;
                wasWrong = true;
            }
            return now;
        }
    }

    /// <summary>False while the clock may be wrong. Nothing is deleted by age then.</summary>
    public bool IsTrusted
    {
        get { lock (syncLock) return !time.IsInDoubt; }
    }

    /// <summary>True if the time should be saved.</summary>
    public bool IsSaveDue(DateTime now) => wasWrong || (now - saved).Duration() >= SaveInterval;

    /// <summary>Saves the current time. Must run in a transaction.</summary>
    public void Save(DateTime now)
    {
        saved = now;
        lock (syncLock) store.Set(LatestTimeName, time.State);
        if (!wasWrong) return;
        wasWrong = false;
        now = latest;                                      // the request may have begun before the clock was corrected
        store.Set(FirstWeekName, Write(FirstWeek));
        store.MoveFutureDatesBack(now, WeekOf(now).Number, SeasonOf(now).Number);
    }

    public static DateTime MondayOf(DateTime day) => day.Date.AddDays(-((int)day.DayOfWeek + 6) % 7);

    /// <summary>Number of whole weeks since the first week.</summary>
    public int WeeksSince(DateTime now) => Math.Max(0, (int)((MondayOf(now) - FirstWeek).TotalDays / 7));

    // ---- weeks of duels: from Monday to Monday, or as set in the console

    public Week WeekOf(DateTime now)
    {
        lock (syncLock)
        {
            var week = cachedWeek is { } last && last.Start <= now ? last : InitialWeek;
            while (week.End <= now) week = Next(week);
            cachedWeek = week;
            return week with { Number = Math.Max(week.Number, 1) };
        }
    }

    /// <summary>The week with this number.</summary>
    public Week Week(int number)
    {
        lock (syncLock)
        {
            var week = InitialWeek;
            while (week.Number < number) week = Next(week);
            return week;
        }
    }

    Week InitialWeek => new(1 + numberOffset, FirstWeek, EndOf(FirstWeek));
    Week Next(Week week) => new(week.Number + 1, week.End, EndOf(week.End));

    DateTime EndOf(DateTime start)
    {
        var end = MondayOf(start).AddDays(7);
        foreach (var other in customWeeks)
            if (other.Start == start) return other.End;
            else if (other.Start > start && other.Start < end) end = other.Start;
        return end;
    }

    /// <summary>Sets a custom week. If it includes the present, the current week is changed; the rest of a calendar week is added to the week after
    /// it.</summary>
    public void SetWeek(DateTime start, DateTime end)
    {
        var now = Now();
        if (start <= now) start = WeekOf(now).Start;
        lock (syncLock)
        {
            customWeeks = [.. customWeeks.Where(other => other.Start < start)
                .Select(other => (other.Start, other.End > start ? start : other.End)), (start, end)];
            var monday = MondayOf(end).AddDays(7);
            if (end != MondayOf(end) && monday - end < MinRemainder) customWeeks.Add((end, monday.AddDays(7)));
            cachedWeek = null;
        }
        store.Set(CustomWeeksName, string.Concat(customWeeks.Select(other => Write(other.Start) + Write(other.End))));
    }

    /// <summary>Sets the number of the week that contains this day. Later weeks count from there.</summary>
    public void SetNumber(DateTime day, int number)
    {
        int more = number - WeekOf(day < FirstWeek ? FirstWeek : day).Number;
        lock (syncLock) { numberOffset += more; cachedWeek = null; }
        store.Set(NumberOffsetName, numberOffset.ToString(CultureInfo.InvariantCulture));
    }

    // ---- seasons of the Ladder: from Monday, Wednesday and Saturday

    static readonly int[] seasonStarts = [0, 2, 5, 7];

    public Week SeasonOf(DateTime now)
    {
        var monday = MondayOf(now);
        int day = (now.Date - monday).Days, part = day < 2 ? 0 : day < 5 ? 1 : 2;
        return new(3 * WeeksSince(now) + part + 1, monday.AddDays(seasonStarts[part]), monday.AddDays(seasonStarts[part + 1]));
    }

    public static string Write(DateTime time) => time.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture);
    public static DateTime? Read(string text) =>
        DateTime.TryParseExact(text, "yyyyMMddHHmmss", CultureInfo.InvariantCulture, DateTimeStyles.None, out var time) ? time : null;
}
