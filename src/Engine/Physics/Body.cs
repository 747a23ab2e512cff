using System.Numerics;

namespace Krelo.Engine;

/// <summary>How a body moves.</summary>
public enum BodyKind
{
    /// <summary>Falls, is pushed, and stands on solid shapes.</summary>
    Dynamic,
    /// <summary>Moves only by its own velocity or by its object's place.</summary>
    Kinematic,
}

/// <summary>Makes an object fall, fly and stand. Its object's place and angle follow it, and move it at once when they are set.
/// Bumps stop it or throw it back, but never make it tumble.</summary>
public sealed class Body : Component
{
    const float Spread = 1 / 24f;                          // inertia of a mass of 1: a box half a unit wide

    PhysicsWorld? world;
    BodyKind kind;
    Vector2 velocity;
    // The places of the last two steps, and what was written to the object: a difference there means that somebody moved it.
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
        }
    }

    /// <summary>0 floats, 1 falls as everything does.</summary>
    public float GravityScale { get; set; } = 1;
    public float Mass { get; set; } = 1;
    /// <summary>Ignores torque.</summary>
    public bool FixedRotation { get; set; }
    /// <summary>How fast the air slows it down, as a share of its speed a second.</summary>
    public float Drag { get; set; }

    /// <summary>Units a second. What is stopped stays exactly where it is seen.</summary>
    public Vector2 Velocity
    {
        get => velocity;
        set
        {
            if (world != null && (value.X == 0 || value.Y == 0))
            {
                Follow();
                if (value.X == 0) before.X = now.X = written.X;
                if (value.Y == 0) before.Y = now.Y = written.Y;
            }
            velocity = value;
        }
    }

    /// <summary>Degrees a second.</summary>
    public float TurnSpeed { get; set; }

    /// <summary>A force that works for one physics step: 500 throws a body of mass 1 upwards with 10 units a second.</summary>
    public void Push(Vector2 force)
    {
        if (kind == BodyKind.Dynamic) velocity += force * (Clock.PhysicsTick / Mass);
    }

    /// <summary>A torque that works for one physics step.</summary>
    public void Spin(float torque)
    {
        if (kind == BodyKind.Dynamic && !FixedRotation) TurnSpeed += torque * Clock.PhysicsTick / (Mass * Spread) * (180 / MathF.PI);
    }

    /// <summary>Ends every movement.</summary>
    public void Stop() => (Velocity, TurnSpeed) = (default, 0);

    protected internal override void OnEnable()
    {
        world = Stage.Service<PhysicsWorld>();
        before = now = written = Object.WorldPosition;
        angleBefore = angleNow = angleWritten = Object.Angle;
        world.Bodies.Add(this);
        world.Family++;
    }

    protected internal override void OnDisable()
    {
        world!.Bodies.Remove(this);
        world.Family++;
        world = null;
        Stop();
    }

    /// <summary>How far the solver has it ahead of its object.</summary>
    internal Vector2 Ahead => now - written;

    /// <summary>Others have put the object somewhere since the last step: it may have run into something there.</summary>
    internal bool IsMoved { get; private set; }

    /// <summary>Takes over where others have put the object.</summary>
    internal void Follow()
    {
        var place = Object.WorldPosition;
        if (place == written && Object.Angle == angleWritten) return;
        IsMoved = kind == BodyKind.Dynamic;
        var way = place - written;
        (before, now, written) = (before + way, now + way, place);
        float turn = Object.Angle - angleWritten;
        (angleBefore, angleNow, angleWritten) = (angleBefore + turn, angleNow + turn, Object.Angle);
    }

    /// <summary>Takes it out of what it was moved into, without a trace of having been there.</summary>
    internal void Free()
    {
        if (!IsMoved) return;
        IsMoved = false;
        var was = now;
        world!.Part(this);
        before += now - was;
    }

    internal void Step(Vector2 gravity)
    {
        const float time = Clock.PhysicsTick;
        Free();
        (before, angleBefore) = (now, angleNow);
        angleNow += TurnSpeed * time;
        if (kind == BodyKind.Kinematic)
        {
            now += velocity * time;
            return;
        }
        velocity = (velocity + gravity * (GravityScale * time)) / (1 + Drag * time);
        // In pieces, so that nothing fast passes through a floor.
        int pieces = Math.Clamp((int)(velocity.Length() * time / 0.2f) + 1, 1, 16);
        for (int i = 0; i < pieces; i++)
        {
            now += velocity * (time / pieces);
            world!.Part(this);
        }
    }

    /// <summary>Has bumped into something: moves out of it and loses the speed towards it.</summary>
    internal void Bump(Vector2 outwards, Vector2 otherVelocity, float friction, float bounce)
    {
        now += outwards;
        if (outwards == default) return;
        var normal = Vector2.Normalize(outwards);
        var meeting = velocity - otherVelocity;
        float speed = -Vector2.Dot(meeting, normal);
        if (speed <= 0) return;
        velocity += normal * (speed > 1 ? speed * (1 + bounce) : speed);
        var slide = meeting + normal * speed;
        float sliding = slide.Length();
        if (sliding > 0) velocity -= slide * MathF.Min(1, friction * speed / sliding);
    }

    /// <summary>Puts the object between the last two steps, so that 50 steps a second look smooth in 60 pictures.</summary>
    internal void Show(float between)
    {
        Free();
        var place = Vector2.Lerp(before, now, between);
        if (place != written)
        {
            Object.WorldPosition = place;
            written = Object.WorldPosition;
        }
        float angle = angleBefore + (angleNow - angleBefore) * between;
        if (angle != angleWritten) Object.Angle = angleWritten = angle;
    }
}
