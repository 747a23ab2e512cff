using System.Numerics;

namespace Krelo.Engine;

/// <summary>The numbered tracks on which a figure plays its clips. A higher track covers the lower ones.</summary>
public sealed partial class Figure
{
    /// <summary>Events that are raised at the end of an update.</summary>
    enum TrackEvent : byte { ClipEvent, Completed, Ended }

    const float Tolerance = 1e-4f;                          // tolerance for rounding errors: 27 updates must make 0.45 s
    const int EntriesPerBatch = 8;                                   // entries created at once, so that later moments of a fight allocate less
    const double ReuseDelay = 2;                                 // seconds after its end in which code may still read an entry, before it is reused

    readonly List<TrackEntry> playing = [];                // sorted by track
    readonly List<(TrackEntry Entry, TrackEvent What, string Event)> pendingEvents = [];
    readonly Queue<(TrackEntry Entry, double End)> spent = new(32);
    readonly Stack<TrackEntry> spareEntries = new(EntriesPerBatch);
    int raisedEvents, hitCount;
    // the current pose; the one where the last blend began; the one that stays when no track moves the whole figure
    Pose now = null!, before = null!, restPose = null!;
    float fade = 1, fadeTime;
    bool skipsBlend = true;                                     // not visible yet: the first clip needs no blend
    Vector2 takenRootMotion;                                        // root motion that the object has taken over

    /// <summary>Raised when a clip reaches its end; if it loops, in every round.</summary>
    public event Action<TrackEntry>? Completed;
    /// <summary>Raised when an entry is replaced, followed by the next one, or cleared.</summary>
    public event Action<TrackEntry>? Ended;
    /// <summary>Raised for each named event of a clip, in order of time.</summary>
    public event Action<TrackEntry, string>? ClipEvent;

    /// <summary>Plays a clip on a track and replaces the current one. If there is no such clip, the figure doesn't change, and the returned entry is
    /// over.</summary>
    /// <param name="loop">Null leaves the decision to the clip.</param>
    public TrackEntry Play(int track, string clip, bool? loop = null)
    {
        var entry = Make(track, clip, loop);
        if (!entry.IsOver) Play(entry);
        return entry;
    }

    /// <summary>Queues a clip, which begins <paramref name="delay"/> seconds after the last one of the track has ended. On an empty track it begins at
    /// once.</summary>
    public TrackEntry Add(int track, string clip, bool? loop = null, float delay = 0)
    {
        var entry = Make(track, clip, loop);
        if (entry.IsOver) return entry;
        if (Playing(track) is not { } last)
        {
            Play(entry);
            return entry;
        }
        while (last.Next != null) last = last.Next;
        last.Next = entry;
        entry.Delay = MathF.Max(0, delay);
        return entry;
    }

    /// <summary>Ends a track. If no other track moves the whole figure, it keeps its pose.</summary>
    public void Clear(int track)
    {
        int i = Find(track);
        if (i < playing.Count && playing[i].Track == track) EndTrack(i);
    }

    public void ClearAll()
    {
        for (int i = playing.Count - 1; i >= 0; i--)
            if (i < playing.Count) EndTrack(i);
    }

    public TrackEntry? Playing(int track)
    {
        foreach (var entry in playing)
            if (entry.Track == track) return entry;
        return null;
    }

    TrackEntry Make(int track, string clip, bool? loop)
    {
        if (Kind?.Find(clip) is not { } found) return new(this, track, new() { Name = clip }, loop) { IsOver = true };
        TrackEntry entry;
        if (spent.TryPeek(out var first) && clock - first.End >= ReuseDelay) entry = spent.Dequeue().Entry;
        else
        {
            if (spareEntries.Count == 0) for (int i = 0; i < EntriesPerBatch; i++) spareEntries.Push(new(this, track, found, loop));
            entry = spareEntries.Pop();
        }
        entry.Reset(track, found, loop);
        return entry;
    }

    /// <summary>The index of a track in <see cref="playing"/>, or that at which it would be inserted.</summary>
    int Find(int track)
    {
        int i = 0;
        while (i < playing.Count && playing[i].Track < track) i++;
        return i;
    }

