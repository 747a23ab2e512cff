namespace Krelo.Engine;

/// <summary>A handle to a running tween, to delay, loop, await or stop it. Once the tween has ended, the handle does nothing.</summary>
public readonly struct TweenRun : IWaitable, IEquatable<TweenRun>
{
    readonly TweenState? state;
    readonly int useNumber;

    internal TweenRun(TweenState state)
    {
        this.state = state;
        useNumber = state.UseNumber;
    }

    TweenState? Live => state is { IsOver: false } live && live.UseNumber == useNumber ? live : null;

    /// <summary>Whether the tween has reached its end, was stopped, or ended with its object.</summary>
    public bool IsDone => Live == null;

    /// <summary>Delays the start. The initial value is read when the tween begins to move.</summary>
    public TweenRun Delay(float seconds) { if (Live is { } s) s.Delay = seconds; return this; }

    public TweenRun Ease(Ease ease) { if (Live is { } s) s.Ease = ease; return this; }

    /// <summary>Repeats the tween, forwards only or back and forth. A count of -1 never ends.</summary>
    public TweenRun Loop(int count = -1, bool pingPong = false) { if (Live is { } s)
    {
        s.Loops = count;
        s.PingPong = pingPong;
    } return this; }

    /// <summary>Makes the tween run while the game is paused. Those of widgets do so anyway.</summary>
    public TweenRun RealTime(bool real = true) { if (Live is { } s) s.IsReal = real; return this; }

    /// <summary>Called once when it reaches its end, not when it is stopped.</summary>
    public TweenRun Then(Action done) { if (Live is { } s) s.Done += done; return this; }

    public void Pause(bool pause = true) { if (Live is { } s) s.IsPaused = pause; }

    /// <summary>Reverses the direction, from the current value.</summary>
    public void Reverse() { if (Live is { } s) s.IsBackwards = !s.IsBackwards; }

    public bool IsBackwards => Live?.IsBackwards ?? false;

    /// <summary>Ends the tween and leaves the value as it is.</summary>
    public void Stop() => Live?.Stop();

    /// <summary>Jumps to the end.</summary>
    public void Complete() => Live?.Complete();

    public bool Equals(TweenRun other) => state == other.state && useNumber == other.useNumber;
    public override bool Equals(object? obj) => obj is TweenRun run && Equals(run);
    public override int GetHashCode() => HashCode.Combine(state, useNumber);
    public static bool operator ==(TweenRun a, TweenRun b) => a.Equals(b);
    public static bool operator !=(TweenRun a, TweenRun b) => !a.Equals(b);
}
