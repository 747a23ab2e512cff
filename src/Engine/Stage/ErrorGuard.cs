namespace Krelo.Engine;

/// <summary>Calls event listeners one by one. An exception of one is logged, and the others are called all the same.</summary>
/// <remarks>Each error is logged only once, because the same one may occur in every frame.</remarks>
sealed class ErrorGuard
{
    readonly HashSet<(string, string)> told = [];

    public void LogOnce(string what, Exception error)
    {
        if (told.Add((what, error.GetType().Name))) Journal.Error($"{what} failed", error);
    }

    public void Raise(Action? listeners, string what)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try { listener(); }
            catch (Exception error) { LogOnce(what, error); }
        }
    }

    public void Raise<T>(Action<T>? listeners, T with, string what)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try { listener(with); }
            catch (Exception error) { LogOnce(what, error); }
        }
    }
}
