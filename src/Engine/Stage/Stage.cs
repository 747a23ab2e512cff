using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Engine;

/// <summary>Everything that runs: objects, their steps, timed work, scenes. One stage a thread, with or without a window.</summary>
public sealed class Stage : IDisposable
{
    [ThreadStatic] static Stage? current;

    /// <summary>The stage of this thread.</summary>
    public static Stage Current => current ?? throw new InvalidOperationException("No stage runs on this thread.");
    public static bool Exists => current != null;

    readonly WalkList<Component> starts = new(), updates = new(), lateUpdates = new(), physics = new();
    readonly List<Component> asleep = [];
    readonly List<Component> goneComponents = [];
    readonly List<SceneObject> goneObjects = [];
    readonly ConcurrentQueue<Action> posted = new();
    object?[] services = new object?[64];                  // each type has its place: they are asked for hundreds of times a frame
    readonly List<IDisposable> owned = [];
    Task? lent;
    double real, physicsDue;
    int building;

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
    /// <summary>What chance decides. Tests let each deed draw from numbers of its own.</summary>
    public Random Random { get; set; }
    public Templates Templates { get; } = new();
    public Scenes Scenes { get; }
    internal WorkRunner Work { get; }
    internal Slips Slips { get; } = new();
    public List<SceneObject> Roots { get; } = [];
    public bool IsQuitting { get; private set; }

    /// <summary>Before the updates of a frame: input, replies, bodies moved to where they are drawn.</summary>
    public event Action? Beginning;
    /// <summary>After the late updates.</summary>
    public event Action? Ending;
    /// <summary>Moves the bodies; told the seconds.</summary>
    public event Action<float>? PhysicsStepping;
    public event Action? Quitting;

    /// <summary>The one object of this type that the stage keeps: physics, sound, settings. Made at its first use.</summary>
    public T Service<T>() where T : class, new()
    {
        if (Known<T>() is { } known) return known;
        var made = Provide(new T());
        if (made is IDisposable own) owned.Add(own);
        return made;
    }

    /// <summary>Lends the stage a service that its maker keeps and disposes of.</summary>
    public T Provide<T>(T service) where T : class
    {
        int place = Place<T>.Number;
        if (place >= services.Length) Array.Resize(ref services, place * 2);
        services[place] = service;
        (service as IStageService)?.Join(this);
        return service;
    }

    /// <summary>A service that somebody provided, or null: the graphics device, where there is one.</summary>
    public T? Known<T>() where T : class => Place<T>.Number is var place && place < services.Length ? Unsafe.As<T>(services[place]) : null;

    static int places;

    static class Place<T>
    {
        public static readonly int Number = Interlocked.Increment(ref places);
    }

    /// <summary>There is a window, or there will be one in a moment. Where nobody looks nothing is painted.</summary>
    public bool IsSeen { get => field || Has<GraphicsDevice>(); set; }

    public bool Has<T>() where T : class => Known<T>() != null;

    /// <summary>Runs an action on the game's thread at the start of the next frame. Any thread may call it.</summary>
    public void Post(Action action) => posted.Enqueue(action);

    // ---- another thread

    /// <summary>Lets another thread run the stage for a while. Until <see cref="TakeBack"/> nobody else may touch it, except to <see cref="Post"/>.</summary>
    public void Lend(Action work)
    {
        current = null;
        lent = Task.Run(() =>
        {
            current = this;
            try { work(); }
            finally { current = null; }
        });
    }

    /// <summary>Waits until the other thread is done. What went wrong there goes wrong here.</summary>
    public void TakeBack()
    {
        try { lent?.GetAwaiter().GetResult(); }            // if it hasn't begun it runs here
        finally { (lent, current) = (null, this); }
    }

    // ---- the loop

    /// <summary>Lets real time pass: as many updates run as are due, at most five, so that a slow machine doesn't fall ever further behind.</summary>
    public void Advance(double seconds)
    {
        const double tick = 1 / 60.0;                      // exact: the rounded one would lose a step now and then
        real = Math.Min(real + seconds, 5 * tick);
        while (real >= tick - 1e-9)
        {
            real -= tick;
            Update();
        }
        Clock.Between = (float)Math.Clamp(real / tick, 0, 1);
    }

