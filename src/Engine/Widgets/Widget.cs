using System.Numerics;

namespace Krelo.Engine;

/// <summary>A piece of a window: it has a size, keeps its place when the window changes shape, and may take the pointer.
/// Its object's position is where its <see cref="Pivot"/> stands.</summary>
public abstract class Widget : Drawn, IFading, ITinted
{
    static readonly Vector2 Page = new(Screen.LeastWidth, Screen.LeastHeight);

    Vector2 size = new(100, 100), measured = new(100, 100), pivot = new(0.5f, 0.5f);
    Vector2 low, high, shift, stretch;                     // what its parent has grown on both sides, and what that did to the widget
    Edges keepsTo;
    bool framed;
    string? hint;

    // ---- looks

    /// <summary>How solid it is, with all that hangs on it. At 0 it takes no input either.</summary>
    public float Alpha { get; set; } = 1;
    public Colour Tint { get; set; } = Colour.White;
    /// <summary>Draws it and all that hangs on it some way off, without moving it.</summary>
    public Vector2 Offset { get; set; }

    // ---- input

    /// <summary>Takes the pointer: nothing behind it does.</summary>
    public bool TakesInput { get; set; }
    /// <summary>Can be reached with the keys.</summary>
    public bool TakesFocus { get; set; }
    /// <summary>It is no field, but whoever begins to write while it has the keys is heard.</summary>
    public bool AwaitsText { get; set; }
    /// <summary>Says what this is for when the mouse rests on it.</summary>
    public string? Hint
    {
        get => hint;
        set
        {
            hint = value;
            if (value != null) TakesInput = true;
        }
    }
    /// <summary>The pointer is on it.</summary>
    public bool IsHovered { get; internal set; }
    /// <summary>The keys speak to it.</summary>
    public bool IsFocused { get; internal set; }

    // ---- room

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

