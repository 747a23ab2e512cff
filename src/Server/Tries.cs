namespace Krelo.Server;

/// <summary>Counts how often somebody does something within a minute.</summary>
sealed class Tries
{
    readonly Dictionary<string, int> tries = [];
    DateTime began;

    public bool LetPass(string who, int most, DateTime now)
    {
        if ((now - began).Duration() > TimeSpan.FromMinutes(1))
        {
            tries.Clear();
            began = now;
        }
        return (tries[who] = tries.GetValueOrDefault(who) + 1) <= most;
    }
}
