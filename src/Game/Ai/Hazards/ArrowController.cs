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
    /// <summary>What is heard when it lands.</summary>
    public string land = "arrow_land";

    Body rigitBody = null!;
    BoxShape myCollider = null!;
    Prop look = null!;
    float left;
    bool isGround;

    protected override void OnCreate() => (rigitBody, myCollider, look) = (Get<Body>()!, Get<BoxShape>()!, Object.GetBelow<Prop>(true)!);

    protected override void OnEnable()
    {
        rigitBody.Kind = BodyKind.Kinematic;
        rigitBody.Stop();
        myCollider.Enabled = false;
        look.Alpha = 1;
        (isGround, left) = (false, LongestFlight);
    }

    public void ShootRange(Vector2 target, float angle)
    {
        myCollider.Enabled = true;
        isGround = false;
        rigitBody.Kind = BodyKind.Dynamic;
        if (isPrabon)
        {
            rigitBody.Velocity = BallisticVel(target, angle) * pace;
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

    /// <summary>How fast it must leave, and which way, to come down at its target.</summary>
    public Vector2 BallisticVel(Vector2 target, float angle)
    {
        var way = target - Object.WorldPosition;
        if (way.X == 0) return way;
        float height = way.Y, steep = angle * (MathF.PI / 180);
        way = new(2 * way.X, 2);
        float far = way.Length();
        way.Y = far * MathF.Tan(steep);
        far = MathF.Max(0.5f, far + height / MathF.Tan(steep));                  // a target deep below it is still in reach
        return Vector2.Normalize(way) * MathF.Sqrt(far * MathF.Abs(Physics.Gravity.Y) / MathF.Sin(2 * steep));
    }

    protected override void OnPhysicsStep()
    {
        if (!isGround && isRotatePrabon) Point();
    }

    void Point()
    {
        if (isRotatePrabon && rigitBody.Velocity is var way && way != default) Object.Angle = MathF.Atan2(way.Y, way.X) * (180 / MathF.PI);
    }

    protected override void OnUpdate()
    {
        if (isGround) look.Alpha = Math.Clamp(left / Gone, 0, 1);
        if ((left -= Time.Delta) <= 0) SmartPool.Instance.Despawn(Object);
    }

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase != TouchPhase.Enter || isGround) return;
        if (touch.Tag == "ground")
        {
            if (rigitBody.Velocity.Y >= 0) return;
            Effects.Show("dust", Object.WorldPosition, size: 0.5f);
            Stage.Service<Sound>().Play(land, at: Object.WorldPosition);
            End(isEff ? StaysFor : 0);
        }
        else if (touch.Tag == "Player" && !throwPlayer) End(0);
    }

    void End(float after)
    {
        isGround = true;
        rigitBody.Kind = BodyKind.Kinematic;
        rigitBody.Stop();
        myCollider.Enabled = false;
        left = after;
    }
}
