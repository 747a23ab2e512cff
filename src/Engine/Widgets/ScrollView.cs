using System.Numerics;

namespace Krelo.Engine;

[Flags]
public enum ScrollDirection { Down = 1, Horizontal = 2, Both = 3 }

/// <summary>Where a list comes to rest after scrolling.</summary>
public enum ScrollSnap
{
    Anywhere,
    /// <summary>With the start of a row at the edge of the view: see <see cref="ScrollView.RowStep"/>.</summary>
    Rows,
    /// <summary>With a row, page or card in the middle of the view.</summary>
    Middle,
}

/// <summary>Shows a part of something larger. It scrolls by dragging, the mouse wheel, its scroll bar and the keyboard.</summary>
public class ScrollView : ClipPanel
{
    const float Friction = 4.5f, Spring = 16, ArrivalDistance = 0.25f, ContourMargin = 12, RimMargin = 5;

    Widget? content;
    Vector2 scroll, speed, dragged, pull, placed = new(float.NaN);
    Vector2? goal;
    bool held;
    Widget? centred;

    public ScrollView()
    {
        TakesInput = true;
        VisibleMargin = 8;
    }

    public ScrollDirection Direction { get; set; } = ScrollDirection.Down;
    public ScrollSnap Snap { get; set; }
    /// <summary>The distance from row to row. One notch of the mouse wheel scrolls as far.</summary>
    public float RowStep { get; set; } = 52;

    /// <summary>Whether content that is smaller than the view is centred.</summary>
    public bool IsCentred { get; set; }

    /// <summary>Raised whenever the view has scrolled.</summary>
    public event Action? Scrolled;
    /// <summary>Raised when another child is in the middle, if <see cref="Snap"/> is <see cref="ScrollSnap.Middle"/>.</summary>
    public event Action<Widget>? Centred;

    /// <summary>What the view shows: its first child widget, or an empty one for the caller to fill. Its size must be set.</summary>
    public Widget Content
    {
        get
        {
            if (content) return content;
            foreach (var child in Object.Children)
                if (child.Get<Widget>() is { } found) return content = found;
            return content = this.Put<Group>("content", new(0, 0, Width, Height), g => g.Pivot = default);
        }
    }

    /// <summary>The scroll position: the distance from the start.</summary>
    public Vector2 Scroll
    {
        get => scroll;
        set
        {
            speed = default;
            goal = null;
            Move(value);
        }
    }

    /// <summary>The first and the last scroll position.</summary>
    protected virtual (Vector2 First, Vector2 Last) Ends
    {
        get
        {
            if (Snap == ScrollSnap.Middle && CentredEnds(out var first, out var last)) return (first, last);
            return (default, AlongDirection(Vector2.Max(default, Content.Size * Content.Object.Scale - Size)));
        }
    }

    public Vector2 MinScroll => Ends.First;
    public Vector2 MaxScroll => Ends.Last;
    public bool IsMoving => held || goal != null || speed != default;
    /// <summary>Whether there is more than can be seen.</summary>
    public bool CanScroll => Ends is var (first, last) && last != first;

    /// <summary>Content is cut off only in the direction of scrolling; at the other edges there is room for the rim of the focus.</summary>
    protected override Vector2 VisibleMarginAfter => Direction == ScrollDirection.Both ? base.VisibleMarginAfter
        : Vector2.Max(base.VisibleMarginAfter, new Vector2(ContourMargin) - AlongDirection(new(ContourMargin)));

    /// <summary>No edge of a row that was scrolled away stays visible.</summary>
    protected override Vector2 VisibleMarginBefore => Snap == ScrollSnap.Rows
        ? new((Direction & ScrollDirection.Horizontal) != 0 && scroll.X > RimMargin ? Left(VisibleMarginAfter.X) : VisibleMarginAfter.X,
            (Direction & ScrollDirection.Down) != 0 && scroll.Y > RimMargin ? Left(VisibleMarginAfter.Y) : VisibleMarginAfter.Y)
        : VisibleMarginAfter;

