using Krelo.Engine;

namespace Krelo.Core;

/// <summary>The event bus of a scene. Senders don't need to know the listeners.</summary>
public sealed class EventDispatcher : SingletonMono<EventDispatcher>
{
    /// <param name="Owner">The listening component, if it was given.</param>
    readonly record struct Listener(Action<Component, object?>? Callback, Component? Owner)
    {
        public bool IsGone => Owner is { IsDestroyed: true } || Callback?.Target is Component { IsDestroyed: true };
    }

    /// <summary>The callbacks of one event. A callback that is removed during a delivery leaves an empty entry, so that none is skipped.</summary>
    sealed class Row
    {
        public readonly List<Listener> Callbacks = [];
        public int Deliveries;
    }

    readonly Dictionary<EventID, Row> _listenersDict = [];

    public void RegisterListener(EventID id, Action<Component, object?> callback, Component? owner = null)
    {
        if (!_listenersDict.TryGetValue(id, out var row)) _listenersDict[id] = row = new();
        row.Callbacks.Add(new(callback, owner));
    }

    /// <summary>Calls all current listeners in the order of their registration. A listener that throws is removed.</summary>
    public void PostEvent(EventID id, Component sender, object? param = null)
    {
        if (!_listenersDict.TryGetValue(id, out var row))
        {
            Common.LogWarning("PostEvent, event : {0}, no listener for this event", [id], this);
            return;
        }
        row.Deliveries++;
        int count = row.Callbacks.Count;
        for (int i = 0; i < count; i++)
        {
            if (row.Callbacks[i].Callback is not { } callback) continue;
            try { callback(sender, param); }
            catch (Exception error)
            {
                Journal.Error($"A listener of {id} failed", error);
                Common.LogWarning("Error when PostEvent : {0}, message : {1}", [id, error.Message], this);
                Log.Info(UtilityGame.Format("Remove listener at {0} that cause the exception, message: {1}", id, error.Message));
                row.Callbacks[i] = default;
            }
        }
        row.Deliveries--;
        RemoveEmptyEntries(id, row);
    }

    public void RemoveListener(EventID id, Action<Component, object?> callback)
    {
        if (!_listenersDict.TryGetValue(id, out var row))
        {
            Common.LogWarning("RemoveListener, event : {0}, no listener found", [id], this);
            return;
        }
        int index = row.Callbacks.FindIndex(known => known.Callback == callback);
        if (index < 0) return;
        row.Callbacks[index] = default;
        RemoveEmptyEntries(id, row);
    }

    /// <summary>Removes the listeners whose component was destroyed.</summary>
    public void RemoveRedundancies() => Remove(listener => listener.IsGone);

    [PublicApi] public void ClearAllListener() => Remove(_ => true);

    /// <summary>Number of events that have at least one listener.</summary>
    [PublicApi] public int ListenerCount() => _listenersDict.Values.Count(row => row.Callbacks.Exists(listener => listener.Callback != null));

    void Remove(Predicate<Listener> unwanted)
    {
        foreach (var (id, row) in _listenersDict.ToArray())
        {
            for (int i = 0; i < row.Callbacks.Count; i++)
                if (unwanted(row.Callbacks[i])) row.Callbacks[i] = default;
            RemoveEmptyEntries(id, row);
        }
    }

    void RemoveEmptyEntries(EventID id, Row row)
    {
        if (row.Deliveries > 0) return;
        row.Callbacks.RemoveAll(listener => listener.Callback == null);
        if (row.Callbacks.Count == 0) _listenersDict.Remove(id);
    }
}

/// <summary>Access to the event bus for components.</summary>
public static class EventDispatcherExtension
{
    public static void RegisterListener(this Component component, EventID id, Action<Component, object?> callback) =>
        EventDispatcher.Instance.RegisterListener(id, callback, component);

    public static void PostEvent(this Component component, EventID id, object? param = null) =>
        EventDispatcher.Instance.PostEvent(id, component, param);
}
