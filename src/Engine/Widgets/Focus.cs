using System.Numerics;

namespace Krelo.Engine;

/// <summary>The widget that the keys speak to: arrows go to the nearest piece, Tab in reading order, Enter presses. Its gold rim shows after the
/// first key and hides when the mouse moves.</summary>
public sealed partial class Focus
{
    const float Startle = 0.3f;

    readonly Stage stage;
    readonly Hands hands;
    readonly List<Widget> reach = [];
    Widget? on;
    Spot? seen, left;                                      // of what has the keys; of what was let go of, or has gone
    double lostAt;
    bool seeks;                                            // something to go on with, since its piece has gone
    bool chosen;                                           // by a window or by the player, not just the first that was found

    /// <summary>Where the keys were, to come back to. It outlives its piece: a row is sold, or its list made anew.</summary>
    internal readonly record struct Spot(Widget Piece, Window? Window, Box Room, bool IsLetGo = false)
    {
        public static Spot Of(Widget piece) => new(piece, WindowOf(piece), PlaceOf(piece));
    }

    internal Focus(Stage stage, Hands hands) => (this.stage, this.hands) = (stage, hands);

    /// <summary>The player has moved it with a key.</summary>
    public event Action? Moved;

    public Widget? On => on is { IsActing: true } ? on : null;
    public bool IsShown { get; private set; }
    /// <summary>Somebody writes in a field.</summary>
    public bool IsTyping => On is TextInput { IsTyping: true };
    /// <summary>Somebody writes, or may begin to.</summary>
    public bool AwaitsText => IsTyping || On is { AwaitsText: true };
    /// <summary>Where he writes, on the screen; nothing if he doesn't.</summary>
    public Box? Caret => On is TextInput { IsTyping: true } line ? line.Caret : null;
    /// <summary>The keys of this frame were meant for a text that is being typed, and for nothing else.</summary>
    public bool TookKeys { get; private set; }
    /// <summary>Where a window was told of the back key in this frame. It may have closed since.</summary>
    public ScreenRoot? Backed { get; private set; }

    /// <summary>Gives the keys to a widget. The rim shows only if the player is using keys.</summary>
    public void Set(Widget? widget)
    {
        chosen = widget != null;
        left = null;
        if (widget == on) return;
        var was = on;
        (on, seen) = (widget, widget == null ? null : Spot.Of(widget));
        if (was != null) was.IsFocused = false;
        if (on != null) on.IsFocused = true;
        was?.OnFocus(false);
        on?.OnFocus(true);
    }

    /// <summary>Gives the keys to a widget if what had them has just been hidden: its page was turned.</summary>
    public void Inherit(Widget heir)
    {
        if (on != null && On == null) Set(heir);
    }

    /// <summary>Lets go of a widget that mustn't be pressed twice by mistake: Enter goes to another one, an arrow or Tab leads back to it.</summary>
    public void Leave(Widget widget)
    {
        if (on == widget) GoBack(Spot.Of(widget) with { IsLetGo = true });
    }

    /// <summary>What it was let go of for hasn't been done after all: the keys go back to it.</summary>
    public void TakeBack()
    {
        if (left is { } spot) GoBack(spot with { IsLetGo = false });
    }

    /// <summary>Where the keys are, or were before they were let go of.</summary>
    internal Spot? Here => On is { } now ? Spot.Of(now) : seen ?? left;

    /// <summary>Goes back to a place; the next key leads beside it if its piece has gone.</summary>
    internal void GoBack(Spot? spot)
    {
        Set(spot is { IsLetGo: false, Piece: { IsActing: true, TakesKeys: true } piece } ? piece : null);
        if (on == null) (left, lostAt, seeks) = (spot, stage.Clock.RealNow, spot is { IsLetGo: false });
    }

    /// <summary>What was let go of, or its neighbour if it has gone since: sold, say.</summary>
    Widget? Left
    {
        get
        {
            if (left is not { } spot) return null;
            if (spot.Piece is { IsActing: true, TakesKeys: true } piece && IsReachable(piece)) return piece;
            return Reach().Where(w => w.IsHeir && WindowOf(w) == spot.Window).MinBy(w => Vector2.DistanceSquared(PlaceOf(w).Centre, spot.Room.Centre));
        }
    }

    static Window? WindowOf(Widget widget)
    {
        for (var up = widget.Above; up != null; up = up.Above)
            if (up is Window window) return window;
        return null;
    }

