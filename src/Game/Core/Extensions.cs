using System.Collections;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Extensions for components and lists.</summary>
public static class Extensions
{
    /// <summary>Calls back after a delay in seconds of game time, unless the component is hidden or destroyed before.</summary>
    public static Sequence StartDelayMethod(this Component component, float time, Action? callback) => component.Run(Delay(time, callback));

    public static IEnumerator Delay(float time, Action? callback)
    {
        yield return Wait.Seconds(time);
        if (callback == null) Log.Info("Call back is destroyed");
        else callback();
    }

    /// <summary>Replaces the first element that equals <paramref name="oldValue"/>. Returns its index, or -1.</summary>
    public static int Replace<T>(this IList<T> source, T oldValue, T newValue)
    {
        ArgumentNullException.ThrowIfNull(source);
        int index = source.IndexOf(oldValue);
        if (index >= 0) source[index] = newValue;
        return index;
    }

    [PublicApi] public static void ReplaceAll<T>(this IList<T> source, T oldValue, T newValue)
    {
        ArgumentNullException.ThrowIfNull(source);
        for (int i = 0; i < source.Count; i++)
            if (EqualityComparer<T>.Default.Equals(source[i], oldValue)) source[i] = newValue;
    }

    public static IEnumerable<T> Replace<T>(this IEnumerable<T> source, T oldValue, T newValue) =>
        source.Select(value => EqualityComparer<T>.Default.Equals(value, oldValue) ? newValue : value);
}
