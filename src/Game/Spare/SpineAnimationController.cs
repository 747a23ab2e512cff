using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Animates a figure only while the game is slowed or paused: its speed is 1 minus the game's time scale.</summary>
public class SpineAnimationController : Component
{
    /// <summary>Uses real time instead of game time.</summary>
    public bool ignoreTimeScale;
    protected Figure? skeletonA;
    protected float timeScale = 1;

    protected override void OnCreate()
    {
        skeletonA = Get<Figure>();
        if (skeletonA) skeletonA.IsPaused = true;             // only this component advances the animation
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
