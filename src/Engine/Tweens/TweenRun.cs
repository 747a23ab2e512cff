namespace Krelo.Engine;

/// <summary>One running tween: delay it, loop it, wait for it, stop it. Once it is over it does nothing any more.</summary>
public readonly struct TweenRun : IWaitable, IEquatable<TweenRun>
{
    readonly TweenState? state;
    readonly int turn;

    internal TweenRun(TweenState state) => (this.state, turn) = (state, state.Turn);

    TweenState? Live => state is { IsOver: false } live && live.Turn == turn ? live : null;

    /// <summary>At its goal, stopped, or gone with its object.</summary>
    public bool IsDone => Live == null;

    /// <summary>Waits first. The starting value is read when it begins to move.</summary>
    public TweenRun Delay(float seconds) { if (Live is { } s) s.Delay = seconds; return this; }

    public TweenRun Ease(Ease ease) { if (Live is { } s) s.Ease = ease; return this; }

    /// <summary>Runs again and again, there and back if wanted; a count of -1 never ends.</summary>
    public TweenRun Loop(int count = -1, bool pingPong = false) { if (Live is { } s) (s.Loops, s.PingPong) = (count, pingPong); return this; }

    /// <summary>Goes on while the game is paused. Widgets do so anyway.</summary>
    public TweenRun RealTime(bool real = true) { if (Live is { } s) s.IsReal = real; return this; }

    /// <summary>Called once when it reaches its end, not when it is stopped.</summary>
    public TweenRun Then(Action done) { if (Live is { } s) s.Done += done; return this; }

    public void Pause(bool pause = true) { if (Live is { } s) s.IsPaused = pause; }

    /// <summary>Turns round where it is and runs back to its start, or forward again.</summary>
    public void Reverse() { if (Live is { } s) s.IsBackwards = !s.IsBackwards; }

    public bool IsBackwards => Live?.IsBackwards ?? false;

    /// <summary>Leaves everything where it is.</summary>
    public void Stop() => Live?.Stop();

    /// <summary>Jumps to the end at once.</summary>
    public void Complete() => Live?.Complete();

    public bool Equals(TweenRun other) => state == other.state && turn == other.turn;
    public override bool Equals(object? other) => other is TweenRun run && Equals(run);
    public override int GetHashCode() => HashCode.Combine(state, turn);
    public static bool operator ==(TweenRun a, TweenRun b) => a.Equals(b);
    public static bool operator !=(TweenRun a, TweenRun b) => !a.Equals(b);
}
