namespace Krelo.Engine;

/// <summary>A scene that is being loaded.</summary>
public sealed class SceneLoad : IWaitable
{
    internal string Scene = "";
    internal IEnumerator<float>? Preparation;

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; internal set; }
    /// <summary>While this is false, the loaded scene waits and the current one stays open.</summary>
    public bool MayOpen { get; set; } = true;
    public bool IsReady { get; internal set; }
    public bool IsDone { get; internal set; }
}

/// <summary>The registered scenes, and the change from one to another.</summary>
public sealed class Scenes(Stage stage)
{
    readonly Dictionary<string, (Action Build, Func<IEnumerable<float>>? Prepare)> known = [];
    SceneLoad? load;

    /// <summary>The name of the open scene; empty before the first.</summary>
    public string Current { get; private set; } = "";

    /// <summary>Raised with its name when a scene has opened and all its create steps have run.</summary>
    public event Action<string>? Opened;
    /// <summary>Raised with its name before a scene closes.</summary>
    public event Action<string>? Closing;

    /// <summary>Registers a scene. <paramref name="prepare"/> does the slow part, such as loading art and sounds, one piece per update, and yields its progress
    /// from 0 to 1.</summary>
    public void Register(string name, Action build, Func<IEnumerable<float>>? prepare = null) => known[name] = (build, prepare);

    public bool Has(string name) => known.ContainsKey(name);

    /// <summary>Begins to load a scene, which opens at the start of an update. Logs an error and returns null if no scene has this name.</summary>
    public SceneLoad? Load(string name)
    {
        if (!known.TryGetValue(name, out var scene))
        {
            Journal.Error($"There is no scene \"{name}\".");
            return null;
        }
        return load = new() { Scene = name, Preparation = scene.Prepare?.Invoke().GetEnumerator() };
    }

    internal void Advance()
    {
        if (load is not { } next) return;
        if (next.Preparation is { } work)
        {
            try
            {
                if (work.MoveNext()) { next.Progress = Math.Min(work.Current, 0.99f); return; }
            }
            catch (Exception error) { Journal.Error($"Scene {next.Scene} could not be prepared", error); }
            next.Preparation = null;
        }
        next.IsReady = true;
        if (!next.MayOpen) return;
        load = null;
        Open(next);
    }

    void Open(SceneLoad next)
    {
        if (Current != "") stage.ErrorGuard.Raise(Closing, Current, $"A listener to the end of {Current}");
        for (int i = stage.Roots.Count - 1; i >= 0; i--)
            if (!stage.Roots[i].OutlivesScenes) stage.DestroyNow(stage.Roots[i]);
        Current = next.Scene;
        try { stage.Build(known[next.Scene].Build); }
        catch (Exception error) { Journal.Error($"Scene {next.Scene} failed to open", error); }
        next.Progress = 1;
        next.IsDone = true;
        stage.ErrorGuard.Raise(Opened, next.Scene, $"A listener to the opening of {next.Scene}");
    }
}
