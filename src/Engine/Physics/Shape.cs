using System.Numerics;

namespace Krelo.Engine;

/// <summary>A solid area or a trigger of an object. It moves, rotates, scales and flips with the object.</summary>
public abstract class Shape : Component
{
    Area area;
    int hierarchyVersion;
    SceneObject? parent;
    PhysicsWorld world = null!;

    /// <summary>The centre of the shape, relative to the object.</summary>
    public Vector2 Offset { get; set; }
    /// <summary>Triggers report touches but stop nothing.</summary>
    public bool IsTrigger { get; set; }
    public float Friction { get; set; } = 0.4f;
    /// <summary>0 doesn't bounce, 1 bounces back at full speed.</summary>
    public float Bounce { get; set; }

    /// <summary>The body that the shape belongs to: that of its object or of the nearest ancestor.</summary>
    public Body? Body { get; private set; }

    /// <summary>The axis-aligned bounding box in the world. Y is its lower edge.</summary>
    public Box Bounds
    {
        get
        {
            var now = Measure(Object.World);
            return new(now.Centre.X - now.Reach.X, now.Centre.Y - now.Reach.Y, now.Reach.X * 2, now.Reach.Y * 2);
        }
    }

    /// <summary>A number that increases each time a shape is enabled, so that it also distinguishes the uses of a pooled object.</summary>
    internal int EnableNumber { get; private set; }
    /// <summary>The lower left and the upper right corner of the bounding box in this step.</summary>
    internal Vector2 Low, High;

    /// <summary>The area in the simulation. The object may be drawn slightly behind it.</summary>
    internal Area Area => Body == null ? area : area with { Centre = area.Centre + Body.OffsetFromObject };

    private protected abstract Area Measure(in Matrix3x2 transform);

    private protected static float Width(in Matrix3x2 transform) => MathF.Sqrt(transform.M11 * transform.M11 + transform.M12 * transform.M12);
    private protected static float Height(in Matrix3x2 transform) => MathF.Sqrt(transform.M21 * transform.M21 + transform.M22 * transform.M22);

    protected internal override void OnEnable()
    {
        world = Stage.Service<PhysicsWorld>();
        EnableNumber = world.NextEnableNumber();
        hierarchyVersion = -1;
        world.Shapes.Add(this);
    }

    protected internal override void OnDisable() => world.Shapes.Remove(this);

    /// <summary>Takes over the object's position and size.</summary>
    internal void SyncFromObject()
    {
        if (hierarchyVersion != world.HierarchyVersion || parent != Object.Parent)
        {
            hierarchyVersion = world.HierarchyVersion;
            parent = Object.Parent;
            Body = Object.GetInAncestors<Body>();
            if (Body is { IsActive: false }) Body = null;
        }
        area = Measure(Object.World);
        Frame();
    }

    internal void Frame()
    {
        var now = Area;
        var reach = now.Reach;
        (Low, High) = (now.Centre - reach, now.Centre + reach);
    }
}

/// <summary>A rectangle.</summary>
public sealed class BoxShape : Shape
{
    public Vector2 Size { get; set; } = Vector2.One;

    private protected override Area Measure(in Matrix3x2 transform)
    {
        float width = Width(transform), height = Height(transform);
        var way = width > 0 ? new Vector2(transform.M11, transform.M12) / width : Vector2.UnitX;
        return new(Vector2.Transform(Offset, transform), way, Size / 2 * new Vector2(width, height), IsDisc: false);
    }
}

/// <summary>A disc.</summary>
public sealed class CircleShape : Shape
{
    public float Radius { get; set; } = 0.5f;

    private protected override Area Measure(in Matrix3x2 transform) =>
        Area.Disc(Vector2.Transform(Offset, transform), Radius * MathF.Max(Width(transform), Height(transform)));
}
