using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Moves a figure by as much as the game is slowed: it plays at full speed in a pause, and stands still in a running match.</summary>
public class SpineAnimationController : Component
{
    /// <summary>Counts real seconds in place of the game's.</summary>
    public bool ignoreTimeScale;
    protected Figure? skeletonA;
    protected float timeScale = 1;

    protected override void OnCreate()
    {
        skeletonA = Get<Figure>();
        if (skeletonA) skeletonA.Still = true;             // nobody else moves it
    }

    protected override void OnUpdate()
    {
        timeScale = 1 - Time.Scale;
        UpdateSkeleton(ignoreTimeScale ? Time.RealDelta : Time.Delta);
    }

    protected virtual void UpdateSkeleton(float deltaTime)
    {
        if (skeletonA && timeScale * deltaTime > 0) skeletonA.Advance(timeScale * deltaTime);
    }
}
