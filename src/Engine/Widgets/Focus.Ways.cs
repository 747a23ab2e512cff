using System.Numerics;

namespace Krelo.Engine;

/// <summary>Where an arrow leads, and Tab.</summary>
public sealed partial class Focus
{
    const float Elsewhere = 10_000, Hem = 0.1f, Hardly = 8;

    void Go(Vector2 way)
    {
        if (!IsShown || On == null) { Show(On ?? Left ?? First()); return; }
        if (on!.OnArrow(way)) return;
        var from = PlaceOf(on);
        var list = ListOf(on);
        Widget? best = null;
        float least = float.MaxValue;
        foreach (var w in Reach())
        {
            if (w == on || IsScrolledAway(w, on)) continue;
            var to = PlaceOf(w);
            var gap = to.Centre - from.Centre;
            float ahead = Vector2.Dot(gap, way);
            if (ahead < 4) continue;
            float aside = Aside(from, to, way), between = Aside(from, to, new(way.Y, way.X)), askew = 0;
            // whoever leaves a row leaves all of it: what lies beyond its middle is straight ahead of its last piece, too
            if (aside > 0 && list != null && !IsBelow(w, list) && Aside(PlaceOf(list), to, way) == 0) (askew, aside) = (aside, 0);
            bool isBeside = aside > 0 && between == 0, isFarAside = aside > ahead;           // only above or below a wide piece, say
            if (isBeside && !ReachesBeyond(to, from, way) || isFarAside && way.X != 0) continue;             // another arrow leads there
            // what lies straight ahead counts before what is near but aside
            float far = ahead * (1 + MathF.Min(1, aside / Hardly)) + 3 * aside + askew + 0.1f * (gap - ahead * way).Length();
            if (isBeside || isFarAside || Surrounds(to, from)) far += Elsewhere;
            if (far < least) (best, least) = (w, far);
        }
        if (!ScrollsOn(list, best, way) && best != null) Show(best);
    }

    /// <summary>A list is seen to its end before the keys leave it.</summary>
    static bool ScrollsOn(ScrollView? list, Widget? to, Vector2 way) => list != null && (to == null || !IsBelow(to, list)) && list.Push(way);

    static ScrollView? ListOf(Widget widget)
    {
        for (var up = widget.Above; up != null; up = up.Above)
            if (up is ScrollView view) return view;
        return null;
    }

    static bool Surrounds(Box outer, Box inner) => outer.Contains(new(inner.X, inner.Y)) && outer.Contains(new(inner.Right, inner.Bottom));

    static bool ReachesBeyond(Box to, Box from, Vector2 way) =>
        way.X > 0 ? to.Right > from.Right : way.X < 0 ? to.X < from.X : way.Y > 0 ? to.Bottom > from.Bottom : to.Y < from.Y;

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

    /// <summary>How far a piece lies beside the way; 0 if it is straight ahead.</summary>
    static float Aside(Box from, Box to, Vector2 way) => way.X != 0 ? Apart(from.Y, from.Bottom, to.Y, to.Bottom) : Apart(from.X, from.Right, to.X, to.Right);

    /// <summary>Those whose hems only touch are apart.</summary>
    static float Apart(float a0, float a1, float b0, float b1)
    {
        float a = Hem * (a1 - a0), b = Hem * (b1 - b0);
        return MathF.Max(0, MathF.Max(b0 - a1, a0 - b1) + a + b);
    }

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
}