    void Play(TrackEntry entry)
    {
        FadeInto(entry.Clip.Fade);
        int i = Find(entry.Track);
        if (i == playing.Count || playing[i].Track != entry.Track)
        {
            playing.Insert(i, entry);
            return;
        }
        var old = playing[i];
        playing[i] = entry;
        old.IsOver = old.IsCancelled = true;
        spent.Enqueue((old, clock));
        Ended?.Invoke(old);
    }

    void EndTrack(int i)
    {
        var old = playing[i];
        playing.RemoveAt(i);
        if (LeadingTrack < 0)                                    // no track moves the whole figure any more
        {
            restPose.Copy(now);
            fade = 1;
        }
        else FadeInto(old.Clip.FadeOut);
        old.IsOver = old.IsCancelled = true;
        spent.Enqueue((old, clock));
        Ended?.Invoke(old);
    }

    void EndAllTracks()
    {
        foreach (var entry in playing) entry.IsOver = entry.IsCancelled = true;
        playing.Clear();
        fade = 1;
    }

    void FadeInto(float seconds)
    {
        fade = skipsBlend ? 1 : 0;
        fadeTime = seconds;
        if (!skipsBlend) before.Copy(now);
    }

    /// <summary>Whether a higher track hides what this entry does.</summary>
    public bool IsCovered(TrackEntry entry) => LeadingTrack is >= 0 and var i && entry.Track < playing[i].Track;

    /// <summary>The index of the highest track that moves the whole figure; -1 if there is none.</summary>
    int LeadingTrack
    {
        get
        {
            int i = playing.Count - 1;
            while (i >= 0 && playing[i].Clip.IsPartial) i--;
            return i;
        }
    }

    /// <summary>Root motion that the object hasn't taken over yet, in figure units.</summary>
    internal Vector2 Shift => RootMotion != RootMotion.Ignored && !AppliesRootMotion && LeadingTrack is >= 0 and var i ? playing[i].Shift : default;

    bool AppliesRootMotion => RootMotion == RootMotion.MovesObject && !inWindow;

    /// <summary>Returns the root motion of a leap or charge, for the caller to apply to the object: <c>Object.WorldPosition +=
    /// figure.TakeShift()</c>.</summary>
    public Vector2 TakeRootMotion()
    {
        var shift = Shift;
        if (shift == default) return default;
        var way = Vector2.TransformNormal(shift, CanvasToWorld);
        playing[LeadingTrack].TakenRootMotion += shift;
        takenRootMotion += shift;
        place += way;
        return way;
    }

    // ---- time

    /// <summary>Advances the animation. Each update does this; code may call it to show a certain moment.</summary>
    public void Advance(float seconds)
    {
        if (Kind is not { } own) return;
        bool acting = IsActive;
        bool travels = false;
        float ground = 0;
        for (int i = 0; i < playing.Count; i++)
        {
            float speed = MathF.Abs(playing[i].Clip.Speed), rate = Rate;
            if (speed > 0 && MathF.Abs(smoothVelocity.X) > 0.15f * speed)
            {
                rate = MathF.Min(2.5f, MathF.Abs(smoothVelocity.X) / speed);
                travels = true;
            }
            if (seconds > 0) Step(i, seconds * rate);
        }

        int lead = LeadingTrack;
        if (lead < 0) now.Copy(restPose);
        else
        {
            now.Clear();
            ground = travels ? 0 : playing[lead].Clip.Speed * Rate;        // while it runs on the spot, its hair moves as if it travelled
        }
        for (int i = Math.Max(0, lead); i < playing.Count; i++) playing[i].Clip.Sample(playing[i].Time, playing[i].Loop, now);
        fade = Math.Min(1, fade + (fadeTime > 0 ? seconds / fadeTime : 1));
        if (fade < 1) now.BlendFrom(before, fade * fade * (3 - 2 * fade), own.Rig.Channels);
        if (skipsBlend) skeleton!.ResetCloth();
        if (playing.Count > 0) skipsBlend = false;

        if (AppliesRootMotion && lead >= 0)
        {
            var shift = playing[lead].Shift;
            Object.WorldPosition += Vector2.TransformNormal(shift, CanvasToWorld);
            playing[lead].TakenRootMotion += shift;
        }
        if (squash != 0) SpringBack(seconds);
        skeleton!.Solve(now, seconds, Shift + takenRootMotion, smoothVelocity + new Vector2(ground, 0), squash);
        RecordWeapon(seconds);
        UpdateAfterimages(seconds);
        RaiseEvents(acting);
    }

