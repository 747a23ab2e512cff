/*
 * Runs a soul pickup from its launch to its removal. ThrowSoul starts the rise, which passes into
 * an endless bob, and sets two timers: one clears isTake, the other ends the soul's lifetime. A
 * player's touch and the end of the lifetime both lead to WaitDestroyGameObject, which fades the
 * soul out and then despawns it.
 */
using System.Collections;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>A soul that floats up out of a defeated enemy.</summary>
public sealed class SoulInGame : Pickup
{
    const float LockSeconds = 0.4f, AppearSeconds = 0.2f, RiseSeconds = 0.5f, FadeSeconds = 0.4f;

    /// <summary>
    /// Read only in ThrowSoul, so a change after that call has no effect.
    /// </summary>
    public int timeDestroy = Lifetime;
    public int valueSoul;

    public void ThrowSoul(int value)
    {
        valueSoul = value;
        Halt();                                            // it floats instead of falling
        Run(Rise());
        // The lock ends after 0.4 s, while the rise takes 0.2 + 0.5 = 0.7 s, so isTake is cleared
        // in mid-rise.
        this.StartDelayMethod(LockSeconds, CanGetSoul);
        SetLifetime(timeDestroy, WaitDestroyGameObject);
    }

    IEnumerator Rise()
    {
        Object.Scale = new(0.5f);
        Tween.Scale(Object, 1, AppearSeconds);
        yield return Wait.Seconds(AppearSeconds);
        Tween.MoveY(Object, Ground + RandNumber.Random(2.5f, 3.5f), RiseSeconds);
        yield return Wait.Seconds(RiseSeconds);
        Run(SoulIdle());
    }

    IEnumerator SoulIdle()
    {
        float from = Object.Y;
        for (float t = 0; ; t += Time.Delta)
        {
            // Offsets from the fixed start height, so the bob can't drift: at most 0.12 either
            // way, about 2.1 s per cycle.
            Object.Y = from + 0.12f * MathF.Sin(t * 3);
            yield return null;
        }
    }

    public void CanGetSoul() => isTake = false;

    protected override void OnTouched(BaseCharacterController taker)
    {
        if (taker is not PlayerController hero) return;
        isTake = true;
        CollectOnce(hero);
        // Must precede WaitDestroyGameObject, which calls ShowPuffUnlessTaken.
        MarkTaken();
        ShowAmount(valueSoul);
        WaitDestroyGameObject();
    }

    protected override void Collect(PlayerController hero) => Match?.AddValueResourcesCommon(TypeResourcesValue.Soul, valueSoul);

    public void WaitDestroyGameObject()
    {
        StopSequences();
        isTake = true;
        ShowPuffUnlessTaken();
        Tween.Fade(Look, 0, FadeSeconds);
        Tween.Scale(Object, 1.4f, FadeSeconds);
        this.StartDelayMethod(FadeSeconds, DestroySoul);
    }

    public void DestroySoul() => Despawn();
}
