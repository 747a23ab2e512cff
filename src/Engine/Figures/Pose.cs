namespace Krelo.Engine;

/// <summary>What a figure does at one moment: a number per channel, and drawings shown instead of a part's own.</summary>
sealed class Pose
{
    public const short Own = -1;
    /// <summary>Part of the way to another pose after which its drawings are shown; how far, in pixels, no part of the same body is pushed.</summary>
    const float Early = 0.3f, Far = 200;

    /// <summary>A channel that nothing moves is not a number.</summary>
    public readonly float[] Values;
    /// <summary>One a bone: the number of the drawing it shows, or <see cref="Own"/>.</summary>
    public readonly short[] Drawings;

    public Pose(int channels, int bones)
    {
        (Values, Drawings) = (new float[channels], new short[bones]);
        Clear();
    }

    public bool Has(int channel) => !float.IsNaN(Values[channel]);

    public float Get(int channel, float rest = 0)
    {
        float value = Values[channel];
        return float.IsNaN(value) ? rest : value;
    }

    public void Clear()
    {
        Array.Fill(Values, float.NaN);
        Array.Fill(Drawings, Own);
    }

    public void Copy(Pose from)
    {
        from.Values.CopyTo(Values, 0);
        from.Drawings.CopyTo(Drawings, 0);
    }

    /// <summary>Becomes the way from another pose to itself. Angles take the short way round, and what it doesn't name comes to rest.</summary>
    public void ComeFrom(Pose from, float amount, Channels channels)
    {
        if (IsOtherThan(from))
        {
            if (amount < Early) Copy(from);
            return;
        }
        for (int i = 0; i < Values.Length; i++)
        {
            bool here = Has(i), there = from.Has(i);
            if (!here && !there || !here && channels.IsWorld[i]) continue;       // an aim that is given up is free at once
            float to = here ? Values[i] : channels.Rest[i], a = there ? from.Values[i] : channels.IsWorld[i] ? to : channels.Rest[i], step = to - a;
            Values[i] = a + (channels.IsAngle[i] ? Angles.Short(step) : step) * amount;
        }
        if (amount < Early) from.Drawings.CopyTo(Drawings, 0);
    }

    /// <summary>Other drawings in other places: halfway between the two, it would lie about in pieces.</summary>
    bool IsOtherThan(Pose from)
    {
        for (int bone = 0; bone < Drawings.Length; bone++)
        {
            int x = Channels.FirstBone + bone * Channels.PerBone + 1;
            if (Drawings[bone] != from.Drawings[bone] && MathF.Abs(Get(x) - from.Get(x)) + MathF.Abs(Get(x + 1) - from.Get(x + 1)) > Far) return true;
        }
        return false;
    }
}

/// <summary>The numbers that can be moved in a kind of figure, each with a place in its poses.</summary>
sealed class Channels
{
    public const int X = 0, Y = 1, Squash = 2, Turn = 3, Air = 4, Done = 5, Hold = 6, Pull = 7, FirstBone = 8, PerBone = 5;
    static readonly string[] common = ["x", "y", "squash", "turn", "air", "done", "hold", "pull"];

    readonly Dictionary<string, int> places = [];
    public readonly float[] Rest;
    public readonly bool[] IsAngle, IsWorld;

    /// <param name="bones">Five channels each: the angle, then pushed and stretched in x and y.</param>
    /// <param name="world">Angles that are kept in the world, whatever the body does.</param>
    /// <param name="feet">Three channels each: where it stands, how high, its pitch.</param>
    public Channels(IEnumerable<string> bones, IEnumerable<string> world, IEnumerable<string> feet)
    {
        string[] names = [.. common, .. bones.SelectMany(b => new[] { b, b + ".x", b + ".y", b + ".sx", b + ".sy" }),
            .. feet.SelectMany(f => new[] { f + ".x", f + ".up", f + ".pitch" })];
        foreach (var name in names) places[name] = places.Count;
        foreach (var name in world) places.TryAdd(name, places.Count);
        Rest = [.. places.Keys.Select(RestOf)];
        IsAngle = [.. places.Keys.Select(IsTurn)];
        IsWorld = [.. places.Keys.Select(world.Contains)];
    }

    public int Count => places.Count;

    /// <summary>-1 for a channel that this kind doesn't have.</summary>
    public int Find(string name) => places.GetValueOrDefault(name, -1);

    public static float RestOf(string name) => name.EndsWith(".sx") || name.EndsWith(".sy") ? 1 : 0;
    public static bool IsTurn(string name) => !name.Contains('.') && name is not ("x" or "y" or "squash" or "pull" or "hold" or "air" or "done");
}

/// <summary>Sums with degrees.</summary>
static class Angles
{
    public const float ToRadians = MathF.PI / 180;

    /// <summary>The same turn the short way round.</summary>
    public static float Short(float degrees) => degrees - 360 * MathF.Round(degrees / 360);
    public static float Of(System.Numerics.Vector2 way) => MathF.Atan2(way.Y, way.X) / ToRadians;
}
