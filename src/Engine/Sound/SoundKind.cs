using System.Runtime.CompilerServices;

namespace Krelo.Engine;

/// <summary>The variants of a sound and the rule by which it is mixed.</summary>
sealed class SoundKind(string name, MixRule rule, SoundClip[] variants)
{
    int last = -1;

    public string Name => name;
    public MixRule Rule => rule;
    public SoundClip[] Variants => variants;
    public double LastStart { get; set; } = double.NegativeInfinity;

    readonly ConditionalWeakTable<object, StrongBox<double>> lastStarts = [];       // by owner; it doesn't keep them alive

    /// <summary>Whether this owner has played the sound too recently to play it again. If not, the current time is stored as its last start.</summary>
    public bool IsCoolingDown(object? owner, double now)
    {
        if (rule.Rest <= 0 || owner == null) return false;
        var last = lastStarts.GetValue(owner, static _ => new(double.NegativeInfinity));
        if (now - last.Value < rule.Rest) return true;
        last.Value = now;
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
