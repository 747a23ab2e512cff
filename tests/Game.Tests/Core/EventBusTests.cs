/*
 * Checks how the event dispatcher delivers events when listeners are added, removed or throw in
 * the middle of a delivery. A poster component registers most of the listeners and sends the
 * events, while each listener adds its name to a shared list. The list then shows the exact order
 * of the calls. The dispatcher is reached through a single instance, and each test has its own
 * stage.
 */
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Tests.Core;

public class EventBusTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });
    readonly Poster poster;
    readonly List<string> heard = [];

    sealed class Poster : Component;

    public EventBusTests() => poster = new SceneObject("poster").Add<Poster>();

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The name is added before the extra action runs, so a listener that throws is still on
    /// record.
    /// </summary>
    void Listen(string name, Action? also = null) => poster.RegisterListener(EventID.LevelUp, (_, _) => { heard.Add(name); also?.Invoke(); });

    [Fact]
    public void Listeners_are_called_in_order_with_sender_and_parameter()
    {
        Listen("first");
        poster.RegisterListener(EventID.LevelUp, (sender, payload) => heard.Add($"{sender == poster} {payload}"));
        poster.PostEvent(EventID.LevelUp, 7);
        Assert.Equal(["first", "True 7"], heard);
    }

    [Fact]
    public void Listener_added_during_delivery_is_called_from_the_next_event_on()
    {
        // Each call of "old" registers one more "new". The second event therefore calls the one
        // from the first event, but not the one being added during its own delivery.
        Listen("old", () => Listen("new"));
        poster.PostEvent(EventID.LevelUp);
        Assert.Equal(["old"], heard);
        poster.PostEvent(EventID.LevelUp);
        Assert.Equal(["old", "old", "new"], heard);
    }

    [Fact]
    public void Throwing_listener_is_removed_and_the_others_are_called()
    {
        using var log = new LogLines();
        Listen("a");
        // "b" is heard once, throws and is dropped, so the second event reaches only "a" and "c".
        Listen("b", () => throw new("broken"));
        Listen("c");
        poster.PostEvent(EventID.LevelUp);
        poster.PostEvent(EventID.LevelUp);
        Assert.Equal(["a", "b", "c", "a", "c"], heard);
        Assert.Contains("Info : Remove listener at LevelUp that cause the exception, message: broken", log);
    }

    [Fact]
    public void Listener_may_throw_in_a_nested_event()
    {
        bool inner = false;
        // The flag limits the nesting to one level; otherwise "a" would post without end.
        Listen("a", () => { if (!inner) { inner = true; poster.PostEvent(EventID.LevelUp); } });
        Listen("b", () => throw new("broken"));
        Listen("c");
        poster.PostEvent(EventID.LevelUp);
        // The outer "a" posts the inner event, which calls "a", "b" and "c" and drops "b". Back in
        // the outer delivery, "b" is skipped and only "c" follows, though "b" was registered when
        // that delivery began.
        Assert.Equal(["a", "a", "b", "c", "c"], heard);
    }

    [Fact]
    public void Listener_can_remove_itself_during_delivery()
    {
        // Declared before it is assigned because the lambda refers to itself: removal needs the
        // same delegate that was registered.
        Action<Component, object?> once = null!;
        once = (_, _) => { heard.Add("once"); EventDispatcher.Instance.RemoveListener(EventID.LevelUp, once); };
        poster.RegisterListener(EventID.LevelUp, once);
        Listen("always");
        poster.PostEvent(EventID.LevelUp);
        poster.PostEvent(EventID.LevelUp);
        // "always" is heard in the first event too, so the removal in front of it doesn't make the
        // delivery skip a listener.
        Assert.Equal(["once", "always", "always"], heard);
    }

    [Fact]
    public void Event_without_listeners_is_only_logged()
    {
        using var log = new LogLines();
        Listen("a", () => throw new("broken"));
        Listen("b", () => throw new("broken"));
        poster.RegisterListener(EventID.ChangeGold, (_, _) => { });
        // Three listeners are registered but the result is 2: the count is of events that have
        // listeners, not of the listeners themselves.
        Assert.Equal(2, EventDispatcher.Instance.ListenerCount());
        poster.PostEvent(EventID.LevelUp);
        Assert.Equal(1, EventDispatcher.Instance.ListenerCount());
        poster.PostEvent(EventID.LevelUp);
        Assert.Contains(log, line => line.StartsWith("PostEvent, event : LevelUp, no listener for this event"));
    }

    [Fact]
    public void RemoveRedundancies_removes_listeners_of_destroyed_components()
    {
        var other = new SceneObject("other").Add<Listener>();
        // Registers a method of the component itself, so the delegate's target is the component
        // that is destroyed next.
        other.RegisterListener(EventID.LevelUp, other.Hear);
        other.Object.Destroy();
        stage.Update();
        EventDispatcher.Instance.RemoveRedundancies();
        Assert.Equal(0, EventDispatcher.Instance.ListenerCount());
    }

    sealed class Listener : Component
    {
        public void Hear(Component sender, object? payload) { }
    }
}
