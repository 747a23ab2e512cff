using System.Numerics;

namespace Krelo.Engine;

/// <summary>A part of a window. It has a size, keeps its distance to edges of its parent when the window changes, and may take input. Its object's position is
/// that of its <see cref="Pivot"/>.</summary>
public abstract class Widget : VisibleComponent, IFading, ITinted
{
    static readonly Vector2 Page = new(Screen.MinWidth, Screen.MinHeight);

    Vector2 size = new(100, 100), measured = new(100, 100), pivot = new(0.5f, 0.5f);
    Vector2 low, high, shift, stretch;                     // how much the parent has grown on both sides, and how far that has moved and stretched the widget
    Edges anchors;
    bool hasFrame;
    string? hint;

    // ---- look

    /// <summary>Opacity of the widget and its children. At 0 they take no input.</summary>
    public float Alpha { get; set; } = 1;
    public Colour Tint { get; set; } = Colour.White;
    /// <summary>Draws the widget and its children at a distance, without changing their positions.</summary>
    public Vector2 Offset { get; set; }

    // ---- input

    /// <summary>Whether it takes pointer input. Nothing behind it receives any then.</summary>
    public bool TakesInput { get; set; }
    /// <summary>Whether it can get the keyboard focus.</summary>
    public bool TakesFocus { get; set; }
    /// <summary>Returns the widget that an arrow key leads to; null for the nearest one.</summary>
    public Func<Vector2, Widget?>? Neighbour { get; set; }
    /// <summary>Whether it accepts typed text while it has the focus, although it isn't a text field.</summary>
    public bool AcceptsTyping { get; set; }
    /// <summary>The explanation that appears when the mouse rests on the widget.</summary>
    public string? Hint
    {
        get => hint;
        set
        {
            hint = value;
            if (value != null) TakesInput = true;
        }
    }
    /// <summary>Whether the pointer is on the widget.</summary>
    public bool IsHovered { get; internal set; }
    /// <summary>Whether it has the keyboard focus.</summary>
    public bool IsFocused { get; internal set; }

    // ---- size and position

    public Vector2 Size
    {
        get => size;
        set
        {
            if (value == size) return;
            if (Object == null || Object.Children.Count == 0) measured = value - stretch;
            size = value;
            Resize();
        }
    }

    public float Width { get => size.X; set => Size = size with { X = value }; }
    public float Height { get => size.Y; set => Size = size with { Y = value }; }

