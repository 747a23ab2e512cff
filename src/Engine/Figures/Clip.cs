using System.Numerics;

namespace Krelo.Engine;

/// <summary>How a keyframe is approached from the one before.</summary>
enum KeyEase : byte { Soft, In, Out, Snap, Over, Line, Hold, Flow }

/// <summary>A time span of a clip in which one of its hitboxes is active.</summary>
/// <param name="Push">Strength of the knockback: 1 is that of an ordinary hit.</param>
public readonly record struct HitWindow(float From, float To, string Box, float Push);

/// <summary>An animation of a kind of figure: keyframes, and the events, hits and movements along the way. All figures that play it share it.</summary>
public sealed class Clip
{
    public required string Name { get; init; }
    /// <summary>The track on which the game usually plays it.</summary>
    public int Track { get; init; }
    public bool Loop { get; init; }
    /// <summary>The duration. All times here are in seconds.</summary>
    public float Length { get; init; }
    /// <summary>Duration of the blend from the pose before.</summary>
    public float Fade { get; init; }
    /// <summary>Duration of the blend into the tracks below when its own track is cleared.</summary>
    public float FadeOut { get; init; }
    /// <summary>Hit-stop: how long both sides freeze when the attack hits.</summary>
    public float HitStop { get; init; }
    /// <summary>Walking speed for which the clip was made, in figure units per second; negative when it walks backwards.</summary>
    public float Speed { get; init; }
    /// <summary>Named events, sorted by time.</summary>
    public IReadOnlyList<(float Time, string Name)> Events => events;
    public IReadOnlyList<HitWindow> HitWindows => hitWindows;
    /// <summary>Whether its hitbox is always active, as in a charge. All rounds of the loop then count as a single hit.</summary>
    internal bool IsSingleHit => hitWindows is [{ From: <= 0 } only] && only.To >= Length;
    /// <summary>When the trail of the weapon is visible.</summary>
    public IReadOnlyList<(float From, float To)> WeaponTrails => weaponTrails;
    /// <summary>Root motion: how far the clip has carried the figure at certain times, ahead and down, in figure units.</summary>
    public IReadOnlyList<(float Time, Vector2 Way)> RootMotionKeys => rootMotionKeys;

    internal (float Time, string Name)[] events = [];
    internal HitWindow[] hitWindows = [];
    internal (float From, float To)[] weaponTrails = [];
    internal (float Time, Vector2 Way)[] rootMotionKeys = [];

    /// <summary>Whether the clip moves only some channels, so that the tracks below stay visible.</summary>
    internal bool IsPartial { get; init; }
    internal float[] Times = [];
    internal KeyEase[] Eases = [];
    /// <summary>The channels it moves, sorted by their delay. Values and slopes have a row of them for each keyframe.</summary>
    internal int[] ChannelIndices = [];
    internal float[][] Values = [], Slopes = [];
    internal (float DelaySeconds, int End)[] Groups = [];
    /// <summary>For each foot, the columns of its height and its position in a row.</summary>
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

    /// <summary>The keyframe whose drawings are shown. Faces change a frame early, but not at a jump, where everything changes together.</summary>
    int DrawingKeyAt(float time)
    {
        int now = KeyAt(time), early = KeyAt(time + 0.02f);
        for (int key = now + 1; key <= early; key++)
            if (Eases[key] == KeyEase.Hold) return key - 1;
        return early;
    }

    /// <summary>Writes the values at this time into a pose. Channels that the clip doesn't move keep theirs.</summary>
    internal void Sample(float time, bool loop, Pose into)
    {
        int from = 0;
        foreach (var (delaySeconds, end) in Groups)
        {
            Sample(Wrap(time - delaySeconds, loop), from, end, into.Values);
            from = end;
        }
        float now = Wrap(time, loop);
        LiftFeet(now, into.Values);
        foreach (var (bone, drawing) in Drawings[Math.Max(0, DrawingKeyAt(now))]) into.Drawings[bone] = drawing;
        Gait?.Walk(into.Values, now / Length, Speed * Length);
    }

