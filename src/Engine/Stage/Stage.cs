using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Engine;

/// <summary>Runs the game: its objects and their steps, sequences, timers and scenes. Each thread has one current stage. It works with or without a
/// window.</summary>
public sealed class Stage : IDisposable
{
    [ThreadStatic] static Stage? current;

    /// <summary>The stage of this thread. Throws if there is none.</summary>
    public static Stage Current => current ?? throw new InvalidOperationException("No stage runs on this thread.");
    public static bool Exists => current != null;

    readonly IterationSafeList<Component> starts = new(), updates = new(), lateUpdates = new(), physics = new();
    readonly List<Component> componentsToWake = [];
    readonly List<Component> goneComponents = [];
    readonly List<SceneObject> goneObjects = [];
    readonly ConcurrentQueue<Action> posted = new();
    object?[] services = new object?[64];                  // indexed by ServiceSlot.Number: a dictionary would be too slow for hundreds of look-ups a frame
    readonly List<IDisposable> owned = [];
    Task? otherThreadWork;
    double pendingSeconds, physicsDue;
    int buildDepth;

    public Stage(StageOptions? options = null)
    {
        Options = options ?? new();
        current = this;
        Work = new(this);
        Random = new(Options.Seed ?? Environment.TickCount);
        if (Options.Calendar != null) Clock.Calendar = Options.Calendar;
        Scenes = new(this);
    }

    public StageOptions Options { get; }
    public Clock Clock { get; } = new();
    /// <summary>The source of the game's random numbers. Tests replace it.</summary>
    public Random Random { get; set; }
    public Templates Templates { get; } = new();
    public Scenes Scenes { get; }
    internal WorkRunner Work { get; }
    internal ErrorGuard ErrorGuard { get; } = new();
    public List<SceneObject> Roots { get; } = [];
    public bool IsQuitting { get; private set; }

    /// <summary>Raised in each frame before the updates, to read input, deliver responses and interpolate bodies.</summary>
    public event Action? FrameBeginning;
    /// <summary>Raised in each frame after the late updates.</summary>
    public event Action? FrameEnding;
    /// <summary>Raised for each physics step, with its seconds, to move the bodies.</summary>
    public event Action<float>? PhysicsStepping;
    public event Action? Quitting;

    /// <summary>The stage's only instance of this type, such as the physics, the sound or the settings. It is created at its first use.</summary>
    public T Service<T>() where T : class, new()
    {
        if (ServiceOrNull<T>() is { } known) return known;
        var made = Provide(new T());
        if (made is IDisposable own) owned.Add(own);
        return made;
    }

    /// <summary>Registers a service that the caller has created and will dispose of.</summary>
    public T Provide<T>(T service) where T : class
    {
        int place = ServiceSlot<T>.Number;
        if (place >= services.Length) Array.Resize(ref services, place * 2);
        services[place] = service;
        (service as IStageService)?.Initialize(this);
        return service;
    }

    /// <summary>The service of this type if it exists, otherwise null: for the graphics device, for example.</summary>
    public T? ServiceOrNull<T>() where T : class => ServiceSlot<T>.Number is var place && place < services.Length ? Unsafe.As<T>(services[place]) : null;

    static int serviceSlots;

    /// <summary>Numbers the types of services, to find them in an array.</summary>
    static class ServiceSlot<T>
    {
        public static readonly int Number = Interlocked.Increment(ref serviceSlots);
    }

    /// <summary>Whether there is a window or will be one in a moment. Without one, no art is painted.</summary>
    public bool HasWindow { get => field || Has<GraphicsDevice>(); set; }

    public bool Has<T>() where T : class => ServiceOrNull<T>() != null;

    /// <summary>Runs an action on the game's thread at the start of the next frame. Any thread may call it.</summary>
    public void Post(Action action) => posted.Enqueue(action);

    // ---- running on another thread

    /// <summary>Runs the stage on another thread. Until <see cref="WaitForOtherThread"/> returns, this thread may only <see cref="Post"/>.</summary>
    public void RunOnOtherThread(Action work)
    {
        current = null;
        otherThreadWork = Task.Run(() =>
        {
            current = this;
            try { work(); }
            finally { current = null; }
        });
    }

    /// <summary>Waits until the other thread is done. Rethrows its exception.</summary>
    public void WaitForOtherThread()
    {
        try { otherThreadWork?.GetAwaiter().GetResult(); }            // runs the work on this thread if it hasn't begun yet
        finally { otherThreadWork = null; current = this; }
    }

    // ---- the game loop

    /// <summary>Advances the stage by real time: makes the updates that are due, but at most five, so that a slow machine doesn't fall further and further
    /// behind.</summary>
    public void Advance(double seconds)
    {
        const double tick = 1 / 60.0;                      // not Clock.Tick: its rounding error would skip an update now and then
        pendingSeconds = Math.Min(pendingSeconds + seconds, 5 * tick);
        while (pendingSeconds >= tick - 1e-9)
        {
            pendingSeconds -= tick;
            Update();
        }
        Clock.Interpolation = (float)Math.Clamp(pendingSeconds / tick, 0, 1);
    }

