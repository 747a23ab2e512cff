using System.Numerics;

namespace Krelo.Engine;

/// <summary>Passes pointer and keyboard input on to the widgets. Only the front widget under the pointer receives it.</summary>
public sealed class WidgetInput : IStageService
{
    /// <summary>Distance, in units, that a press may move before it becomes a drag.</summary>
    internal const float DragThreshold = 8;
    /// <summary>Times in seconds. A hint disappears when it has been read, because the pointer may rest there for a whole match.</summary>
    const float HintDelay = 0.4f, HintDuration = 3, ReadSecondsPerLetter = 0.08f;

    Stage stage = null!;
    Input input = null!;
    Widget? hovered, pressed, dragged, clicked;
    Vector2 pointer = new(float.NaN, 0), pressedAt;
    double hoveredSince, pressedSince;
    bool hasShownHint, hasPointerMoved;
    SceneObject? overlay;
    Tooltip? tooltip;

    /// <summary>The keyboard focus.</summary>
    public Focus Focus { get; private set; } = null!;

    /// <summary>A layer in front of all windows.</summary>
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

    /// <summary>Shows a tooltip beside a widget: the meaning of an icon, or why a button is disabled.</summary>
    public void ShowTooltip(Widget beside, string text, float seconds = 1.8f) =>
        (tooltip ??= new SceneObject("note", Overlay).Add<Tooltip>()).Show(beside, text, seconds);

    /// <summary>Raised by every click, for its sound.</summary>
    public event Action<Pressable>? Clicked;

    /// <summary>Raised when a disabled widget is pressed, for the sound.</summary>
    public event Action<Pressable>? Refused;

    internal void RaiseClicked(Pressable widget)
    {
        if (!widget.IsSilent) Clicked?.Invoke(widget);
    }

    internal void RaiseRefused(Pressable widget)
    {
        if (!widget.IsSilent) Refused?.Invoke(widget);
    }

    /// <summary>The widget under the pointer.</summary>
    public Widget? Hovered => ActiveOrNull(hovered);
    /// <summary>The widget that is being pressed or dragged.</summary>
    public Widget? PressedWidget => ActiveOrNull(dragged) ?? ActiveOrNull(pressed);
    /// <summary>Whether the latest press continues a double click, or a longer series, that began on a widget which has gone since or is covered.</summary>
    public bool IsLeftoverPress { get; private set; }
    /// <summary>The distance of the held pointer from where it was pressed.</summary>
    public Vector2 DragDistance => PressedWidget == null ? default : input.Pointer - pressedAt;

    void IStageService.Initialize(Stage stage)
    {
        this.stage = stage;
        input = stage.Service<Input>();
        Focus = new(stage, this);
        stage.FrameBeginning += Advance;
        stage.Service<Screen>().Resized += FitScreen;
    }

    static Widget? ActiveOrNull(Widget? widget) => widget is { IsActive: true } ? widget : null;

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
        if (!thing.IsShown || thing.IsDestroyed) return null;
        var components = thing.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is not Widget { IsActive: true } w) continue;
            if (w.Alpha <= 0 || w.Clips && !w.IsAt(point)) return null;
            if (w.TakesChildInput && w.IsAt(point)) return w;
        }
        var children = thing.Children;
        for (int i = children.Count - 1; i >= 0; i--)
            if (At(children[i], point) is { } found) return found;
        for (int i = components.Count - 1; i >= 0; i--)
            if (components[i] is Widget { IsActive: true, TakesInput: true } w && w.IsAt(point))
                return w;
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
        if (!thing.IsShown || thing.IsDestroyed) return null;
        for (int i = thing.Children.Count - 1; i >= 0; i--)
            if (Front(thing.Children[i]) is { } found) return found;
        return thing.Get<Window>() is { IsOpen: true } own ? own : null;
    }

    // ---- each frame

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

        // widgets may have changed below a resting pointer, so look again now and then
        if (moved || input.PointerPressed || input.PointerReleased || input.Wheel != 0 || stage.Clock.Frame % 8 == 0)
            Hover(At(at));
        // no hint for a mouse that isn't in use, when a window changes below it while the player uses the keyboard
        if (moved) hasPointerMoved = true;
        if (!hasShownHint && hasPointerMoved && Hovered is { Hint: { } hint } sign && stage.Clock.RealNow - hoveredSince > HintDelay && PressedWidget == null)
        {
            hasShownHint = true;
            ShowTooltip(sign, hint, HintDuration + hint.Length * ReadSecondsPerLetter);
        }

        if (input.PointerPressed) Press(at);
        if (input.PointerDown || input.PointerReleased) Drag(at, by);
        if (ActiveOrNull(pressed) is { } held && input.PointerDown) held.OnHold((float)(stage.Clock.RealNow - pressedSince));
        if (input.PointerReleased) Release(at);
        if (input.Wheel != 0)
            for (var w = Hovered; w != null; w = w.ParentWidget)
                if (w.OnWheel(input.Wheel)) break;
    }

    void Hover(Widget? on)
    {
        if (on == hovered) return;
        if (hovered != null) hovered.IsHovered = false;
        if (hasShownHint) tooltip?.Object.Hide();
        hovered = on;
        hoveredSince = stage.Clock.RealNow;
        hasShownHint = false;
        hasPointerMoved = false;
        if (on != null) on.IsHovered = true;
    }

    void Press(Vector2 at)
    {
        CancelPress();
        tooltip?.Object.Hide();
        IsLeftoverPress = hovered != clicked && stage.Clock.RealNow - pressedSince < Window.DoubleClickTime && Vector2.Distance(at, pressedAt) < DragThreshold
            && At(pressedAt) != clicked;                   // otherwise the first click has just missed the widget
        if (!IsLeftoverPress) clicked = hovered;
        // no hint any more: the press may show a tooltip of its own
        pressed = hovered;
        pressedAt = at;
        pressedSince = stage.Clock.RealNow;
        hasShownHint = true;
        Focus.Touch(pressed);
        pressed?.OnPress(at);
    }

    void Drag(Vector2 at, Vector2 by)
    {
        if (ActiveOrNull(dragged) is { } now) { if (by != default) now.OnDrag(at, by); return; }
        if (pressed == null || by == default) return;
        var way = at - pressedAt;
        for (Widget? w = pressed; w != null; w = w.ParentWidget)
        {
            if (w != pressed && way.Length() < DragThreshold || !w.TakesDrag(way)) continue;
            var was = pressed;
            dragged = w;
            pressed = null;
            if (w != was) was.OnCancel();
            w.OnDrag(at, way);
            return;
        }
    }

    void Release(Vector2 at)
    {
        var drop = ActiveOrNull(dragged);
        var let = ActiveOrNull(pressed);
        dragged = null;
        pressed = null;
        drop?.OnDrop(at);
        let?.OnRelease(let.IsAt(at));
    }

    /// <summary>Cancels the current press or drag.</summary>
    public void CancelPress()
    {
        var drop = dragged;
        var let = pressed;
        dragged = null;
        pressed = null;
        drop?.OnDrop(pointer);
        let?.OnCancel();
    }
}
