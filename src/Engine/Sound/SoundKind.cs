namespace Krelo.Engine;

/// <summary>A sound by its name: its variants and how it is mixed.</summary>
sealed class SoundKind(string name, MixRule rule, SoundClip[] variants)
{
    int last = -1;

    public string Name => name;
    public MixRule Rule => rule;
    public SoundClip[] Variants => variants;
    public double LastStart { get; set; } = double.NegativeInfinity;

    readonly Dictionary<int, double> rests = [];            // by owner, whom it must not keep alive

    /// <summary>Whether an owner was heard with it so short a time ago that it had better wait; if not, this counts as the last time.</summary>
    public bool Rests(object? owner, double now)
    {
        if (rule.Rest <= 0 || owner == null) return false;
        int who = System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(owner);
        if (rests.TryGetValue(who, out double last) && now - last < rule.Rest) return true;
        if (rests.Count > 32) rests.Clear();
        rests[who] = now;
        return false;
    }

    /// <summary>In turn, or any but the last one.</summary>
    public SoundClip? Next(Random random)
    {
        if (variants.Length <= 1) return variants.FirstOrDefault();
        if (rule.InTurn || last < 0) last = rule.InTurn ? (last + 1) % variants.Length : random.Next(variants.Length);
        else last = (last + 1 + random.Next(variants.Length - 1)) % variants.Length;
        return variants[last];
    }
}
