using Krelo.Engine;

namespace Krelo.Tests.Core;

/// <summary>The lines that the test's own thread writes to the log.</summary>
sealed class LogLines : List<string>, IDisposable
{
    readonly int thread = Environment.CurrentManagedThreadId;

    /// <summary>Those that tell of a fault, whoever wrote them.</summary>
    public List<string> Errors { get; } = [];

    public LogLines() => Journal.Written += Take;
    public void Dispose() => Journal.Written -= Take;

    void Take(Weight weight, string text)
    {
        if (Environment.CurrentManagedThreadId != thread) return;
        Add(text);
        if (weight == Weight.Error) Errors.Add(text);
    }
}
