using System.Numerics;

namespace Krelo.Engine;

/// <summary>One playing of a clip on a track of a figure. Two seconds after its end it may be used again for another one.</summary>
public sealed class TrackEntry
{
    internal TrackEntry(Figure figure, int track, Clip clip, bool? loop) =>
        (Figure, Track, Clip, Loop) = (figure, track, clip, loop ?? clip.Loop);

    internal void Renew(int track, Clip clip, bool? loop)
    {
        (Track, Clip, Loop, Next) = (track, clip, loop ?? clip.Loop, null);
        (Time, Before, Delay, FirstBlow, Taken) = (0, 0, 0, -1, default);
        IsComplete = IsOver = Begun = Waiting = Dropped = false;
    }

    public Figure Figure { get; }
    public int Track { get; private set; }
    public Clip Clip { get; private set; }
    public string Name => Clip.Name;
    public bool Loop { get; private set; }
    /// <summary>Seconds since its beginning, or since that of this round.</summary>
    public float Time { get; internal set; }
    /// <summary>What is queued behind it, or has already followed it.</summary>
    public TrackEntry? Next { get; internal set; }
    /// <summary>It has reached its end at least once.</summary>
    public bool IsComplete { get; internal set; }
    /// <summary>It was replaced or cleared, or never began because there is no such clip.</summary>
    public bool IsOver { get; internal set; }

    internal float Delay;                                  // seconds between the end of the one before and its beginning
    internal bool Begun, Waiting;                          // waiting: its end has come, its follower's time hasn't
    internal bool Dropped;                                 // by a call: what it still had to tell is void
    internal float Before;                                 // its time before the last step
    internal int FirstBlow = -1;                           // the number of its first blow in this round; none before its first step
    internal Vector2 Taken;                                // of the way that the clip carries the figure: what the object already went

    /// <summary>Goes on from this share of a round, so that many with the same clip aren't in step.</summary>
    public void BeginAt(float share)
    {
        Time = Before = share * Clip.Length;
        if (Clip.moves.Length > 0) Taken = Clip.MoveAt(Time);
    }

    internal Vector2 Shift => Clip.moves.Length == 0 ? default : Clip.MoveAt(Time) - Taken;
}

/// <summary>A box of a figure that hurts right now, by its corners in the world or window it stands in.</summary>
/// <param name="Number">The same as long as it is the same blow, so that it lands once on everybody.</param>
public readonly record struct HitBox(TrackEntry Entry, Blow Blow, int Number, Vector2 A, Vector2 B, Vector2 C, Vector2 D)
{
    /// <summary>The upright box around it.</summary>
    public Box Bounds
    {
        get
        {
            Vector2 low = Vector2.Min(Vector2.Min(A, B), Vector2.Min(C, D)), high = Vector2.Max(Vector2.Max(A, B), Vector2.Max(C, D));
            return new(low.X, low.Y, high.X - low.X, high.Y - low.Y);
        }
    }
}

/// <summary>The weapon at one moment of a swing.</summary>
public readonly record struct SmearPoint(Vector2 Grip, Vector2 Tip, double Time);

/// <summary>What becomes of the way that a clip carries its figure, as in a leap or a charge.</summary>
public enum ClipWay
{
    /// <summary>The object itself goes that way. (In a window it stays where it was put.)</summary>
    Walked,
    /// <summary>The figure is drawn away from its object until the clip is replaced; <see cref="Figure.TakeShift"/> makes up for it.</summary>
    Drawn,
    /// <summary>Nothing: the game moves the object by its own rules.</summary>
    Ignored,
}
