using System.Numerics;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Object pools, one for each template, for objects that a match creates and removes frequently.</summary>
public sealed class SmartPool : SingletonMono<SmartPool>
{
    public const int DEFAULT_POOL_SIZE = 3;

    readonly Dictionary<string, Pool> pools = [];

    public void Init(string template, int size) => Of(template, size);

    /// <summary>Takes an object of the template from its pool and shows it at a world position. Return it with <see cref="Despawn"/>.</summary>
    public SceneObject Spawn(string template, Vector2 position = default, float angle = 0) => Of(template, DEFAULT_POOL_SIZE).Spawn(position, angle);

    /// <summary>Returns an object to its pool. An object without a pool is only hidden.</summary>
    public void Despawn(SceneObject thing)
    {
        if (thing.Get<PoolIdentify>() is { } mark) mark.pool.Despawn(thing);
        else thing.Hide();
    }

    /// <summary>Creates objects in advance.</summary>
    public void Preload(string template, int count)
    {
        var pool = Of(template, count);
        var things = new SceneObject[count];
        for (int i = 0; i < count; i++) things[i] = pool.Spawn(default, 0);
        foreach (var thing in things) pool.Despawn(thing);
    }

    [PublicApi] public void DestroyPool(string template)
    {
        if (pools.Remove(template, out var pool)) pool.DestroyAll();
    }

    public void ReturnPool(string template)
    {
        if (pools.TryGetValue(template, out var pool)) pool.ReturnPool();
    }

    /// <summary>Returns all spawned objects of all pools.</summary>
    [PublicApi] public void ReturnPoolAll()
    {
        foreach (var mark in Stage.FindAll<PoolIdentify>()) mark.pool.Despawn(mark.Object);
    }

    Pool Of(string template, int size)
    {
        if (!pools.TryGetValue(template, out var pool)) pools[template] = pool = new(template, size);
        return pool;
    }
}
