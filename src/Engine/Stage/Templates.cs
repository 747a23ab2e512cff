namespace Krelo.Engine;

/// <summary>Objects that code asks for by path. A template is a builder, registered by the folder that owns it.</summary>
public sealed class Templates
{
    readonly Dictionary<string, Func<SceneObject>> builders = [];
    readonly List<(string Path, Func<string, Func<SceneObject>?> Find)> folders = [];

    public void Register(string path, Func<SceneObject> build) => builders[path] = build;

    /// <summary>A template that is one object with one component.</summary>
    public void Register<T>(string path, Action<T>? setUp = null) where T : Component, new() => Register(path, () =>
    {
        var thing = new SceneObject(path[(path.LastIndexOf('/') + 1)..]);
        thing.Add(setUp);
        return thing;
    });

    /// <summary>A folder whose names stand in files: nobody reads them before somebody asks for one.</summary>
    /// <param name="path">"Enemy/"; <paramref name="find"/> is given what comes behind it.</param>
    public void RegisterFolder(string path, Func<string, Func<SceneObject>?> find) => folders.Add((path, find));

    public bool Has(string path) => Find(path) != null;

    Func<SceneObject>? Find(string path)
    {
        if (builders.TryGetValue(path, out var known)) return known;
        foreach (var (folder, find) in folders)
            if (path.StartsWith(folder, StringComparison.Ordinal) && find(path[folder.Length..]) is { } build) return builders[path] = build;
        return null;
    }

    /// <summary>A new object, or null with one line in the journal when nobody registered the path.</summary>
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
