using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Events;

/// <summary>How far he was in runs that gave way to others. Perhaps only his clock was wrong: when it is right again, his run goes on.</summary>
static class EarlierRuns
{
    const string Key = "EarlierRuns";
    const int Most = 3;

    sealed class Run { public string start = "", record = ""; }

    static Settings Settings => Stage.Current.Service<Settings>();

    static List<Run> Load(LimitedEventTab tab) => Settings.GetText(Key + tab) is { Length: > 0 } text && Record.TryRead<List<Run>>(text, out var runs) ? runs : [];

    public static void Keep(LimitedEventTab tab, LimitedEventRecord record)
    {
        var runs = Load(tab);
        runs.RemoveAll(run => run.start == record.timeEvent!.timeStart);
        runs.Add(new() { start = record.timeEvent!.timeStart!, record = Record.Write(record) });
        Settings.SetText(Key + tab, Record.Write(runs.TakeLast(Most).ToList()));
    }

    /// <summary>False if nobody has seen that run yet.</summary>
    public static bool GoOn(LimitedEventTab tab, string start, LimitedEventRecord record)
    {
        if (Load(tab).Find(run => run.start == start) is not { } known || !Record.TryRead(known.record, record.GetType(), out var earlier)) return false;
        record.GoOn((LimitedEventRecord)earlier);
        return true;
    }
}
