using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>A gold coin. It jumps out of a defeated enemy, and goes to the purse when the hero picks it up.</summary>
public class CoinInGame : Pickup
{
    const float LockSeconds = 0.5f, VanishSeconds = 0.16f, TurnTime = 0.09f;

    Sprite[] frames = [];
    float turnSeconds;

    /// <summary>Frames of its rotation in the air.</summary>
    public string[] Drawings = ["props/coin_0", "props/coin_1", "props/coin_2", "props/coin_3"];
    /// <summary>Seconds until it begins to blink, and how often it blinks.</summary>
    public float timeDestroy = Lifetime, timeDestroyBlind = 3;
    public int valueCoin;

    /// <summary>Number of coins on the field.</summary>
    public static int count
    {
        get => Match?.CoinsOnField ?? 0;
        private set
        {
            if (Match is { } match) match.CoinsOnField = value;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        frames = [.. Drawings.Select(name => Stage.Service<Art>().Get(name))];
        Look.Sprite = frames[0];
    }

    protected override void OnUpdate()
    {
        if (isTake && Body.Kind == BodyKind.Kinematic || Body.Velocity == default) return;
        turnSeconds += Time.Delta;
        Look.Sprite = frames[(int)(turnSeconds / TurnTime) % frames.Length];
    }

    public virtual void ThrowCoin(int value) => ThrowCoin(value, new(RandNumber.Random(-5f, 5f) * 20, RandNumber.Random(10f, 20f) * 15));

    protected void ThrowCoin(int value, Vector2 force)
    {
        count++;
        valueCoin = value;
        Throw(force);
        this.StartDelayMethod(LockSeconds, CanGetCoin);
        SetLifetime(timeDestroy, WaitDespawnCoin);
    }

    public void CanGetCoin() => isTake = false;

    protected override void OnTouched(BaseCharacterController taker)
    {
        if (taker is not PlayerController hero) return;
        isTake = true;
        Halt();
        CollectOnce(hero);
        MarkTaken();
        StopSequences();
        ShowAmount(valueCoin);
        Run(Disappear());
    }

    protected override void Collect(PlayerController hero)
    {
        hero.statPlayer.addHealthGold.AddHealth(valueCoin, Object);
        Match?.AddValueResourcesCommon(TypeResourcesValue.Gold, valueCoin);
    }

    IEnumerator Disappear()
    {
        Tween.Scale(Object, 1.5f, VanishSeconds);
        Tween.Fade(Look, 0, VanishSeconds);
        yield return Wait.Seconds(VanishSeconds);
        DespawnCoin();
    }

    protected override void Despawn() => DespawnCoin();

    public void DespawnCoin()
    {
        count--;
        Match?.listCoinInGame.Remove(Object);
        base.Despawn();
    }

    /// <summary>Called when the coin wasn't picked up in time: it blinks and disappears.</summary>
    public void WaitDespawnCoin()
    {
        StopSequences();
        Run(BlinkOut(timeDestroyBlind, DespawnCoin));
    }
}

/// <summary>An event coin. It jumps higher than gold.</summary>
public sealed class EventCoinInGame : CoinInGame
{
    public override void ThrowCoin(int value) => ThrowCoin(value, new(RandNumber.Random(-100, 100), RandNumber.Random(400, 500)));

    protected override void Collect(PlayerController hero)
    {
        if (!hero.isEnemy) Match?.AddValueResourcesCommon(TypeResourcesValue.EventCoin, valueCoin);
    }
}
