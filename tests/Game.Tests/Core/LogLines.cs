using Krelo.Engine;

namespace Krelo.Tests.Core;

/// <summary>Collects the log lines that are written by the test's own thread.</summary>
sealed class LogLines : List<string>, IDisposable
{
    readonly int thread = Environment.CurrentManagedThreadId;

    /// <summary>The lines that were logged as errors.</summary>
    public List<string> Errors { get; } = [];

    public LogLines() => Journal.Written += AddLine;
    public void Dispose() => Journal.Written -= AddLine;

    void AddLine(LogLevel logLevel, string text)
    {
        if (Environment.CurrentManagedThreadId != thread) return;
        Add(text);
        if (logLevel == LogLevel.Error) Errors.Add(text);
    }
}
