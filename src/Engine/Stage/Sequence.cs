using System.Collections;

namespace Krelo.Engine;

/// <summary>Something that a sequence can wait for, such as a request, a loading scene or a tween.</summary>
public interface IWaitable
{
    bool IsDone { get; }
}

/// <summary>A wait that a sequence returns with <c>yield return</c>. Returning <c>null</c> waits for the next update.</summary>
public sealed class Wait : IWaitable
{
    internal enum Kind { Game, Real, FrameEnd, Condition }

    [ThreadStatic] static Dictionary<(Kind, float), Wait>? known;

    internal readonly Kind WaitKind;
    internal readonly float Time;
    internal readonly Func<bool>? Condition;

    Wait(Kind what, float time, Func<bool>? condition = null)
    {
        WaitKind = what;
        Time = time;
        Condition = condition;
    }

    bool IWaitable.IsDone => Condition?.Invoke() ?? true;

    /// <summary>Waits for game seconds, which don't pass while the game is paused.</summary>
    public static Wait Seconds(float seconds) => Cached(Kind.Game, seconds);
    public static Wait RealSeconds(float seconds) => Cached(Kind.Real, seconds);
    /// <summary>Waits until all updates and late updates of this frame are done.</summary>
    public static Wait FrameEnd => Cached(Kind.FrameEnd, 0);
    public static Wait Until(Func<bool> condition) => new(Kind.Condition, 0, condition);

    // Waits are cached, so that waiting allocates no memory.
    static Wait Cached(Kind kind, float time)
    {
        known ??= [];
        if (known.TryGetValue((kind, time), out var wait)) return wait;
        if (known.Count > 500) known.Clear();
        return known[(kind, time)] = new(kind, time);
    }
}

/// <summary>A coroutine: work that takes several updates. It can be stopped, and other sequences can wait for it.</summary>
public sealed class Sequence : IWaitable
{
    readonly Stack<IEnumerator> calls = new(2);
    internal readonly Component Owner;
    Wait.Kind kind;
    double due;
    long frame = -1;
    IWaitable? awaited;
    bool running;

    internal Sequence(Component owner, IEnumerator work, string name)
    {
        Owner = owner;
        Name = name;
        calls.Push(work);
    }

    public string Name { get; }
    public bool IsDone { get; private set; }

    public void Stop()
    {
        if (IsDone) return;
        IsDone = true;
        Owner.Sequences?.Remove(this);
        if (running) return;                               // it stops itself: Advance closes it as soon as it returns
        Close();
    }

    void Close()
    {
        while (calls.TryPop(out var call)) (call as IDisposable)?.Dispose();
    }

    /// <summary>Continues the sequence if what it waits for is done. Returns false when the sequence has ended.</summary>
    internal bool Advance(Stage stage, Wait.Kind moment)
    {
        if (IsDone) return false;
        try
        {
            if (!Ready(stage, moment)) return true;
            awaited = null;
            running = true;
            while (!IsDone)
            {
                var call = calls.Peek();
                if (!call.MoveNext())
                {
                    if (IsDone) break;
                    (calls.Pop() as IDisposable)?.Dispose();
                    if (calls.Count > 0) continue;
                    IsDone = true;
                    Owner.Sequences?.Remove(this);
                    break;
                }
                if (IsDone) break;
                if (call.Current is IEnumerator inner) { calls.Push(inner); continue; }
                Await(stage, call.Current);
                return true;
            }
        }
        catch (Exception error)
        {
            Journal.Error($"Sequence {Owner.GetType().Name}.{Name} failed", error);
            IsDone = true;
            Owner.Sequences?.Remove(this);
        }
        finally { running = false; }
        Close();
        return false;
    }

    void Await(Stage stage, object? what)
    {
        kind = Wait.Kind.Game;
        due = 0;
        awaited = null;
        frame = stage.Clock.Frame;
        switch (what)
        {
            case null: break;
            case Wait { WaitKind: Wait.Kind.Condition } wait: awaited = wait; break;
            case Wait wait:
                kind = wait.WaitKind;
                due = wait.WaitKind switch { Wait.Kind.Game => stage.Clock.Now + wait.Time, Wait.Kind.Real => stage.Clock.RealNow + wait.Time, _ => 0 };
                break;
            case IWaitable waitable: awaited = waitable; break;
            default: throw new InvalidOperationException($"A sequence can't wait for {what.GetType().Name}.");
        }
    }

    bool Ready(Stage stage, Wait.Kind moment)
    {
        if (moment != (kind == Wait.Kind.Real ? Wait.Kind.Game : kind)) return false;
        if (frame == stage.Clock.Frame && moment == Wait.Kind.Game) return false;      // continues in the next frame at the earliest
        if (awaited != null) return awaited.IsDone;
        return due <= (kind == Wait.Kind.Real ? stage.Clock.RealNow : stage.Clock.Now) + 1e-6;
    }

    /// <summary>The name of the called method: "Fly" for "Fly()" and "this.Fly(target)".</summary>
    internal static string NameOf(string expression)
    {
        int end = expression.IndexOf('(');
        if (end == 0) return expression;                   // a lambda
        if (end > 0) expression = expression[..end];
        return expression[(expression.LastIndexOf('.') + 1)..];
    }
}

/// <summary>Calls an action after a delay, once or repeatedly, whether or not its object is shown.</summary>
sealed class Timer(Component owner, string name, Action action, float delay, float every)
{
    public readonly Component Owner = owner;
    public readonly string Name = name;
    public double Due;
    public bool Over;
    public long Frame;
    readonly Action action = action;
    public readonly float Delay = delay;

    public void Cancel()
    {
        Over = true;
        Owner.Timers?.Remove(this);
    }

    public void Ring()
    {
        if (every > 0) Due += every; else Cancel();
        try { action(); }
        catch (Exception error) { Journal.Error($"Timer {Owner.GetType().Name}.{Name} failed", error); }
    }
}

/// <summary>Advances all sequences and timers of a stage.</summary>
sealed class WorkRunner(Stage stage)
{
    readonly IterationSafeList<Sequence> sequences = new();
    readonly IterationSafeList<Timer> timers = new();

    public Sequence Begin(Component owner, IEnumerator work, string name)
    {
        var sequence = new Sequence(owner, work, name);
        if (owner.IsDestroyed || !owner.Object.IsShownInScene)
        {
            Journal.Warn($"{owner.GetType().Name}.{name} was not started: {owner.Object.Name} is hidden.");
            sequence.Stop();
            return sequence;
        }
        (owner.Sequences ??= []).Add(sequence);
        if (sequence.Advance(stage, Wait.Kind.Game)) sequences.Add(sequence);
        return sequence;
    }

    public void Begin(Timer timer)
    {
        if (timer.Owner.IsDestroyed) return;
        timer.Due = stage.Clock.Now + timer.Delay;
        timer.Frame = stage.Clock.Frame;
        (timer.Owner.Timers ??= []).Add(timer);
        timers.Add(timer);
    }

    public void Advance(Wait.Kind moment)
    {
        int count = sequences.Begin();
        for (int i = 0; i < count; i++)
            if (sequences[i] is { } sequence && !sequence.Advance(stage, moment)) sequences.Remove(sequence);
        sequences.End();
        if (moment != Wait.Kind.Game) return;

        count = timers.Begin();
        for (int i = 0; i < count; i++)
        {
            if (timers[i] is not { } timer || timer.Frame == stage.Clock.Frame) continue;
            while (!timer.Over && timer.Due <= stage.Clock.Now + 1e-6) timer.Ring();
            if (timer.Over) timers.Remove(timer);
        }
        timers.End();
    }
}