    /// <summary>Enough room for the rim of the focus, but not for the contour of the previous row.</summary>
    static float Left(float room) => Math.Clamp(room - 3, 0, RimMargin);

    Vector2 AlongDirection(Vector2 v) => new((Direction & ScrollDirection.Horizontal) != 0 ? v.X : 0, (Direction & ScrollDirection.Down) != 0 ? v.Y : 0);
    Vector2 ClampToEnds(Vector2 to) => Ends is var (first, last) ? Vector2.Min(Vector2.Max(to, first), last) : to;

    /// <summary>Jumps to the start.</summary>
    public void ScrollToStart() => Scroll = MinScroll;

    /// <summary>Scrolls smoothly to a position.</summary>
    public void GlideTo(Vector2 to)
    {
        goal = ClampToEnds(to);
        speed = default;
    }

    /// <summary>Scrolls a child of the content to the middle, or as far as possible.</summary>
    public void CentreOn(Widget piece, bool glide = true)
    {
        var to = ClampToEnds(MiddleOf(piece));
        if (glide) GlideTo(to); else Scroll = to;
    }

    /// <summary>Scrolls only as far as necessary to show a child completely, with a margin.</summary>
    public void ScrollIntoView(Widget piece)
    {
        var to = goal ?? scroll;
        var air = new Vector2(Snap == ScrollSnap.Anywhere ? ContourMargin : 0);
        var corner = CornerOf(piece) - air;
        var end = corner + piece.Size + 2 * air - Size;
        to = Vector2.Min(to, corner);
        to = Vector2.Max(to, Vector2.Min(end, corner));
        if (AlongDirection(to - scroll) != default) GlideTo(AlongDirection(to));
    }

    Vector2 CornerOf(Widget piece) =>
        Object.ToLocal(piece.Object.ToWorld(new(piece.Area.X, piece.Area.Y))) - new Vector2(Area.X, Area.Y) + scroll;

    Vector2 MiddleOf(Widget piece) => AlongDirection(CornerOf(piece) + (piece.Size - Size) / 2);

    bool CentredEnds(out Vector2 first, out Vector2 last)
    {
        (first, last) = (new(float.MaxValue), new(float.MinValue));
        foreach (var child in Content.Object.Children)
        {
            if (!child.IsShown || child.Get<Widget>() is not { } piece) continue;
            var at = MiddleOf(piece);
            (first, last) = (Vector2.Min(first, at), Vector2.Max(last, at));
        }
        return first.X <= last.X;
    }

    /// <summary>The position at which the view would come to rest near another one.</summary>
    protected virtual Vector2 SnapPosition(Vector2 at)
    {
        if (Snap == ScrollSnap.Rows && RowStep > 0) at = new(RowNear(at.X, MaxScroll.X), RowNear(at.Y, MaxScroll.Y));
        if (Snap == ScrollSnap.Middle && Nearest(at) is { } piece) at = MiddleOf(piece);
        return ClampToEnds(at);
    }

    /// <summary>The start of the nearest row, or the end of the content: the last row is then completely visible, even if little of it was missing.</summary>
    float RowNear(float at, float end)
    {
        float row = MathF.Round(at / RowStep) * RowStep;
        return MathF.Abs(end - at) < MathF.Abs(row - at) ? end : row;
    }

    Widget? Nearest(Vector2 at)
    {
        Widget? best = null;
        float least = float.MaxValue;
        foreach (var child in Content.Object.Children)
        {
            if (!child.IsShown || child.Get<Widget>() is not { } piece) continue;
            float far = Vector2.DistanceSquared(MiddleOf(piece), at);
            if (far < least) { best = piece; least = far; }
        }
        return best;
    }

    void Move(Vector2 to)
    {
        if (to == scroll) return;
        scroll = to;
        PlaceContent();
        OnScrolled();
        Scrolled?.Invoke();
        if (Snap != ScrollSnap.Middle || Nearest(scroll) is not { } piece || piece == centred)
            return;
        centred = piece;
        Centred?.Invoke(piece);
    }

