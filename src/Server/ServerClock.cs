using System.Globalization;

namespace Krelo.Server;

/// <summary>A week of duels, or a season of the Ladder.</summary>
public readonly record struct Week(int Number, DateTime Start, DateTime End)
{
    /// <summary>How much of it has passed, 0 to 1.</summary>
    public double Progress(DateTime now) => Math.Clamp((now - Start) / (End - Start), 0, 1);
}

/// <summary>The time that counts for everyone, in GMT+0. It never goes back, so that no day comes twice.</summary>
public sealed class ServerClock
{
    const string LatestName = "latest_time", FirstName = "first_week", OtherWeeksName = "other_week", CountName = "count_from";
    public const int DateLength = 14;
    static readonly TimeSpan SaveInterval = TimeSpan.FromMinutes(1), ShortestRest = TimeSpan.FromDays(3);

    readonly Store store;
    readonly SteadyTime time;
    readonly Lock turn = new();
    /// <summary>Weeks that don't go from Monday to Monday, the oldest first.</summary>
    List<(DateTime Start, DateTime End)> customWeeks = [];
    DateTime latest, saved;
    Week? known;
    int numberOffset;
    bool wasWrong;

    public ServerClock(Store store, ServerSettings settings)
    {
        this.store = store;
        time = new(settings.Clock, settings.Uptime, settings.Log) { State = store.Setting(LatestName) ?? "" };
        latest = time.Latest;
        FirstWeek = store.Setting(FirstName) is { } first && Read(first) is { } monday ? monday : MondayOf(time.Now());
        store.Set(FirstName, Write(FirstWeek));
        numberOffset = int.TryParse(store.Setting(CountName), CultureInfo.InvariantCulture, out int count) ? count : 0;
        foreach (var week in (store.Setting(OtherWeeksName) ?? "").Chunk(2 * DateLength))
            if (week.Length == 2 * DateLength && Read(new(week.AsSpan(0, DateLength))) is { } start && Read(new(week.AsSpan(DateLength))) is { } end)
                customWeeks.Add((start, end));
        Save(Now());
    }

    /// <summary>The Monday with which this server began to count.</summary>
    public DateTime FirstWeek { get; private set; }

    public DateTime Now()
    {
        lock (turn)
        {
            var now = time.Now();
            wasWrong |= now < latest;
            latest = now;
            // the very first start had a wrong clock, or none
            if (now < FirstWeek || FirstWeek <= SteadyTime.Oldest && time.IsSet && MondayOf(now) > FirstWeek)
                (FirstWeek, known, wasWrong) = (MondayOf(now), null, true);
            return now;
        }
    }

    /// <summary>What is old by this clock really is.</summary>
    public bool IsTrusted
    {
        get { lock (turn) return !time.IsInDoubt; }
    }

    /// <summary>It is time to write down how late it is.</summary>
    public bool IsSaveDue(DateTime now) => wasWrong || (now - saved).Duration() >= SaveInterval;

    /// <summary>Keeps the latest time; called within a step of its own.</summary>
    public void Save(DateTime now)
    {
        saved = now;
        lock (turn) store.Set(LatestName, time.State);
        if (!wasWrong) return;
        wasWrong = false;
        now = latest;                                      // whoever asked before the clock was put right still has the wrong time
        store.Set(FirstName, Write(FirstWeek));
        store.MoveFutureDatesBack(now, WeekOf(now).Number, SeasonOf(now).Number);
    }

    public static DateTime MondayOf(DateTime day) => day.Date.AddDays(-((int)day.DayOfWeek + 6) % 7);

    /// <summary>Whole weeks since this server began, from 0.</summary>
    public int WeeksSince(DateTime now) => Math.Max(0, (int)((MondayOf(now) - FirstWeek).TotalDays / 7));

    // ---- weeks of duels: from Monday to Monday, unless whoever runs the server wants one of another length

    public Week WeekOf(DateTime now)
    {
        lock (turn)
        {
            var week = known is { } last && last.Start <= now ? last : InitialWeek;
            while (week.End <= now) week = Next(week);
            known = week;
            return week with { Number = Math.Max(week.Number, 1) };
        }
    }

    /// <summary>The whole week of a number.</summary>
    public Week Week(int number)
    {
        lock (turn)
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

    /// <summary>One week begins and ends at other times. If it has begun, it is the one that runs now; what is left of a week behind
    /// it goes to the next one.</summary>
    public void SetWeek(DateTime start, DateTime end)
    {
        if (Now() is var now && start <= now) start = WeekOf(now).Start;
        lock (turn)
        {
            customWeeks = [.. customWeeks.Where(other => other.Start < start).Select(other => (other.Start, other.End > start ? start : other.End)), (start, end)];
            var monday = MondayOf(end).AddDays(7);
            if (end != MondayOf(end) && monday - end < ShortestRest) customWeeks.Add((end, monday.AddDays(7)));
            known = null;
        }
        store.Set(OtherWeeksName, string.Concat(customWeeks.Select(other => Write(other.Start) + Write(other.End))));
    }

    /// <summary>The week of a day gets a number, and the others count from there.</summary>
    public void SetNumber(DateTime day, int number)
    {
        int more = number - WeekOf(day < FirstWeek ? FirstWeek : day).Number;
        lock (turn) (numberOffset, known) = (numberOffset + more, null);
        store.Set(CountName, numberOffset.ToString(CultureInfo.InvariantCulture));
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
