using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Removes its object after a number of seconds, or when its animation requests it.</summary>
public sealed class DestroyObjectInTime : Component
{
    public float time;
    /// <summary>Disables the timer, because the animation calls <see cref="DestroyGameObject"/>.</summary>
    public bool isAnim;
    /// <summary>Destroys the object instead of returning it to its pool.</summary>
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
