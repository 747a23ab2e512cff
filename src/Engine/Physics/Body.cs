using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;
using Aether = nkast.Aether.Physics2D.Dynamics;
using Xna = Microsoft.Xna.Framework;

namespace Krelo.Engine;

/// <summary>How a body moves.</summary>
public enum BodyKind
{
    /// <summary>Falls, is pushed, and stands on solid shapes.</summary>
    Dynamic,
    /// <summary>Moves only by its own velocity or by its object's place.</summary>
    Kinematic,
}

/// <summary>Makes an object fall, fly and stand. Its object's place and angle follow it, and move it at once when they are set.</summary>
public sealed class Body : Component
{
    const float Degrees = 180 / MathF.PI;

    internal readonly Aether.Body Solid = new() { BodyType = BodyType.Dynamic, SleepingAllowed = false, IgnoreGravity = true };
    PhysicsWorld? world;
    BodyKind kind;
    float mass = 1, spread = 1 / 24f;                      // inertia of a mass of 1: a box half a unit wide
    float reach = 0.25f;
    // The solver's last two places, and what was written to the object: a difference there means that somebody moved it.
    Vector2 before, now, written;
    float angleBefore, angleNow, angleWritten;

    public BodyKind Kind
    {
        get => kind;
        set
        {
            if (kind == value) return;
            kind = value;
            Stop();
            Solid.BodyType = value == BodyKind.Dynamic ? BodyType.Dynamic : BodyType.Kinematic;
            Weigh();
        }
    }

    /// <summary>0 floats, 1 falls as everything does.</summary>
    public float GravityScale { get; set; } = 1;

    public float Mass { get => mass; set { mass = MathF.Max(value, 0.001f); Weigh(); } }

    /// <summary>Never turns by itself.</summary>
    public bool FixedRotation { get => Solid.FixedRotation; set { Solid.FixedRotation = value; Weigh(); } }

    /// <summary>Share of the speed that the air takes in a second.</summary>
    public float Drag { get => Solid.LinearDamping; set => Solid.LinearDamping = value; }

    /// <summary>Units a second. What is stopped stays exactly where it is seen.</summary>
    public Vector2 Velocity
    {
        get => new(Solid.LinearVelocity.X, Solid.LinearVelocity.Y);
        set
        {
            if (world != null && (value.X == 0 || value.Y == 0))
            {
                Follow();
                if (value.X == 0) before.X = now.X = written.X;
                if (value.Y == 0) before.Y = now.Y = written.Y;
                Place();
            }
            Solid.LinearVelocity = new(value.X, value.Y);
        }
    }

    /// <summary>Degrees a second.</summary>
    public float TurnSpeed { get => Solid.AngularVelocity * Degrees; set => Solid.AngularVelocity = value / Degrees; }

    /// <summary>A force that works for one physics step: 500 throws a body of mass 1 upwards with 10 units a second.</summary>
    public void Push(Vector2 force)
    {
        if (kind == BodyKind.Dynamic) Solid.LinearVelocity += new Xna.Vector2(force.X, force.Y) * (Clock.PhysicsTick / mass);
    }

    /// <summary>A torque that works for one physics step.</summary>
    public void Spin(float torque)
    {
        if (kind == BodyKind.Dynamic && !FixedRotation) Solid.AngularVelocity += torque * Clock.PhysicsTick / (mass * spread);
    }

    /// <summary>Ends every movement.</summary>
    public void Stop() => (Velocity, TurnSpeed) = (default, 0);

    protected internal override void OnEnable()
    {
        world = PhysicsWorld.Of(Stage);
        before = now = written = Object.WorldPosition;
        angleBefore = angleNow = angleWritten = Object.Angle;
        world.Solver.Add(Solid);
        Place();
        world.Bodies.Add(this);
        world.Family++;
    }

    protected internal override void OnDisable()
    {
        world!.Bodies.Remove(this);
        foreach (var shape in world.Shapes)
            if (shape.Body == this) shape.Detach();
        world.Solver.Remove(Solid);
        world.Family++;
        world = null;
        Stop();
    }

    void Place()
    {
        var place = new Xna.Vector2(now.X, now.Y);
        Solid.SetTransformIgnoreContacts(ref place, angleNow / Degrees);
    }

    /// <summary>Takes over where others have put the object.</summary>
    internal void Follow()
    {
        var place = Object.WorldPosition;
        if (place == written && Object.Angle == angleWritten) return;
        var way = place - written;
        (before, now, written) = (before + way, now + way, place);
        float turn = Object.Angle - angleWritten;
        (angleBefore, angleNow, angleWritten) = (angleBefore + turn, angleNow + turn, Object.Angle);
        Place();
    }

    internal void BeforeStep(Vector2 gravity)
    {
        (before, angleBefore) = (now, angleNow);
        if (kind == BodyKind.Dynamic && GravityScale != 0)
            Solid.LinearVelocity += new Xna.Vector2(gravity.X, gravity.Y) * (GravityScale * Clock.PhysicsTick);
        // Only what is fast enough to pass through a wall needs the search for the exact moment, which allocates.
        Solid.IgnoreCCD = Solid.LinearVelocity.Length() * Clock.PhysicsTick < reach;
    }

    internal void AfterStep() => (now, angleNow) = (new(Solid.Position.X, Solid.Position.Y), Solid.Rotation * Degrees);

    /// <summary>Puts the object between the last two steps, so that 50 steps a second look smooth in 60 pictures.</summary>
    internal void Show(float between)
    {
        Follow();
        var place = Vector2.Lerp(before, now, between);
        if (place != written)
        {
            Object.WorldPosition = place;
            written = Object.WorldPosition;
        }
        float angle = angleBefore + (angleNow - angleBefore) * between;
        if (angle != angleWritten) Object.Angle = angleWritten = angle;
    }

    /// <summary>A place and a turn (in radians) in the world, as seen from the body.</summary>
    internal (Vector2 Point, float Turn) ToFrame(Vector2 point, float turn)
    {
        float own = Object.Angle / Degrees;
        return (Vector2.Transform(point - Object.WorldPosition, Matrix3x2.CreateRotation(-own)), turn - own);
    }

    internal void Weigh(Vector2 half)
    {
        (spread, reach) = (half.LengthSquared() / 3, MathF.Min(half.X, half.Y));
        Weigh();
    }

    void Weigh()
    {
        if (kind != BodyKind.Dynamic) return;
        Solid.Mass = mass;
        if (!FixedRotation) Solid.Inertia = mass * spread;
    }
}
