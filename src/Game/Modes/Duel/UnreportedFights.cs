using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Record = Krelo.Engine.Record;

namespace Krelo.Modes;

/// <summary>Stores the fights on the Ladder until their results have reached the server. A fight counts as lost if the game is closed before its end; this also
/// ends a winning streak.</summary>
public static class UnreportedFights
{
    const string Key = "LadderFight", Lost = "-";

    /// <summary>State of the report that is being sent.</summary>
    sealed class ReportState
    {
        public bool IsOpen;
        public Action<int>? Finished;
    }

    static Settings Settings => Stage.Current.Service<Settings>();
    static ServerModuleLadder? Far => ServerManager.Instance?.ModuleLadder;

    /// <summary>One line for each fight: the hero's id, the start time, and after its end the id of the defeated rival or <see cref="Lost"/>.</summary>
    static string[] Fights
    {
        get => Settings.GetText(Key).Split('\n', StringSplitOptions.RemoveEmptyEntries);
        set
        {
            if (value.Length > 0) Settings.SetText(Key, string.Join('\n', value));
            else Settings.Remove(Key);
        }
    }

    /// <summary>True if there are unreported fights.</summary>
    public static bool IsOpen => Settings.GetText(Key) != "";

    /// <summary>Wins of a hero in this season, including those that aren't reported yet.</summary>
    public static int WinsOf(string id) => (Far?.Wins ?? 0) + Fights.Count(fight => fight.Split(' ') is [var hero, _, not Lost] && hero == id);

    internal static void Begin(string id)
    {
        LoseInterrupted();
        Fights = [.. Fights, $"{id} {Time.LocalNow.Ticks}"];
    }

    internal static void Win(string rival) => End(rival);
    internal static void Lose() => End(Lost);

    static bool IsOver(string fight) => fight.Split(' ').Length > 2;

    static void End(string result)
    {
        if (Fights is [.. var earlier, var fight]) Fights = [.. earlier, $"{fight} {result}"];
    }

    /// <summary>Records a fight as lost if the game was closed before its end.</summary>
    static void LoseInterrupted()
    {
        if (Array.TrueForAll(Fights, IsOver)) return;
        Lose();
        GameCounter.Instance.UpdateWinStreak(TypeMode.Ladder, isWin: false);
        GameCounter.Instance.SaveAllTimeCounterData();
    }

    /// <summary>Reports all finished fights to the server, the oldest first. Each is kept until the server has received it; those of another account number
    /// wait for the server to which they belong.</summary>
    /// <param name="heard">Called at the end with the last <see cref="ErrorCode"/>.</param>
    public static void Report(Action<int>? heard = null)
    {
        if (ManagerModeBase.Instance is not ManagerLadderMode && !GameManager.Instance.isTryingHero)
            LoseInterrupted();
        var report = Stage.Current.Service<ReportState>();
        report.Finished += heard;
        if (!report.IsOpen) Next(report, (int)ErrorCode.Success);
    }

    /// <summary>Whether the server has received the report: it was reachable and not in maintenance.</summary>
    static bool IsReceived(int code) => (ErrorCode)code is not (ErrorCode.Disconnect or ErrorCode.Maintain);

    static void Next(ReportState report, int last)
    {
        var fight = Array.Find(Fights, fight => IsOver(fight) && fight.Contains(Account.Instance.id));
        report.IsOpen = fight != null && IsReceived(last) && !GameManager.Instance.isTryingHero && Far != null;
        if (!report.IsOpen)
        {
            var heard = report.Finished;
            report.Finished = null;
            heard?.Invoke(last);
            return;
        }
        var words = fight!.Split(' ');
        var rival = words[2] is var beaten and not Lost ? beaten : "";
        Far!.UpdateWinLose(Record.Write(new WinLoseUpdate { id = words[0], did = rival }), er =>
        {
            if (IsReceived(er)) Fights = [.. Fights.Where(other => other != fight)];
            if (er == (int)ErrorCode.Success && rival != "") LogWin(Far?.CountWin(rival, words[0]) ?? 0);
            Next(report, er);
        });
    }

    static void LogWin(int wins) =>
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventPlayLadder, GameManager.Instance.currentDataPlayer?.lastSeasonLadder ?? 0,
            wins);
}
