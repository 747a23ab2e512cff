/*
 * Measures a swipe from the point of press to the point of release and raises one of two events by
 * its direction.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Detects horizontal swipes for turning pages.</summary>
public sealed class TestSwipeNextBack : Widget
{
    Vector2 inputTouchPos;

    public TestSwipeNextBack() => TakesInput = true;

    /// <summary>Minimum length of a swipe.</summary>
    public float maxSizeSwipe = 100;
    public event Action? moveBack, moveNext;

    protected override void OnPress(Vector2 at) => inputTouchPos = at;

    /// <summary>
    /// An exactly diagonal drag is not taken, as both sides are equal.
    /// </summary>
    protected override bool TakesDrag(Vector2 way) => MathF.Abs(way.X) > MathF.Abs(way.Y);

    protected override void OnDrop(Vector2 at)
    {
        float way = at.X - inputTouchPos.X;
        // With the default of 100, a way of 101 raises moveBack, -101 moveNext, and 100 nothing.
        if (MathF.Abs(way) > maxSizeSwipe) (way > 0 ? moveBack : moveNext)?.Invoke();
    }
}
