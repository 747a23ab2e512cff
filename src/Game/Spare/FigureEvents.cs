using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Base class for components that react to events in a figure's animation.</summary>
public abstract class FigureEvents : Component
{
    /// <summary>The observed figure. By default, the one on the same object.</summary>
    public Figure? skeletonAnimation;

    protected override void OnEnable()
    {
        skeletonAnimation ??= Get<Figure>();
        if (skeletonAnimation) skeletonAnimation.ClipEvent += OnPassed;
    }

    protected override void OnDisable()
    {
        if (skeletonAnimation) skeletonAnimation.ClipEvent -= OnPassed;
    }

    protected abstract void OnPassed(TrackEntry entry, string name);
}
