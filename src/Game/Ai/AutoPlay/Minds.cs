using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>The AI scripts of heroes, read from content/minds once per stage.</summary>
public sealed class Minds
{
    public const string Folder = "minds";

    public static Minds Instance => Stage.Current.Service<Minds>();

    readonly MindReader reader = MindReader.ReadAll(Path.Combine(Stage.Current.Options.Content, Folder));

    public Minds()
    {
        foreach (var (file, line, text) in reader.Faults) Journal.Error($"{file}({line}): {text}.");
    }

    /// <summary>Returns the first state of a script. If there is none, logs an error and returns a state that does nothing.</summary>
    public AIState Find(string mind)
    {
        if (reader.Find(mind) is { } start) return start;
        Journal.Error($"There is no mind \"{mind}\".");
        return new(AIState.End);
    }
}
