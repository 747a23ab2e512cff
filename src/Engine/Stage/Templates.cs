namespace Krelo.Engine;

/// <summary>Creates objects by path. A template is a method that builds the object; the folder of code that owns it registers it.</summary>
public sealed class Templates
{
    readonly Dictionary<string, Func<SceneObject>> builders = [];
    readonly List<(string Path, Func<string, Func<SceneObject>?> Find)> folders = [];

    public void Register(string path, Func<SceneObject> build) => builders[path] = build;

    /// <summary>Registers a template for an object with one component.</summary>
    public void Register<T>(string path, Action<T>? setUp = null) where T : Component, new() => Register(path, () =>
    {
        var thing = new SceneObject(path[(path.LastIndexOf('/') + 1)..]);
        thing.Add(setUp);
        return thing;
    });

    /// <summary>Registers all templates below a path. Each is looked up when it is first requested.</summary>
    /// <param name="path">Ends with a slash: "Enemy/".</param>
    /// <param name="find">Receives the rest of the path. Returns null if there is no such template.</param>
    public void RegisterFolder(string path, Func<string, Func<SceneObject>?> find) => folders.Add((path, find));

    public bool Has(string path) => Find(path) != null;

    Func<SceneObject>? Find(string path)
    {
        if (builders.TryGetValue(path, out var known)) return known;
        foreach (var (folder, find) in folders)
            if (path.StartsWith(folder, StringComparison.Ordinal) && find(path[folder.Length..]) is { } build)
                return builders[path] = build;
        return null;
    }

    /// <summary>Creates an object. Logs an error and returns null if the path isn't registered.</summary>
    public SceneObject? Make(string path, SceneObject? parent = null)
    {
        if (Find(path) is not { } build)
        {
            Journal.Error($"There is no template \"{path}\".");
            return null;
        }
        return Stage.Current.Build(() =>
        {
            var thing = build();
            if (parent != null) thing.Parent = parent;
            return thing;
        });
    }
}
