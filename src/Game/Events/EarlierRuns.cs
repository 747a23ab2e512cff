using Krelo.Engine;

namespace Krelo.Events;

/// <summary>Keeps the player's progress in earlier runs of an event. If an event was replaced only because of a wrong clock, its progress can be
/// restored.</summary>
static class EarlierRuns
{
    const string Key = "EarlierRuns";
    const int MaxRuns = 3;

    sealed class Run { public string start = "", record = ""; }

    static Settings Settings => Stage.Current.Service<Settings>();

    static List<Run> Load(string eventName) => Settings.GetText(Key + eventName) is { Length: > 0 } text && Record.TryRead<List<Run>>(text, out var runs) ? runs : [];

    public static void Save(string eventName, string start, object record)
    {
        var runs = Load(eventName);
        runs.RemoveAll(run => run.start == start);
        runs.Add(new() { start = start, record = Record.Write(record) });
        Settings.SetText(Key + eventName, Record.Write(runs.TakeLast(MaxRuns).ToList()));
    }

    /// <summary>Progress of an earlier run; null if it isn't known.</summary>
    public static object? Find(string eventName, string start, Type type) =>
        Load(eventName).Find(run => run.start == start) is { } known && Record.TryRead(known.record, type, out var record) ? record : null;
}
