using Krelo.Engine;

namespace Krelo.Tests.Core;

/// <summary>Collects the log lines that are written by the test's own thread.</summary>
sealed class LogLines : List<string>, IDisposable
{
    readonly int thread = Environment.CurrentManagedThreadId;

    /// <summary>The lines that were logged as errors.</summary>
    public List<string> Errors { get; } = [];

    public LogLines() => Journal.Written += Take;
    public void Dispose() => Journal.Written -= Take;

    void Take(LogLevel weight, string text)
    {
        if (Environment.CurrentManagedThreadId != thread) return;
        Add(text);
        if (weight == LogLevel.Error) Errors.Add(text);
    }
}
