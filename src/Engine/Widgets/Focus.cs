using System.Numerics;

namespace Krelo.Engine;

/// <summary>The keyboard focus. Arrow keys move it to the nearest widget, Tab in reading order, and Enter presses. Its gold rim appears with the first key and
/// disappears when the mouse moves.</summary>
public sealed partial class Focus
{
    const float RefocusDelay = 0.3f;

    readonly Stage stage;
    readonly WidgetInput widgetInput;
    readonly List<Widget> reachable = [];
    Widget? focused;
    Window? keyWindow;                                           // the front window when a key was last pressed
    Spot? seen, left;      // of the focused widget; of the one that had the focus before AvoidWidget was called or it disappeared
    double lostAt;
    bool seeksNearby;                                            // the focused widget has disappeared, and one beside it will get the focus
    bool isDeliberate;                                           // by a window or the player, not automatically

    /// <summary>A position of the focus, to return to. It stays valid when the widget disappears: a row is sold, or its list is filled anew.</summary>
    internal readonly record struct Spot(Widget Piece, Window? Window, Box Bounds, bool IsAvoided = false)
    {
        public static Spot Of(Widget piece) => new(piece, WindowOf(piece), ScreenBoundsOf(piece));
    }

    internal Focus(Stage stage, WidgetInput widgetInput)
    {
        this.stage = stage;
        this.widgetInput = widgetInput;
    }

    /// <summary>Raised when the player moves the focus with a key.</summary>
    public event Action? Moved;

    public Widget? Widget => focused is { IsActive: true } ? focused : null;
    public bool IsShown { get; private set; }
    /// <summary>Whether a text field is being edited.</summary>
    public bool IsTyping => Widget is TextInput { IsTyping: true };
    /// <summary>Whether a text field is being edited, or will be as soon as the player types.</summary>
    public bool AcceptsTyping => IsTyping || Widget is { AcceptsTyping: true };
    /// <summary>The caret on the screen; null if no text field is being edited.</summary>
    public Box? Caret => Widget is TextInput { IsTyping: true } line ? line.Caret : null;
    /// <summary>Whether the keys of this frame belonged to a text field, so that the game must ignore them.</summary>
    public bool TookKeys { get; private set; }
    /// <summary>The layer of the window that handled the back key in this frame. The window may be closed by now.</summary>
    public ScreenRoot? BackHandledBy { get; private set; }

    /// <summary>Focuses a widget. The rim is visible only if the player is using the keyboard.</summary>
    public void Set(Widget? widget)
    {
        isDeliberate = widget != null;
        left = null;
        if (widget == focused) return;
        var was = focused;
        focused = widget;
        seen = widget == null ? null : Spot.Of(widget);
        if (was != null) was.IsFocused = false;
        if (focused != null) focused.IsFocused = true;
        was?.OnFocus(focused: false);
        focused?.OnFocus(focused: true);
    }

    /// <summary>Focuses a widget if the focused one has just been hidden, as when a page was turned.</summary>
    public void Inherit(Widget heir)
    {
        if (focused != null && Widget == null) Set(heir);
    }

    /// <summary>Takes the focus from a widget that mustn't be pressed twice by mistake: Enter presses another one, while an arrow key or Tab leads back to
    /// it.</summary>
    public void AvoidWidget(Widget widget)
    {
        if (focused == widget) RestoreSpot(Spot.Of(widget) with { IsAvoided = true });
    }

    /// <summary>Returns the focus to the widget for which <see cref="AvoidWidget"/> was called, because its action wasn't carried out.</summary>
    public void StopAvoiding()
    {
        if (left is { } spot) RestoreSpot(spot with { IsAvoided = false });
    }

    /// <summary>Where the focus is, or was before it was lost.</summary>
    internal Spot? CurrentSpot => Widget is { } now ? Spot.Of(now) : seen ?? left;

    /// <summary>Restores the focus. If the widget has disappeared, the next key leads to one beside it.</summary>
    internal void RestoreSpot(Spot? spot)
    {
        Set(spot is { IsAvoided: false, Piece: { IsActive: true, TakesKeys: true } piece } ? piece : null);
        if (focused == null)
        {
            left = spot;
            lostAt = stage.Clock.RealNow;
            seeksNearby = spot is { IsAvoided: false };
        }
    }

    /// <summary>The widget that lost the focus, or one beside it if it has disappeared since, as when an item was sold.</summary>
    Widget? Left
    {
        get
        {
            if (left is not { } spot) return null;
            if (spot.Piece is { IsActive: true, TakesKeys: true } piece && IsReachable(piece))
                return piece;
            return FindReachable().Where(w => w.CanInheritFocus && WindowOf(w) == spot.Window).MinBy(w => Vector2.DistanceSquared(ScreenBoundsOf(w).Centre, spot.Bounds.Centre));
        }
    }

    static Window? WindowOf(Widget widget)
    {
        for (var up = widget.ParentWidget; up != null; up = up.ParentWidget)
            if (up is Window window) return window;
        return null;
    }

    internal void Touch(Widget? pressed)
    {
        if (pressed is { TakesFocus: true, TakesKeys: true }) Set(pressed);
        else if (Widget is TextInput) Set(null);
    }

    internal void Hide() => IsShown = false;

