using System.Numerics;

namespace Krelo.Engine;

/// <summary>Brings pointer and keys to the widgets: the front one under the pointer gets it, nothing behind it does.</summary>
public sealed class Hands : IStageService
{
    /// <summary>Units that a press may move before it is a drag.</summary>
    internal const float Slack = 8;
    /// <summary>A hint leaves when it has been read: the pointer may rest there for a whole match.</summary>
    const float HintDelay = 0.4f, HintStays = 3, TimeToRead = 0.08f;

    Stage stage = null!;
    Input input = null!;
    Widget? hovered, pressed, dragged;
    Vector2 pointer = new(float.NaN, 0), pressedAt;
    double hoveredSince, pressedSince;
    bool hinted, wonders;
    SceneObject? overlay;
    Note? note;

    /// <summary>The widget that the keys speak to.</summary>
    public Focus Focus { get; private set; } = null!;

    /// <summary>Lies over all windows.</summary>
    internal SceneObject Overlay
    {
        get
        {
            if (overlay) return overlay;
            overlay = new("hands", stage: stage) { OutlivesScenes = true };
            overlay.Add<ScreenRoot>(r => r.Order = int.MaxValue);
            return overlay;
        }
    }

    /// <summary>Shows a short paper note beside a widget: what a sign means, why a button is grey.</summary>
    public void Say(Widget beside, string text, float seconds = 1.8f) => (note ??= new SceneObject("note", Overlay).Add<Note>()).Show(beside, text, seconds);

    /// <summary>Something has been clicked: for the sound of it.</summary>
    public event Action<Pressable>? Clicked;

    /// <summary>Something grey has been pressed: for the sound of it.</summary>
    public event Action<Pressable>? Refused;

    internal void Tell(Pressable widget)
    {
        if (!widget.IsQuiet) Clicked?.Invoke(widget);
    }

    internal void TellRefused(Pressable widget)
    {
        if (!widget.IsQuiet) Refused?.Invoke(widget);
    }

    /// <summary>What the pointer rests on.</summary>
    public Widget? Hovered => Alive(hovered);
    /// <summary>What is being pressed or dragged.</summary>
    public Widget? Held => Alive(dragged) ?? Alive(pressed);
    /// <summary>How far the held pointer is from where it went down.</summary>
    public Vector2 Way => Held == null ? default : input.Pointer - pressedAt;

    void IStageService.Join(Stage stage)
    {
        this.stage = stage;
        input = stage.Service<Input>();
        Focus = new(stage, this);
        stage.Beginning += Advance;
        stage.Service<Screen>().Resized += FitScreen;
    }

    static Widget? Alive(Widget? widget) => widget is { IsActing: true } ? widget : null;

    void FitScreen()
    {
        foreach (var root in Renderer.Of(stage).Roots) Widget.FitBelow(root.Object);
    }

    // ---- the front widget

    /// <summary>The front widget that takes input at a point of the screen.</summary>
    public Widget? At(Vector2 point)
    {
        var roots = Renderer.Of(stage).Roots;
        for (int i = roots.Count - 1; i >= 0; i--)
            if (At(roots[i].Object, point) is { } found) return found;
        return null;
    }

    static Widget? At(SceneObject thing, Vector2 point)
    {
        if (!thing.IsShown || thing.IsGone) return null;
        var components = thing.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is not Widget { IsActing: true } w) continue;
            if (w.Alpha <= 0 || w.Clips && !w.IsAt(point)) return null;
            if (w.Shields && w.IsAt(point)) return w;
        }
        var children = thing.Children;
        for (int i = children.Count - 1; i >= 0; i--)
            if (At(children[i], point) is { } found) return found;
        for (int i = components.Count - 1; i >= 0; i--)
            if (components[i] is Widget { IsActing: true, TakesInput: true } w && w.IsAt(point)) return w;
        return null;
    }

    /// <summary>The open window in front of all others.</summary>
    public Window? FrontWindow
    {
        get
        {
            var roots = Renderer.Of(stage).Roots;
            for (int i = roots.Count - 1; i >= 0; i--)
                if (Front(roots[i].Object) is { } found) return found;
            return null;
        }
    }

    static Window? Front(SceneObject thing)
    {
        if (!thing.IsShown || thing.IsGone) return null;
        for (int i = thing.Children.Count - 1; i >= 0; i--)
            if (Front(thing.Children[i]) is { } found) return found;
        return thing.Get<Window>() is { IsOpen: true } own ? own : null;
    }

    // ---- a frame

    void Advance()
    {
        try { Point(); }
        catch (Exception error) { Journal.Error("A widget failed under the pointer", error); }
        try { Focus.Advance(input); }
        catch (Exception error) { Journal.Error("A widget failed under the keys", error); }
    }

    void Point()
    {
        var at = input.Pointer;
        var by = at - pointer;
        bool moved = by != default, first = float.IsNaN(pointer.X);
        pointer = at;
        if (first) by = default;
        if (moved && !first) Focus.Hide();

        // the window may have changed under a resting pointer: look again now and then
        if (moved || input.PointerPressed || input.PointerReleased || input.Wheel != 0 || stage.Clock.Frame % 8 == 0) Hover(At(at));
        // a pointer that was left lying asks nothing: the keys play, and a window changed below it
        if (moved) wonders = true;
        if (!hinted && wonders && Hovered is { Hint: { } hint } sign && stage.Clock.RealNow - hoveredSince > HintDelay && Held == null)
        {
            hinted = true;
            Say(sign, hint, HintStays + hint.Length * TimeToRead);
        }

        if (input.PointerPressed) Press(at);
        if (input.PointerDown || input.PointerReleased) Drag(at, by);
        if (Alive(pressed) is { } held && input.PointerDown) held.OnHold((float)(stage.Clock.RealNow - pressedSince));
        if (input.PointerReleased) Release(at);
        if (input.Wheel != 0)
            for (var w = Hovered; w != null; w = w.Above)
                if (w.OnWheel(input.Wheel)) break;
    }

    void Hover(Widget? on)
    {
        if (on == hovered) return;
        if (hovered != null) hovered.IsHovered = false;
        if (hinted) note?.Object.Hide();
        (hovered, hoveredSince, hinted, wonders) = (on, stage.Clock.RealNow, false, false);
        if (on != null) on.IsHovered = true;
    }

    void Press(Vector2 at)
    {
        Let();
        note?.Object.Hide();
        (pressed, pressedAt, pressedSince, hinted) = (hovered, at, stage.Clock.RealNow, true);         // it may have more to say than its name
        Focus.Touch(pressed);
        pressed?.OnPress(at);
    }

    void Drag(Vector2 at, Vector2 by)
    {
        if (Alive(dragged) is { } now) { if (by != default) now.OnDrag(at, by); return; }
        if (pressed == null || by == default) return;
        var way = at - pressedAt;
        for (Widget? w = pressed; w != null; w = w.Above)
        {
            if (w != pressed && way.Length() < Slack || !w.TakesDrag(way)) continue;
            var was = pressed;
            (dragged, pressed) = (w, null);
            if (w != was) was.OnCancel();
            w.OnDrag(at, way);
            return;
        }
    }

    void Release(Vector2 at)
    {
        var (drop, let) = (Alive(dragged), Alive(pressed));
        (dragged, pressed) = (null, null);
        drop?.OnDrop(at);
        let?.OnRelease(let.IsAt(at));
    }

    /// <summary>Takes the pointer away from whatever it holds.</summary>
    public void Let()
    {
        var (drop, let) = (dragged, pressed);
        (dragged, pressed) = (null, null);
        drop?.OnDrop(pointer);
        let?.OnCancel();
    }
}
