using System.Collections;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>A soul that floats up out of a defeated enemy.</summary>
public sealed class SoulInGame : Pickup
{
    const float LockedFor = 0.4f, Appears = 0.2f, Rises = 0.5f, Goes = 0.4f;

    public int timeDestroy = Waits;
    public int valueSoul;

    public void ThrowSoul(int value)
    {
        valueSoul = value;
        Halt();                                            // it floats instead of falling
        Run(Rise());
        this.StartDelayMethod(LockedFor, CanGetSoul);
        StayFor(timeDestroy, WaitDestroyGameObject);
    }

    IEnumerator Rise()
    {
        Object.Scale = new(0.5f);
        Tween.Scale(Object, 1, Appears);
        yield return Wait.Seconds(Appears);
        Tween.MoveY(Object, Ground + RandNumber.Random(2.5f, 3.5f), Rises);
        yield return Wait.Seconds(Rises);
        Run(SoulIdle());
    }

    IEnumerator SoulIdle()
    {
        float from = Object.Y;
        for (float t = 0; ; t += Time.Delta)
        {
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
        MarkTaken();
        ShowAmount(valueSoul);
        WaitDestroyGameObject();
    }

    protected override void Collect(PlayerController hero) => Match?.AddValueResourcesCommon(TypeResourcesValue.Soul, valueSoul);

    public void WaitDestroyGameObject()
    {
        StopSequences();
        isTake = true;
        Leave();
        Tween.Fade(Look, 0, Goes);
        Tween.Scale(Object, 1.4f, Goes);
        this.StartDelayMethod(Goes, DestroySoul);
    }

    public void DestroySoul() => Despawn();
}