    void Sample(float time, int from, int end, float[] into)
    {
        int key = KeyAt(time), last = Times.Length - 1;
        if (key < 0 || key >= last)
        {
            var still = Values[Math.Max(key, 0)];
            for (int c = from; c < end; c++) into[ChannelIndices[c]] = still[c];
            return;
        }
        float span = Times[key + 1] - Times[key], u = (time - Times[key]) / span;
        float[] a = Values[key], b = Values[key + 1];
        if (Eases[key + 1] != KeyEase.Flow)
        {
            float way = Way(Eases[key + 1], u);
            for (int c = from; c < end; c++) into[ChannelIndices[c]] = a[c] + (b[c] - a[c]) * way;
            return;
        }
        float u2 = u * u, u3 = u2 * u, wa = 2 * u3 - 3 * u2 + 1, wb = 3 * u2 - 2 * u3, la = (u3 - 2 * u2 + u) * span, lb = (u3 - u2) * span;
        float[] sa = Slopes[key], sb = Slopes[key + 1];
        for (int c = from; c < end; c++) into[ChannelIndices[c]] = wa * a[c] + la * sa[c] + wb * b[c] + lb * sb[c];
    }

    /// <summary>Lifts a foot while its position on the ground changes.</summary>
    void LiftFeet(float time, float[] into)
    {
        int key = KeyAt(time);
        if (Steps.Length == 0 || key < 0 || key >= Times.Length - 1) return;
        float[] a = Values[key], b = Values[key + 1];
        float u = (time - Times[key]) / (Times[key + 1] - Times[key]);
        foreach (var (up, along) in Steps)
            if (a[up] + b[up] == 0) into[ChannelIndices[up]] = MathF.Min(24, 0.3f * MathF.Abs(b[along] - a[along])) * MathF.Sin(MathF.PI * u);
    }

    static float Way(KeyEase ease, float u) => ease switch
    {
        KeyEase.In => MathF.Pow(u, 2.4f),                     // accelerates: falls, cuts
        KeyEase.Out => 1 - MathF.Pow(1 - u, 2.4f),            // decelerates: wind-ups, follow-through
        KeyEase.Snap => 1 - MathF.Pow(1 - u, 5),              // covers most of the way at once: recoil, release
        KeyEase.Over => 1 + 2.6f * MathF.Pow(u - 1, 3) + 1.6f * MathF.Pow(u - 1, 2),          // overshoots and returns
        KeyEase.Hold => u < 1 ? 0 : 1,
        KeyEase.Line => u,
        _ => u * u * (3 - 2 * u),
    };

    /// <summary>The root motion up to this time.</summary>
    public Vector2 RootMotionAt(float time)
    {
        if (rootMotionKeys.Length == 0) return default;
        int i = rootMotionKeys.Length - 1;
        while (i > 0 && rootMotionKeys[i].Time > time) i--;
        if (i == rootMotionKeys.Length - 1 || time <= rootMotionKeys[i].Time) return rootMotionKeys[i].Way;
        return Vector2.Lerp(rootMotionKeys[i].Way, rootMotionKeys[i + 1].Way, (time - rootMotionKeys[i].Time) / (rootMotionKeys[i + 1].Time - rootMotionKeys[i].Time));
    }
}

/// <summary>Computes the feet of a walk or run, so that a foot on the ground moves exactly with the ground.</summary>
/// <param name="Stand">The share of a round in which a foot stands on the ground.</param>
/// <param name="Centre">The middle of the steps, relative to the figure.</param>
/// <param name="Lift">How high a foot is lifted.</param>
/// <param name="Kick">How far it is tilted in the air, in degrees.</param>
/// <param name="Toe">How far it is tilted when it leaves the ground, in degrees.</param>
/// <param name="Front">The first channel of the front foot.</param>
/// <param name="Back">The first channel of the rear foot.</param>
sealed record Gait(float Stand, float Centre, float Lift, float Kick, float Toe, int Front, int Back)
{
    public void Walk(float[] into, float phase, float stride)
    {
        if (stride < 0) { phase = 1 - phase; stride = -stride; }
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
        foot[0] = x + Centre;
        foot[1] = up;
        foot[2] = pitch;
    }
}
