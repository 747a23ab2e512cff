using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>The AI scripts of heroes, read from content/minds once per stage.</summary>
public sealed class AIScripts
{
    public const string Folder = "minds";

    public static AIScripts Instance => Stage.Current.Service<AIScripts>();

    readonly AIScriptReader reader = AIScriptReader.ReadAll(Path.Combine(Stage.Current.Options.Content, Folder));

    public AIScripts()
    {
        foreach (var (file, line, text) in reader.Faults) Journal.Error($"{file}({line}): {text}.");
    }

    /// <summary>Returns the first state of a script. If there is none, logs an error and returns a state that does nothing.</summary>
    public AIState Find(string script)
    {
        if (reader.Find(script) is { } start) return start;
        Journal.Error($"There is no mind \"{script}\".");
        return new(AIState.End);
    }
}
