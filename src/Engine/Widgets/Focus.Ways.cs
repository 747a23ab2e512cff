using System.Numerics;

namespace Krelo.Engine;

/// <summary>Navigation with the arrow keys and Tab.</summary>
public sealed partial class Focus
{
    const float OffAxisPenalty = 10_000, OverlapTolerance = 0.1f, AlignmentTolerance = 8;

    /// <summary>Moves the focus with an arrow key, or only shows it if it was hidden. In a window without a focus, left and right lead on from its
    /// <see cref="Window.FirstFocus"/>, so that they choose the button on that side.</summary>
    void Move(Vector2 way)
    {
        if (!IsShown || Widget == null)
        {
            bool choosesSide = Widget == null && Left == null && way.X != 0 && widgetInput.FrontWindow?.FirstFocus != null;
            Show(Widget ?? Left ?? First());
            if (!choosesSide || focused == null) return;
        }
        else if (focused!.OnArrow(way)) return;
        if (focused.Neighbour?.Invoke(way) is { IsActive: true, TakesKeys: true } next) { Show(next); return; }
        var from = ScreenBoundsOf(focused);
        var list = ListOf(focused);
        Widget? best = null;
        float least = float.MaxValue;
        foreach (var w in FindReachable())
        {
            if (w == focused || IsScrolledAway(w, focused)) continue;
            var to = ScreenBoundsOf(w);
            var gap = to.Centre - from.Centre;
            float ahead = Vector2.Dot(gap, way);
            if (ahead < 4) continue;
            float aside = OffAxisDistance(from, to, way), between = OffAxisDistance(from, to, new(way.Y, way.X)), askew = 0;
            // A widget outside this scroll view counts as straight ahead if it is straight ahead of the whole view.
            if (aside > 0 && list != null && !IsBelow(w, list) && OffAxisDistance(ScreenBoundsOf(list), to, way) == 0)
            {
                askew = aside;
                aside = 0;
            }
            bool isBeside = aside > 0 && between == 0, isFarAside = aside > ahead;           // for example above or below a wide widget
            if (isBeside && !ReachesBeyond(to, from, way) || isFarAside && way.X != 0) continue;             // another arrow key leads there
            // widgets straight ahead come before closer ones at the side
            float far = ahead * (1 + MathF.Min(1, aside / AlignmentTolerance)) + 3 * aside + askew + 0.1f * (gap - ahead * way).Length();
            if (isBeside || isFarAside || Surrounds(to, from)) far += OffAxisPenalty;
            if (far < least) { best = w; least = far; }
        }
        if (!TryScroll(list, best, way) && best != null) Show(best);
    }

    /// <summary>Scrolls a list to its end before the focus leaves it.</summary>
    static bool TryScroll(ScrollView? list, Widget? to, Vector2 way) => list != null && (to == null || !IsBelow(to, list)) && list.ScrollStep(way);

    static ScrollView? ListOf(Widget widget)
    {
        for (var up = widget.ParentWidget; up != null; up = up.ParentWidget)
            if (up is ScrollView view) return view;
        return null;
    }

    static bool Surrounds(Box outer, Box inner) => outer.Contains(new(inner.X, inner.Y)) && outer.Contains(new(inner.Right, inner.Bottom));

    static bool ReachesBeyond(Box to, Box from, Vector2 way) =>
        way.X > 0 ? to.Right > from.Right : way.X < 0 ? to.X < from.X : way.Y > 0 ? to.Bottom > from.Bottom : to.Y < from.Y;

    /// <summary>Whether a widget is out of sight in a scroll view that doesn't contain the focused one.</summary>
    static bool IsScrolledAway(Widget widget, Widget from)
    {
        for (var up = widget.ParentWidget; up != null; up = up.ParentWidget)
            if (up is ScrollView view && !view.IsAt(ScreenBoundsOf(widget).Centre)) return !IsBelow(from, view);
        return false;
    }

    static bool IsBelow(Widget widget, Widget view)
    {
        for (var up = widget.ParentWidget; up != null; up = up.ParentWidget)
            if (up == view) return true;
        return false;
    }

    /// <summary>How far a widget lies beside the direction of the arrow key; 0 if it is straight ahead.</summary>
    static float OffAxisDistance(Box from, Box to, Vector2 way) => way.X != 0 ? GapBetween(from.Y, from.Bottom, to.Y, to.Bottom) : GapBetween(from.X, from.Right, to.X, to.Right);

    /// <summary>The distance between two ranges. Those that overlap by no more than a tenth count as separate.</summary>
    static float GapBetween(float a0, float a1, float b0, float b1)
    {
        float a = OverlapTolerance * (a1 - a0), b = OverlapTolerance * (b1 - b0);
        return MathF.Max(0, MathF.Max(b0 - a1, a0 - b1) + a + b);
    }

    /// <summary>Moves the focus in reading order, with Tab.</summary>
    void MoveInReadingOrder(int by)
    {
        var at = Widget ?? Left;
        var row = FindReachable();
        if (row.Count == 0) return;
        row.Sort(static (a, b) => CompareReadingOrder(ScreenBoundsOf(a), ScreenBoundsOf(b)));
        int i = at == null ? -1 : row.IndexOf(at);
        if ((!IsShown || Widget == null) && i >= 0) Show(at!);
        else Show(row[i < 0 ? by > 0 ? 0 : row.Count - 1 : (i + by + row.Count) % row.Count]);
    }

    static int CompareReadingOrder(Box a, Box b) =>
        a.Centre.Y < b.Y || b.Centre.Y > a.Bottom ? -1 : b.Centre.Y < a.Y || a.Centre.Y > b.Bottom ? 1 : a.X.CompareTo(b.X);
}
