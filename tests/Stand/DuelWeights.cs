using Krelo.Combat;

namespace Krelo.Stand;

/// <summary>Factors on the damage of all heroes: when the player controls them, and as opponents. See <see cref="HeroKind.WeightsInDuels"/>.</summary>
/// <param name="Mine">Indexed by attacker, target and level.</param>
/// <param name="Theirs">Factors of opponents, indexed in the same way.</param>
sealed record DuelWeights(float[][][] Mine, float[][][] Theirs)
{
    /// <summary>A copy of the weights in the heroes' classes.</summary>
    public static DuelWeights FromHeroes =>
        new([.. HeroKind.All.Select(kind => Copy(kind.WeightsInDuels))], [.. HeroKind.All.Select(kind => Copy(kind.WeightsAsRival))]);

    static float[][] Copy(float[][] weights) => [.. weights.Select(ages => (float[])ages.Clone())];

    /// <summary>Applies the weights to the heroes of the current stage.</summary>
    public void Apply()
    {
        for (int i = 0; i < HeroKind.All.Count; i++)
            for (int other = 0; other < HeroKind.All.Count; other++)
            {
                Mine[i][other].CopyTo(HeroKind.Of(i).WeightsInDuels[other], 0);
                Theirs[i][other].CopyTo(HeroKind.Of(i).WeightsAsRival[other], 0);
            }
    }
}
