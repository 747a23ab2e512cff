using Krelo.Engine;

namespace Krelo.Events;

/// <summary>How far he was in runs of an event that gave way to others. Perhaps only his clock was wrong: when it is right again, his run goes on.</summary>
static class EarlierRuns
{
    const string Key = "EarlierRuns";
    const int Most = 3;

    sealed class Run { public string start = "", record = ""; }

    static Settings Settings => Stage.Current.Service<Settings>();

    static List<Run> Load(string what) => Settings.GetText(Key + what) is { Length: > 0 } text && Record.TryRead<List<Run>>(text, out var runs) ? runs : [];

    public static void Keep(string what, string start, object record)
    {
        var runs = Load(what);
        runs.RemoveAll(run => run.start == start);
        runs.Add(new() { start = start, record = Record.Write(record) });
        Settings.SetText(Key + what, Record.Write(runs.TakeLast(Most).ToList()));
    }

    /// <summary>Null if nobody has seen that run yet.</summary>
    public static object? Find(string what, string start, Type type) =>
        Load(what).Find(run => run.start == start) is { } known && Record.TryRead(known.record, type, out var record) ? record : null;
}
