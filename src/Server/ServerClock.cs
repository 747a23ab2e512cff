using System.Globalization;

namespace Krelo.Server;

/// <summary>A week of duels, or a season of the Ladder.</summary>
public readonly record struct Week(int Number, DateTime Start, DateTime End)
{
    /// <summary>How much of it has passed, 0 to 1.</summary>
    public double Share(DateTime now) => Math.Clamp((now - Start) / (End - Start), 0, 1);
}

/// <summary>The time that counts for everyone, in GMT+0. It never goes back, so that no day comes twice.</summary>
public sealed class ServerClock
{
    const string LatestName = "latest_time", FirstName = "first_week", OtherWeekName = "other_week", CountName = "count_from";
    static readonly TimeSpan Repaired = TimeSpan.FromDays(2), Notes = TimeSpan.FromMinutes(1);

    readonly Store store;
    readonly ServerSettings settings;
    readonly Lock turn = new();
    DateTime latest, noted;
    (DateTime Start, DateTime End)? otherWeek;
    int shift;

    public ServerClock(Store store, ServerSettings settings)
    {
        (this.store, this.settings) = (store, settings);
        noted = latest = store.Setting(LatestName) is { } text ? Read(text) ?? default : default;
        FirstWeek = store.Setting(FirstName) is { } first && Read(first) is { } monday ? monday : MondayOf(Now());
        store.Set(FirstName, Write(FirstWeek));
        shift = int.Parse(store.Setting(CountName) ?? "0", CultureInfo.InvariantCulture);
        if (store.Setting(OtherWeekName) is { Length: 28 } week) otherWeek = (Read(week[..14])!.Value, Read(week[14..])!.Value);
    }

    /// <summary>The Monday with which this server began to count.</summary>
    public DateTime FirstWeek { get; private set; }

    public DateTime Now()
    {
        lock (turn)
        {
            var machine = settings.Clock();
            if (latest - machine > Repaired)
            {
                settings.Say("The clock was set back by more than two days; it is taken as repaired.");
                latest = machine;
            }
            return latest = machine > latest ? machine : latest;
        }
    }

    /// <summary>Keeps the latest time now and then; called within a request's own step.</summary>
    public void Note(DateTime now)
    {
        if ((now - noted).Duration() < Notes) return;
        noted = now;
        store.Set(LatestName, Write(now));
    }

    public static DateTime MondayOf(DateTime day) => day.Date.AddDays(-((int)day.DayOfWeek + 6) % 7);

    /// <summary>Whole weeks since this server began, from 0.</summary>
    public int WeeksSince(DateTime now) => Math.Max(0, (int)((MondayOf(now) - FirstWeek).TotalDays / 7));

    // ---- weeks of duels: from Monday to Monday, unless whoever runs the server wants one of another length

    public Week WeekOf(DateTime now)
    {
        var week = Week(NumberOf(now));
        return otherWeek is var (start, end) && start <= now && now < end ? week with { Start = start, End = end } : week;
    }

    int NumberOf(DateTime now) => Math.Max(1, WeeksSince(now) + 1 + shift);

    /// <summary>The whole week of a number.</summary>
    public Week Week(int number)
    {
        var monday = FirstWeek.AddDays(7 * (number - 1 - shift));
        return new(number, monday, monday.AddDays(7));
    }

    public void SetWeek(DateTime start, DateTime end)
    {
        otherWeek = (start, end);
        store.Set(OtherWeekName, Write(start) + Write(end));
    }

    /// <summary>The week of a day gets a number, and the others count from there.</summary>
    public void SetNumber(DateTime day, int number)
    {
        shift = number - 1 - WeeksSince(day);
        store.Set(CountName, shift.ToString(CultureInfo.InvariantCulture));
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
