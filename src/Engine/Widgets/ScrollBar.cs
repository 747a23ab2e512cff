/*
 * Turns the scroll position of a ScrollView into the place of a thumb, and a moved thumb back into
 * a scroll position. Measures reads the view afresh at each use, so the bar keeps no position of
 * its own and follows scrolling from elsewhere. Paint draws from it, while a press or a drag works
 * out a new start for the thumb and hands it to ScrollTo, which writes to the view.
 */
using System.Numerics;

namespace Krelo.Engine;

/// <summary>The scroll bar of a view. It is hidden while everything is visible.</summary>
public sealed class ScrollBar : Widget
{
    const float LeastThumb = 32;

    (Sprite? Rail, Sprite? Grip) cached;

    public ScrollBar() => TakesInput = true;

    public ScrollView? View { get; set; }

    bool IsWide => Width > Height;

    /// <summary>The lengths of the bar and of its thumb, and where the thumb begins.</summary>
    (float Length, float Thumb, float At) Measures
    {
        // With a bar and a view 200 long and 600 to scroll, the thumb is 200 * 200 / 800 = 50
        // long. At scroll 300, half of the way, it begins at 150 * 0.5 = 75.
        get
        {
            // The zero length returned here tells painting, pressing, dragging and ScrollTo that
            // there is nothing to do.
            if (View is not { } view || !view.CanScroll) return default;
            float along = IsWide ? Width : Height, first = Of(view.MinScroll), room = Of(view.MaxScroll) - first;
            float seen = Of(view.Size), thumb = MathF.Max(LeastThumb, along * seen / (seen + room));
            return (along, thumb, (along - thumb) * Math.Clamp((Of(view.Scroll) - first) / room, 0, 1));
        }
    }

    float Of(Vector2 v) => IsWide ? v.X : v.Y;

    /// <summary>
    /// The sprites are made for one size, so Paint must make them again.
    /// </summary>
    protected override void OnResized() => cached = default;

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var (length, thumb, at) = Measures;
        if (length <= 0) return;
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        painter.Draw(cached.Rail ??= IsWide ? Paper.ScrollRail(Width, Height - 4) : Paper.ScrollRail(Width - 4, Height),
            Matrix3x2.CreateTranslation(IsWide ? new(0, 2) : new(2, 0)) * corner, Tint);
        // one sprite for all lengths: its round ends keep their shape
        var grip = cached.Grip ??= IsWide ? Paper.ScrollGrip(Height * 4, Height) : Paper.ScrollGrip(Width, Width * 4);
        painter.Slice(grip, IsWide ? new(Area.X + at, Area.Y, thumb, Height) : new(Area.X, Area.Y + at, Width, thumb), MathF.Min(Width, Height) / 2, transform,
            Tint);
    }

    protected internal override void OnPress(Vector2 at)
    {
        var (length, thumb, from) = Measures;
        float point = Of(Object.ToLocal(at) - new Vector2(Area.X, Area.Y));
        // A press beside the thumb centres it there. A press on it changes nothing, so a drag can
        // begin without a jump.
        if (length > 0 && (point < from || point > from + thumb)) ScrollTo(point - thumb / 2);
    }

    protected internal override bool TakesDrag(Vector2 way) => Measures.Length > 0;

    protected internal override void OnDrag(Vector2 at, Vector2 by) =>
        ScrollTo(Measures.At + Of(Object.ToLocal(at) - Object.ToLocal(at - by)));

    void ScrollTo(float thumbAt)
    {
        // Without the last test, a bar no longer than its thumb would divide by zero below.
        if (View is not { } view || Measures is not { Length: > 0 } m || m.Length <= m.Thumb)
            return;
        // Reverses Measures: a thumb at 75 of 150 free gives the share 0.5, so 300 of 600.
        float share = Math.Clamp(thumbAt / (m.Length - m.Thumb), 0, 1), to = Of(view.MinScroll) + (Of(view.MaxScroll) - Of(view.MinScroll)) * share;
        view.Scroll = IsWide ? view.Scroll with { X = to } : view.Scroll with { Y = to };
    }
}
