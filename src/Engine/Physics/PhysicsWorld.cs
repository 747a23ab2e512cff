/*
 * Runs the physics of a stage, driven by two of its events. A physics step syncs with the scene,
 * moves the bodies, collects the touching pairs and reports them; the start of a frame syncs and
 * shows the bodies between their last two steps. Body calls back into PushOut while it moves,
 * which relies on the solids and boxes of the last sync. The pairs of the previous step are kept
 * to tell Enter, Stay and Exit apart. Queries sync first, so they see objects that were moved
 * since the last step.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Krelo.Engine;

/// <summary>Moves the bodies of a stage, separates solid shapes, and reports touches.</summary>
sealed class PhysicsWorld : IStageService
{
    const float Skin = 0.01f;                              // the distance up to which shapes touch: those that rest on each other don't overlap

    struct Pair
    {
        /// <summary>
        /// The older shape's enable number in the upper 32 bits and the younger one's in the lower:
        /// 3 and 7 give 12884901895. Sorting by it puts the oldest pairs first, and a shape that is
        /// enabled again forms a new pair.
        /// </summary>
        public long Key;
        public Shape A, B;
        public bool IsReported;                                  // whether both sides know that the touch has begun
    }

    public readonly List<Body> Bodies = [];
    public readonly List<Shape> Shapes = [];
    /// <summary>
    /// Bit b of entry a says whether layers a and b collide. CanCollide reads the entry of just one
    /// side, so both entries must agree, as Physics.SetCollision ensures.
    /// </summary>
    public readonly int[] CollisionMasks = new int[32];
    public Vector2 Gravity = new(0, -24);
    /// <summary>Changes whenever shapes may belong to other bodies than before.</summary>
    public int HierarchyVersion;

    readonly List<Shape> solids = [];
    readonly List<ITouchListener> listeners = [];
    /// <summary>
    /// The pairs of this step and of the last one, each sorted by key. The two lists swap roles in
    /// each step, which reuses their memory.
    /// </summary>
    List<Pair> touching = [], touched = [];
    Stage stage = null!;
    int enableCount;

    public PhysicsWorld() => Array.Fill(CollisionMasks, -1);

    public void Initialize(Stage stage)
    {
        this.stage = stage;
        stage.PhysicsStepping += Step;
        stage.FrameBeginning += Show;
    }

    public int NextEnableNumber() => ++enableCount;

    /// <summary>
    /// Shapes of the same body never collide, but two shapes without a body pass this test.
    /// </summary>
    bool CanCollide(Shape a, Shape b) => (CollisionMasks[a.Object.Layer] >> b.Object.Layer & 1) != 0 && (a.Body == null || a.Body != b.Body);

    /// <summary>Takes over all positions and sizes that have changed in the scene.</summary>
    void SyncFromScene()
    {
        // A moved object shifts its body by the same distance, so the body's lead over the object
        // survives the sync.
        foreach (var body in Bodies) body.MoveToObject();
        solids.Clear();
        foreach (var shape in Shapes)
        {
            shape.SyncFromObject();
            if (!shape.IsTrigger) solids.Add(shape);
        }
    }

    void Show()
    {
        // Body.Show may push a moved body out of solid shapes, which needs the current solids and
        // boxes.
        SyncFromScene();
        float between = stage.PhysicsInterpolation;
        foreach (var body in Bodies) body.Show(between);
    }

    void Step(float seconds)
    {
        SyncFromScene();
        foreach (var body in Bodies) body.Step(Gravity);
        CollectTouches();
        // Listeners are called last, when no loop over Bodies or Shapes is running, since a
        // component that they enable or disable changes those lists.
        ReportTouches();
    }

    // ---- solid shapes

    /// <summary>Moves a body out of all solid shapes that it overlaps.</summary>
    public void PushOut(Body body)
    {
        foreach (var mine in solids)
        {
            if (mine.Body != body) continue;
            // The body has moved since its boxes were last computed.
            mine.Frame();
            foreach (var other in solids)
            {
                // Compares the bounding boxes first, which is cheaper than the exact test. Boxes
                // that merely share an edge are skipped.
                if (other.High.X <= mine.Low.X || other.Low.X >= mine.High.X || other.High.Y <= mine.Low.Y || other.Low.Y >= mine.High.Y)
                    continue;
                if (!CanCollide(mine, other) || !Area.AreTouching(mine.Area, other.Area, 0, out var way))
                    continue;
                // If either side has no friction there is none, and 0.4 with 0.9 gives 0.6; the
                // bouncier side decides the bounce.
                float friction = MathF.Sqrt(mine.Friction * other.Friction), bounce = MathF.Max(mine.Bounce, other.Bounce);
                if (other.Body is { Kind: BodyKind.Dynamic } second)
                {
                    // The lighter body yields more: with masses 1 and 3, share is 0.75, so this
                    // body moves by 0.75 of the way and the other by 0.25 in the opposite
                    // direction. Both collide against the velocity of their common centre of mass:
                    // 4 and 0 give 1.
                    float share = second.Mass / (body.Mass + second.Mass);
                    var (a, b) = (body.Velocity, second.Velocity);
                    var common = a + (b - a) * share;
                    body.HandleCollision(way * share, common, friction, bounce);
                    second.HandleCollision(way * (share - 1), common, friction, bounce);
                    other.Frame();
                }
                else body.HandleCollision(way, other.Body?.Velocity ?? default, friction, bounce);
                // The following shapes must be tested against the new position.
                mine.Frame();
            }
        }
    }

    // ---- touches

    void CollectTouches()
    {
        (touching, touched) = (touched, touching);
        touching.Clear();
        // With the shapes in order of their left edges, the inner loop can end at the first one
        // that begins to the right of this one.
        SortByLeftEdge();
        for (int i = 0; i < Shapes.Count; i++)
        {
            var first = Shapes[i];
            for (int j = i + 1; j < Shapes.Count && Shapes[j].Low.X <= first.High.X + Skin; j++)
            {
                var (a, b) = (first, Shapes[j]);
                if (a.Low.Y > b.High.Y + Skin || b.Low.Y > a.High.Y + Skin || !CanCollide(a, b))
                    continue;
                // Two solid shapes without a body aren't reported; a trigger without a body still
                // is.
                if (!a.IsTrigger && !b.IsTrigger && a.Body == null && b.Body == null) continue;
                if (!Area.AreTouching(a.Area, b.Area, Skin, out _)) continue;
                // The order by left edge can change between steps, so the older shape goes first
                // to keep the pair's key the same.
                if (a.EnableNumber > b.EnableNumber) (a, b) = (b, a);
                touching.Add(new() { Key = (long)a.EnableNumber << 32 | (uint)b.EnableNumber, A = a, B = b });
            }
        }
        CollectionsMarshal.AsSpan(touching).Sort(static (x, y) => x.Key.CompareTo(y.Key));
    }

    /// <summary>Insertion sort, which is the fastest way here: the order hardly changes from step to step.</summary>
    void SortByLeftEdge()
    {
        var shapes = CollectionsMarshal.AsSpan(Shapes);
        // The bodies have moved since the sync, so the boxes are out of date.
        foreach (var shape in shapes) shape.Frame();
        for (int i = 1; i < shapes.Length; i++)
        {
            var shape = shapes[i];
            int at = i;
            for (; at > 0 && shapes[at - 1].Low.X > shape.Low.X; at--) shapes[at] = shapes[at - 1];
            shapes[at] = shape;
        }
    }

    /// <summary>Compares the touches with those of the last step. Both lists are sorted in the same way.</summary>
    void ReportTouches()
    {
        // Walks through both sorted lists at once. If the last step had keys 1 and 3 and this one
        // has 3 and 4, then 1 exits, 3 stays and 4 enters.
        int old = 0;
        for (int i = 0; i < touching.Count; i++)
        {
            var pair = touching[i];
            for (; old < touched.Count && touched[old].Key < pair.Key; old++) ReportExit(touched[old]);
            // Moves past the old pair even if it was never reported; such a pair enters now.
            bool stays = old < touched.Count && touched[old].Key == pair.Key && touched[old++].IsReported;
            // The listener to an earlier touch may have disabled one of the shapes: then this touch didn't happen.
            bool alive = pair.A.IsActive && pair.B.IsActive;
            // A reported pair keeps its mark when a shape has been disabled, so its Exit follows
            // in the next step. A pair that was never reported gets no Exit.
            pair.IsReported = stays || alive;
            // Pair is a struct, so the changed copy has to be written back.
            touching[i] = pair;
            if (alive) ReportTouches(pair, stays ? TouchPhase.Stay : TouchPhase.Enter);
        }
        for (; old < touched.Count; old++) ReportExit(touched[old]);
    }

    void ReportExit(in Pair pair)
    {
        if (pair.IsReported) ReportTouches(pair, TouchPhase.Exit);
    }

    void ReportTouches(in Pair pair, TouchPhase phase)
    {
        // Both sides are notified, even if the first one destroys the other.
        Listen(pair.A.Object);
        // Listeners before this index belong to A, the others to B, which decides whose point of
        // view each one gets.
        int second = listeners.Count;
        Listen(pair.B.Object);
        for (int i = 0; i < listeners.Count; i++)
        {
            var touch = i < second ? new Touch(phase, pair.A, pair.B) : new Touch(phase, pair.B, pair.A);
            // An exception goes to the journal, and the remaining listeners are still called.
            try { listeners[i].OnTouch(touch); }
            catch (Exception error) { Journal.Error($"{listeners[i].GetType().Name} of {touch.Mine.Object} failed in {phase} of a touch", error); }
        }
        listeners.Clear();
    }

    void Listen(SceneObject thing)
    {
        var components = thing.Components;
        for (int i = 0; i < components.Count; i++)
            if (components[i] is ITouchListener listener && components[i].IsActive) listeners.Add(listener);
    }

    // ---- queries

    public RayHit? Ray(Vector2 from, Vector2 way, float length, int layers)
    {
        // A zero direction can't be normalized.
        if (way == default || length <= 0) return null;
        SyncFromScene();
        way = Vector2.Normalize(way);
        Shape? nearest = null;
        Vector2 normal = default;
        // Each hit shortens length, so farther shapes are rejected and the last shape accepted is
        // the nearest.
        foreach (var shape in Shapes)
            if ((layers >> shape.Object.Layer & 1) != 0 && shape.Area.IsHitByRay(from, way, ref length, ref normal))
                nearest = shape;
        return nearest == null ? null : new(nearest, from + way * length, normal, length);
    }

    public int Search(in Area area, int layers, List<Shape> into)
    {
        SyncFromScene();
        int first = into.Count;
        foreach (var shape in Shapes)
            if ((layers >> shape.Object.Layer & 1) != 0 && Area.AreTouching(area, shape.Area, 0, out _))
                into.Add(shape);
        // Shapes is ordered by left edges, so the results are sorted by age here. Entries that the
        // list already held keep their places.
        CollectionsMarshal.AsSpan(into)[first..].Sort(static (a, b) => a.EnableNumber.CompareTo(b.EnableNumber));
        return into.Count - first;
    }
}
