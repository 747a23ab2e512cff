using System.Collections;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>An object that falls, hovers above the ground, and tells its owner when the hero touches it.</summary>
public sealed class ItemDropInGame : Component, ITouchListener, IBossPickup
{
    const float gravity = 3, deltaIdle = 0.2f, w = 3;

    /// <summary>Called when the hero touches it. The owner sets it after taking the object from the pool.</summary>
    public Action<Shape>? onTriggerPlayer;
    public float pointIdle, velocity;

    public void SetEffect(string name, Action effect)
    {
        Object.GetInDescendants<Prop>(hidden: true)!.Drawing = "props/motion-" + name;
        onTriggerPlayer = _ =>
        {
            Effects.Show("taken_gold", Object.WorldPosition);
            Stage.Service<Sound>().PlayOnce("pickup_potion", Object.WorldPosition);
            effect();
        };
    }

    /// <summary>Starts the fall. The object disappears after the given seconds.</summary>
    public void SetTimeDeActive(float time)
    {
        StopSequences();
        var look = Object.GetInDescendants<Prop>(hidden: true)!;
        look.Alpha = 1;
        this.StartDelayMethod(time - ExpiryEffect.WarningSeconds, () => Run(ExpiryEffect.Announce(look)));
        this.StartDelayMethod(time, Expire);
        pointIdle = Battle.Instance.posStartPlayer.Y + 0.5f;
        velocity = 0;
        Run(Fall());
    }

    void Expire()
    {
        ExpiryEffect.Puff(Object.WorldPosition);
        SmartPool.Instance.Despawn(Object);
    }

    public void MoveDown() => velocity -= gravity * Time.Delta;

    IEnumerator Fall()
    {
        while (Object.Y > pointIdle)
        {
            MoveDown();
            Object.Y += velocity;
            yield return null;
        }
        for (float t = 0; ; t += Time.Delta)
        {
            Object.Y = pointIdle + MathF.Sin(t * w) * deltaIdle;
            yield return null;
        }
    }

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase != TouchPhase.Enter || touch.Tag != "Player" || onTriggerPlayer is not { } tell)
            return;
        tell(touch.Other);
        SmartPool.Instance.Despawn(Object);
    }
}
