using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Gives an object back to its pool when a figure has played a clip to its end.</summary>
public sealed class DespawnPoolOnEndAnim : Component
{
    /// <summary>Its own, unless another one is set.</summary>
    public Figure? animation;
    /// <summary>Its own, unless another one is set.</summary>
    public SceneObject? poolObject;
    public string animNames = "";

    protected override void OnEnable()
    {
        animation ??= Get<Figure>();
        if (animation) animation.Completed += OnCompleted;
    }

    protected override void OnDisable()
    {
        if (animation) animation.Completed -= OnCompleted;
    }

    void OnCompleted(TrackEntry entry)
    {
        if (entry.Name == animNames) SmartPool.Instance.Despawn(poolObject ?? Object);
    }
}
