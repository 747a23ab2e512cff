namespace Krelo.Engine;

/// <summary>Calls whoever listens, so that a slip of one neither ends the game nor keeps the others from hearing.</summary>
/// <remarks>What is called for every picture may fail for every picture: the journal hears of the same slip once.</remarks>
sealed class Slips
{
    readonly HashSet<(string, string)> told = [];

    public void Tell(string what, Exception error)
    {
        if (told.Add((what, error.GetType().Name))) Journal.Error($"{what} failed", error);
    }

    public void Call(Action? listeners, string what)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try { listener(); }
            catch (Exception error) { Tell(what, error); }
        }
    }

    public void Call<T>(Action<T>? listeners, T with, string what)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try { listener(with); }
            catch (Exception error) { Tell(what, error); }
        }
    }
}
