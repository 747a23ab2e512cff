using Krelo.Engine;

namespace Krelo.Tests;

/// <summary>The lines that the test's own thread writes to the log.</summary>
sealed class LogLines : List<string>, IDisposable
{
    readonly int thread = Environment.CurrentManagedThreadId;

    public LogLines() => Journal.Written += Take;
    public void Dispose() => Journal.Written -= Take;

    void Take(Weight weight, string text)
    {
        if (Environment.CurrentManagedThreadId == thread) Add(text);
    }
}
