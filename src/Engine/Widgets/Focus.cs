using System.Numerics;

namespace Krelo.Engine;

/// <summary>The widget that the keys speak to: arrows go to the nearest piece, Tab in reading order, Enter presses. Its gold rim shows after the
/// first key and hides when the mouse moves.</summary>
public sealed class Focus
{
    const float Elsewhere = 10_000;

    readonly Stage stage;
    readonly Hands hands;
    readonly List<Widget> reach = [];
    Widget? on, left;
    bool chosen;                                           // by a window or by the player, not just the first that was found

    internal Focus(Stage stage, Hands hands) => (this.stage, this.hands) = (stage, hands);

    /// <summary>The player has moved it with a key.</summary>
    public event Action? Moved;

    public Widget? On => on is { IsActing: true } ? on : null;
    public bool IsShown { get; private set; }
    /// <summary>Somebody writes in a field.</summary>
    public bool IsTyping => On is TextInput { IsTyping: true };
    /// <summary>The keys of this frame were meant for a text that is being typed, and for nothing else.</summary>
    public bool TookKeys { get; private set; }

    /// <summary>Gives the keys to a widget. The rim shows only if the player is using keys.</summary>
    public void Set(Widget? widget)
    {
        chosen = widget != null;
        if (widget == on) return;
        var was = on;
        on = widget;
        if (was != null) was.IsFocused = false;
        if (on != null) on.IsFocused = true;
        was?.OnFocus(false);
        on?.OnFocus(true);
    }

    /// <summary>Lets go of a widget that mustn't be pressed twice by mistake: Enter goes to another one, an arrow or Tab leads back to it.</summary>
    public void Leave(Widget widget)
    {
        if (on != widget) return;
        Set(null);
        left = widget;
    }

    /// <summary>What was let go of, or its neighbour if it has gone since: sold, say.</summary>
    Widget? Left => left is { IsActing: true } && IsReachable(left) ? left : left is { Object.IsGone: false } ? Neighbour(left) : null;

    Widget? Neighbour(Widget gone)
    {
        if (gone.Object.Parent is not { IsShownInScene: true }) return null;               // its whole page has closed
        var (place, window) = (PlaceOf(gone).Centre, WindowOf(gone));
        return Reach().Where(w => WindowOf(w) == window).MinBy(w => Vector2.DistanceSquared(PlaceOf(w).Centre, place));
    }

    static Window? WindowOf(Widget widget)
    {
        for (var up = widget.Above; up != null; up = up.Above)
            if (up is Window window) return window;
        return null;
    }

    internal void Touch(Widget? pressed)
    {
        if (pressed is { TakesFocus: true }) Set(pressed);
        else if (On is TextInput) Set(null);
    }

    internal void Hide() => IsShown = false;

    internal void Advance(Input input)
    {
        if (on != null && On == null) Set(null);
        bool covered = on != null && !IsReachable(on);      // perhaps only while a window closes: it keeps its place until a key comes
        TookKeys = on != null && !covered && on.OnKeys(input);
        if (TookKeys) return;
        bool hidden = covered && input.AnyKeyPressed && Reach().Count == 0;                // a curtain over everything: it keeps its place for later
        bool comes = covered && IsUnseen(on!);             // still fading in: Enter waits for it
        if (covered && input.AnyKeyPressed && !hidden && !comes) Set(null);
        if (input.WasPressed(Key.Escape)) hands.FrontWindow?.Back();
        if (hidden) return;
        if (input.WasStruck(Key.Tab)) Step(input.IsDown(Key.LeftShift) || input.IsDown(Key.RightShift) ? -1 : 1);
        else if (input.WasStruck(Key.Left)) Go(-Vector2.UnitX);
        else if (input.WasStruck(Key.Right)) Go(Vector2.UnitX);
        else if (input.WasStruck(Key.Up)) Go(-Vector2.UnitY);
        else if (input.WasStruck(Key.Down)) Go(Vector2.UnitY);
        else if (input.WasPressed(Key.Enter) && !comes) Enter();
    }

    void Enter()
    {
        if (On != null && (IsShown || chosen)) On.OnEnter();
        else Show(First());
    }

    void Go(Vector2 way)
    {
        if (!IsShown || On == null) { Show(On ?? Left ?? First()); return; }
        if (on!.OnArrow(way)) return;
        var from = PlaceOf(on);
        Widget? best = null;
        float least = float.MaxValue;
        foreach (var w in Reach())
        {
            if (w == on || IsScrolledAway(w, on)) continue;
            var to = PlaceOf(w);
            var gap = to.Centre - from.Centre;
            float ahead = Vector2.Dot(gap, way);
            if (ahead < 4) continue;
            // what lies straight ahead counts before what is near but aside, and what is only above or below a wide piece comes last
            float across = Apart(from.X, from.Right, to.X, to.Right), along = Apart(from.Y, from.Bottom, to.Y, to.Bottom);
            var (between, aside) = way.X != 0 ? (across, along) : (along, across);
            float far = ahead + 3 * aside + 0.1f * (gap - ahead * way).Length() + (aside > 0 && between == 0 ? Elsewhere : 0);
            if (far < least) (best, least) = (w, far);
        }
        if (best != null) Show(best);
    }

