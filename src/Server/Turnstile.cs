namespace Krelo.Server;

/// <summary>Counts who comes how often.</summary>
sealed class Turnstile(Action<string> say)
{
    const int OfPlayer = 60, CopiesOfPlayer = 10, Lines = 20;
    const string Refusals = "refusals", Faults = "faults";

    readonly Dictionary<string, int> visits = [];
    readonly Tries copies = new(), lines = new();
    long second, asked, refused;

    /// <summary>Somebody is served.</summary>
    public void Count() => asked++;

    /// <param name="address">Where a request comes from.</param>
    /// <param name="key">Proves who asks. Whoever shows none is counted by his address: the name that he gives may be anybody's.</param>
    public bool LetPass(string address, string key)
    {
        lock (visits)
        {
            if (Environment.TickCount64 / 1000 is var now && now != second)
            {
                second = now;
                visits.Clear();
            }
            var who = PlayerOf(address, key);
            if ((visits[who] = visits.GetValueOrDefault(who) + 1) <= OfPlayer) return true;
            refused++;
            return false;
        }
    }

    /// <summary>A whole game costs more work than all else that a player does in a minute.</summary>
    public bool LetCopyPass(string address, string key, DateTime now)
    {
        lock (visits) return copies.LetPass(PlayerOf(address, key), CopiesOfPlayer, now);
    }

    static string PlayerOf(string address, string key) => key.Length is >= 24 and <= 128 ? key : "at " + address;

    /// <summary>Writes a line about somebody who was refused, unless there are too many: whoever runs the server still wants to find the others.</summary>
    public void Say(string line) => Say(line, Refusals);

    /// <summary>Writes a line about something that is wrong here. No stranger can use up their room.</summary>
    public void Complain(string line) => Say(line, Faults);

    void Say(string line, string kind)
    {
        lock (visits)
            if (!lines.LetPass(kind, Lines, new(Environment.TickCount64 * TimeSpan.TicksPerMillisecond))) return;
        say(line);
    }

    /// <summary>What it has counted since the start.</summary>
    public string Report() => $"Asked {asked} times, {refused} times too often.";
}
