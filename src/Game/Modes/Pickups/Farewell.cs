using System.Collections;
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>What lies there for some seconds only says so before it goes: it blinks, and a puff is left of it.</summary>
static class Farewell
{
    /// <summary>The seconds in which one can still run for it.</summary>
    public const float Last = 2;
    const float Blink = 0.2f, Faint = 0.35f;

    public static IEnumerator Announce(Prop look)
    {
        while (true)
        {
            look.Alpha = Faint;
            yield return Wait.Seconds(Blink);
            look.Alpha = 1;
            yield return Wait.Seconds(Blink);
        }
    }

    public static void Puff(Vector2 at, float size = 1) => Effects.Show("gone", at, size: size);
}
