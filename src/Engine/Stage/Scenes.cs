namespace Krelo.Engine;

/// <summary>A scene that is being loaded.</summary>
public sealed class SceneLoad : IWaitable
{
    internal string Scene = "";
    internal IEnumerator<float>? Preparation;

    /// <summary>0 to 1.</summary>
    public float Progress { get; internal set; }
    /// <summary>False keeps a prepared scene waiting behind the present one.</summary>
    public bool MayOpen { get; set; } = true;
    public bool IsReady { get; internal set; }
    public bool IsDone { get; internal set; }
}

/// <summary>The scenes of the game by name, and the way from one to the next.</summary>
public sealed class Scenes(Stage stage)
{
    readonly Dictionary<string, (Action Build, Func<IEnumerable<float>>? Prepare)> known = [];
    SceneLoad? load;

    /// <summary>The scene that is open now; empty before the first.</summary>
    public string Current { get; private set; } = "";

    /// <summary>A scene has opened; all its create steps have run.</summary>
    public event Action<string>? Opened;
    /// <summary>A scene is about to go.</summary>
    public event Action<string>? Closing;

    /// <summary>Registers a scene. <paramref name="prepare"/> does the slow part (art, sounds) in small pieces and hands out how far it is.</summary>
    public void Register(string name, Action build, Func<IEnumerable<float>>? prepare = null) => known[name] = (build, prepare);

    public bool Has(string name) => known.ContainsKey(name);

    /// <summary>Begins to load a scene; it opens at the start of a frame. Null, with a line in the journal, if there is none of that name.</summary>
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
        if (Current != "") stage.Slips.Call(Closing, Current, $"A listener to the end of {Current}");
        for (int i = stage.Roots.Count - 1; i >= 0; i--)
            if (!stage.Roots[i].OutlivesScenes) stage.DestroyNow(stage.Roots[i]);
        Current = next.Scene;
        try { stage.Build(known[next.Scene].Build); }
        catch (Exception error) { Journal.Error($"Scene {next.Scene} failed to open", error); }
        (next.Progress, next.IsDone) = (1, true);
        stage.Slips.Call(Opened, next.Scene, $"A listener to the opening of {next.Scene}");
    }
}
