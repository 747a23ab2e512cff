using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Base of everything that is thrown onto the field and can be picked up. It never leaves the current section.</summary>
public abstract class Pickup : Component, ITouchListener
{
    const float GateMargin = 0.6f, BounceFriction = 0.55f, BlinkInterval = 0.2f, TouchTolerance = 0.3f, FlyTime = 0.35f, FlyTimePerUnit = 0.04f;
    static readonly TextStyle amount = new(24, Face.Display, "#fff3b0", Pigment.Ink, OutlineWidth: 3.4f, Align.Centre, Pigment.Gold);

    /// <summary>Lifetime in seconds, long enough to finish a fight first.</summary>
    protected const int Lifetime = 20;

    readonly char[] digits = new char[12];
    CircleShape reach = null!;

    public string audioCoin = "";
    /// <summary>Effect that is shown when it is picked up.</summary>
    public string TakenEffect = "taken_gold";
    /// <summary>Height of its centre above the ground.</summary>
    public float Radius = 0.3f;
    /// <summary>Share of the vertical speed that remains after a bounce.</summary>
    public float Bounce = 0.4f;
    /// <summary>True while it can't be picked up. When this ends, a hero who already stands there touches it again.</summary>
    public bool isTake
    {
        get => !reach.Enabled;
        protected set => reach.Enabled = !value;
    }

    /// <summary>Whether it was picked up, and whether it was added to the purse.</summary>
    bool isTaken, isCollected;

    protected Body Body { get; private set; } = null!;
    protected Prop Look { get; private set; } = null!;
    protected static ManagerModeBase? Match => ManagerModeBase.Instance;
    protected static float Ground => Match?.groundY ?? 0;

    protected override void OnCreate()
    {
        Body = Get<Body>()!;
        Look = Object.GetInDescendants<Prop>(hidden: true)!;
        reach = Get<CircleShape>()!;
    }

    protected override void OnEnable()
    {
        StopSequences();
        isTake = true;
        isTaken = false;
        isCollected = false;
        Object.Scale = Vector2.One;
        Object.Angle = 0;
        Look.Alpha = 1;
        Look.Tint = Colour.White;
    }

    protected void Throw(Vector2 force, float torque = 0)
    {
        if (ManagerStateCamera.Instance is { } view)       // enemies may die beyond the gate
            Object.X = Math.Clamp(Object.X, MathF.Min(view.posLeftGate + GateMargin, view.posRightGate),
                MathF.Max(view.posRightGate - GateMargin, view.posLeftGate));
        Body.Kind = BodyKind.Dynamic;
        Body.ApplyForce(force);
        Body.Spin(torque);
    }

    protected void Halt()
    {
        Body.Kind = BodyKind.Kinematic;
        Body.Stop();
        Object.Angle = 0;
    }

    protected override void OnPhysicsStep()
    {
        if (Body.Kind != BodyKind.Dynamic) return;
        var at = Object.WorldPosition;
        var speed = Body.Velocity;
        if (ManagerStateCamera.Instance is { } view
            && (at.X < view.posLeftGate + GateMargin && speed.X < 0 || at.X > view.posRightGate - GateMargin && speed.X > 0))
            Body.Velocity = speed = speed with { X = -speed.X };
        if (speed.Y > 0 || at.Y > Ground + Radius) return;
        if (at.Y < Ground + Radius) Object.WorldPosition = at with { Y = Ground + Radius };
        Body.Velocity = new(speed.X * BounceFriction, speed.Y < -1 ? -speed.Y * Bounce : 0);
        Body.TurnSpeed *= BounceFriction;
        OnGround();
    }

