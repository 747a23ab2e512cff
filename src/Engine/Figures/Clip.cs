using System.Numerics;

namespace Krelo.Engine;

enum KeyEase : byte { Soft, In, Out, Snap, Over, Line, Hold, Flow }

/// <summary>A stretch of time in which a box hurts what it touches.</summary>
/// <param name="Push">How far it throws: 1 is an ordinary blow.</param>
public readonly record struct Blow(float From, float To, string Box, float Push);

/// <summary>One animation of a kind of figure: keys in time, and all that happens along the way. Shared by everyone who plays it.</summary>
public sealed class Clip
{
    public required string Name { get; init; }
    /// <summary>Where the game usually plays it.</summary>
    public int Track { get; init; }
    public bool Loop { get; init; }
    /// <summary>In seconds, as all times here.</summary>
    public float Length { get; init; }
    public float Fade { get; init; }
    /// <summary>How long it fades into what lies below when its track is cleared.</summary>
    public float Leave { get; init; }
    /// <summary>How long both sides stop when its blow lands.</summary>
    public float Freeze { get; init; }
    /// <summary>Speed of the ground in a walk or run, in units of the figure; under 0 it walks backwards.</summary>
    public float Speed { get; init; }
    /// <summary>In order of time.</summary>
    public IReadOnlyList<(float Time, string Name)> Events => events;
    public IReadOnlyList<Blow> Blows => blows;
    /// <summary>It hurts all the time: a charge, round after round, is a single blow.</summary>
    internal bool IsOneBlow => blows is [{ From: <= 0 } only] && only.To >= Length;
    /// <summary>When the path of the weapon is to be drawn.</summary>
    public IReadOnlyList<(float From, float To)> Smears => smears;
    /// <summary>How far the clip carries the figure, ahead and down, in its units.</summary>
    public IReadOnlyList<(float Time, Vector2 Way)> Moves => moves;

    internal (float Time, string Name)[] events = [];
    internal Blow[] blows = [];
    internal (float From, float To)[] smears = [];
    internal (float Time, Vector2 Way)[] moves = [];

    /// <summary>Leaves the tracks below to be seen: it moves only some channels.</summary>
    internal bool IsPartial { get; init; }
    internal float[] Times = [];
    internal KeyEase[] Eases = [];
    /// <summary>The channels it moves, sorted by how late they follow; a row of values, and of slopes, for each key.</summary>
    internal int[] Moved = [];
    internal float[][] Values = [], Slopes = [];
    internal (float Late, int End)[] Groups = [];
    /// <summary>Feet: where in a row their height and their place are.</summary>
    internal (int Up, int Along)[] Steps = [];
    internal (int Bone, short Drawing)[][] Drawings = [];
    internal Gait? Gait;

    float Wrap(float time, bool loop) => loop ? (time % Length + Length) % Length : Math.Clamp(time, 0, Length);

    int KeyAt(float time)
    {
        int i = Times.Length - 1;
        while (i >= 0 && Times[i] > time) i--;
        return i;
    }

    /// <summary>Faces change a frame early; what comes with a jump comes with it.</summary>
    int KeyOfFaces(float time)
    {
        int now = KeyAt(time), early = KeyAt(time + 0.02f);
        for (int key = now + 1; key <= early; key++)
            if (Eases[key] == KeyEase.Hold) return key - 1;
        return early;
    }

    /// <summary>Lays this clip over a pose.</summary>
    internal void Sample(float time, bool loop, Pose into)
    {
        int from = 0;
        foreach (var (late, end) in Groups)
        {
            Sample(Wrap(time - late, loop), from, end, into.Values);
            from = end;
        }
        float now = Wrap(time, loop);
        TakeSteps(now, into.Values);
        foreach (var (bone, drawing) in Drawings[Math.Max(0, KeyOfFaces(now))]) into.Drawings[bone] = drawing;
        Gait?.Walk(into.Values, now / Length, Speed * Length);
    }

