using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Removes its object after some seconds, or when its animation says so.</summary>
public sealed class DestroyObjectInTime : Component
{
    public float time;
    /// <summary>The animation calls <see cref="DestroyGameObject"/> itself.</summary>
    public bool isAnim;
    /// <summary>Destroys the object in place of giving it back to its pool.</summary>
    public bool isDestroy;

    protected override void OnEnable()
    {
        if (!isAnim) this.StartDelayMethod(time, DestroyGameObject);
    }

    public void DestroyGameObject()
    {
        if (isDestroy) Object.Destroy();
        else SmartPool.Instance.Despawn(Object);
    }
}