    /// <summary>Called each time it touches the ground.</summary>
    protected virtual void OnGround() { }

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Enter && !isTake && touch.Object.Get<BaseCharacterController>() is { isDead: false } taker)
            OnTouched(taker);
    }

    protected abstract void OnTouched(BaseCharacterController taker);

    /// <summary>Adds it to the purse.</summary>
    protected abstract void Collect(PlayerController hero);

    /// <summary>Calls <see cref="Collect"/> unless it was called already.</summary>
    protected void CollectOnce(PlayerController hero)
    {
        if (isCollected) return;
        isCollected = true;
        Collect(hero);
    }

    /// <summary>Whether it has a value after the match.</summary>
    protected virtual bool IsKept => true;

    /// <summary>Adds it to the purse at once, but leaves it on the field.</summary>
    public void CreditAtOnce(PlayerController hero)
    {
        if (!isTaken && IsKept) CollectOnce(hero);
    }

    /// <summary>Flies to the hero, who then picks it up.</summary>
    public void FlyTo(PlayerController hero)
    {
        if (isTaken || !IsKept) return;
        StopSequences();
        isTake = true;
        Halt();
        Look.Alpha = 1;
        Run(Fly(hero));
    }

    IEnumerator Fly(PlayerController hero)
    {
        var from = Object.WorldPosition;
        float time = FlyTime + FlyTimePerUnit * MathF.Abs(from.X - hero.positionX);
        for (float t = 0; t < time; t += Time.Delta)
        {
            float way = t / time;
            Object.WorldPosition = Vector2.Lerp(from, new(hero.positionX, Ground + 1), way * way);
            yield return null;
        }
        OnTouched(hero);
    }

    /// <summary>Adds it to the purse and removes it, without an animation.</summary>
    public void GiveTo(PlayerController hero)
    {
        if (isTaken || !IsKept) return;
        StopSequences();
        CollectOnce(hero);
        Despawn();
    }

    /// <summary>Returns the horizontal distance from a character who touches it or nearly does; infinity for any other.</summary>
    protected float DistanceTo(BaseCharacterController who)
    {
        if (who.isDead || who.Get<Shape>() is not { } body) return float.PositiveInfinity;
        var room = body.Bounds;
        var at = Object.WorldPosition;
        var nearest = Vector2.Clamp(at, new(room.X, room.Y), new(room.Right, room.Bottom));
        return Vector2.Distance(nearest, at) <= reach.Radius + TouchTolerance ? MathF.Abs(room.Centre.X - at.X) : float.PositiveInfinity;
    }

    /// <summary>Marks it as picked up, and plays its sound and effect.</summary>
    protected void MarkTaken()
    {
        isTaken = true;
        SoundManager.Instance.PlayAudioFile(audioCoin);
        Effects.Show(TakenEffect, Object.WorldPosition);
    }

    protected void ShowAmount(int value)
    {
        digits[0] = '+';
        value.TryFormat(digits.AsSpan(1), out int length);
        FloatingNumbers.Show(Object.WorldPosition, digits.AsSpan(0, length + 1), amount);
    }

    /// <summary>Sets its lifetime. It blinks during the last seconds, then <paramref name="expired"/> is called.</summary>
    protected void SetLifetime(float seconds, Action expired)
    {
        this.StartDelayMethod(seconds - ExpiryEffect.WarningSeconds, () => Run(ExpiryEffect.Announce(Look)));
        this.StartDelayMethod(seconds, expired);
    }

    protected void ShowPuffUnlessTaken()
    {
        if (!isTaken) ExpiryEffect.Puff(Object.WorldPosition, Radius / 0.3f);
    }

    /// <summary>Blinks the given number of times, then calls <paramref name="expired"/>.</summary>
    protected IEnumerator BlinkOut(float times, Action expired)
    {
        for (int i = 0; i < times; i++)
        {
            Look.Alpha = 0;
            yield return Wait.Seconds(BlinkInterval);
            Look.Alpha = 1;
            yield return Wait.Seconds(BlinkInterval);
        }
        ShowPuffUnlessTaken();
        expired();
    }

    protected virtual void Despawn() => SmartPool.Instance.Despawn(Object);
}
