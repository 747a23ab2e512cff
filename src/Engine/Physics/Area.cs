/*
 * Works out how discs and rotated rectangles meet, using a unit axis and half sizes, with dot
 * products turning world vectors into an area's own axes. AreTouching hands pairs with a disc to
 * TouchesDisc and compares two rectangles on their four axes. PhysicsWorld moves bodies by the way
 * it returns. IsHitByRay shortens the caller's distance at each hit, so a loop over shapes ends
 * with the nearest.
 */
using System.Numerics;

namespace Krelo.Engine;

/// <summary>A disc or a rotated rectangle in the world, with its collision tests.</summary>
readonly record struct Area(Vector2 Centre, Vector2 Way, Vector2 Half, bool IsDisc)
{
    /// <summary>
    /// Way turned by 90 degrees. Way must have length 1, because Span, ToOwn and FromOwn project on
    /// both axes without normalizing.
    /// </summary>
    Vector2 Across => new(-Way.Y, Way.X);

    /// <summary>
    /// The radius fills both halves of Half, so Reach can return it unchanged.
    /// </summary>
    public static Area Disc(Vector2 centre, float radius) => new(centre, Vector2.UnitX, new(radius), IsDisc: true);

    public static Area Rectangle(Vector2 centre, Vector2 half, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Angles.ToRadians);
        return new(centre, new(cos, sin), half, IsDisc: false);
    }

    /// <summary>Half the size of its axis-aligned bounding box.</summary>
    public Vector2 Reach => IsDisc ? Half : new(Span(Vector2.UnitX), Span(Vector2.UnitY));

    /// <summary>
    /// Half the length of the area's shadow on a unit axis: a rectangle with Half (2, 1) turned by
    /// 45 degrees spans 2 * 0.707 + 1 * 0.707 = 2.12 on the X axis.
    /// </summary>
    float Span(Vector2 way) => IsDisc ? Half.X : Half.X * MathF.Abs(Vector2.Dot(Way, way)) + Half.Y * MathF.Abs(Vector2.Dot(Across, way));

    Vector2 ToOwn(Vector2 way) => new(Vector2.Dot(way, Way), Vector2.Dot(way, Across));
    Vector2 FromOwn(Vector2 way) => Way * way.X + Across * way.Y;

    /// <summary>Whether two areas overlap or are closer than <paramref name="skin"/>. <paramref name="way"/> is the shortest way of a out of b.</summary>
    public static bool AreTouching(in Area a, in Area b, float skin, out Vector2 way)
    {
        if (a.IsDisc) return b.TouchesDisc(a.Centre, a.Half.X, skin, out way);
        if (b.IsDisc)
        {
            // Here b is the disc, so the result leads b out of a and has to be reversed.
            bool meet = a.TouchesDisc(b.Centre, b.Half.X, skin, out way);
            way = -way;
            return meet;
        }
        way = default;
        float least = float.MaxValue;
        var apart = a.Centre - b.Centre;
        for (int i = 0; i < 4; i++)
        {
            var axis = i switch { 0 => b.Across, 1 => b.Way, 2 => a.Across, _ => a.Way };
            float along = Vector2.Dot(apart, axis), depth = a.Span(axis) + b.Span(axis) - MathF.Abs(along);
            // One axis with a gap wider than the skin proves that the rectangles are apart.
            if (depth < -skin) return false;
            // A later axis must be shallower by more than 0.0001 to win, so rounding can't flip
            // the direction between nearly equal axes; those of b come first.
            if (depth >= least - 1e-4f) continue;
            least = depth;
            way = along < 0 ? -axis : axis;
        }
        // Within the skin but not overlapping, least is negative: the areas touch, yet the way is
        // zero.
        way *= MathF.Max(least, 0);
        return true;
    }

    /// <summary>Whether a disc overlaps this area or is closer than <paramref name="skin"/>. <paramref name="way"/> leads the disc out of the area.</summary>
    bool TouchesDisc(Vector2 centre, float radius, float skin, out Vector2 way)
    {
        way = default;
        if (IsDisc)
        {
            var apart = centre - Centre;
            float between = apart.Length(), depth = radius + Half.X - between;
            if (depth < -skin) return false;
            // Discs with the same centre have no direction between them, so the way out is up.
            way = (between > 0 ? apart / between : Vector2.UnitY) * MathF.Max(depth, 0);
            return true;
        }
        var from = ToOwn(centre - Centre);
        // The point of the rectangle nearest to the disc's centre; it equals the centre itself if
        // that lies inside.
        var edge = Vector2.Clamp(from, -Half, Half);
        if (edge != from)
        {
            float gap = Vector2.Distance(from, edge);
            if (gap > radius + skin) return false;
            way = FromOwn((from - edge) / gap) * MathF.Max(radius - gap, 0);
            return true;
        }
        // The centre is inside, so the disc leaves by the nearest side. With Half (2, 1), from
        // (1.5, 0.2) and radius 0.5, inside is (0.5, 0.8) and the way is 1 along X: the centre
        // ends at 2.5.
        var inside = Half - Vector2.Abs(from);
        way = FromOwn(inside.X < inside.Y ? new(MathF.CopySign(inside.X + radius, from.X), 0) : new(0, MathF.CopySign(inside.Y + radius, from.Y)));
        return true;
    }

    /// <summary>Whether a ray of unit direction hits the area within the given distance, which is then set to that of the hit.</summary>
    public bool IsHitByRay(Vector2 from, Vector2 way, ref float distance, ref Vector2 normal)
    {
        var start = ToOwn(from - Centre);
        var run = ToOwn(way);
        if (IsDisc)
        {
            // Solves the quadratic equation for the ray's first crossing of the circle. From (-5,
            // 0) along X with radius 1, nearest is -5, root is 1 and at is 4.
            float nearest = Vector2.Dot(start, run), root = nearest * nearest - start.LengthSquared() + Half.X * Half.X;
            float at = -nearest - MathF.Sqrt(MathF.Max(root, 0));
            // A negative at means that the disc is behind the ray, unless the ray starts inside
            // it: that counts as a hit at distance 0.
            if (root < 0 || at < 0 && start.Length() > Half.X || at > distance) return false;
            distance = MathF.Max(at, 0);
            normal = at < 0 ? -way : Vector2.Normalize(from + way * at - Centre);
            return true;
        }
        // The ray is inside the rectangle between its last entry and its first exit over both
        // axes.
        float enter = float.NegativeInfinity, leave = float.PositiveInfinity;
        var side = Vector2.Zero;
        for (int i = 0; i < 2; i++)
        {
            // A ray parallel to these two sides never crosses them: it misses if it starts outside
            // them, otherwise they set no limit, and the division is avoided.
            if (MathF.Abs(run[i]) < 1e-9f)
            {
                if (MathF.Abs(start[i]) > Half[i]) return false;
                continue;
            }
            float sign = MathF.Sign(run[i]), near = (-sign * Half[i] - start[i]) / run[i];
            leave = MathF.Min(leave, (sign * Half[i] - start[i]) / run[i]);
            if (near <= enter) continue;
            enter = near;
            side = i == 0 ? new(-sign, 0) : new(0, -sign);
        }
        if (enter > leave || leave < 0 || enter > distance) return false;
        normal = enter < 0 ? -way : FromOwn(side);
        distance = MathF.Max(enter, 0);
        return true;
    }
}