    /// <summary>Makes one update, which is 1/60 s.</summary>
    public void Update()
    {
        current = this;
        Clock.Frame++;
        Clock.RealNow += Clock.Tick;
        Clock.Now += Clock.Delta;
        Clock.Interpolation = 1;

        for (int left = posted.Count; left > 0 && posted.TryDequeue(out var action); left--)
            Guard("Posted action", action);
        Scenes.Advance();
        ErrorGuard.Raise(FrameBeginning, "A listener to the beginning of a frame");
        Start();
        Walk(updates, Step.Update);
        Work.Advance(Wait.Kind.Game);
        Start();
        Walk(lateUpdates, Step.LateUpdate);
        ErrorGuard.Raise(FrameEnding, "A listener to the end of a frame");
        Work.Advance(Wait.Kind.FrameEnd);

        physicsDue += Clock.Delta;
        while (physicsDue >= Clock.PhysicsTick - 1e-6)
        {
            physicsDue -= Clock.PhysicsTick;
            Walk(physics, Step.Physics);
            ErrorGuard.Raise(PhysicsStepping, Clock.PhysicsTick, "The step of the bodies");
        }
        RemoveDestroyed();
    }

    /// <summary>Where the game is between the last two physics steps, from 0 to 1: used for interpolation.</summary>
    public float PhysicsInterpolation => (float)(physicsDue / Clock.PhysicsTick);

    void Start() => Walk(starts, Step.Start);

    void Walk(IterationSafeList<Component> list, Step step)
    {
        int count = list.Begin();
        for (int i = 0; i < count; i++)
        {
            if (list[i] is not { } component) continue;
            try
            {
                switch (step)
                {
                    case Step.Start:
                        list.RemoveAt(i);
                        component.State |= ComponentState.Started;
                        component.OnStart();
                        break;
                    case Step.Update: component.OnUpdate(); break;
                    case Step.LateUpdate: component.OnLateUpdate(); break;
                    case Step.Physics: component.OnPhysicsStep(); break;
                }
            }
            catch (Exception error) { ErrorGuard.LogOnce($"{component.GetType().Name} of {component.Object} in {step}", error); }
        }
        list.End();
    }

    static void Guard(string logText, Action action)
    {
        try { action(); }
        catch (Exception error) { Journal.Error($"{logText} failed", error); }
    }

    // ---- creating and destroying objects

    /// <summary>Runs a method that builds objects. Their create steps run when it returns, so that all objects and fields are set by then.</summary>
    public T Build<T>(Func<T> build)
    {
        buildDepth++;
        try { return build(); }
        finally { if (--buildDepth == 0) WakeAll(); }
    }

    public void Build(Action build) => Build(() => { build(); return true; });

    void WakeAll()
    {
        for (int i = 0; i < componentsToWake.Count; i++) Wake(componentsToWake[i]);
        componentsToWake.Clear();
    }

    internal void Wake(Component component)
    {
        if (buildDepth > 0) { componentsToWake.Add(component); return; }
        if (component.IsDestroyed || !component.Object.IsShownInScene) return;
        if ((component.State & ComponentState.Created) == 0)
        {
            component.State |= ComponentState.Created | ComponentState.InCreation;
            Guard($"Create step of {component.GetType().Name}", component.OnCreate);
            component.State &= ~ComponentState.InCreation;
        }
        if (component.Enabled && component.Object.IsShownInScene && !component.IsDestroyed)
            SetComponentActive(component, true);
    }

    internal void SetComponentActive(Component component, bool on)
    {
        // a component that hides and shows its object in OnCreate is enabled after OnCreate, not in the middle of it
        if ((component.State & (ComponentState.Created | ComponentState.InCreation)) != ComponentState.Created
            || on == component.IsActive
            || on && component.IsDestroyed)
            return;
        var steps = Steps.Of(component.GetType());
        if (on)
        {
            component.State |= ComponentState.On;
            if ((steps & Step.Start) != 0 && (component.State & ComponentState.Started) == 0)
                starts.Add(component);
            if ((steps & Step.Update) != 0) updates.Add(component);
            if ((steps & Step.LateUpdate) != 0) lateUpdates.Add(component);
            if ((steps & Step.Physics) != 0) physics.Add(component);
            try { component.OnEnable(); }                  // not by Guard: its delegate would allocate memory each time an object is shown or hidden
            catch (Exception error) { Journal.Error($"Enable step of {component.GetType().Name} failed", error); }
            return;
        }
        component.State &= ~ComponentState.On;
        if ((steps & Step.Start) != 0 && (component.State & ComponentState.Started) == 0) starts.Remove(component);
        if ((steps & Step.Update) != 0) updates.Remove(component);
        if ((steps & Step.LateUpdate) != 0) lateUpdates.Remove(component);
        if ((steps & Step.Physics) != 0) physics.Remove(component);
        try { component.OnDisable(); }
        catch (Exception error) { Journal.Error($"Disable step of {component.GetType().Name} failed", error); }
    }