    /// <summary>One update, 1/60 s.</summary>
    public void Update()
    {
        current = this;
        Clock.Frame++;
        Clock.RealNow += Clock.Tick;
        Clock.Now += Clock.Delta;
        Clock.Between = 1;

        for (int left = posted.Count; left > 0 && posted.TryDequeue(out var action); left--) Guard("Posted action", action);
        Scenes.Advance();
        Slips.Call(Beginning, "A listener to the beginning of a frame");
        Start();
        Walk(updates, Step.Update);
        Work.Advance(Wait.Kind.Game);
        Start();
        Walk(lateUpdates, Step.LateUpdate);
        Slips.Call(Ending, "A listener to the end of a frame");
        Work.Advance(Wait.Kind.FrameEnd);

        physicsDue += Clock.Delta;
        while (physicsDue >= Clock.PhysicsTick - 1e-6)
        {
            physicsDue -= Clock.PhysicsTick;
            Walk(physics, Step.Physics);
            Slips.Call(PhysicsStepping, Clock.PhysicsTick, "The step of the bodies");
        }
        Bury();
    }

    /// <summary>How far the game is between the last two physics steps, 0 to 1.</summary>
    public float BetweenPhysics => (float)(physicsDue / Clock.PhysicsTick);

    void Start() => Walk(starts, Step.Start);

