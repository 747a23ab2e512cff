namespace Krelo.Engine;

/// <summary>Refers to the component of its type that is in use now. The reference is weak, so that it doesn't keep a closed scene in memory.</summary>
public sealed class Latest<T> where T : Component
{
    readonly WeakReference<T?> last = new(null);

    /// <summary>Null if there is none or it is destroyed.</summary>
    public T? Current
    {
        get => last.TryGetTarget(out var known) && !known.IsDestroyed ? known : null;
        set => last.SetTarget(value);
    }
}
