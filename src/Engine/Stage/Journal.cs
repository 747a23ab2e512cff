namespace Krelo.Engine;

/// <summary>The severity of a log line.</summary>
public enum LogLevel { Info, Warning, Error }

/// <summary>The log: writes each line to the console and raises <see cref="Written"/>.</summary>
public static class Journal
{
    /// <summary>Raised for each line, on the thread that writes it.</summary>
    public static event Action<LogLevel, string>? Written;

    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warn(string text) => Write(LogLevel.Warning, text, "Warning: ");
    public static void Error(string text) => Write(LogLevel.Error, text, "Error: ");
    public static void Error(string text, Exception error) => Write(LogLevel.Error, $"{text}: {error}", "Error: ");

    /// <summary>Writes a line without a prefix such as "Error: ".</summary>
    public static void Write(LogLevel severity, string text) => Write(severity, text, "");

    static void Write(LogLevel severity, string text, string before)
    {
        try { (severity == LogLevel.Error ? Console.Error : Console.Out).WriteLine(before + text); }
        catch (IOException) { }                            // a closed terminal, or a log on a full disk
        Written?.Invoke(severity, text);
    }
}
