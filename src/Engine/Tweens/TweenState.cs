/*
 * Steps a single tween from its start value to its end value. TweenRunner calls Advance, which
 * checks for pause, a lost target, a hidden owner and a delay, then lets Begin read the start
 * value once, moves time and pass, and has Apply write the result. Stop and Complete can end the
 * tween between frames. An ended state is only marked with IsOver; the runner resets it after its
 * loop and keeps it for another use.
 */
using System.Numerics;

namespace Krelo.Engine;

/// <summary>What a tween changes. It replaces older tweens of the same object that share a flag with it.</summary>
[Flags]
enum TweenSlot { None = 0, X = 1, Y = 2, Place = X | Y, Scale = 4, Angle = 8, Alpha = 16, Tint = 32, Shake = 64 }

/// <summary>
/// Selects what Begin reads and Apply writes. Kinds can share a slot and so replace each other:
/// Punch takes that of Scale, Path that of Place, Slide that of Shake.
/// </summary>
enum TweenKind { Place, X, Y, Scale, Angle, Alpha, Tint, Value, Slide, Shake, Punch, Path }

/// <summary>The state of a tween. It is reused for another one afterwards; <see cref="UseNumber"/> tells the uses apart.</summary>
sealed class TweenState
{
    public int UseNumber;
    public SceneObject Owner = null!;
    public object? Target;
    public TweenKind Kind;
    public TweenSlot Slot;
    public Vector2 From, To;
    public Colour FromTint, ToTint;
    public Action<float>? Set;
    public TweenPath? Path;
    public Action? Done;
    public Ease Ease;
    public float Duration, Delay;
    /// <summary>
    /// Passes in total. A negative number is endless, and 0 runs a single pass, as 1 does.
    /// </summary>
    public int Loops;
    public bool PingPong, IsReal, IsPaused, IsBackwards, IsRelative, IsOver;
    /// <summary>
    /// Seconds within the current pass, which counts from 0: time 0.2 in pass 2 of a 0.5 s tween is
    /// 1.2 s of movement.
    /// </summary>
    float time;
    int pass;
    bool begun;
    Vector2 last;

    public TweenState() => Reset();

    public void Reset()
    {
        // Makes handles of the previous use stale, as TweenRun compares this number. Kind, Slot,
        // From, To and Duration keep old values here because Tween.Start writes them for each use.
        UseNumber++;
        Owner = null!;
        Target = null;
        Set = null;
        Path = null;
        Done = null;
        Ease = Ease.OutQuad;
        Delay = 0;
        Loops = 1;
        PingPong = IsReal = IsPaused = IsBackwards = IsRelative = IsOver = begun = false;
        time = 0;
        pass = 0;
        last = default;
    }

    bool IsTargetGone => Owner.IsDestroyed || Target is Component { IsDestroyed: true };

    public void Advance(float seconds)
    {
        if (IsPaused) return;
        if (IsTargetGone) { IsOver = true; return; }
        if (!Owner.IsShownInScene) { Hidden(); return; }
        if (Delay > 0)
        {
            Delay -= seconds;
            if (Delay > 1e-6f) return;
            // The rest of the frame already counts as movement: with 0.05 s of delay left and a
            // frame of 0.08 s, the tween advances by 0.03 s.
            seconds = -Delay;
            Delay = 0;
        }
        if (!begun) Begin();
        time += IsBackwards ? -seconds : seconds;
        bool ended = IsBackwards ? Back() : IsForwards();
        Apply();
        if (ended) Finish();
    }

    /// <summary>Handles a hidden object: the tween jumps to its end. An endless tween waits in a window, but stops in the world, where objects are
    /// reused.</summary>
    void Hidden()
    {
        if (Loops >= 0) ToEnd();
        else if (Owner.GetInAncestors<ScreenRoot>() != null) return;
        else Restore();
        IsOver = true;
    }

    bool IsForwards()
    {
        while (time >= Duration - 1e-5f)
        {
            // A zero duration has to end here, since subtracting it would never leave the loop. A
            // long frame can cross several passes: with 0.5 s and 3 loops, time 1.2 in pass 0
            // becomes 0.2 in pass 2.
            if (Loops >= 0 && pass + 1 >= Loops || Duration <= 0) { time = Duration; return true; }
            time -= Duration;
            pass++;
        }
        return false;
    }

