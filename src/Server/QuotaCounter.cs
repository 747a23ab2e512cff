namespace Krelo.Server;

/// <summary>Limits an amount per key and time window.</summary>
/// <param name="within">Length of the window; a minute by default.</param>
sealed class QuotaCounter(TimeSpan? within = null)
{
    readonly Dictionary<string, int> used = [];
    DateTime start;

    /// <summary>Amount used by a key in the current window.</summary>
    public int UsedBy(string who) => used.GetValueOrDefault(who);

    public bool TryUse(string who, int most, DateTime now, int more = 1)
    {
        if ((now - start).Duration() > (within ?? TimeSpan.FromMinutes(1)))
        {
            used.Clear();
            start = now;
        }
        int all = used.GetValueOrDefault(who) + more;
        if (all > most) return false;
        used[who] = all;
        return true;
    }
}
