using System.Numerics;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Common;
using nkast.Aether.Physics2D.Dynamics;
using Aether = nkast.Aether.Physics2D.Dynamics;
using Xna = Microsoft.Xna.Framework;

namespace Krelo.Engine;

/// <summary>A solid or touchable area of an object. It turns, grows and flips with its object.</summary>
public abstract class Shape : Component
{
    // Triggers and scenery have a body of their own; solid shapes below a Body are part of that one.
    Aether.Body? own, host;
    Fixture? fixture;
    Geometry built;
    Vector2 centre;
    float angle = float.NaN;
    int layer = -1, matrix = -1, family = -1;
    bool wasTrigger;
    PhysicsWorld world = null!;

    readonly record struct Geometry(Vector2 Centre, float Angle, Vector2 Half);

    /// <summary>Middle of the shape, from the object's place.</summary>
    public Vector2 Offset { get; set; }
    /// <summary>Triggers notice what touches them, but stop nothing.</summary>
    public bool IsTrigger { get; set; }
    public float Friction { get; set; } = 0.4f;
    /// <summary>0 falls dead, 1 bounces back as fast as it came.</summary>
    public float Bounce { get; set; }

    /// <summary>The body it belongs to: on its object or on the nearest one above.</summary>
    public Body? Body { get; private set; }
    /// <summary>Grows each time the shape is switched on.</summary>
    internal int Life { get; private set; }
    internal Fixture? Fixture => fixture;

    /// <summary>The middle of the shape in the world.</summary>
    public Vector2 Centre => Object.ToWorld(Offset);
    /// <summary>The upright box around the shape in the world; Y is its lower edge.</summary>
    public Box Bounds
    {
        get
        {
            var (middle, half) = (Centre, HalfBounds(Object.World));
            return new(middle.X - half.X, middle.Y - half.Y, half.X * 2, half.Y * 2);
        }
    }

    private protected abstract Vector2 HalfSize { get; }
    private protected abstract Vector2 HalfBounds(in Matrix3x2 place);
    private protected abstract nkast.Aether.Physics2D.Collision.Shapes.Shape Make(Vector2 centre, float angle, Vector2 half);

    protected internal override void OnEnable()
    {
        world = PhysicsWorld.Of(Stage);
        Life = world.NextLife();
        world.Shapes.Add(this);
    }

    protected internal override void OnDisable()
    {
        world.Shapes.Remove(this);
        Detach();
    }

    internal void Detach()
    {
        if (fixture != null) host!.Remove(fixture);
        if (own?.World != null) world.Solver.Remove(own);
        (fixture, host, family, angle) = (null, null, -1, float.NaN);
    }

    /// <summary>Brings the solver's picture of this shape in line with the scene.</summary>
    internal void Settle()
    {
        if (family != world.Family || wasTrigger != IsTrigger)
        {
            var body = Object.GetAbove<Body>();
            if (body is { IsActing: false }) body = null;
            var wanted = IsTrigger || body == null ? own ??= new() { SleepingAllowed = false, IgnoreGravity = true, IgnoreCCD = true } : body.Solid;
            if (wanted != host) Detach();
            Body = body;
            (host, family, wasTrigger) = (wanted, world.Family, IsTrigger);
            if (host == own)
            {
                // Only dynamic bodies notice all others.
                own.BodyType = IsTrigger ? BodyType.Dynamic : BodyType.Static;
                if (own.World == null) world.Solver.Add(own);
            }
        }

        var place = Object.World;
        var middle = Vector2.Transform(Offset, place);
        float turn = MathF.Atan2(-place.M21, place.M22);
        var half = HalfSize * new Vector2(new Vector2(place.M11, place.M12).Length(), new Vector2(place.M21, place.M22).Length());
        var wish = new Geometry(default, 0, half);
        if (host == own)
        {
            if (middle != centre || turn != angle)
            {
                var to = new Xna.Vector2(middle.X, middle.Y);
                own!.SetTransformIgnoreContacts(ref to, turn);
                (centre, angle) = (middle, turn);
            }
        }
        else
        {
            var (point, way) = Body!.ToFrame(middle, turn);
            wish = new(point, way, half);
        }

        if (fixture == null || !Near(wish, built)) Build(wish);
        if (layer == Object.Layer && matrix == world.Matrix) return;
        (layer, matrix) = (Object.Layer, world.Matrix);
        fixture!.CollisionCategories = (Category)(1 << layer);
        fixture.CollidesWith = (Category)world.Meets[layer];
    }

    static bool Near(in Geometry a, in Geometry b) =>
        Vector2.DistanceSquared(a.Centre, b.Centre) < 1e-6f && Vector2.DistanceSquared(a.Half, b.Half) < 1e-6f && MathF.Abs(a.Angle - b.Angle) < 1e-3f;

    void Build(in Geometry wish)
    {
        if (fixture != null) host!.Remove(fixture);
        var half = Vector2.Max(wish.Half, new(0.005f));
        fixture = new(Make(wish.Centre, wish.Angle, half)) { Tag = this, Friction = Friction, Restitution = Bounce };
        (layer, built) = (-1, wish);
        host!.Add(fixture);
        if (host != own) Body!.Weigh(half);
    }
}

/// <summary>A rectangle.</summary>
public sealed class BoxShape : Shape
{
    public Vector2 Size { get; set; } = Vector2.One;

    private protected override Vector2 HalfSize => Size / 2;

    private protected override Vector2 HalfBounds(in Matrix3x2 place) => new(
        (MathF.Abs(place.M11) * Size.X + MathF.Abs(place.M21) * Size.Y) / 2, (MathF.Abs(place.M12) * Size.X + MathF.Abs(place.M22) * Size.Y) / 2);

    private protected override nkast.Aether.Physics2D.Collision.Shapes.Shape Make(Vector2 centre, float angle, Vector2 half) => Make(half, centre, angle);

    internal static PolygonShape Make(Vector2 half, Vector2 centre = default, float angle = 0)
    {
        var turn = Matrix3x2.CreateRotation(angle);
        Xna.Vector2 Corner(float x, float y)
        {
            var p = Vector2.Transform(new(x * half.X, y * half.Y), turn) + centre;
            return new(p.X, p.Y);
        }
        return new(new Vertices([Corner(-1, -1), Corner(1, -1), Corner(1, 1), Corner(-1, 1)]), 1);
    }
}

/// <summary>A disc.</summary>
public sealed class CircleShape : Shape
{
    public float Radius { get; set; } = 0.5f;

    private protected override Vector2 HalfSize => new(Radius);

    private protected override Vector2 HalfBounds(in Matrix3x2 place) =>
        new(Radius * MathF.Max(new Vector2(place.M11, place.M12).Length(), new Vector2(place.M21, place.M22).Length()));

    private protected override nkast.Aether.Physics2D.Collision.Shapes.Shape Make(Vector2 centre, float angle, Vector2 half) =>
        new nkast.Aether.Physics2D.Collision.Shapes.CircleShape(MathF.Max(half.X, half.Y), 1) { Position = new(centre.X, centre.Y) };
}