    internal void Touch(Widget? pressed)
    {
        if (pressed is { TakesFocus: true, TakesKeys: true }) Set(pressed);
        else if (On is TextInput) Set(null);
    }

    internal void Hide() => IsShown = false;

    internal void Advance(Input input)
    {
        Backed = null;
        if (On is { TakesKeys: true } now) seen = Spot.Of(now);
        else if (on != null) GoBack(seen);
        if (seeks) Seek();
        bool covered = on != null && !IsReachable(on);      // perhaps only while a window closes: it keeps its place until a key comes
        TookKeys = on != null && !covered && on.OnKeys(input);
        if (TookKeys) return;
        bool hidden = covered && input.AnyKeyPressed && Reach().Count == 0;                // a curtain over everything: it keeps its place for later
        bool comes = covered && (IsUnseen(on!) || WindowOf(on!) is { IsStartled: true });     // still fading in, or just opened: Enter waits for it
        if (covered && input.AnyKeyPressed && !hidden && !comes) Set(null);
        if (input.WasPressed(Key.Escape) && hands.FrontWindow is { } front && !IsUnderCurtain(front))
        {
            Backed = front.Object.GetAbove<ScreenRoot>();
            front.Back();
        }
        if (hidden) return;
        if (input.WasStruck(Key.Tab)) Step(input.IsDown(Key.LeftShift) || input.IsDown(Key.RightShift) ? -1 : 1);
        else if (input.WasStruck(Key.Left)) Go(-Vector2.UnitX);
        else if (input.WasStruck(Key.Right)) Go(Vector2.UnitX);
        else if (input.WasStruck(Key.Up)) Go(-Vector2.UnitY);
        else if (input.WasStruck(Key.Down)) Go(Vector2.UnitY);
        else if (input.WasPressed(Key.Enter) && !comes) Enter();
    }

    /// <summary>Goes on beside what has gone, but not so soon that a second press of the same key would reach it.</summary>
    void Seek()
    {
        seeks = on == null && IsShown && left != null;
        if (!seeks || stage.Clock.RealNow - lostAt < Startle) return;
        seeks = false;
        if (Left is { } beside) Show(beside, byKey: false);
    }

    void Enter()
    {
        if (On != null && (IsShown || chosen)) On.OnEnter();
        else Show(First());
    }

    Widget? First()
    {
        if (left is { IsLetGo: false } && Left is { } beside) return beside;
        var (row, letGo) = (Reach(), left?.Piece);
        if (row.Count == 0) return null;
        if (hands.FrontWindow is { } front)
            foreach (var wanted in (ReadOnlySpan<Widget?>)[front.FirstFocus, letGo != null ? front.Cross : null])
                if (wanted != null && wanted != letGo && row.Contains(wanted)) return wanted;
        row.Sort(static (a, b) => Reading(PlaceOf(a), PlaceOf(b)));
        return row.Find(widget => widget != letGo) ?? row[0];
    }

    void Show(Widget? widget, bool byKey = true)
    {
        if (widget == null) return;
        left = null;
        if (byKey && IsShown && widget != on) Moved?.Invoke();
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
            if (component is Widget { IsActing: true, TakesKeys: true } w && IsReachable(w)) reach.Add(w);
        foreach (var child in thing.Children) Gather(child);
    }

    /// <summary>Not covered by a window; scrolled out of sight is no obstacle.</summary>
    internal bool IsReachable(Widget widget)
    {
        var place = PlaceOf(widget);
        var middle = place.Centre;
        for (var up = widget.Above; up != null; up = up.Above)
            if (up.Clips && !up.IsAt(middle)) return up is ScrollView && IsReachable(up);
        // a sheet may lie on the middle of it
        return IsFront(widget, middle) || IsFront(widget, new(place.X + place.Width / 8, place.Y + place.Height / 8));
    }

    bool IsFront(Widget widget, Vector2 point)
    {
        for (var at = hands.At(point); at != null; at = at.Above)
            if (at == widget) return true;
        return false;
    }

    /// <summary>What lies over all windows and is none, a lesson say, answers the back key itself.</summary>
    bool IsUnderCurtain(Window window)
    {
        var top = hands.At(PlaceOf(window).Centre);
        return top is not (null or Window) && WindowOf(top) == null;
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
}
