using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>What an enemy throws. It flies straight or in a curve, and ends at the hero or in the ground.</summary>
public sealed class ArrowController : Component, IArrow, ITouched
{
    const float LongestFlight = 8, StaysFor = 5, Gone = 0.25f;

    /// <summary>Flies in a curve, and points where it flies.</summary>
    public bool isPrabon, isRotatePrabon;
    /// <summary>It sticks where it lands for a while.</summary>
    public bool isEff;
    /// <summary>Goes on through the hero.</summary>
    public bool throwPlayer;
    /// <summary>A slower flight on the same curve: there must be time to step aside.</summary>
    public float pace = 1;
    /// <summary>Of a straight flight, in units a second.</summary>
    public float speed = 8;
    /// <summary>Tumbles.</summary>
    public bool isRotateXoay;
    public float rotateXoay = 300;
    /// <summary>Seconds that it slides on over the ground after it has landed, and hurts: leap over it.</summary>
    public float skids;
    /// <summary>Whom it meets takes left for right, for so many seconds.</summary>
    public float confuses;
    /// <summary>How long it flies.</summary>
    public float life = LongestFlight;
    /// <summary>It bobs up and down as it flies.</summary>
    public float waves;
    /// <summary>What is heard when it lands.</summary>
    public string land = "arrow_land";
    /// <summary>Template of what it leaves where it lands.</summary>
    public string leaves = "";

    Body rigitBody = null!;
    BoxShape myCollider = null!;
    Prop look = null!;
    float left, age;
    bool isGround, isSkidding;
    Vector2 home;

    protected override void OnCreate()
    {
        (rigitBody, myCollider, look) = (Get<Body>()!, Get<BoxShape>()!, Object.GetBelow<Prop>(true)!);
        home = look.Object.Position;
    }

    protected override void OnEnable()
    {
        rigitBody.Kind = BodyKind.Kinematic;
        rigitBody.Stop();
        myCollider.Enabled = false;
        (look.Alpha, look.Order) = (1, Bands.Effects - 1);
        Object.IsFlipped = false;
        (isGround, isSkidding, left, age) = (false, false, life, 0);
    }

    public void ShootRange(Vector2 target, float angle)
    {
        myCollider.Enabled = true;
        isGround = false;
        if (throwPlayer) Object.GetOrAdd<BlowArea>().Launch(0, 1);             // as it tumbles it would touch him again
        rigitBody.Kind = BodyKind.Dynamic;
        if (isPrabon && BallisticVel(target, angle) is { } launch)
        {
            rigitBody.Velocity = launch * pace;
            rigitBody.GravityScale = 2 * pace * pace;      // it leaves as if to land twice as far away
            Object.Angle = angle;
            Point();
        }
        else
        {
            var way = target - Object.WorldPosition;
            way += new Vector2(way.X > 0 ? 1 : -1, 1);
            rigitBody.GravityScale = 0;
            rigitBody.Velocity = Vector2.Normalize(way) * speed;
        }
        if (isRotateXoay) rigitBody.Spin(rotateXoay);
    }

    /// <summary>How fast it must leave, and which way, to come down at its target. Nothing for one so deep below that no curve is flat
    /// enough: that one it flies at.</summary>
    public Vector2? BallisticVel(Vector2 target, float angle)
    {
        var way = target - Object.WorldPosition;
        if (way.X == 0) return way;
        float height = way.Y, steep = angle * (MathF.PI / 180);
        way = new(2 * way.X, 2);
        float far = way.Length();
        way.Y = far * MathF.Tan(steep);
        far += height / MathF.Tan(steep);
        return far <= 0 ? null : Vector2.Normalize(way) * MathF.Sqrt(far * MathF.Abs(Physics.Gravity.Y) / MathF.Sin(2 * steep));
    }

    protected override void OnPhysicsStep()
    {
        if (!isGround && !isSkidding) Point();
    }

    void Point()
    {
        if (isRotatePrabon && rigitBody.Velocity is var way && way != default) Object.Angle = MathF.Atan2(way.Y, way.X) * (180 / MathF.PI);
    }

    protected override void OnUpdate()
    {
        if (isGround || isSkidding || life < LongestFlight) look.Alpha = Math.Clamp(left / Gone, 0, 1);
        if (isSkidding) SlowDown();
        if (waves > 0) look.Object.Position = home + new Vector2(0, waves * MathF.Sin((age += Time.Delta) * 7));
        if ((left -= Time.Delta) <= 0) SmartPool.Instance.Despawn(Object);
    }

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase != TouchPhase.Enter || isGround) return;
        if (touch.Tag == "ground")
        {
            if (rigitBody.Velocity.Y >= 0 || isSkidding) return;
            Effects.Show("dust", Object.WorldPosition, size: 0.5f);
            Stage.Service<Sound>().Play(land, at: Object.WorldPosition);
            if (leaves != "") Leaving.Leave(leaves, Object.WorldPosition.X, Get<DamageController>()?.characterController);
            if (skids > 0) Skid(); else End(isEff ? StaysFor : 0);
        }
        else if (touch.Tag == "Player" && !throwPlayer)
        {
            if (confuses > 0
                && Battle.Instance.GetPlayer() is { CanHurt: true } hero
                && hero.buffController.buffStuning is PlayerDebuffStuning { IsRested: true } ears)
                ears.Execute(confuses, 0);
            End(0);
        }
    }

    // ---- over the ground

    const float SkidSpeed = 5.2f, Flat = 0.14f;

    void Skid()
    {
        float way = rigitBody.Velocity.X < 0 ? -1 : 1;
        (isSkidding, left) = (true, skids);
        rigitBody.Kind = BodyKind.Kinematic;
        rigitBody.Stop();
        rigitBody.Velocity = new(way * SkidSpeed, 0);
        Object.Y = Battle.Instance.groundY + Flat;
        (Object.Angle, Object.IsFlipped) = (0, way < 0);
    }

    void SlowDown()
    {
        rigitBody.Velocity *= MathF.Exp(-Time.Delta * 0.9f);
        myCollider.Enabled = left > Gone;                  // what lies still hurts nobody
    }

    void End(float after)
    {
        (isGround, look.Order) = (true, after > 0 ? Bands.Traps : look.Order);
        rigitBody.Kind = BodyKind.Kinematic;
        rigitBody.Stop();
        myCollider.Enabled = false;
        left = after;
    }
}
