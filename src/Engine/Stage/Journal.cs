namespace Krelo.Engine;

/// <summary>How serious a line of the journal is.</summary>
public enum Weight { Info, Warning, Error }

/// <summary>The engine's log: one line an event, to the console and to whoever listens.</summary>
public static class Journal
{
    /// <summary>Told every line; may be called from any thread.</summary>
    public static event Action<Weight, string>? Written;

    public static void Info(string text) => Write(Weight.Info, text);
    public static void Warn(string text) => Write(Weight.Warning, text, "Warning: ");
    public static void Error(string text) => Write(Weight.Error, text, "Error: ");
    public static void Error(string text, Exception error) => Write(Weight.Error, $"{text}: {error}", "Error: ");

    /// <summary>A line as it stands, without a word before it.</summary>
    public static void Write(Weight weight, string text) => Write(weight, text, "");

    static void Write(Weight weight, string text, string before)
    {
        try { (weight == Weight.Error ? Console.Error : Console.Out).WriteLine(before + text); }
        catch (IOException) { }                            // a closed terminal, or a log on a full disk
        Written?.Invoke(weight, text);
    }
}
