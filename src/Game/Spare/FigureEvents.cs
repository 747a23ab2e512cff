using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Does something when a figure's clip passes an event.</summary>
public abstract class FigureEvents : Component
{
    /// <summary>Its own, unless another one is set.</summary>
    public Figure? skeletonAnimation;

    protected override void OnEnable()
    {
        skeletonAnimation ??= Get<Figure>();
        if (skeletonAnimation) skeletonAnimation.Passed += OnPassed;
    }

    protected override void OnDisable()
    {
        if (skeletonAnimation) skeletonAnimation.Passed -= OnPassed;
    }

    protected abstract void OnPassed(TrackEntry entry, string name);
}