    void PlaceContent()
    {
        var spare = IsCentred ? AlongDirection(Vector2.Max(default, Size - Content.Size * Content.Object.Scale) / 2) : default;
        var at = new Vector2(Area.X, Area.Y) + spare - scroll + Content.Pivot * Content.Size * Content.Object.Scale;
        if (at != placed || Content.Object.Position != at) Content.Object.Position = placed = at;
    }

    /// <summary>Called when the view has scrolled, before <see cref="Scrolled"/> is raised.</summary>
    protected virtual void OnScrolled() { }

    protected internal override void OnStart() => PlaceContent();

    protected internal override void OnUpdate()
    {
        if (held)
        {
            speed = Vector2.Lerp(speed, dragged / Clock.Tick, 0.35f);
            dragged = default;
            return;
        }
        if (goal is { } to)
        {
            var next = Vector2.Lerp(scroll, to, 1 - MathF.Exp(-Spring * Clock.Tick));
            bool there = Vector2.Distance(next, to) < ArrivalDistance;
            if (there) goal = null;
            Move(there ? to : next);
            return;
        }
        if (speed != default)
        {
            speed *= MathF.Exp(-Friction * Clock.Tick);
            if (speed.Length() < 8) speed = default;
            Move(scroll + speed * Clock.Tick);
        }
        var inside = ClampToEnds(scroll);
        if (inside != scroll) { goal = inside; speed = default; }
        PlaceContent();
    }

    // ---- input

    protected internal override bool TakesDrag(Vector2 way) =>
        CanScroll && (Direction == ScrollDirection.Both || (Direction == ScrollDirection.Down) == MathF.Abs(way.Y) >= MathF.Abs(way.X));

    protected internal override void OnDrag(Vector2 at, Vector2 by)
    {
        if (!held)
        {
            held = true;
            speed = default;
            goal = null;
            pull = scroll;
        }
        by = AlongDirection(Object.ToLocal(at) - Object.ToLocal(at - by));
        dragged -= by;
        pull -= by;
        // beyond the end, the content follows the pointer only half as far
        Move(Vector2.Lerp(ClampToEnds(pull), pull, ClampToEnds(pull) == pull ? 1 : 0.5f));
    }

    protected internal override void OnDrop(Vector2 at)
    {
        held = false;
        if (ClampToEnds(scroll) != scroll) GlideTo(scroll);
        else if (Snap != ScrollSnap.Anywhere) GlideTo(SnapPosition(scroll + speed / Friction));
    }

    /// <summary>The view takes the focus itself if nothing inside does, so that the arrow keys scroll it.</summary>
    protected internal override bool TakesKeys => CanScroll && !HasKeys(Content.Object);

    static bool HasKeys(SceneObject thing)
    {
        if (!thing.IsShown) return false;
        for (int i = 0; i < thing.Components.Count; i++)
            if (thing.Components[i] is Widget { IsActive: true, TakesKeys: true }) return true;
        for (int i = 0; i < thing.Children.Count; i++)
            if (HasKeys(thing.Children[i])) return true;
        return false;
    }

    protected internal override bool OnArrow(Vector2 way) => ScrollStep(way);

    /// <summary>Scrolls by one step. Returns false if there is nothing more to see in that direction.</summary>
    internal bool ScrollStep(Vector2 way)
    {
        var from = goal ?? scroll;
        var to = ClampToEnds(from + AlongDirection(way) * RowStep);
        if (Vector2.Distance(to, from) <= 2 * ContourMargin) return false;
        GlideTo(Snap == ScrollSnap.Rows ? SnapPosition(to) : to);
        return true;
    }

    protected internal override void OnPress(Vector2 at)
    {
        speed = default;
        goal = null;
    }

    protected internal override bool OnWheel(float notches)
    {
        if (!CanScroll) return false;
        var by = new Vector2(Direction == ScrollDirection.Horizontal ? notches * RowStep : 0, Direction == ScrollDirection.Horizontal ? 0 : notches * RowStep);
        var to = ClampToEnds((goal ?? scroll) - by);
        GlideTo(Snap == ScrollSnap.Rows ? SnapPosition(to) : to);
        return true;
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        held = false;
        speed = default;
    }
}
