namespace Krelo.Server;

/// <summary>Limits requests and backups per player, and lines in the log.</summary>
sealed class RateLimiter(Action<string> log)
{
    const int RequestsPerSecond = 60, BackupsPerMinute = 10, LinesPerMinute = 20;
    const string Refusals = "refusals", Errors = "faults";

    readonly Dictionary<string, int> requests = [];
    readonly QuotaCounter backups = new(), lines = new();
    long second, total, refused;

    public void CountRequest() => total++;

    /// <summary>False if a player has sent too many requests this second.</summary>
    /// <param name="address">Address group of the client.</param>
    /// <param name="key">Key of the player. Requests without a valid one are counted by address, since their player name may be anybody's.</param>
    public bool AllowRequest(string address, string key)
    {
        lock (requests)
        {
            long now = Environment.TickCount64 / 1000;
            if (now != second)
            {
                second = now;
                requests.Clear();
            }
            var who = SenderOf(address, key);
            if ((requests[who] = requests.GetValueOrDefault(who) + 1) <= RequestsPerSecond)
                return true;
            refused++;
            return false;
        }
    }

    /// <summary>Backups have a lower limit: each costs more work than all other requests of a player in a minute.</summary>
    public bool AllowBackup(string address, string key, DateTime now)
    {
        lock (requests) return backups.TryUse(SenderOf(address, key), BackupsPerMinute, now);
    }

    static string SenderOf(string address, string key) => key.Length is >= 24 and <= 128 ? key : "at " + address;

    /// <summary>Logs a refused request. Further lines of the same minute are dropped if there are too many.</summary>
    public void LogRefusal(string line) => Log(line, Refusals);

    /// <summary>Logs an error of the server. Refused requests can't use up the limit of these lines.</summary>
    public void LogError(string line) => Log(line, Errors);

    void Log(string line, string kind)
    {
        lock (requests)
            if (!lines.TryUse(kind, LinesPerMinute, new(Environment.TickCount64 * TimeSpan.TicksPerMillisecond)))
                return;
        log(line);
    }

    /// <summary>Statistics since the start, for the log.</summary>
    public string Summary() => $"Asked {total} times, {refused} times too often.";
}
