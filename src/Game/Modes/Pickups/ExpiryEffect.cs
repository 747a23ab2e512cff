using System.Collections;
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Shows that an object will soon disappear: it blinks, and leaves a puff behind.</summary>
static class ExpiryEffect
{
    /// <summary>Seconds for which an object blinks before it disappears.</summary>
    public const float WarningSeconds = 2;
    const float BlinkInterval = 0.2f, FaintAlpha = 0.35f;

    public static IEnumerator Announce(Prop look)
    {
        while (true)
        {
            look.Alpha = FaintAlpha;
            yield return Wait.Seconds(BlinkInterval);
            look.Alpha = 1;
            yield return Wait.Seconds(BlinkInterval);
        }
    }

    public static void Puff(Vector2 at, float size = 1) => Effects.Show("gone", at, size: size);
}
