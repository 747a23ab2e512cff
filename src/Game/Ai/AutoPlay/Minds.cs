using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>All minds of heroes, read once a stage from content/minds.</summary>
public sealed class Minds
{
    public const string Folder = "minds";

    public static Minds Instance => Stage.Current.Service<Minds>();

    readonly MindReader reader = MindReader.ReadAll(Path.Combine(Stage.Current.Options.Content, Folder));

    public Minds()
    {
        foreach (var (file, line, text) in reader.Faults) Journal.Error($"{file}({line}): {text}.");
    }

    /// <summary>Where a mind begins. One that was never written wants nothing.</summary>
    public AIState Find(string mind)
    {
        if (reader.Find(mind) is { } start) return start;
        Journal.Error($"There is no mind \"{mind}\".");
        return new(AIState.End);
    }
}