    /// <summary>The point about which it rotates and scales: 0, 0 is its upper left corner, 1, 1 the lower right.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            if (hasFrame) Object.Position += (value - pivot) * size;
            pivot = value;
            if (Object != null) FitBelow(Object);
        }
    }

    /// <summary>Its area, relative to its object.</summary>
    public Box Area => new(-Pivot.X * size.X, -Pivot.Y * size.Y, size.X, size.Y);
    /// <summary>Its area together with what extends beyond the edges.</summary>
    public virtual Box FullArea => Area;

    /// <summary>The edges of its parent to which it keeps its distance.</summary>
    public Edges Anchors
    {
        get => anchors;
        set
        {
            var (from, to) = (low, high);
            Fit(default, default);
            anchors = value;
            Fit(from, to);
        }
    }

    /// <summary>Its position and size, relative to the upper left corner of its parent widget, or of the window while that is 1280 x 720.</summary>
    public Box Frame
    {
        get
        {
            var corner = Object.Position - Pivot * size - shift + (hasFrame ? default : (ParentWidget is { } above ? above.Pivot * above.measured : default));
            return new(corner.X, corner.Y, size.X - stretch.X, size.Y - stretch.Y);
        }
        set
        {
            low = default;
            high = default;
            shift = default;
            stretch = default;
            hasFrame = true;
            if (Object.Children.Count == 0) measured = value.Size;
            Object.Position = new Vector2(value.X, value.Y) + Pivot * value.Size;
            if (size != value.Size) { size = value.Size; Resize(); }
            FitParent();
        }
    }

    /// <summary>Its position and size, relative to the upper left corner of the whole window while that is 1280 x 720.</summary>
    public Box PageFrame
    {
        get => ParentWidget is { } above ? From(Frame, above.PageFrame, 1) : Frame;
        set => Frame = ParentWidget is { } above ? From(value, above.PageFrame, -1) : value;
    }

    static Box From(in Box box, in Box outer, int way) => box with { X = box.X + way * outer.X, Y = box.Y + way * outer.Y };

    /// <summary>The nearest ancestor that is a widget.</summary>
    public Widget? ParentWidget => Object.Parent?.GetInAncestors<Widget>();

    Edges EffectiveAnchors => anchors == Edges.None ? ParentWidget == null ? Edges.Middle : Edges.UpperLeft : anchors;

    /// <summary>Moves and stretches the widget by what its parent has grown since its layout was defined.</summary>
    internal void FitParent()
    {
        if (ParentWidget is { } above)
        {
            var corner = -above.Pivot * above.size;
            var from = hasFrame ? default : -above.Pivot * above.measured;
            Fit(corner - from, corner + above.size - from - above.measured);
        }
        else Fit(default, Stage.Service<Screen>().Size - Page);
    }

    void Fit(Vector2 toLow, Vector2 toHigh)
    {
        var keep = EffectiveAnchors;
        var moves = shift;
        var grows = stretch;
        (low, high) = (toLow, toHigh);
        shift = new(Of(keep & Edges.Left, keep & Edges.Right, low.X, high.X), Of(keep & Edges.Top, keep & Edges.Bottom, low.Y, high.Y));
        stretch = new((keep & Edges.Sides) == Edges.Sides ? high.X - low.X : 0, (keep & Edges.FullHeight) == Edges.FullHeight ? high.Y - low.Y : 0);
        moves = shift - moves;
        grows = stretch - grows;
        if (moves == default && grows == default) return;
        Object.Position += moves + Pivot * grows;
        if (grows == default) return;
        size += grows;
        Resize();

        static float Of(Edges toLow, Edges toHigh, float low, float high) => toLow != 0 ? low : toHigh != 0 ? high : (low + high) / 2;
    }

    void Resize()
    {
        if (Object == null) return;
        FitBelow(Object);
        OnResized();
    }

    internal static void FitBelow(SceneObject thing)
    {
        var children = thing.Children;
        for (int i = 0; i < children.Count; i++) FitAll(children[i]);
    }

    internal static void FitAll(SceneObject thing)
    {
        if (thing.Get<Widget>() is { } widget) widget.FitParent();
        else FitBelow(thing);
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        Stage.Service<WidgetInput>();
        FitParent();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        IsHovered = false;
    }

    // ---- what the types of widgets override

    /// <summary>Whether it shows the focus in its own way, so that no rim is drawn.</summary>
    protected virtual bool ShowsFocus => false;
    /// <summary>The radius of its corners, for the rim of the focus.</summary>
    protected internal virtual float Radius => 14;

    /// <summary>Draws the widget itself, into its <see cref="Area"/>.</summary>
    protected virtual void Paint(Painter painter, in Matrix3x2 transform) { }

    public sealed override void Draw(Painter painter, in Matrix3x2 transform)
    {
        if (Alpha < 1) painter.Fade(Alpha);
        var away = Offset + ExtraOffset;
        if (away != default) painter.Shift(Vector2.TransformNormal(away, transform));
        if (IsFocused && !ShowsFocus) Stage.Service<WidgetInput>().Focus.DrawRim(painter, this);
        Paint(painter, transform);
    }

    /// <summary>An additional <see cref="Offset"/>, which the type of the widget decides.</summary>
    protected virtual Vector2 ExtraOffset => default;

    protected virtual void OnResized() { }

    /// <summary>Whether a point, relative to its object, is on the widget.</summary>
    public virtual bool Contains(Vector2 point) => Area.Contains(point);
    public bool IsAt(Vector2 screenPoint) => Contains(Object.ToLocal(screenPoint));

    /// <summary>Whether its children can't be clicked outside its area.</summary>
    protected internal virtual bool Clips => false;

    /// <summary>Whether it takes the pointer input of its children.</summary>
    protected internal virtual bool TakesChildInput => false;

    protected internal virtual void OnPress(Vector2 at) { }
    /// <summary>Called in every frame while it is pressed.</summary>
    protected internal virtual void OnHold(float seconds) { }
    /// <summary>Called when the pointer is released, on the widget or beside it.</summary>
    protected internal virtual void OnRelease(bool inside) { }
    /// <summary>Called when a press ends without a release: it became a scroll, or the widget has disappeared.</summary>
    protected internal virtual void OnCancel() { }

    /// <summary>Whether a pointer that has moved this far since it was pressed should drag this widget from now on.</summary>
    protected internal virtual bool TakesDrag(Vector2 way) => false;
    protected internal virtual void OnDrag(Vector2 at, Vector2 by) { }
    protected internal virtual void OnDrop(Vector2 at) { }

    /// <summary>Called when the mouse wheel is turned on it. Returns whether the widget has used that.</summary>
    protected internal virtual bool OnWheel(float notches) => false;

    /// <summary>Whether it can get the keyboard focus at the moment.</summary>
    protected internal virtual bool TakesKeys => TakesFocus;
    /// <summary>Whether the focus may move here automatically when a widget beside it has disappeared.</summary>
    protected internal virtual bool CanInheritFocus => true;
    /// <summary>Called when Enter is pressed while it has the focus.</summary>
    protected internal virtual void OnEnter() { }
    /// <summary>Called for an arrow key while it has the focus. Returns true to keep the focus.</summary>
    protected internal virtual bool OnArrow(Vector2 way) => false;
    protected internal virtual void OnFocus(bool focused) { }
    /// <summary>Called in every frame while it has the focus. Returns true if it has used the keys, so that they don't move the focus.</summary>
    protected internal virtual bool OnKeys(Input input) => false;
}

/// <summary>Helpers to build windows.</summary>
public static class Widgets
{
    /// <summary>Creates an object with a widget, positioned relative to its parent.</summary>
    public static T Put<T>(this SceneObject parent, string name, Box frame, Action<T>? setUp = null) where T : Widget, new() =>
        new SceneObject(name, parent).Add<T>(w => { w.Frame = frame; setUp?.Invoke(w); });

    public static T Put<T>(this Component parent, string name, Box frame, Action<T>? setUp = null) where T : Widget, new() =>
        parent.Object.Put(name, frame, setUp);

    /// <summary>Creates an object with a widget, positioned relative to the whole window of 1280 x 720.</summary>
    public static T PutOnPage<T>(this SceneObject parent, string name, Box frame, Action<T>? setUp = null) where T : Widget, new() =>
        new SceneObject(name, parent).Add<T>(w => { w.PageFrame = frame; setUp?.Invoke(w); });

    public static T PutOnPage<T>(this Component parent, string name, Box frame, Action<T>? setUp = null) where T : Widget, new() =>
        parent.Object.PutOnPage(name, frame, setUp);
}
