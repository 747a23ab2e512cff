using Krelo.Engine;

namespace Krelo.Core;

/// <summary>A manager that lives as long as the game. It is created on first access, from its template "Managers/" + class name.</summary>
public abstract class SingletonMonoDontDestroy<T> : Component where T : Component
{
    protected string className = "";

    /// <summary>The manager. Null only if it has no template, or if it was already destroyed while the game quits.</summary>
    public static T Instance
    {
        get
        {
            var stage = Stage.Current;
            var latest = stage.Service<Latest<T>>();
            return latest.Current ?? (latest.Current = stage.Find<T>() ?? (stage.IsQuitting ? null : Make(stage)))!;
        }
    }

    [PublicApi] public string GetClassName() => className;

    static T? Make(Stage stage)
    {
        var path = "Managers/" + typeof(T).Name;
        if (!stage.Templates.Has(path) || stage.Templates.Make(path) is not { } thing) return null;
        thing.Name = "(singleton) " + typeof(T).Name;
        thing.OutlivesScenes = true;
        return thing.Get<T>();
    }
}

/// <summary>A manager that lives as long as its scene. It is created on first access, unless the scene contains one.</summary>
public abstract class SingletonMono<T> : Component where T : Component
{
    static Latest<T> Latest => Stage.Current.Service<Latest<T>>();

    public static bool IsNull => Latest.Current == null;

    public static T Instance
    {
        get
        {
            var latest = Latest;
            if (latest.Current is { } known) return known;
            if (Stage.Current.Find<T>() is { } found) return latest.Current = found;
            var made = Activator.CreateInstance<T>();
            latest.Current = made;
            return new SceneObject(made.GetType().Name).Add(made);
        }
    }

    /// <summary>Destroys a duplicate together with its object. Subclasses override <see cref="OnReady"/> instead.</summary>
    protected sealed override void OnCreate()
    {
        var latest = Latest;
        if (latest.Current is { } known && known != this)
        {
            Common.Log("An instance of T already exist : <{0}>, So destroy this instance : <{1}>!!", known.Object.Name, Object.Name);
            Object.Hide();
            Object.Destroy();
            return;
        }
        latest.Current = (T)(Component)this;
        OnReady();
    }

    /// <summary>Called on creation, except for a duplicate.</summary>
    protected virtual void OnReady() { }
}

public static class ManagerTemplates
{
    /// <summary>Registers the template from which a manager is created on first access.</summary>
    public static void AddManager<T>(this Stage stage) where T : Component, new() => stage.Templates.Register<T>("Managers/" + typeof(T).Name);
}
