using System.Collections.Concurrent;
using System.Reflection;

namespace Krelo.Engine;

[Flags]
enum Step { None = 0, Start = 1, Update = 2, LateUpdate = 4, Physics = 8 }

/// <summary>Finds the steps that a component type overrides, so that empty ones are never called.</summary>
static class Steps
{
    static readonly ConcurrentDictionary<Type, Step> known = new();

    public static Step Of(Type type) => known.TryGetValue(type, out var steps) ? steps : known[type] = Read(type);

    static Step Read(Type type)
    {
        Step Own(string name, Step step) =>
            type.GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic, Type.EmptyTypes)!.DeclaringType == typeof(Component) ? Step.None : step;
        return Own(nameof(Component.OnStart), Step.Start) | Own(nameof(Component.OnUpdate), Step.Update)
            | Own(nameof(Component.OnLateUpdate), Step.LateUpdate) | Own(nameof(Component.OnPhysicsStep), Step.Physics);
    }
}

/// <summary>A list that may change while it is iterated over: items that are added wait for the next round, items that are removed are skipped at
/// once.</summary>
sealed class IterationSafeList<T> where T : class
{
    T?[] items = new T?[16];
    int count, runningIterations;
    bool hasRemovedItems;

    public int Count => count;

    public void Add(T item)
    {
        if (count == items.Length) Array.Resize(ref items, count * 2);
        items[count++] = item;
    }

    public void Remove(T item)
    {
        int i = Array.LastIndexOf(items, item, count - 1, count);
        if (i < 0) return;
        items[i] = null;
        hasRemovedItems = true;
        if (runningIterations == 0) Close();
    }

    /// <summary>Begins an iteration and returns the number of items in it. Call <see cref="End"/> afterwards.</summary>
    public int Begin() { runningIterations++; return count; }

    public T? this[int index] => items[index];

    public void RemoveAt(int index)
    {
        items[index] = null;
        hasRemovedItems = true;
    }

    public void End()
    {
        if (--runningIterations == 0 && hasRemovedItems) Close();
    }

    void Close()
    {
        int to = 0;
        for (int i = 0; i < count; i++)
            if (items[i] is { } item) items[to++] = item;
        Array.Clear(items, to, count - to);
        count = to;
        hasRemovedItems = false;
    }
}
