namespace Krelo.Server;

/// <summary>Counts how often, or how much, somebody does something within a while: a minute, if nothing is said.</summary>
sealed class QuotaCounter(TimeSpan? within = null)
{
    readonly Dictionary<string, int> used = [];
    DateTime start;

    /// <summary>How much of it he has done by now.</summary>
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
