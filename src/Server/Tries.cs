namespace Krelo.Server;

/// <summary>Counts how often, or how much, somebody does something within a while: a minute, if nothing is said.</summary>
sealed class Tries(TimeSpan? within = null)
{
    readonly Dictionary<string, int> tries = [];
    DateTime began;

    /// <summary>How much of it he has done by now.</summary>
    public int Of(string who) => tries.GetValueOrDefault(who);

    public bool LetPass(string who, int most, DateTime now, int more = 1)
    {
        if ((now - began).Duration() > (within ?? TimeSpan.FromMinutes(1)))
        {
            tries.Clear();
            began = now;
        }
        int all = tries.GetValueOrDefault(who) + more;
        if (all > most) return false;
        tries[who] = all;
        return true;
    }
}
