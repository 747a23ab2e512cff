namespace Krelo.Server;

/// <summary>Counts who comes how often.</summary>
sealed class RateLimiter(Action<string> log)
{
    const int RequestsPerSecond = 60, BackupsPerMinute = 10, LinesPerMinute = 20;
    const string Refusals = "refusals", Errors = "faults";

    readonly Dictionary<string, int> requests = [];
    readonly QuotaCounter backups = new(), lines = new();
    long second, total, refused;

    /// <summary>Somebody is served.</summary>
    public void CountRequest() => total++;

    /// <param name="address">Where a request comes from.</param>
    /// <param name="key">Proves who asks. Whoever shows none is counted by his address: the name that he gives may be anybody's.</param>
    public bool AllowRequest(string address, string key)
    {
        lock (requests)
        {
            if (Environment.TickCount64 / 1000 is var now && now != second)
            {
                second = now;
                requests.Clear();
            }
            var who = SenderOf(address, key);
            if ((requests[who] = requests.GetValueOrDefault(who) + 1) <= RequestsPerSecond) return true;
            refused++;
            return false;
        }
    }

    /// <summary>A whole game costs more work than all else that a player does in a minute.</summary>
    public bool AllowBackup(string address, string key, DateTime now)
    {
        lock (requests) return backups.TryUse(SenderOf(address, key), BackupsPerMinute, now);
    }

    static string SenderOf(string address, string key) => key.Length is >= 24 and <= 128 ? key : "at " + address;

    /// <summary>Writes a line about somebody who was refused, unless there are too many: whoever runs the server still wants to find the others.</summary>
    public void LogRefusal(string line) => Log(line, Refusals);

    /// <summary>Writes a line about something that is wrong here. No stranger can use up their room.</summary>
    public void LogError(string line) => Log(line, Errors);

    void Log(string line, string kind)
    {
        lock (requests)
            if (!lines.TryUse(kind, LinesPerMinute, new(Environment.TickCount64 * TimeSpan.TicksPerMillisecond))) return;
        log(line);
    }

    /// <summary>What it has counted since the start.</summary>
    public string Summary() => $"Asked {total} times, {refused} times too often.";
}
