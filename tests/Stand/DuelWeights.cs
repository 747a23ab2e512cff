using Krelo.Combat;

namespace Krelo.Stand;

/// <summary>How much everybody's hits weigh: in a player's hands, and as his rival. See <see cref="HeroKind.WeightsInDuels"/>.</summary>
/// <param name="Mine">By whose they are, against whom, and at which of the levels.</param>
sealed record DuelWeights(float[][][] Mine, float[][][] Theirs)
{
    /// <summary>Those of the heroes who are on the stage.</summary>
    public static DuelWeights Own =>
        new([.. HeroKind.All.Select(kind => Copy(kind.WeightsInDuels))], [.. HeroKind.All.Select(kind => Copy(kind.WeightsAsRival))]);

    static float[][] Copy(float[][] weights) => [.. weights.Select(ages => (float[])ages.Clone())];

    /// <summary>The heroes on the stage have them from now on.</summary>
    public void Lend()
    {
        for (int i = 0; i < HeroKind.All.Count; i++)
            for (int other = 0; other < HeroKind.All.Count; other++)
            {
                Mine[i][other].CopyTo(HeroKind.Of(i).WeightsInDuels[other], 0);
                Theirs[i][other].CopyTo(HeroKind.Of(i).WeightsAsRival[other], 0);
            }
    }
}
