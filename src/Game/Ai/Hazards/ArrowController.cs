using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>A projectile of an enemy. It flies straight or in an arc, and ends at the hero or on the ground.</summary>
public sealed class ArrowController : Component, IArrow, ITouchListener
{
    const float LongestFlight = 8, StaysFor = 5, FadeSeconds = 0.25f;

    /// <summary>Whether it flies in an arc, and whether it points in its direction of flight.</summary>
    public bool isPrabon, isRotatePrabon;
    /// <summary>Whether it stays for a while where it has landed.</summary>
    public bool isEff;
    /// <summary>Whether it flies on through the hero.</summary>
    public bool throwPlayer;
    /// <summary>Factor on the speed along the same arc, so that the hero has time to step aside.</summary>
    public float pace = 1;
    /// <summary>Speed of a straight flight in units per second.</summary>
    public float speed = 8;
    /// <summary>Whether it tumbles, and its rotation in degrees per second.</summary>
    public bool isRotateXoay;
    public float rotateXoay = 300;
    /// <summary>Seconds for which it slides along the ground after landing. It still hurts, so the hero must jump over it.</summary>
    public float skids;
    /// <summary>Seconds for which it confuses the hero; 0 for none.</summary>
    public float confuses;
    /// <summary>Longest flight in seconds.</summary>
    public float life = LongestFlight;
    /// <summary>Height by which it bobs up and down during its flight.</summary>
    public float waves;
    /// <summary>Sound of the landing.</summary>
    public string land = "arrow_land";
    /// <summary>Template of an object that it leaves where it lands; empty for none.</summary>
    public string leaves = "";

    Body rigitBody = null!;
    BoxShape myCollider = null!;
    Prop look = null!;
    float left, age;
    bool isGround, isSkidding;
    Vector2 home;

    protected override void OnCreate()
    {
        rigitBody = Get<Body>()!;
        myCollider = Get<BoxShape>()!;
        look = Object.GetInDescendants<Prop>(hidden: true)!;
        home = look.Object.Position;
    }

    protected override void OnEnable()
    {
        rigitBody.Kind = BodyKind.Kinematic;
        rigitBody.Stop();
        myCollider.Enabled = false;
        look.Alpha = 1;
        look.Order = DrawLayers.Effects - 1;
        Object.IsFlipped = false;
        isGround = false;
        isSkidding = false;
        left = life;
        age = 0;
    }

    public void ShootRange(Vector2 target, float angle)
    {
        myCollider.Enabled = true;
        isGround = false;
        if (throwPlayer) Object.GetOrAdd<HitArea>().Launch(0, 1);             // as it tumbles, it could touch the hero twice
        rigitBody.Kind = BodyKind.Dynamic;
        if (isPrabon && BallisticVel(target, angle) is { } launch)
        {
            rigitBody.Velocity = launch * pace;
            rigitBody.GravityScale = 2 * pace * pace;      // the velocity is that for twice the distance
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

    /// <summary>Initial velocity for landing at the target, or null if the target is too far below for this angle; then it flies straight.</summary>
    public Vector2? BallisticVel(Vector2 target, float angle)
    {
        var way = target - Object.WorldPosition;
        if (way.X == 0) return way;
        float height = way.Y, steep = angle * Angles.ToRadians;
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
        if (isRotatePrabon && rigitBody.Velocity != default) Object.Angle = Angles.Of(rigitBody.Velocity);
    }

    protected override void OnUpdate()
    {
        if (isGround || isSkidding || life < LongestFlight) look.Alpha = Math.Clamp(left / FadeSeconds, 0, 1);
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
            if (leaves != "") GroundObjectSpawner.Leave(leaves, Object.WorldPosition.X, Get<DamageController>()?.characterController);
            if (skids > 0) Skid(); else End(isEff ? StaysFor : 0);
        }
        else if (touch.Tag == "Player" && !throwPlayer)
        {
            if (confuses > 0
                && Battle.Instance.GetPlayer() is { CanHurt: true } hero
                && hero.buffController.buffStuning is PlayerDebuffStuning { IsPauseOver: true } ears)
                ears.Execute(confuses, 0);
            End(0);
        }
    }

    // ---- sliding along the ground

    const float SkidSpeed = 5.2f, LyingHeight = 0.14f;

    void Skid()
    {
        float way = rigitBody.Velocity.X < 0 ? -1 : 1;
        isSkidding = true;
        left = skids;
        rigitBody.Kind = BodyKind.Kinematic;
        rigitBody.Stop();
        rigitBody.Velocity = new(way * SkidSpeed, 0);
        Object.Y = Battle.Instance.groundY + LyingHeight;
        Object.Angle = 0;
        Object.IsFlipped = way < 0;
    }

    void SlowDown()
    {
        rigitBody.Velocity *= MathF.Exp(-Time.Delta * 0.9f);
        myCollider.Enabled = left > FadeSeconds;                  // no longer hurts once it fades
    }

    void End(float after)
    {
        isGround = true;
        look.Order = after > 0 ? DrawLayers.Traps : look.Order;
        rigitBody.Kind = BodyKind.Kinematic;
        rigitBody.Stop();
        myCollider.Enabled = false;
        left = after;
    }
}
