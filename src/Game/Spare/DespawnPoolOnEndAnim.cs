using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Returns an object to its pool when a figure has finished an animation clip.</summary>
public sealed class DespawnPoolOnEndAnim : Component
{
    /// <summary>The observed figure. By default, the one on the same object.</summary>
    public Figure? animation;
    /// <summary>The object to return. By default, the component's own.</summary>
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
