using System.Numerics;

namespace Krelo.Engine;

/// <summary>The numbered tracks of a figure: a higher one covers those below it.</summary>
public sealed partial class Figure
{
    enum News : byte { Passed, Completed, Ended }

    const float Rounding = 1e-4f;                          // so that 27 updates make 0.45 s
    const int Bunch = 8;                                   // entries made at once: a busier moment of the same fight costs nothing then
    const double Rest = 2;                                 // seconds in which somebody may still ask an entry how it ended

    readonly List<TrackEntry> playing = [];                // by track, from low to high
    readonly List<(TrackEntry Entry, News What, string Event)> news = [];
    readonly Queue<(TrackEntry Entry, double End)> spent = new(32);
    readonly Stack<TrackEntry> spare = new(Bunch);
    int told, blows;
    Pose now = null!, before = null!, held = null!;        // now; where the last fade began; what stays when no track says otherwise
    float fade = 1, fadeTime;
    bool fresh = true;                                     // nobody has seen it yet: the first clip needs no fade
    Vector2 passed;                                        // the way that the object took over

    /// <summary>An animation has reached its end; a looping one at every round.</summary>
    public event Action<TrackEntry>? Completed;
    /// <summary>An entry was replaced, followed by the next one, or cleared.</summary>
    public event Action<TrackEntry>? Ended;
    /// <summary>A named event of a clip, in order of time.</summary>
    public event Action<TrackEntry, string>? Passed;

    /// <summary>Plays a clip on a track, in place of what played there. Without <paramref name="loop"/> the clip knows whether it loops.
    /// If there is no such clip the figure stays as it is, and the entry that comes back is over.</summary>
    public TrackEntry Set(int track, string clip, bool? loop = null)
    {
        var entry = Make(track, clip, loop);
        if (!entry.IsOver) Play(entry);
        return entry;
    }

