namespace Krelo.Server;

/// <summary>Counts who comes how often, and lets nobody take all the time there is.</summary>
sealed class Turnstile(Action<string> say)
{
    const int OfPlayer = 30, OfAddress = 3000, CopiesOfPlayer = 10, Lines = 20;

    readonly Dictionary<string, int> visits = [];
    readonly Tries copies = new();
    long second;
    int lines;
    long asked, refused;

    /// <param name="address">Where a request comes from.</param>
    /// <param name="key">Proves who asks. Whoever shows none is counted by his address: the name that he gives may be anybody's.</param>
    public bool LetPass(string address, string key) => LetPass(key.Length is >= 24 and <= 128 ? key : "at " + address, OfPlayer);
    public bool LetPass(string address) => LetPass(address, OfAddress);

    /// <summary>A whole game costs more work than all else that a player does in a minute.</summary>
    public bool LetCopyPass(string key, DateTime now)
    {
        lock (visits) return copies.LetPass(key, CopiesOfPlayer, now);
    }

    bool LetPass(string who, int most)
    {
        lock (visits)
        {
            Begin();
            int now = visits.GetValueOrDefault(who) + 1;
            visits[who] = now;
            asked++;
            if (now <= most) return true;
            refused++;
            return false;
        }
    }

    /// <summary>Writes a line, unless somebody makes us write too many.</summary>
    public void Say(string line)
    {
        lock (visits)
        {
            Begin();
            if (++lines > Lines) return;
        }
        say(line);
    }

    /// <summary>What it has counted since the start.</summary>
    public string Report()
    {
        lock (visits) return $"Asked {asked} times, {refused} times too often.";
    }

    void Begin()
    {
        long now = Environment.TickCount64 / 1000;
        if (now == second) return;
        second = now;
        lines = 0;
        visits.Clear();
    }
}
