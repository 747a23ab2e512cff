using System.Collections;
using System.Runtime.CompilerServices;

namespace Krelo.Engine;

/// <summary>Behaviour of a scene object. Override only the steps you need: the others cost nothing.</summary>
public abstract class Component
{
    internal ComponentState State;
    internal List<Sequence>? Sequences;
    internal List<Timer>? Timers;
    bool enabled = true;

    /// <summary>The object that this component belongs to.</summary>
    public SceneObject Object { get; internal set; } = null!;
    public Stage Stage => Object.Stage;

    /// <summary>Whether the component is destroyed. This happens at the end of the frame in which <see cref="Destroy"/> was called.</summary>
    public bool IsDestroyed => (State & ComponentState.Destroyed) != 0;

    /// <summary>A disabled component takes no steps, but its sequences and timers go on.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (Object != null && Object.IsShownInScene) Object.Stage.SetComponentActive(this, value);
        }
    }

    /// <summary>Whether the component is enabled and its object is shown.</summary>
    public bool IsActive => (State & ComponentState.On) != 0;

    /// <summary>Called once, when the object is first shown.</summary>
    protected internal virtual void OnCreate() { }
    /// <summary>Called each time the component is enabled or its object is shown.</summary>
    protected internal virtual void OnEnable() { }
    /// <summary>Called once, before the first update, when all objects of the scene have been created.</summary>
    protected internal virtual void OnStart() { }
    /// <summary>Called 60 times a second.</summary>
    protected internal virtual void OnUpdate() { }
    /// <summary>Called after all updates, sequences and timers of the frame.</summary>
    protected internal virtual void OnLateUpdate() { }
    /// <summary>Called every 0.02 s of game time, just before the bodies move.</summary>
    protected internal virtual void OnPhysicsStep() { }
    /// <summary>Called each time the component is disabled or its object is hidden.</summary>
    protected internal virtual void OnDisable() { }
    /// <summary>Called once, at the end of the frame in which the component was destroyed.</summary>
    protected internal virtual void OnDestroy() { }

    /// <summary>Starts a coroutine. It runs at once up to its first wait, and stops when the object is hidden or destroyed. Its name is that of the called
    /// method.</summary>
    public Sequence Run(IEnumerator work, [CallerArgumentExpression(nameof(work))] string name = "") =>
        Stage.Work.Begin(this, work, Sequence.NameOf(name));

    public void Stop(Sequence? sequence) => sequence?.Stop();

    /// <summary>Stops every sequence of this name: <c>Stop(nameof(Fly))</c>.</summary>
    public void Stop(string name)
    {
        if (Sequences == null) return;
        for (int i = Sequences.Count - 1; i >= 0; i--)
            if (i < Sequences.Count && Sequences[i].Name == name) Sequences[i].Stop();
    }

    public void StopSequences()
    {
        if (Sequences == null) return;
        for (int i = Sequences.Count - 1; i >= 0; i--)
            if (i < Sequences.Count) Sequences[i].Stop();
    }

    public bool IsRunning(string name)
    {
        for (int i = 0; i < Sequences?.Count; i++)
            if (Sequences[i].Name == name) return true;
        return false;
    }

    /// <summary>Calls an action after some game seconds, and then again every <paramref name="every"/> seconds unless that is 0. Also runs while the object is
    /// hidden.</summary>
    public void After(float seconds, Action action, float every = 0, [CallerArgumentExpression(nameof(action))] string name = "") =>
        Stage.Work.Begin(new Timer(this, Sequence.NameOf(name), action, seconds, every));

    public void CancelTimer(string name)
    {
        if (Timers == null) return;
        for (int i = Timers.Count - 1; i >= 0; i--)
            if (Timers[i].Name == name) Timers[i].Cancel();
    }

    public void CancelTimers()
    {
        for (int i = (Timers?.Count ?? 0) - 1; i >= 0; i--) Timers![i].Cancel();
    }

    /// <summary>Removes this component from its object at the end of the frame.</summary>
    public void Destroy() => Stage.Destroy(this);

    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>False if the component is null or destroyed.</summary>
    public static implicit operator bool([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] Component? component) => component is { IsDestroyed: false };
}

[Flags]
enum ComponentState { None = 0, Created = 1, On = 2, Started = 4, Destroyed = 8, InCreation = 16 }
