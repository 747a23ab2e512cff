using System.Globalization;

namespace Krelo.Server;

/// <summary>A week of duels.</summary>
public readonly record struct Week(int Number, DateTime Start, DateTime End)
{
    /// <summary>How much of it has passed, 0 to 1.</summary>
    public double Share(DateTime now) => Math.Clamp((now - Start) / (End - Start), 0, 1);
}

/// <summary>The time that counts for everyone, in GMT+0. It never goes back, so that no day comes twice.</summary>
public sealed class ServerClock
{
    const string LatestName = "latest_time", FirstName = "first_week";
    static readonly TimeSpan Repaired = TimeSpan.FromDays(2), Notes = TimeSpan.FromMinutes(1);

    readonly Store store;
    readonly ServerSettings settings;
    readonly Lock turn = new();
    DateTime latest, noted;

    public ServerClock(Store store, ServerSettings settings)
    {
        (this.store, this.settings) = (store, settings);
        noted = latest = store.Setting(LatestName) is { } text ? Read(text) ?? default : default;
        FirstWeek = store.Setting(FirstName) is { } first && Read(first) is { } monday ? monday : MondayOf(Now());
        store.Set(FirstName, Write(FirstWeek));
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

    public Week WeekOf(DateTime now)
    {
        var monday = MondayOf(now);
        return new(WeeksSince(now) + 1, monday, monday.AddDays(7));
    }

    public static string Write(DateTime time) => time.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture);
    public static DateTime? Read(string text) =>
        DateTime.TryParseExact(text, "yyyyMMddHHmmss", CultureInfo.InvariantCulture, DateTimeStyles.None, out var time) ? time : null;
}
