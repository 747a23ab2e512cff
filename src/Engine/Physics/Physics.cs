using System.Numerics;

namespace Krelo.Engine;

/// <summary>Gravity, collision layers, raycasts and overlap tests of the current stage.</summary>
public static class Physics
{
    public const int AllLayers = -1;

    static PhysicsWorld World => Stage.Current.Service<PhysicsWorld>();

    /// <summary>In units per second squared. With the default of 24, a jump of 10 units per second rises 2 units and lasts 0.83 s.</summary>
    public static Vector2 Gravity { get => World.Gravity; set => World.Gravity = value; }

    /// <summary>Sets whether the shapes of two layers collide with and touch each other. By default all do.</summary>
    public static void SetCollision(int layer, int other, bool collide)
    {
        var world = World;
        Set(layer, other);
        Set(other, layer);
        void Set(int a, int b) => world.CollisionMasks[a] = collide ? world.CollisionMasks[a] | 1 << b : world.CollisionMasks[a] & ~(1 << b);
    }

    public static bool DoCollide(int layer, int other) => (World.CollisionMasks[layer] >> other & 1) != 0;

    /// <summary>The nearest shape on a ray, solid or trigger. A ray that begins inside a shape hits it at once.</summary>
    /// <param name="layers">One bit for each layer to search: <c>1 &lt;&lt; layer</c>.</param>
    public static RayHit? Ray(Vector2 from, Vector2 way, float length, int layers = AllLayers) => World.Ray(from, way, length, layers);

    /// <summary>Adds the shapes at a point to a list, oldest first, and returns their number.</summary>
    public static int Overlap(Vector2 point, int layers, List<Shape> into) => World.Search(Area.Disc(point, radius: 0), layers, into);

    /// <summary>Adds the shapes that touch a disc to a list, oldest first, and returns their number.</summary>
    public static int Overlap(Vector2 centre, float radius, int layers, List<Shape> into) => World.Search(Area.Disc(centre, radius), layers, into);

    /// <summary>Adds the shapes that touch a rectangle to a list, oldest first, and returns their number.</summary>
    public static int Overlap(Vector2 centre, Vector2 size, int layers, List<Shape> into, float angle = 0) =>
        World.Search(Area.Rectangle(centre, size / 2, angle), layers, into);
}