    /// <summary>Out of sight in a list that one isn't in.</summary>
    static bool IsScrolledAway(Widget widget, Widget from)
    {
        for (var up = widget.Above; up != null; up = up.Above)
            if (up is ScrollView view && !view.IsAt(PlaceOf(widget).Centre)) return !IsBelow(from, view);
        return false;
    }

    static bool IsBelow(Widget widget, Widget view)
    {
        for (var up = widget.Above; up != null; up = up.Above)
            if (up == view) return true;
        return false;
    }

    static float Apart(float a0, float a1, float b0, float b1) => MathF.Max(0, MathF.Max(b0 - a1, a0 - b1));

    void Step(int by)
    {
        var at = On ?? Left;
        var row = Reach();
        if (row.Count == 0) return;
        row.Sort(static (a, b) => Reading(PlaceOf(a), PlaceOf(b)));
        int i = at == null ? -1 : row.IndexOf(at);
        if ((!IsShown || On == null) && i >= 0) Show(at!);
        else Show(row[i < 0 ? by > 0 ? 0 : row.Count - 1 : (i + by + row.Count) % row.Count]);
    }

    static int Reading(Box a, Box b) =>
        a.Centre.Y < b.Y || b.Centre.Y > a.Bottom ? -1 : b.Centre.Y < a.Y || a.Centre.Y > b.Bottom ? 1 : a.X.CompareTo(b.X);

    Widget? First()
    {
        var row = Reach();
        if (row.Count == 0) return null;
        if (hands.FrontWindow is { } front)
            foreach (var wanted in (ReadOnlySpan<Widget?>)[front.FirstFocus, left != null ? front.Cross : null])
                if (wanted != null && wanted != left && row.Contains(wanted)) return wanted;
        row.Sort(static (a, b) => Reading(PlaceOf(a), PlaceOf(b)));
        return row.Find(widget => widget != left) ?? row[0];
    }

    void Show(Widget? widget)
    {
        if (widget == null) return;
        left = null;
        if (IsShown && widget != on) Moved?.Invoke();
        Set(widget);
        for (var up = widget.Above; up != null; up = up.Above)
            if (up is ScrollView view) view.Reveal(widget);
        IsShown = true;
    }

    // ---- who can be reached

    List<Widget> Reach()
    {
        reach.Clear();
        foreach (var root in Renderer.Of(stage).Roots) Gather(root.Object);
        return reach;
    }

    void Gather(SceneObject thing)
    {
        if (!thing.IsShown || thing.IsGone) return;
        foreach (var component in thing.Components)
            if (component is Widget { IsActing: true, TakesFocus: true } w && IsReachable(w)) reach.Add(w);
        foreach (var child in thing.Children) Gather(child);
    }

    /// <summary>Not covered by a window; scrolled out of sight is no obstacle.</summary>
    internal bool IsReachable(Widget widget)
    {
        var middle = PlaceOf(widget).Centre;
        for (var up = widget.Above; up != null; up = up.Above)
            if (up.Clips && !up.IsAt(middle)) return up is ScrollView && IsReachable(up);
        for (var at = hands.At(middle); at != null; at = at.Above)
            if (at == widget) return true;
        return false;
    }

    static bool IsUnseen(Widget widget)
    {
        for (var up = widget; up != null; up = up.Above)
            if (up.Alpha <= 0) return true;
        return false;
    }

    /// <summary>The room of a widget on the screen.</summary>
    internal static Box PlaceOf(Widget widget)
    {
        var area = widget.Area;
        Vector2 a = widget.Object.ToWorld(new(area.X, area.Y)), b = widget.Object.ToWorld(new(area.Right, area.Bottom));
        return Box.Between(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
    }

    // ---- the gold rim

    const float MoveTime = 0.08f;

    Box from, shown;
    Widget? rimOn;
    Sprite? rim;
    Vector2 rimSize;
    double since;

    /// <summary>Draws the rim below its widget, on its way from the one before.</summary>
    internal void DrawRim(Painter painter, Widget under)
    {
        if (!IsShown) { rimOn = null; return; }
        var to = PlaceOf(under);
        if (under != rimOn) (from, since, rimOn, rim) = (rimOn == null ? to : shown, stage.Clock.RealNow, under, null);
        float t = Ease.OutQuad.At((float)(stage.Clock.RealNow - since) / MoveTime);
        shown = new(from.X + (to.X - from.X) * t, from.Y + (to.Y - from.Y) * t, from.Width + (to.Width - from.Width) * t, from.Height + (to.Height - from.Height) * t);
        if (rim == null || rimSize != under.Size) (rim, rimSize) = (Rim(under.Width, under.Height, under.Radius), under.Size);
        painter.DrawInto(rim, shown, Matrix3x2.Identity, Colour.White);
    }

    /// <summary>Hollow, so that it also fits around what is not solid.</summary>
    Sprite Rim(float w, float h, float radius) => stage.Service<Art>().Paint($"widgets/rim {w:0} {h:0} {radius:0}", new Vector2(w, h), canvas =>
    {
        const float wide = 6;
        canvas.ClipPath(Brush.Sheet(2, 2, w - 4, h - 4, MathF.Max(0, radius - 2), 0.5f, 3), SkiaSharp.SKClipOperation.Difference, antialias: true);
        new Cutout("focus", 3).Fill(Pigment.Gold, Brush.Sheet(-wide, -wide, w + 2 * wide, h + 2 * wide, radius + wide, 0.9f, 3), 3).Draw(canvas);
    }, 14);
}