    /// <summary>What it turns and scales about: 0, 0 is its upper left corner, 1, 1 the lower right.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            if (framed) Object.Position += (value - pivot) * size;
            pivot = value;
            if (Object != null) FitBelow(Object);
        }
    }

    /// <summary>The room it takes, seen from its own object.</summary>
    public Box Area => new(-Pivot.X * size.X, -Pivot.Y * size.Y, size.X, size.Y);
    /// <summary>With what looks out at its edges.</summary>
    public virtual Box Whole => Area;

    public Edges KeepsTo
    {
        get => keepsTo;
        set
        {
            var (from, to) = (low, high);
            Fit(default, default);
            keepsTo = value;
            Fit(from, to);
        }
    }

    /// <summary>Its place, measured from the upper left corner of the widget it hangs on, or of the window while that is 1280 x 720.</summary>
    public Box Frame
    {
        get
        {
            var corner = Object.Position - Pivot * size - shift + (framed ? default : (Above is { } above ? above.Pivot * above.measured : default));
            return new(corner.X, corner.Y, size.X - stretch.X, size.Y - stretch.Y);
        }
        set
        {
            (low, high, shift, stretch, framed) = (default, default, default, default, true);
            if (Object.Children.Count == 0) measured = value.Size;
            Object.Position = new Vector2(value.X, value.Y) + Pivot * value.Size;
            if (size != value.Size) { size = value.Size; Resize(); }
            FitParent();
        }
    }

    /// <summary>The same, measured from the corner of the whole window while that is 1280 x 720.</summary>
    public Box PageFrame
    {
        get => Above is { } above ? From(Frame, above.PageFrame, 1) : Frame;
        set => Frame = Above is { } above ? From(value, above.PageFrame, -1) : value;
    }

    static Box From(in Box box, in Box outer, int way) => box with { X = box.X + way * outer.X, Y = box.Y + way * outer.Y };

    /// <summary>The widget it hangs on, even if plain objects are between them.</summary>
    public Widget? Above => Object.Parent?.GetAbove<Widget>();

    Edges Sides => keepsTo == Edges.None ? Above == null ? Edges.Middle : Edges.UpperLeft : keepsTo;

    /// <summary>Moves and stretches it by what its parent has grown since it was measured.</summary>
    internal void FitParent()
    {
        if (Above is { } above)
        {
            var corner = -above.Pivot * above.size;
            var from = framed ? default : -above.Pivot * above.measured;
            Fit(corner - from, corner + above.size - from - above.measured);
        }
        else Fit(default, Stage.Service<Screen>().Size - Page);
    }

    void Fit(Vector2 toLow, Vector2 toHigh)
    {
        var keep = Sides;
        var (moves, grows) = (shift, stretch);
        (low, high) = (toLow, toHigh);
        shift = new(Of(keep & Edges.Left, keep & Edges.Right, low.X, high.X), Of(keep & Edges.Top, keep & Edges.Bottom, low.Y, high.Y));
        stretch = new((keep & Edges.Sides) == Edges.Sides ? high.X - low.X : 0, (keep & Edges.FullHeight) == Edges.FullHeight ? high.Y - low.Y : 0);
        (moves, grows) = (shift - moves, stretch - grows);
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
        Stage.Service<Hands>();
        FitParent();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        IsHovered = false;
    }

    // ---- what kinds of widgets do

    /// <summary>It shows in its own way that the keys are on it: no rim goes round it.</summary>
    protected virtual bool ShowsFocus => false;
    /// <summary>How round its corners are, for the rim of the focus.</summary>
    protected internal virtual float Radius => 14;

    /// <summary>Draws the widget itself; <see cref="Area"/> is where.</summary>
    protected virtual void Paint(Painter painter, in Matrix3x2 place) { }

    public sealed override void Draw(Painter painter, in Matrix3x2 place)
    {
        if (Alpha < 1) painter.Fade(Alpha);
        if (Offset + Sway is var away && away != default) painter.Shift(Vector2.TransformNormal(away, place));
        if (IsFocused && !ShowsFocus) Stage.Service<Hands>().Focus.DrawRim(painter, this);
        Paint(painter, place);
    }

    /// <summary>A little more <see cref="Offset"/> that its kind of widget gives it.</summary>
    protected virtual Vector2 Sway => default;

    protected virtual void OnResized() { }

    /// <summary>Whether a point, seen from its object, is on it.</summary>
    public virtual bool Contains(Vector2 point) => Area.Contains(point);
    public bool IsAt(Vector2 screenPoint) => Contains(Object.ToLocal(screenPoint));

    /// <summary>What hangs on it can't be touched outside of it.</summary>
    protected internal virtual bool Clips => false;

    /// <summary>Takes the input of what hangs on it.</summary>
    protected internal virtual bool Shields => false;

    protected internal virtual void OnPress(Vector2 at) { }
    /// <summary>Every frame while it is pressed.</summary>
    protected internal virtual void OnHold(float seconds) { }
    /// <summary>Let go: on the widget or beside it.</summary>
    protected internal virtual void OnRelease(bool inside) { }
    /// <summary>The press became something else: a scroll, or the widget is gone.</summary>
    protected internal virtual void OnCancel() { }

    /// <summary>Whether a pointer that has moved this far since it went down should drag this widget from now on.</summary>
    protected internal virtual bool TakesDrag(Vector2 way) => false;
    protected internal virtual void OnDrag(Vector2 at, Vector2 by) { }
    protected internal virtual void OnDrop(Vector2 at) { }

    /// <summary>The wheel was turned on it; answers whether it had a use for that.</summary>
    protected internal virtual bool OnWheel(float notches) => false;

    /// <summary>Whether the keys find something to do here.</summary>
    protected internal virtual bool TakesKeys => TakesFocus;
    /// <summary>The keys may come here by themselves when the piece beside it has gone.</summary>
    protected internal virtual bool IsHeir => true;
    /// <summary>Enter, or the button of a pad, while it has the focus.</summary>
    protected internal virtual void OnEnter() { }
    /// <summary>An arrow key while it has the focus; true keeps the focus here.</summary>
    protected internal virtual bool OnArrow(Vector2 way) => false;
    protected internal virtual void OnFocus(bool focused) { }
    /// <summary>Called by a keyboard focus before anything else; true keeps the keys from moving the focus.</summary>
    protected internal virtual bool OnKeys(Input input) => false;
}

/// <summary>Short ways to build windows.</summary>
public static class Widgets
{
    /// <summary>A new object with a widget, placed relative to what it hangs on.</summary>
    public static T Put<T>(this SceneObject parent, string name, Box frame, Action<T>? setUp = null) where T : Widget, new() =>
        new SceneObject(name, parent).Add<T>(w => { w.Frame = frame; setUp?.Invoke(w); });

    public static T Put<T>(this Component parent, string name, Box frame, Action<T>? setUp = null) where T : Widget, new() =>
        parent.Object.Put(name, frame, setUp);

    /// <summary>The same with the place measured on the whole window of 1280 x 720, as on the drawings of our screens.</summary>
    public static T PutOnPage<T>(this SceneObject parent, string name, Box frame, Action<T>? setUp = null) where T : Widget, new() =>
        new SceneObject(name, parent).Add<T>(w => { w.PageFrame = frame; setUp?.Invoke(w); });

    public static T PutOnPage<T>(this Component parent, string name, Box frame, Action<T>? setUp = null) where T : Widget, new() =>
        parent.Object.PutOnPage(name, frame, setUp);
}
