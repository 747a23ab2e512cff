using System.Numerics;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>An object pool for one template.</summary>
public sealed class Pool
{
    readonly string prefab, name;
    readonly Stack<SceneObject> inactive;
    readonly SceneObject prefabContrainer;
    int nextId;

    public Pool(string template, int size)
    {
        if (!Stage.Current.Templates.Has(template)) throw new ArgumentException($"There is no template \"{template}\" to fill a pool.");
        prefab = template;
        name = template[(template.LastIndexOf('/') + 1)..];
        inactive = new(size);
        prefabContrainer = new(name + "_pool");
    }

    [PublicApi] public bool CheckPoolExist() => prefabContrainer;

    public SceneObject Spawn(Vector2 position, float angle)
    {
        while (inactive.TryPop(out var thing))
        {
            if (!thing) continue;                          // it was destroyed while it was in the pool
            thing.Get<PoolIdentify>()!.IsInPool = false;
            Place(thing, position, angle);
            thing.Show();
            return thing;
        }
        return Make(position, angle);
    }

    /// <summary>Returns an object to the pool. Ignored if it is there already.</summary>
    public void Despawn(SceneObject thing)
    {
        if (thing.Get<PoolIdentify>() is not { IsInPool: false } mark) return;
        mark.IsInPool = true;
        thing.Hide();
        inactive.Push(thing);
    }

    public void ReturnPool()
    {
        for (int i = prefabContrainer.Children.Count - 1; i >= 0; i--)
            if (prefabContrainer.Children[i].IsShown) Despawn(prefabContrainer.Children[i]);
    }

    public void DestroyAll()
    {
        inactive.Clear();
        prefabContrainer.Destroy();
    }

    // The object is placed before its components are created, since these may read its position.
    SceneObject Make(Vector2 position, float angle) => Stage.Current.Build(() =>
    {
        var thing = Stage.Current.Templates.Make(prefab, prefabContrainer)!;
        thing.Name = $"{name}_{nextId++:00}";
        thing.Add<PoolIdentify>(mark => mark.pool = this);
        Place(thing, position, angle);
        return thing;
    });

    static void Place(SceneObject thing, Vector2 position, float angle)
    {
        thing.WorldPosition = position;
        thing.Angle = angle;
    }
}

/// <summary>Links an object to its pool.</summary>
public sealed class PoolIdentify : Component
{
    public Pool pool = null!;
    /// <summary>Whether the object is in the pool, ready for reuse.</summary>
    internal bool IsInPool;
}
