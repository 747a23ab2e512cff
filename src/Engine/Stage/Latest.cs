namespace Krelo.Engine;

/// <summary>Knows which component of a kind is in charge. It doesn't keep it: after its scene nothing of it stays in memory.</summary>
public sealed class Latest<T> where T : Component
{
    readonly WeakReference<T?> last = new(null);

    /// <summary>Null when there is none, or when it is gone.</summary>
    public T? Now
    {
        get => last.TryGetTarget(out var known) && !known.IsGone ? known : null;
        set => last.SetTarget(value);
    }
}
