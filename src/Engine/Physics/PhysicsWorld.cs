using System.Numerics;
using System.Runtime.InteropServices;
using nkast.Aether.Physics2D.Collision;
using nkast.Aether.Physics2D.Dynamics;
using Aether = nkast.Aether.Physics2D.Dynamics;
using Xna = Microsoft.Xna.Framework;

namespace Krelo.Engine;

/// <summary>Keeps the bodies and shapes of one stage in step with the solver, and tells who touches whom.</summary>
sealed class PhysicsWorld
{
    struct Pair
    {
        public long Key;
        public Shape A, B;
        public bool Told;                                  // both sides know that it has begun
    }

    public readonly World Solver = new(Xna.Vector2.Zero);
    public readonly List<Body> Bodies = [];
    public readonly List<Shape> Shapes = [];
    public readonly int[] Meets = new int[32];
    public Vector2 Gravity = new(0, -24);
    /// <summary>Changes when shapes may belong to other bodies than before.</summary>
    public int Family;
    /// <summary>Changes with <see cref="Meets"/>.</summary>
    public int Matrix;

    readonly Aether.Body nudge = new();
    readonly List<ITouched> listeners = [];
    List<Pair> touching = [], touched = [];
    Stage stage = null!;
    int lives;

    public PhysicsWorld()
    {
        Array.Fill(Meets, -1);
        Solver.Add(nudge);
        // Triggers are solid shapes whose bumps are called off: the solver's own sensors allocate in every step.
        Solver.ContactManager.PreSolve += static (contact, ref _) =>
        {
            if (contact.FixtureA.Tag is Shape { IsTrigger: true } || contact.FixtureB.Tag is Shape { IsTrigger: true }) contact.Enabled = false;
        };
    }

    public static PhysicsWorld Of(Stage stage)
    {
        var world = stage.Service<PhysicsWorld>();
        if (world.stage == null)
        {
            world.stage = stage;
            stage.PhysicsStepping += world.Step;
            stage.Beginning += world.Show;
        }
        return world;
    }

    public int NextLife() => ++lives;

    /// <summary>Takes over every place, size and layer that has changed in the scene.</summary>
    public void Settle()
    {
        foreach (var body in Bodies) body.Follow();
        foreach (var shape in Shapes) shape.Settle();
    }

    void Show()
    {
        float between = stage.BetweenPhysics;
        foreach (var body in Bodies) body.Show(between);
    }

    void Step(float seconds)
    {
        Settle();
        foreach (var body in Bodies) body.BeforeStep(Gravity);
        nudge.SetTransform(Xna.Vector2.Zero, 0);           // makes the solver look for new neighbours now, not after the step
        Solver.Step(seconds);
        foreach (var body in Bodies) body.AfterStep();
        Gather();
        Tell();
    }

    // ---- touches

    void Gather()
    {
        (touching, touched) = (touched, touching);
        touching.Clear();
        var head = Solver.ContactList;
        for (var contact = head.Next; contact != head; contact = contact.Next)
        {
            if (!contact.IsTouching || contact.FixtureA.Tag is not Shape a || contact.FixtureB.Tag is not Shape b) continue;
            if (a.Body != null && a.Body == b.Body) continue;
            if (a.Life > b.Life) (a, b) = (b, a);
            touching.Add(new() { Key = (long)a.Life << 32 | (uint)b.Life, A = a, B = b });
        }
        CollectionsMarshal.AsSpan(touching).Sort(static (x, y) => x.Key.CompareTo(y.Key));
    }

    /// <summary>Compares this step with the last one: both lists are in the same order.</summary>
    void Tell()
    {
        int old = 0;
        for (int i = 0; i < touching.Count; i++)
        {
            var pair = touching[i];
            for (; old < touched.Count && touched[old].Key < pair.Key; old++) Leave(touched[old]);
            bool stays = old < touched.Count && touched[old].Key == pair.Key && touched[old++].Told;
            // An earlier touch may have switched one of them off: then this one never came to pass.
            pair.Told = stays || pair.A.IsActing && pair.B.IsActing;
            touching[i] = pair;
            if (pair.A.IsActing && pair.B.IsActing) Tell(pair, stays ? TouchPhase.Stay : TouchPhase.Enter);
        }
        for (; old < touched.Count; old++) Leave(touched[old]);
    }

    void Leave(in Pair pair)
    {
        if (pair.Told) Tell(pair, TouchPhase.Exit);
    }