    /// <summary>Plays a clip when the last one of the track has ended, and <paramref name="delay"/> seconds more have gone by; on an
    /// empty track at once.</summary>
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
        (last.Next, entry.Delay) = (entry, MathF.Max(0, delay));
        return entry;
    }

    /// <summary>Ends a track. What no other track moves stays as it is.</summary>
    public void Clear(int track)
    {
        int i = Find(track);
        if (i < playing.Count && playing[i].Track == track) Drop(i);
    }

    public void ClearAll()
    {
        for (int i = playing.Count - 1; i >= 0; i--)
            if (i < playing.Count) Drop(i);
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
        if (spent.TryPeek(out var first) && clock - first.End >= Rest) entry = spent.Dequeue().Entry;
        else
        {
            if (spare.Count == 0) for (int i = 0; i < Bunch; i++) spare.Push(new(this, track, found, loop));
            entry = spare.Pop();
        }
        entry.Renew(track, found, loop);
        return entry;
    }

    /// <summary>Where a track is, or where it would be.</summary>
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
        old.IsOver = old.Dropped = true;
        spent.Enqueue((old, clock));
        Ended?.Invoke(old);
    }

    void Drop(int i)
    {
        var old = playing[i];
        playing.RemoveAt(i);
        if (Leading < 0)                                    // nothing moves the whole figure any more
        {
            held.Copy(now);
            fade = 1;
        }
        else FadeInto(old.Clip.Leave);
        old.IsOver = old.Dropped = true;
        spent.Enqueue((old, clock));
        Ended?.Invoke(old);
    }

    void DropAll()
    {
        foreach (var entry in playing) entry.IsOver = entry.Dropped = true;
        playing.Clear();
        fade = 1;
    }

    void FadeInto(float seconds)
    {
        (fade, fadeTime) = (fresh ? 1 : 0, seconds);
        if (!fresh) before.Copy(now);
    }

    /// <summary>A higher track hides what this one does.</summary>
    public bool IsCovered(TrackEntry entry) => Leading is >= 0 and var i && entry.Track < playing[i].Track;

    /// <summary>The highest track that moves the whole figure; -1 if there is none.</summary>
    int Leading
    {
        get
        {
            int i = playing.Count - 1;
            while (i >= 0 && playing[i].Clip.IsPartial) i--;
            return i;
        }
    }

    /// <summary>How far a clip has carried the figure from its object, in its own units.</summary>
    internal Vector2 Shift => Way != ClipWay.Ignored && !Walks && Leading is >= 0 and var i ? playing[i].Shift : default;

    bool Walks => Way == ClipWay.Walked && !inWindow;

    /// <summary>The way that a leap or a charge has carried the figure, for the object to take over: <c>Object.WorldPosition +=
    /// figure.TakeShift()</c>.</summary>
    public Vector2 TakeShift()
    {
        if (Shift is var shift && shift == default) return default;
        var way = Vector2.TransformNormal(shift, Outward);
        playing[Leading].Taken += shift;
        passed += shift;
        place += way;
        return way;
    }

    // ---- time

    /// <summary>Lets time pass. The stage does this by itself; code may do it to show a certain moment.</summary>
    public void Advance(float seconds)
    {
        if (Kind is not { } own) return;
        bool acting = IsActing;
        bool travels = false;
        float ground = 0;
        for (int i = 0; i < playing.Count; i++)
        {
            float speed = MathF.Abs(playing[i].Clip.Speed), rate = Rate;
            if (speed > 0 && MathF.Abs(flow.X) > 0.15f * speed) (rate, travels) = (MathF.Min(2.5f, MathF.Abs(flow.X) / speed), true);
            if (seconds > 0) Step(i, seconds * rate);
        }

        int lead = Leading;
        if (lead < 0) now.Copy(held);
        else
        {
            now.Clear();
            ground = travels ? 0 : playing[lead].Clip.Speed * Rate;        // it runs on the spot: its hair must not know
        }
        for (int i = Math.Max(0, lead); i < playing.Count; i++) playing[i].Clip.Sample(playing[i].Time, playing[i].Loop, now);
        fade = Math.Min(1, fade + (fadeTime > 0 ? seconds / fadeTime : 1));
        if (fade < 1) now.ComeFrom(before, fade * fade * (3 - 2 * fade), own.Rig.Channels);
        if (fresh) skeleton!.Settle();
        if (playing.Count > 0) fresh = false;

        if (Walks && lead >= 0 && playing[lead].Shift is var shift && shift != default)
        {
            Object.WorldPosition += Vector2.TransformNormal(shift, Outward);
            playing[lead].Taken += shift;
        }
        if (squeezed != 0) SpringBack(seconds);
        skeleton!.Solve(now, seconds, Shift + passed, flow + new Vector2(ground, 0), squeezed);
        FollowWeapon(seconds);
        KeepGhost(seconds);
        Tell(acting);
    }

    float squeezed, springing;

    /// <summary>Squeezes it for a moment, whatever it does: 0.1 is a tenth flatter, as after a fall, -0.1 a tenth slimmer, as under a
    /// blow from the side.</summary>
    public void Squeeze(float amount) => (squeezed, springing) = (amount, 0);

    void SpringBack(float seconds)
    {
        const float stiff = 30, damp = 0.42f, rest = 0.002f;
        for (float left = seconds; left > 1e-6f; left -= Clock.Tick)
        {
            float step = MathF.Min(left, Clock.Tick);
            springing -= (squeezed * stiff * stiff + springing * 2 * damp * stiff) * step;
            squeezed += springing * step;
        }
        if (MathF.Abs(squeezed) < rest && MathF.Abs(springing) < rest * stiff) squeezed = 0;
    }

    /// <summary>Plays one track on; entries may follow each other within the step.</summary>
    void Step(int i, float step)
    {
        var entry = playing[i];
        bool counted = false;
        entry.Before = entry.Time;
        while (true)
        {
            if (entry is { Waiting: true, Next: { } next } && !counted)
            {
                if (next.Delay > step + Rounding) { next.Delay -= step; counted = true; }
                else
                {
                    step = MathF.Max(0, step - next.Delay);
                    FadeInto(next.Clip.Fade);
                    entry.IsOver = true;
                    spent.Enqueue((entry, clock));
                    news.Add((entry, News.Ended, ""));
                    playing[i] = entry = next;
                    continue;
                }
            }
            if (entry is { IsComplete: true, Loop: false })          // rests on its last pose
            {
                if (entry.Next == null || entry.Waiting) return;
                entry.Waiting = true;                      // something was queued after it had ended
                continue;
            }
            if (!entry.Begun && !(entry.IsComplete && entry.Clip.IsOneBlow)) (entry.FirstBlow, blows) = (blows, blows + entry.Clip.blows.Length);
            float to = entry.Time + step, length = entry.Clip.Length;
            foreach (var (time, name) in entry.Clip.events)
                if ((!entry.Begun || time > entry.Time + Rounding) && time <= to + Rounding) news.Add((entry, News.Passed, name));
            entry.Begun = true;
            if (to < length - Rounding)
            {
                entry.Time = to;
                return;
            }
            step = MathF.Max(0, to - length);
            if (entry.Loop && entry.Taken != default) entry.Taken -= entry.Clip.MoveAt(length) - entry.Clip.MoveAt(0);       // a round more
            (entry.Time, entry.Begun, entry.IsComplete) = (entry.Loop ? 0 : length, !entry.Loop, true);
            news.Add((entry, News.Completed, ""));
            if (entry.Next != null) entry.Waiting = true;
        }
    }

    /// <summary>Tells what has happened, once everything stands where it belongs. Who is told may set other clips or take the figure away.</summary>
    void Tell(bool acting)
    {
        while (told < news.Count)
        {
            var (entry, what, name) = news[told++];
            if (entry.Dropped || IsGone || acting && !IsActing) continue;
            switch (what)
            {
                case News.Passed: Passed?.Invoke(entry, name); break;
                case News.Completed: Completed?.Invoke(entry); break;
                case News.Ended: Ended?.Invoke(entry); break;
            }
        }
        news.Clear();
        told = 0;
    }
}
