namespace Krelo.Server;

/// <summary>Limits an amount per key and time window.</summary>
/// <param name="windowLength">Length of the window; a minute by default.</param>
sealed class QuotaCounter(TimeSpan? windowLength = null)
{
    readonly Dictionary<string, int> used = [];
    DateTime start;

    /// <summary>Amount used by a key in the current window.</summary>
    public int UsedBy(string quotaKey) => used.GetValueOrDefault(quotaKey);

    public bool TryUse(string quotaKey, int maxAmount, DateTime now, int added = 1)
    {
        if ((now - start).Duration() > (windowLength ?? TimeSpan.FromMinutes(1)))
        {
            used.Clear();
            start = now;
        }
        int all = used.GetValueOrDefault(quotaKey) + added;
        if (all > maxAmount) return false;
        used[quotaKey] = all;
        return true;
    }
}
