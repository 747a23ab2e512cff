using System.Numerics;

namespace Krelo.Engine;

/// <summary>A clip that plays on a track of a figure. Two seconds after its end, the object may be reused for another one.</summary>
public sealed class TrackEntry
{
    internal TrackEntry(Figure figure, int track, Clip clip, bool? loop)
    {
        Figure = figure;
        Track = track;
        Clip = clip;
        Loop = loop ?? clip.Loop;
    }

    internal void Reset(int track, Clip clip, bool? loop)
    {
        Track = track;
        Clip = clip;
        Loop = loop ?? clip.Loop;
        Next = null;
        Time = 0;
        PreviousTime = 0;
        Delay = 0;
        FirstHit = -1;
        TakenRootMotion = default;
        IsComplete = IsOver = HasBegun = Waiting = IsCancelled = false;
    }

    public Figure Figure { get; }
    public int Track { get; private set; }
    public Clip Clip { get; private set; }
    public string Name => Clip.Name;
    public bool Loop { get; private set; }
    /// <summary>Seconds since the clip began; if it loops, since this round began.</summary>
    public float Time { get; internal set; }
    /// <summary>The entry that is queued after it or has already followed it.</summary>
    public TrackEntry? Next { get; internal set; }
    /// <summary>Whether the clip has reached its end at least once.</summary>
    public bool IsComplete { get; internal set; }
    /// <summary>Whether it was replaced or cleared, or never began because there is no such clip.</summary>
    public bool IsOver { get; internal set; }

    internal float Delay;                                  // seconds between the end of the previous entry and its start
    internal bool HasBegun, Waiting;                          // Waiting: it has ended, but its successor isn't due yet
    internal bool IsCancelled;                                 // replaced or cleared by a call, so that its remaining events aren't raised
    internal float PreviousTime;                                 // Time before the last step
    internal int FirstHit = -1;                           // the number of its first hit in this round; -1 before the first step
    internal Vector2 TakenRootMotion;                                // the part of the root motion that the object has taken over

    /// <summary>Starts at this share of the clip, so that figures with the same clip don't move in step.</summary>
    public void BeginAt(float share)
    {
        Time = PreviousTime = share * Clip.Length;
        if (Clip.rootMotionKeys.Length > 0) TakenRootMotion = Clip.RootMotionAt(Time);
    }

    internal Vector2 Shift => Clip.rootMotionKeys.Length == 0 ? default : Clip.RootMotionAt(Time) - TakenRootMotion;
}

/// <summary>An active hitbox of a figure, given by its corners in the world or window.</summary>
/// <param name="Number">Identifies the attack, so that it hits each target only once.</param>
public readonly record struct HitBox(TrackEntry Entry, HitWindow HitWindow, int Number, Vector2 A, Vector2 B, Vector2 C, Vector2 D)
{
    /// <summary>The axis-aligned box around it.</summary>
    public Box Bounds
    {
        get
        {
            Vector2 low = Vector2.Min(Vector2.Min(A, B), Vector2.Min(C, D)), high = Vector2.Max(Vector2.Max(A, B), Vector2.Max(C, D));
            return new(low.X, low.Y, high.X - low.X, high.Y - low.Y);
        }
    }
}

/// <summary>The position of the weapon at one moment of an attack.</summary>
public readonly record struct WeaponTrailPoint(Vector2 Grip, Vector2 Tip, double Time);

/// <summary>How the root motion of a clip is applied, as in a leap or a charge.</summary>
public enum RootMotion
{
    /// <summary>The object itself moves. (In a window it stays where it was put.)</summary>
    MovesObject,
    /// <summary>The figure is drawn away from its object until the clip is replaced. <see cref="Figure.TakeRootMotion"/> returns the distance.</summary>
    Drawn,
    /// <summary>It isn't applied: the game moves the object by its own rules.</summary>
    Ignored,
}
