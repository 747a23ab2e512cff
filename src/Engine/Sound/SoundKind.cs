namespace Krelo.Engine;

/// <summary>A sound by its name: its variants and how it is mixed.</summary>
sealed class SoundKind(string name, MixRule rule, SoundClip[] variants)
{
    int last = -1;

    public string Name => name;
    public MixRule Rule => rule;
    public SoundClip[] Variants => variants;
    public double LastStart { get; set; } = double.NegativeInfinity;

    /// <summary>In turn, or any but the last one.</summary>
    public SoundClip? Next(Random random)
    {
        if (variants.Length <= 1) return variants.FirstOrDefault();
        if (rule.InTurn || last < 0) last = rule.InTurn ? (last + 1) % variants.Length : random.Next(variants.Length);
        else last = (last + 1 + random.Next(variants.Length - 1)) % variants.Length;
        return variants[last];
    }
}
