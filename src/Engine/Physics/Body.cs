using System.Numerics;

namespace Krelo.Engine;

/// <summary>How a body moves.</summary>
public enum BodyKind
{
    /// <summary>Falls, is pushed, and stands on solid shapes.</summary>
    Dynamic,
    /// <summary>Moves only by its own velocity, or when its object is moved.</summary>
    Kinematic,
}

/// <summary>Gives an object physics. Its position and angle follow the body; setting them moves the body at once. Collisions stop it or make it bounce, but
/// never rotate it.</summary>
public sealed class Body : Component
{
    const float MomentOfInertia = 1 / 24f;                          // moment of inertia for a mass of 1: that of a box half a unit wide

    PhysicsWorld? world;
    BodyKind kind;
    Vector2 velocity;
    // The positions of the last two steps, and the one written to the object: if the object is elsewhere, other code has moved it.
    Vector2 before, now, lastWritten;
    float angleBefore, angleNow, lastWrittenAngle;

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

    /// <summary>0 floats, 1 falls normally.</summary>
    public float GravityScale { get; set; } = 1;
    public float Mass { get; set; } = 1;
    /// <summary>Whether the body ignores torque.</summary>
    public bool FixedRotation { get; set; }
    /// <summary>Air resistance: the share of its speed that the body loses per second.</summary>
    public float Drag { get; set; }

    /// <summary>In units per second. Setting a component to 0 stops the body exactly where it is visible.</summary>
    public Vector2 Velocity
    {
        get => velocity;
        set
        {
            if (world != null && (value.X == 0 || value.Y == 0))
            {
                MoveToObject();
                if (value.X == 0) before.X = now.X = lastWritten.X;
                if (value.Y == 0) before.Y = now.Y = lastWritten.Y;
            }
            velocity = value;
        }
    }

    /// <summary>Rotation in degrees per second.</summary>
    public float TurnSpeed { get; set; }

    /// <summary>Applies a force for one physics step: 500 gives a body of mass 1 a speed of 10 units per second.</summary>
    public void ApplyForce(Vector2 force)
    {
        if (kind == BodyKind.Dynamic) velocity += force * (Clock.PhysicsTick / Mass);
    }

    /// <summary>Applies a torque for one physics step.</summary>
    public void Spin(float torque)
    {
        if (kind == BodyKind.Dynamic && !FixedRotation) TurnSpeed += torque * Clock.PhysicsTick / (Mass * MomentOfInertia) * Angles.ToDegrees;
    }

    /// <summary>Stops all movement and rotation.</summary>
    public void Stop()
    {
        Velocity = default;
        TurnSpeed = 0;
    }

    protected internal override void OnEnable()
    {
        world = Stage.Service<PhysicsWorld>();
        before = now = lastWritten = Object.WorldPosition;
        angleBefore = angleNow = lastWrittenAngle = Object.Angle;
        world.Bodies.Add(this);
        world.HierarchyVersion++;
    }

    protected internal override void OnDisable()
    {
        world!.Bodies.Remove(this);
        world.HierarchyVersion++;
        world = null;
        Stop();
    }

    /// <summary>The distance from the object to the body, which the simulation has already moved on.</summary>
    internal Vector2 OffsetFromObject => now - lastWritten;

    /// <summary>Whether other code has moved the object since the last step, so that it may overlap something.</summary>
    internal bool IsMoved { get; private set; }

    /// <summary>Moves the body to where other code has put the object.</summary>
    internal void MoveToObject()
    {
        var place = Object.WorldPosition;
        if (place == lastWritten && Object.Angle == lastWrittenAngle) return;
        IsMoved = kind == BodyKind.Dynamic;
        var way = place - lastWritten;
        before += way;
        now += way;
        lastWritten = place;
        float turn = Object.Angle - lastWrittenAngle;
        angleBefore += turn;
        angleNow += turn;
        lastWrittenAngle = Object.Angle;
    }

    /// <summary>Moves the body out of solid shapes into which other code has put it. The way out isn't interpolated.</summary>
    internal void Free()
    {
        if (!IsMoved) return;
        IsMoved = false;
        var was = now;
        world!.PushOut(this);
        before += now - was;
    }

    internal void Step(Vector2 gravity)
    {
        const float time = Clock.PhysicsTick;
        Free();
        before = now;
        angleBefore = angleNow;
        angleNow += TurnSpeed * time;
        if (kind == BodyKind.Kinematic)
        {
            now += velocity * time;
            return;
        }
        velocity = (velocity + gravity * (GravityScale * time)) / (1 + Drag * time);
        // in small pieces, so that fast bodies don't pass through floors
        int pieces = Math.Clamp((int)(velocity.Length() * time / 0.2f) + 1, 1, 16);
        for (int i = 0; i < pieces; i++)
        {
            now += velocity * (time / pieces);
            world!.PushOut(this);
        }
    }

    /// <summary>Handles a collision: moves out of the other shape and loses the speed towards it.</summary>
    internal void HandleCollision(Vector2 outwards, Vector2 otherVelocity, float friction, float bounce)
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

    /// <summary>Interpolates the object between the last two steps, so that 50 steps per second look smooth at 60 frames.</summary>
    internal void Show(float between)
    {
        Free();
        var place = Vector2.Lerp(before, now, between);
        if (place != lastWritten)
        {
            Object.WorldPosition = place;
            lastWritten = Object.WorldPosition;
        }
        float angle = angleBefore + (angleNow - angleBefore) * between;
        if (angle != lastWrittenAngle) Object.Angle = lastWrittenAngle = angle;
    }
}