    void Sample(float time, int from, int end, float[] into)
    {
        int key = KeyAt(time), last = Times.Length - 1;
        if (key < 0 || key >= last)
        {
            var still = Values[Math.Max(key, 0)];
            for (int c = from; c < end; c++) into[Moved[c]] = still[c];
            return;
        }
        float span = Times[key + 1] - Times[key], u = (time - Times[key]) / span;
        float[] a = Values[key], b = Values[key + 1];
        if (Eases[key + 1] != KeyEase.Flow)
        {
            float way = Way(Eases[key + 1], u);
            for (int c = from; c < end; c++) into[Moved[c]] = a[c] + (b[c] - a[c]) * way;
            return;
        }
        float u2 = u * u, u3 = u2 * u, wa = 2 * u3 - 3 * u2 + 1, wb = 3 * u2 - 2 * u3, la = (u3 - 2 * u2 + u) * span, lb = (u3 - u2) * span;
        float[] sa = Slopes[key], sb = Slopes[key + 1];
        for (int c = from; c < end; c++) into[Moved[c]] = wa * a[c] + la * sa[c] + wb * b[c] + lb * sb[c];
    }

    /// <summary>A foot that changes its place on the ground takes a step.</summary>
    void TakeSteps(float time, float[] into)
    {
        int key = KeyAt(time);
        if (Steps.Length == 0 || key < 0 || key >= Times.Length - 1) return;
        float[] a = Values[key], b = Values[key + 1];
        float u = (time - Times[key]) / (Times[key + 1] - Times[key]);
        foreach (var (up, along) in Steps)
            if (a[up] + b[up] == 0) into[Moved[up]] = MathF.Min(24, 0.3f * MathF.Abs(b[along] - a[along])) * MathF.Sin(MathF.PI * u);
    }

    static float Way(KeyEase ease, float u) => ease switch
    {
        KeyEase.In => MathF.Pow(u, 2.4f),                     // gathers speed: falls, cuts
        KeyEase.Out => 1 - MathF.Pow(1 - u, 2.4f),            // comes to rest: wind-ups, follow-through
        KeyEase.Snap => 1 - MathF.Pow(1 - u, 5),              // nearly there at once: recoil, release
        KeyEase.Over => 1 + 2.6f * MathF.Pow(u - 1, 3) + 1.6f * MathF.Pow(u - 1, 2),          // past the goal and back
        KeyEase.Hold => u < 1 ? 0 : 1,
        KeyEase.Line => u,
        _ => u * u * (3 - 2 * u),
    };

    /// <summary>How far it has carried the figure by then.</summary>
    public Vector2 MoveAt(float time)
    {
        if (moves.Length == 0) return default;
        int i = moves.Length - 1;
        while (i > 0 && moves[i].Time > time) i--;
        if (i == moves.Length - 1 || time <= moves[i].Time) return moves[i].Way;
        return Vector2.Lerp(moves[i].Way, moves[i + 1].Way, (time - moves[i].Time) / (moves[i + 1].Time - moves[i].Time));
    }
}

/// <summary>Feet of a walk or run, worked out so that a standing foot moves exactly with the ground.</summary>
sealed record Gait(float Stand, float Centre, float Lift, float Kick, float Toe, int Front, int Back)
{
    public void Walk(float[] into, float phase, float stride)
    {
        if (stride < 0) (phase, stride) = (1 - phase, -stride);
        Foot(into.AsSpan(Front, 3), phase % 1, stride);
        Foot(into.AsSpan(Back, 3), (phase + 0.5f) % 1, stride);
    }

    void Foot(Span<float> foot, float phase, float stride)
    {
        float half = stride * Stand / 2, x, up = 0, pitch;
        if (phase < Stand)
        {
            float u = phase / Stand;
            x = half - stride * phase;
            pitch = u < 0.25f ? -14 * (1 - u * 4) : u > 0.55f ? Toe * MathF.Pow((u - 0.55f) / 0.45f, 1.6f) : 0;
        }
        else
        {
            float u = (phase - Stand) / (1 - Stand), back = -stride * (1 - Stand) * 0.8f, u2 = u * u, u3 = u2 * u;
            x = (2 * u3 - 3 * u2 + 1) * -half + (u3 - 2 * u2 + u) * back + (3 * u2 - 2 * u3) * half + (u3 - u2) * back;
            up = Lift * MathF.Pow(MathF.Sin(MathF.PI * MathF.Pow(u, 0.8f)), 1.3f);
            pitch = Toe * (1 - u) * (1 - u) + Kick * MathF.Sin(MathF.PI * Math.Min(1, u / 0.7f)) - 14 * u * u;
        }
        (foot[0], foot[1], foot[2]) = (x + Centre, up, pitch);
    }
}