    void Tell(in Pair pair, TouchPhase phase)
    {
        // Both sides hear of it, even if the first one makes the other disappear.
        int first = listeners.Count;
        Listen(pair.A.Object);
        int second = listeners.Count;
        Listen(pair.B.Object);
        int end = listeners.Count;
        for (int i = first; i < end; i++)
        {
            var touch = i < second ? new Touch(phase, pair.A, pair.B) : new Touch(phase, pair.B, pair.A);
            try { listeners[i].OnTouch(touch); }
            catch (Exception error) { Journal.Error($"{listeners[i].GetType().Name} of {touch.Mine.Object} failed in {phase} of a touch", error); }
        }
        listeners.RemoveRange(first, end - first);
    }

    void Listen(SceneObject thing)
    {
        var components = thing.Components;
        for (int i = 0; i < components.Count; i++)
            if (components[i] is ITouched listener && components[i].IsActing) listeners.Add(listener);
    }

    // ---- searches

    RayHit? nearest;
    int layers;
    List<Shape> found = null!;
    AABB area;
    RayCastReportFixtureDelegate? onRay;
    QueryReportFixtureDelegate? onArea;
    readonly nkast.Aether.Physics2D.Collision.Shapes.CircleShape disc = new(1, 1);
    readonly Dictionary<Vector2, nkast.Aether.Physics2D.Collision.Shapes.PolygonShape> boxes = [];
    readonly List<Shape> around = [];

    bool Counts(Shape shape, int layers) => (layers >> shape.Object.Layer & 1) != 0;

    public RayHit? Ray(Vector2 from, Vector2 way, float length, int layers)
    {
        if (way == default || length <= 0) return null;
        Settle();
        way = Vector2.Normalize(way);
        around.Clear();
        Search(disc, 0.001f, from, 0, new(0.001f), layers, around);
        if (around.Count > 0) return new(around[0], from, -way, 0);

        (nearest, this.layers) = (null, layers);
        var to = from + way * length;
        Solver.RayCast(onRay ??= (fixture, point, normal, share) =>
        {
            if (fixture.Tag is not Shape shape || !Counts(shape, this.layers)) return -1;
            nearest = new(shape, new(point.X, point.Y), new(normal.X, normal.Y), share);
            return share;                                  // from here on only nearer ones
        }, new(from.X, from.Y), new(to.X, to.Y));
        return nearest is { } hit ? hit with { Distance = hit.Distance * length } : null;
    }

    public int Disc(Vector2 centre, float radius, int layers, List<Shape> into)
    {
        Settle();
        return Search(disc, radius, centre, 0, new(radius), layers, into);
    }

    public int Rectangle(Vector2 centre, Vector2 size, float degrees, int layers, List<Shape> into)
    {
        Settle();
        if (!boxes.TryGetValue(size, out var box))
        {
            if (boxes.Count > 200) boxes.Clear();
            boxes[size] = box = BoxShape.Make(Vector2.Max(size / 2, new(0.005f)));
        }
        float turn = degrees * (MathF.PI / 180);
        return Search(box, 0, centre, turn, degrees == 0 ? size / 2 : new(size.Length() / 2), layers, into);
    }

    int Search(nkast.Aether.Physics2D.Collision.Shapes.Shape shape, float radius, Vector2 centre, float turn, Vector2 half, int layers, List<Shape> into)
    {
        if (radius > 0) shape.Radius = radius;
        int first = into.Count;
        (found, this.layers) = (into, layers);
        area = new(new Xna.Vector2(centre.X - half.X, centre.Y - half.Y), new Xna.Vector2(centre.X + half.X, centre.Y + half.Y));
        Solver.QueryAABB(onArea ??= fixture =>
        {
            if (fixture.Tag is Shape candidate && Counts(candidate, this.layers)) found.Add(candidate);
            return true;
        }, ref area);
        var place = new nkast.Aether.Physics2D.Common.Transform(new Xna.Vector2(centre.X, centre.Y), turn);
        int kept = first;
        for (int i = first; i < into.Count; i++)
        {
            var fixture = into[i].Fixture!;
            var other = fixture.Body.GetTransform();
            if (Collision.TestOverlap(shape, 0, fixture.Shape, 0, ref place, ref other)) into[kept++] = into[i];
        }
        into.RemoveRange(kept, into.Count - kept);
        CollectionsMarshal.AsSpan(into)[first..].Sort(static (a, b) => a.Life.CompareTo(b.Life));
        return into.Count - first;
    }
}
