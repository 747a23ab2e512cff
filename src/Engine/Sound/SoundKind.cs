namespace Krelo.Engine;

/// <summary>The variants of a sound and the rule by which it is mixed.</summary>
sealed class SoundKind(string name, MixRule rule, SoundClip[] variants)
{
    int last = -1;

    public string Name => name;
    public MixRule Rule => rule;
    public SoundClip[] Variants => variants;
    public double LastStart { get; set; } = double.NegativeInfinity;

    readonly Dictionary<int, double> lastStarts = [];            // last start by the owner's hash code: a reference would keep the owner alive

    /// <summary>Whether this owner has played the sound too recently to play it again. If not, the current time is stored as its last start.</summary>
    public bool IsCoolingDown(object? owner, double now)
    {
        if (rule.Rest <= 0 || owner == null) return false;
        int who = System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(owner);
        if (lastStarts.TryGetValue(who, out double last) && now - last < rule.Rest) return true;
        if (lastStarts.Count > 32) lastStarts.Clear();
        lastStarts[who] = now;
        return false;
    }

    /// <summary>The variant to play: the next one in order, or a random one that isn't the last.</summary>
    public SoundClip? Next(Random random)
    {
        if (variants.Length <= 1) return variants.FirstOrDefault();
        if (rule.InTurn || last < 0) last = rule.InTurn ? (last + 1) % variants.Length : random.Next(variants.Length);
        else last = (last + 1 + random.Next(variants.Length - 1)) % variants.Length;
        return variants[last];
    }
}