    internal void Advance(Input input)
    {
        BackHandledBy = null;
        if (input.AnyKeyPressed) keyWindow = widgetInput.FrontWindow;
        if (Widget is { TakesKeys: true } now) seen = Spot.Of(now);
        else if (focused != null) RestoreSpot(seen);
        if (seeksNearby) FocusNearby();
        bool covered = focused != null && !IsReachable(focused);      // perhaps only until a window is closed: the widget keeps the focus until a key is pressed
        TookKeys = focused != null && !covered && focused.OnKeys(input);
        if (TookKeys) return;
        bool hidden = covered && input.AnyKeyPressed && FindReachable().Count == 0;      // everything is covered, as by a transition: the widget keeps the focus
        // fading in, or in a window that has just opened: Enter doesn't press it yet
        bool comes = covered && (IsUnseen(focused!) || WindowOf(focused!) is { IsInClickDelay: true });
        if (covered && input.AnyKeyPressed && !hidden && !comes) Set(null);
        if (input.WasPressed(Key.Escape) && widgetInput.FrontWindow is { } front && !IsCovered(front))
        {
            BackHandledBy = front.Object.GetInAncestors<ScreenRoot>();
            front.Back();
        }
        if (hidden) return;
        if (IsStruck(Key.Tab)) MoveInReadingOrder(input.IsDown(Key.LeftShift) || input.IsDown(Key.RightShift) ? -1 : 1);
        else if (IsStruck(Key.Left)) Move(-Vector2.UnitX);
        else if (IsStruck(Key.Right)) Move(Vector2.UnitX);
        else if (IsStruck(Key.Up)) Move(-Vector2.UnitY);
        else if (IsStruck(Key.Down)) Move(Vector2.UnitY);
        else if (input.WasPressed(Key.Enter) && !comes) Enter();

        // a key that is held since before the front window opened, as for walking, doesn't repeat in it
        bool IsStruck(Key key) => input.WasPressed(key) || input.WasPressedOrRepeated(key) && keyWindow == widgetInput.FrontWindow;
    }

    /// <summary>Focuses a widget beside the one that has disappeared, but not at once: a second press of the same key mustn't reach it.</summary>
    void FocusNearby()
    {
        seeksNearby = focused == null && IsShown && left != null;
        if (!seeksNearby || stage.Clock.RealNow - lostAt < RefocusDelay) return;
        seeksNearby = false;
        if (Left is { } beside) Show(beside, byKey: false);
    }

    void Enter()
    {
        if (Widget != null && (IsShown || isDeliberate)) Widget.OnEnter();
        else Show(First());
    }

    Widget? First()
    {
        if (left is { IsAvoided: false } && Left is { } beside) return beside;
        var row = FindReachable();
        var letGo = left?.Piece;
        if (row.Count == 0) return null;
        if (widgetInput.FrontWindow is { } front)
            foreach (var wanted in (ReadOnlySpan<Widget?>)[front.FirstFocus, letGo != null ? front.Cross : null])
                if (wanted != null && wanted != letGo && row.Contains(wanted)) return wanted;
        row.Sort(static (a, b) => CompareReadingOrder(ScreenBoundsOf(a), ScreenBoundsOf(b)));
        return row.Find(widget => widget != letGo) ?? row[0];
    }

    void Show(Widget? widget, bool byKey = true)
    {
        if (widget == null) return;
        left = null;
        if (byKey && IsShown && widget != focused) Moved?.Invoke();
        Set(widget);
        for (var up = widget.ParentWidget; up != null; up = up.ParentWidget)
            if (up is ScrollView view) view.ScrollIntoView(widget);
        IsShown = true;
    }

    // ---- widgets that can be reached

    List<Widget> FindReachable()
    {
        reachable.Clear();
        foreach (var root in Renderer.Of(stage).Roots) AddReachable(root.Object);
        return reachable;
    }

    void AddReachable(SceneObject thing)
    {
        if (!thing.IsShown || thing.IsDestroyed) return;
        foreach (var component in thing.Components)
            if (component is Widget { IsActive: true, TakesKeys: true } w && IsReachable(w))
                reachable.Add(w);
        foreach (var child in thing.Children) AddReachable(child);
    }

    /// <summary>Whether a widget isn't covered by a window. It may be scrolled out of sight.</summary>
    internal bool IsReachable(Widget widget)
    {
        var place = ScreenBoundsOf(widget);
        var middle = place.Centre;
        for (var up = widget.ParentWidget; up != null; up = up.ParentWidget)
            if (up.Clips && !up.IsAt(middle)) return up is ScrollView && IsReachable(up);
        // only its centre may be covered
        return IsFront(widget, middle) || IsFront(widget, new(place.X + place.Width / 8, place.Y + place.Height / 8));
    }

    bool IsFront(Widget widget, Vector2 point)
    {
        for (var at = widgetInput.At(point); at != null; at = at.ParentWidget)
            if (at == widget) return true;
        return false;
    }

    /// <summary>Whether something covers the window that is no window itself, such as a lesson. That handles the back key.</summary>
    bool IsCovered(Window window)
    {
        var top = widgetInput.At(ScreenBoundsOf(window).Centre);
        return top is not (null or Window) && WindowOf(top) == null;
    }

    static bool IsUnseen(Widget widget)
    {
        for (var up = widget; up != null; up = up.ParentWidget)
            if (up.Alpha <= 0) return true;
        return false;
    }

    /// <summary>The bounds of a widget on the screen.</summary>
    internal static Box ScreenBoundsOf(Widget widget)
    {
        var area = widget.Area;
        Vector2 a = widget.Object.ToWorld(new(area.X, area.Y)), b = widget.Object.ToWorld(new(area.Right, area.Bottom));
        return Box.FromEdges(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
    }
}
