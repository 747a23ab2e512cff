/*
 * Draws from the current stage's generator; integer arguments exclude the maximum, so Random(0, 1)
 * gives 0.
 */
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Random numbers from the game's shared generator.</summary>
public static class RandNumber
{
    public static int Random(int inclusiveMin, int exclusiveMax) => Stage.Current.Random.Next(inclusiveMin, exclusiveMax);

    /// <summary>
    /// NextDouble stays below 1, but rounding to float can still yield the maximum.
    /// </summary>
    public static float Random(float inclusiveMin, float inclusiveMax) =>
        (float)(inclusiveMin + Stage.Current.Random.NextDouble() * ((double)inclusiveMax - inclusiveMin));

    public static float Random01() => Random(0f, 1f);
}
