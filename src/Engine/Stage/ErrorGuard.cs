namespace Krelo.Engine;

/// <summary>Calls event listeners one by one. An exception of one is logged, and the others are called all the same.</summary>
/// <remarks>Each error is logged only once, because the same one may occur in every frame.</remarks>
sealed class ErrorGuard
{
    readonly HashSet<(string, string)> loggedErrors = [];

    public void LogOnce(string logText, Exception error)
    {
        if (loggedErrors.Add((logText, error.GetType().Name))) Journal.Error($"{logText} failed", error);
    }

    public void Raise(Action? listeners, string logText)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try { listener(); }
            catch (Exception error) { LogOnce(logText, error); }
        }
    }

    public void Raise<T>(Action<T>? listeners, T argument, string logText)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try { listener(argument); }
            catch (Exception error) { LogOnce(logText, error); }
        }
    }
}