    /// <summary>Updates whether an object and its descendants are shown, and starts or stops their components.</summary>
    internal void Refresh(SceneObject thing)
    {
        bool shown = thing.IsShown && (thing.Parent?.IsShownInScene ?? true) && !thing.IsDestroyed;
        if (shown == thing.IsShownInScene) return;
        thing.IsShownInScene = shown;
        var components = thing.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (shown) { Wake(components[i]); continue; }
            SetComponentActive(components[i], false);
            components[i].StopSequences();
        }
        for (int i = 0; i < thing.Children.Count; i++) Refresh(thing.Children[i]);
    }

    internal void Destroy(SceneObject thing)
    {
        if (!thing.IsDestroyed && !goneObjects.Contains(thing)) goneObjects.Add(thing);
    }

    internal void Destroy(Component component)
    {
        if (!component.IsDestroyed && !goneComponents.Contains(component)) goneComponents.Add(component);
    }

    internal void DestroyNow(SceneObject thing) => RemoveDestroyed(thing);

    void RemoveDestroyed()
    {
        for (int i = 0; i < goneComponents.Count; i++) RemoveDestroyed(goneComponents[i]);
        goneComponents.Clear();
        for (int i = 0; i < goneObjects.Count; i++) RemoveDestroyed(goneObjects[i]);
        goneObjects.Clear();
    }

    void RemoveDestroyed(SceneObject thing)
    {
        if (thing.IsDestroyed) return;
        thing.Hide();
        thing.IsDestroyed = true;
        for (int i = thing.Children.Count - 1; i >= 0; i--) RemoveDestroyed(thing.Children[i]);
        for (int i = thing.Components.Count - 1; i >= 0; i--) RemoveDestroyed(thing.Components[i]);
        thing.Parent = null;
        Roots.Remove(thing);
    }

    void RemoveDestroyed(Component component)
    {
        if (component.IsDestroyed) return;
        SetComponentActive(component, false);
        component.StopSequences();
        component.CancelTimers();
        if ((component.State & ComponentState.Created) != 0) Guard($"Destroy step of {component.GetType().Name}", component.OnDestroy);
        component.State |= ComponentState.Destroyed;
        component.Object.Drop(component);
    }

    // ---- searches

    public SceneObject? FindByTag(string tag) => First(Roots, o => o.Tag == tag);
    public SceneObject? FindByName(string name) => First(Roots, o => o.Name == name);

    static SceneObject? First(IReadOnlyList<SceneObject> row, Func<SceneObject, bool> fits)
    {
        foreach (var thing in row)
        {
            if (!thing.IsShown || thing.IsDestroyed) continue;
            if (fits(thing)) return thing;
            if (First(thing.Children, fits) is { } found) return found;
        }
        return null;
    }

    /// <summary>The first component of a type, base type or interface on the whole stage; null if there is none.</summary>
    public T? Find<T>(bool hidden = false) where T : class
    {
        foreach (var root in Roots)
            if ((hidden || root.IsShown) && root.GetInDescendants<T>(hidden) is { } found)
                return found;
        return null;
    }

    public List<T> FindAll<T>(bool hidden = false) where T : class
    {
        var all = new List<T>();
        foreach (var root in Roots)
            if (hidden || root.IsShown) root.GetAllInDescendants(hidden, all);
        return all;
    }

    /// <summary>Ends the game: raises <see cref="Quitting"/>, then saves the settings. Both happen before the graphics device is closed, because that may
    /// fail.</summary>
    public void Quit()
    {
        if (IsQuitting) return;
        IsQuitting = true;
        ErrorGuard.Raise(Quitting, "A listener to the end of the game");
        ServiceOrNull<Settings>()?.Flush();
    }

    public void Dispose()
    {
        current = this;
        Quit();
        foreach (var root in Roots.ToArray()) RemoveDestroyed(root);
        for (int i = owned.Count - 1; i >= 0; i--) owned[i].Dispose();
        owned.Clear();
        Array.Clear(services);
        current = null;
    }
}

/// <summary>A service that needs its stage. <see cref="Initialize"/> is called once, before the service is used.</summary>
public interface IStageService
{
    void Initialize(Stage stage);
}

/// <summary>Options of a stage. Tests set the seed, the calendar and the folders.</summary>
public sealed record StageOptions
{
    public int? Seed { get; init; }
    public Func<DateTime>? Calendar { get; init; }
    /// <summary>The folder of the game's content.</summary>
    public string Content { get; init; } = Folders.Content;
    /// <summary>The folder of settings and saved games; null keeps them in memory only.</summary>
    public string? Data { get; init; }
    /// <summary>The folder for the player's photos; null turns saving them off.</summary>
    public string? Pictures { get; init; }
}
