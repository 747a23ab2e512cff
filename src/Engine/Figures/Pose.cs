namespace Krelo.Engine;

/// <summary>The state of a figure at one moment: a value for each channel, and drawings that replace those of its parts.</summary>
sealed class Pose
{
    public const short Own = -1;
    /// <summary>The part of a blend after which the new drawings are shown; and a distance, in figure units, over which no pose moves a part of the same
    /// body.</summary>
    const float DrawingChangeShare = 0.3f, Far = 200;

    /// <summary>NaN for a channel that nothing moves.</summary>
    public readonly float[] Values;
    /// <summary>For each bone, the number of the drawing that it shows, or <see cref="Own"/>.</summary>
    public readonly short[] Drawings;

    public Pose(int channels, int bones)
    {
        Values = new float[channels];
        Drawings = new short[bones];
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

    /// <summary>Blends from another pose into this one. Angles turn the short way; channels that this pose doesn't set return to rest.</summary>
    public void BlendFrom(Pose from, float amount, Channels channels)
    {
        if (HasDistantDrawings(from))
        {
            if (amount < DrawingChangeShare) Copy(from);
            return;
        }
        for (int i = 0; i < Values.Length; i++)
        {
            bool here = Has(i), there = from.Has(i);
            if (!here && !there || !here && channels.IsWorld[i]) continue;       // an angle in world space that isn't set any more is released at once
            float to = here ? Values[i] : channels.Rest[i], a = there ? from.Values[i] : channels.IsWorld[i] ? to : channels.Rest[i], step = to - a;
            Values[i] = a + (channels.IsAngle[i] ? Angles.Normalize(step) : step) * amount;
        }
        if (amount < DrawingChangeShare) from.Drawings.CopyTo(Drawings, 0);
    }

    /// <summary>Whether the poses show other drawings in distant places. Halfway between them, the figure would be in pieces, so it isn't blended.</summary>
    bool HasDistantDrawings(Pose from)
    {
        for (int bone = 0; bone < Drawings.Length; bone++)
        {
            int x = Channels.FirstBone + bone * Channels.PerBone + 1;
            if (Drawings[bone] != from.Drawings[bone] && MathF.Abs(Get(x) - from.Get(x)) + MathF.Abs(Get(x + 1) - from.Get(x + 1)) > Far)
                return true;
        }
        return false;
    }
}

/// <summary>The values that can be animated in a kind of figure, each with an index in its poses.</summary>
sealed class Channels
{
    /// <summary>Channels of every figure: position, squash, rotation about the vertical axis, whether it is in the air, how much of its missing piece is
    /// painted, whether both hands hold the weapon, how far a bow is drawn. Those of the bones follow.</summary>
    public const int X = 0, Y = 1, Squash = 2, Turn = 3, Air = 4, Done = 5, Hold = 6, Pull = 7, FirstBone = 8, PerBone = 5;
    static readonly string[] common = ["x", "y", "squash", "turn", "air", "done", "hold", "pull"];

    readonly Dictionary<string, int> indices = [];
    public readonly float[] Rest;
    public readonly bool[] IsAngle, IsWorld;

    /// <param name="bones">Five channels each: the angle, an offset and a scale in x and y.</param>
    /// <param name="world">Angles in world space, whatever the body does.</param>
    /// <param name="feet">Three channels each: position, height, pitch.</param>
    public Channels(IEnumerable<string> bones, IEnumerable<string> world, IEnumerable<string> feet)
    {
        string[] names = [.. common, .. bones.SelectMany(b => new[] { b, b + ".x", b + ".y", b + ".sx", b + ".sy" }),
            .. feet.SelectMany(f => new[] { f + ".x", f + ".up", f + ".pitch" })];
        foreach (var name in names) indices[name] = indices.Count;
        foreach (var name in world) indices.TryAdd(name, indices.Count);
        Rest = [.. indices.Keys.Select(RestOf)];
        IsAngle = [.. indices.Keys.Select(IsTurn)];
        IsWorld = [.. indices.Keys.Select(world.Contains)];
    }

    public int Count => indices.Count;

    /// <summary>The index of a channel; -1 if this kind of figure doesn't have it.</summary>
    public int Find(string name) => indices.GetValueOrDefault(name, -1);

    public static float RestOf(string name) => name.EndsWith(".sx") || name.EndsWith(".sy") ? 1 : 0;
    public static bool IsTurn(string name) => !name.Contains('.') && name is not ("x" or "y" or "squash" or "pull" or "hold" or "air" or "done");
}
