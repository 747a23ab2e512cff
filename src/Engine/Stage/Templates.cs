namespace Krelo.Engine;

/// <summary>Objects that code asks for by path. A template is a builder, registered by the folder that owns it.</summary>
public sealed class Templates
{
    readonly Dictionary<string, Func<SceneObject>> builders = [];

    public void Register(string path, Func<SceneObject> build) => builders[path] = build;

    /// <summary>A template that is one object with one component.</summary>
    public void Register<T>(string path, Action<T>? setUp = null) where T : Component, new() => Register(path, () =>
    {
        var thing = new SceneObject(path[(path.LastIndexOf('/') + 1)..]);
        thing.Add(setUp);
        return thing;
    });

    public bool Has(string path) => builders.ContainsKey(path);

    /// <summary>A new object, or null with one line in the journal when nobody registered the path.</summary>
    public SceneObject? Make(string path, SceneObject? parent = null)
    {
        if (!builders.TryGetValue(path, out var build))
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
