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

    void Listen(string name, Action? also = null) => poster.RegisterListener(EventID.LevelUp, (_, _) => { heard.Add(name); also?.Invoke(); });

    [Fact]
    public void Everyone_hears_an_event_in_order_with_its_sender_and_payload()
    {
        Listen("first");
        poster.RegisterListener(EventID.LevelUp, (sender, payload) => heard.Add($"{sender == poster} {payload}"));
        poster.PostEvent(EventID.LevelUp, 7);
        Assert.Equal(["first", "True 7"], heard);
    }

    [Fact]
    public void A_listener_that_joins_during_an_event_hears_the_next_one()
    {
        Listen("old", () => Listen("new"));
        poster.PostEvent(EventID.LevelUp);
        Assert.Equal(["old"], heard);
        poster.PostEvent(EventID.LevelUp);
        Assert.Equal(["old", "old", "new"], heard);
    }

    [Fact]
    public void A_failing_listener_is_removed_and_skips_nobody()
    {
        using var log = new LogLines();
        Listen("a");
        Listen("b", () => throw new("broken"));
        Listen("c");
        poster.PostEvent(EventID.LevelUp);
        poster.PostEvent(EventID.LevelUp);
        Assert.Equal(["a", "b", "c", "a", "c"], heard);
        Assert.Contains("Info : Remove listener at LevelUp that cause the exception, message: broken", log);
    }

    [Fact]
    public void Listeners_may_fail_in_an_event_within_the_event()
    {
        bool inner = false;
        Listen("a", () => { if (!inner) { inner = true; poster.PostEvent(EventID.LevelUp); } });
        Listen("b", () => throw new("broken"));
        Listen("c");
        poster.PostEvent(EventID.LevelUp);
        Assert.Equal(["a", "a", "b", "c", "c"], heard);
    }

    [Fact]
    public void A_listener_can_leave_while_it_is_called()
    {
        Action<Component, object?> once = null!;
        once = (_, _) => { heard.Add("once"); EventDispatcher.Instance.RemoveListener(EventID.LevelUp, once); };
        poster.RegisterListener(EventID.LevelUp, once);
        Listen("always");
        poster.PostEvent(EventID.LevelUp);
        poster.PostEvent(EventID.LevelUp);
        Assert.Equal(["once", "always", "always"], heard);
    }

    [Fact]
    public void Events_without_listeners_are_told_to_the_log_only()
    {
        using var log = new LogLines();
        Listen("a", () => throw new("broken"));
        Listen("b", () => throw new("broken"));
        poster.RegisterListener(EventID.ChangeGold, (_, _) => { });
        Assert.Equal(2, EventDispatcher.Instance.ListenerCount());
        poster.PostEvent(EventID.LevelUp);
        Assert.Equal(1, EventDispatcher.Instance.ListenerCount());
        poster.PostEvent(EventID.LevelUp);
        Assert.Contains(log, line => line.StartsWith("PostEvent, event : LevelUp, no listener for this event"));
    }

    [Fact]
    public void Listeners_whose_component_is_gone_can_be_cleared_out()
    {
        var other = new SceneObject("other").Add<Ear>();
        other.RegisterListener(EventID.LevelUp, other.Hear);
        other.Object.Destroy();
        stage.Update();
        EventDispatcher.Instance.RemoveRedundancies();
        Assert.Equal(0, EventDispatcher.Instance.ListenerCount());
    }

    sealed class Ear : Component
    {
        public void Hear(Component sender, object? payload) { }
    }
}