    float squash, squashSpeed;

    /// <summary>Squashes the figure for a moment, like a spring: 0.1 makes it a tenth flatter, as after a fall, -0.1 a tenth slimmer, as after a hit from the
    /// side.</summary>
    public void Squash(float amount)
    {
        squash = amount;
        squashSpeed = 0;
    }

    void SpringBack(float seconds)
    {
        const float stiff = 30, damp = 0.42f, rest = 0.002f;
        for (float left = seconds; left > 1e-6f; left -= Clock.Tick)
        {
            float step = MathF.Min(left, Clock.Tick);
            squashSpeed -= (squash * stiff * stiff + squashSpeed * 2 * damp * stiff) * step;
            squash += squashSpeed * step;
        }
        if (MathF.Abs(squash) < rest && MathF.Abs(squashSpeed) < rest * stiff) squash = 0;
    }

    /// <summary>Advances one track. Several queued entries may follow each other in one step.</summary>
    void Step(int i, float step)
    {
        var entry = playing[i];
        bool counted = false;
        entry.PreviousTime = entry.Time;
        while (true)
        {
            if (entry is { Waiting: true, Next: { } next } && !counted)
            {
                if (next.Delay > step + Tolerance) { next.Delay -= step; counted = true; }
                else
                {
                    step = MathF.Max(0, step - next.Delay);
                    FadeInto(next.Clip.Fade);
                    entry.IsOver = true;
                    spent.Enqueue((entry, clock));
                    pendingEvents.Add((entry, TrackEvent.Ended, ""));
                    playing[i] = entry = next;
                    continue;
                }
            }
            if (entry is { IsComplete: true, Loop: false })          // holds its last pose
            {
                if (entry.Next == null || entry.Waiting) return;
                entry.Waiting = true;                      // its successor was queued after it had ended
                continue;
            }
            if (!entry.HasBegun && !(entry.IsComplete && entry.Clip.IsSingleHit))
            {
                entry.FirstHit = hitCount;
                hitCount += entry.Clip.hitWindows.Length;
            }
            float to = entry.Time + step, length = entry.Clip.Length;
            foreach (var (time, name) in entry.Clip.events)
                if ((!entry.HasBegun || time > entry.Time + Tolerance) && time <= to + Tolerance)
                    pendingEvents.Add((entry, TrackEvent.ClipEvent, name));
            entry.HasBegun = true;
            if (to < length - Tolerance)
            {
                entry.Time = to;
                return;
            }
            step = MathF.Max(0, to - length);
            // the next round continues the root motion
            if (entry.Loop && entry.TakenRootMotion != default) entry.TakenRootMotion -= entry.Clip.RootMotionAt(length) - entry.Clip.RootMotionAt(0);
            entry.Time = entry.Loop ? 0 : length;
            entry.HasBegun = !entry.Loop;
            entry.IsComplete = true;
            pendingEvents.Add((entry, TrackEvent.Completed, ""));
            if (entry.Next != null) entry.Waiting = true;
        }
    }

    /// <summary>Raises the events of this step. This comes last, because listeners may play other clips or destroy the figure.</summary>
    void RaiseEvents(bool acting)
    {
        while (raisedEvents < pendingEvents.Count)
        {
            var (entry, what, name) = pendingEvents[raisedEvents++];
            if (entry.IsCancelled || IsDestroyed || acting && !IsActive) continue;
            switch (what)
            {
                case TrackEvent.ClipEvent: ClipEvent?.Invoke(entry, name); break;
                case TrackEvent.Completed: Completed?.Invoke(entry); break;
                case TrackEvent.Ended: Ended?.Invoke(entry); break;
            }
        }
        pendingEvents.Clear();
        raisedEvents = 0;
    }
}