    bool Back()
    {
        while (time <= 1e-5f)
        {
            // Running backwards ends at the start of pass 0, even for an endless tween. Before
            // that, -0.2 in pass 2 of 0.5 s becomes 0.3 in pass 1.
            if (pass == 0 || Duration <= 0) { time = 0; return true; }
            time += Duration;
            pass--;
        }
        return false;
    }

    void Begin()
    {
        begun = true;
        // Value and Slide have no case because Tween.Start gave them From. Single numbers, Y
        // included, travel in the X component.
        switch (Kind)
        {
            case TweenKind.Place: From = Owner.Position; break;
            case TweenKind.X: From.X = Owner.X; break;
            case TweenKind.Y: From.X = Owner.Y; break;
            case TweenKind.Scale or TweenKind.Punch: From = Owner.Scale; break;
            case TweenKind.Angle: From.X = Owner.Angle; break;
            case TweenKind.Alpha: From.X = ((IFading)Target!).Alpha; break;
            case TweenKind.Tint: FromTint = ((ITinted)Target!).Tint; break;
        }
        // Turns a distance into a goal: from (10, 5), a way of (3, 0) gives (13, 5).
        if (IsRelative) To += From;
    }

    public void Apply()
    {
        float share = Duration > 0 ? time / Duration : 1;
        // Odd passes of a ping-pong retrace the same curve: a quarter into pass 1, the easing is
        // read at 0.75.
        float t = Ease.At(PingPong && pass % 2 == 1 ? 1 - share : share);
        // easing functions that overshoot go beyond 0 and 1 on purpose
        var at = From + (To - From) * t;
        switch (Kind)
        {
            case TweenKind.Place: Owner.Position = at; break;
            case TweenKind.X: Owner.X = at.X; break;
            case TweenKind.Y: Owner.Y = at.X; break;
            case TweenKind.Scale: Owner.Scale = at; break;
            case TweenKind.Angle: Owner.Angle = at.X; break;
            case TweenKind.Alpha: ((IFading)Target!).Alpha = at.X; break;
            case TweenKind.Tint: ((ITinted)Target!).Tint = Colour.Mix(FromTint, ToTint, t); break;
            case TweenKind.Value: Set!(at.X); break;
            case TweenKind.Slide: ((Widget)Target!).Offset = at; break;
            // Uses share, not t, so easing and ping-pong have no effect: with To 0.15, the scale
            // peaks at 1.15 times From halfway.
            case TweenKind.Punch: Owner.Scale = From * (Vector2.One + To * MathF.Sin(share * MathF.PI)); break;
            // Multiplying by Duration gives seconds, so the rate stays at 14 swings a second for
            // any length. The last step is exactly zero, which leaves no offset behind.
            case TweenKind.Shake: Shake(share >= 1 ? default : To * (MathF.Sin(share * Duration * ShakeSpeed) * (1 - share))); break;
            case TweenKind.Path:
                Owner.Position = Path!.At(t, out float angle);
                if (Path.Faces) Owner.Angle = angle;
                break;
        }
    }

    const float ShakeSpeed = MathF.Tau * 14;

    /// <summary>Widgets are only drawn elsewhere. Objects in the world are moved by the difference, so that they can walk at the same time.</summary>
    void Shake(Vector2 to)
    {
        if (Target is Widget widget) widget.Offset = to;
        else Owner.Position += to - last;
        // Remembers what is already in the position; without it, each frame would add its whole
        // offset again.
        last = to;
    }

    void Restore()
    {
        // Before Begin, From of a punch is still zero, and restoring it would shrink the owner to
        // nothing.
        if (!begun) return;
        if (Kind == TweenKind.Punch) Owner.Scale = From;
        if (Slot == TweenSlot.Shake) Shake(default);
    }

    void ToEnd()
    {
        // A tween completed during its delay has not read its start value yet.
        if (!begun) Begin();
        (time, pass) = IsBackwards ? (0, 0) : (Duration, Math.Max(Loops, 1) - 1);
        Apply();
    }

    public void Stop()
    {
        if (IsOver) return;
        IsOver = true;
        if (!IsTargetGone) Restore();
    }

    public void Complete()
    {
        if (IsOver) return;
        if (!IsTargetGone) ToEnd();
        Finish();
    }

    void Finish()
    {
        // Set before the callback, so that Done can start a tween in the same slot without Clear
        // stopping this one again.
        IsOver = true;
        Done?.Invoke();
    }
}

/// <summary>A component whose opacity can be changed.</summary>
public interface IFading { float Alpha { get; set; } }

/// <summary>A component that can be tinted.</summary>
public interface ITinted { Colour Tint { get; set; } }