    void Walk(WalkList<Component> list, Step step)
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
            catch (Exception error) { Slips.Tell($"{component.GetType().Name} of {component.Object} in {step}", error); }
        }
        list.End();
    }

    static void Guard(string what, Action action)
    {
        try { action(); }
        catch (Exception error) { Journal.Error($"{what} failed", error); }
    }

    // ---- life of objects

    /// <summary>Builds objects whose create steps wait until all of them stand, with every field set.</summary>
    public T Build<T>(Func<T> build)
    {
        building++;
        try { return build(); }
        finally { if (--building == 0) WakeAll(); }
    }

    public void Build(Action build) => Build(() => { build(); return true; });

    void WakeAll()
    {
        for (int i = 0; i < asleep.Count; i++) Wake(asleep[i]);
        asleep.Clear();
    }

    internal void Wake(Component component)
    {
        if (building > 0) { asleep.Add(component); return; }
        if (component.IsGone || !component.Object.IsShownInScene) return;
        if ((component.State & ComponentState.Created) == 0)
        {
            component.State |= ComponentState.Created | ComponentState.InCreation;
            Guard($"Create step of {component.GetType().Name}", component.OnCreate);
            component.State &= ~ComponentState.InCreation;
        }
        if (component.Enabled && component.Object.IsShownInScene && !component.IsGone) Switch(component, true);
    }

    internal void Switch(Component component, bool on)
    {
        // what hides and shows itself while it is created begins to act when that is over
        if ((component.State & (ComponentState.Created | ComponentState.InCreation)) != ComponentState.Created
            || on == component.IsActing
            || on && component.IsGone)
            return;
        var steps = Steps.Of(component.GetType());
        if (on)
        {
            component.State |= ComponentState.On;
            if ((steps & Step.Start) != 0 && (component.State & ComponentState.Started) == 0) starts.Add(component);
            if ((steps & Step.Update) != 0) updates.Add(component);
            if ((steps & Step.LateUpdate) != 0) lateUpdates.Add(component);
            if ((steps & Step.Physics) != 0) physics.Add(component);
            try { component.OnEnable(); }                  // spelt out: things are shown and hidden all the time, and that must cost no memory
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

    /// <summary>Brings an object and all below it in line with who is shown.</summary>
    internal void Refresh(SceneObject thing)
    {
        bool shown = thing.IsShown && (thing.Parent?.IsShownInScene ?? true) && !thing.IsGone;
        if (shown == thing.IsShownInScene) return;
        thing.IsShownInScene = shown;
        var components = thing.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (shown) { Wake(components[i]); continue; }
            Switch(components[i], false);
            components[i].StopSequences();
        }
        for (int i = 0; i < thing.Children.Count; i++) Refresh(thing.Children[i]);
    }

    internal void Destroy(SceneObject thing)
    {
        if (!thing.IsGone && !goneObjects.Contains(thing)) goneObjects.Add(thing);
    }

    internal void Destroy(Component component)
    {
        if (!component.IsGone && !goneComponents.Contains(component)) goneComponents.Add(component);
    }

    internal void DestroyNow(SceneObject thing) => Bury(thing);

    void Bury()
    {
        for (int i = 0; i < goneComponents.Count; i++) Bury(goneComponents[i]);
        goneComponents.Clear();
        for (int i = 0; i < goneObjects.Count; i++) Bury(goneObjects[i]);
        goneObjects.Clear();
    }

    void Bury(SceneObject thing)
    {
        if (thing.IsGone) return;
        thing.Hide();
        thing.IsGone = true;
        for (int i = thing.Children.Count - 1; i >= 0; i--) Bury(thing.Children[i]);
        for (int i = thing.Components.Count - 1; i >= 0; i--) Bury(thing.Components[i]);
        thing.Parent = null;
        Roots.Remove(thing);
    }

    void Bury(Component component)
    {
        if (component.IsGone) return;
        Switch(component, false);
        component.StopSequences();
        component.CancelTimers();
        if ((component.State & ComponentState.Created) != 0) Guard($"Destroy step of {component.GetType().Name}", component.OnDestroy);
        component.State |= ComponentState.Gone;
        component.Object.Drop(component);
    }

    // ---- searches

    public SceneObject? FindByTag(string tag) => First(Roots, o => o.Tag == tag);
    public SceneObject? FindByName(string name) => First(Roots, o => o.Name == name);

    static SceneObject? First(IReadOnlyList<SceneObject> row, Func<SceneObject, bool> fits)
    {
        foreach (var thing in row)
        {
            if (!thing.IsShown || thing.IsGone) continue;
            if (fits(thing)) return thing;
            if (First(thing.Children, fits) is { } found) return found;
        }
        return null;
    }

    /// <summary>The first component of a type, base type or interface on the whole stage.</summary>
    public T? Find<T>(bool hidden = false) where T : class
    {
        foreach (var root in Roots)
            if ((hidden || root.IsShown) && root.GetBelow<T>(hidden) is { } found) return found;
        return null;
    }

    public List<T> FindAll<T>(bool hidden = false) where T : class
    {
        var all = new List<T>();
        foreach (var root in Roots)
            if (hidden || root.IsShown) root.GetAllBelow(hidden, all);
        return all;
    }

    /// <summary>Ends the game: tells everyone, and keeps what they then earned and changed. What comes afterwards, such as taking down
    /// the graphics, may fail.</summary>
    public void Quit()
    {
        if (IsQuitting) return;
        IsQuitting = true;
        Slips.Call(Quitting, "A listener to the end of the game");
        Known<Settings>()?.Flush();
    }

    public void Dispose()
    {
        current = this;
        Quit();
        foreach (var root in Roots.ToArray()) Bury(root);
        for (int i = owned.Count - 1; i >= 0; i--) owned[i].Dispose();
        owned.Clear();
        Array.Clear(services);
        current = null;
    }
}

/// <summary>A service that wants to know its stage: it is told once, before its first use.</summary>
public interface IStageService
{
    void Join(Stage stage);
}

/// <summary>What a stage is made with. Tests fix the seed, the calendar and the folders.</summary>
public sealed record StageOptions
{
    public int? Seed { get; init; }
    public Func<DateTime>? Calendar { get; init; }
    /// <summary>Where the game's content lies.</summary>
    public string Content { get; init; } = Folders.Content;
    /// <summary>Where settings and records are kept; null keeps them in memory only.</summary>
    public string? Data { get; init; }
    /// <summary>Where the player's photos go; null takes none.</summary>
    public string? Pictures { get; init; }
}
