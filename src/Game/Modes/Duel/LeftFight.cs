using Krelo.Engine;
using Krelo.Online;
using Record = Krelo.Engine.Record;

namespace Krelo.Modes;

/// <summary>Remembers that somebody fights on the Ladder. If the game ends before the fight does, it counts as lost, and is reported at the next start.</summary>
public static class LeftFight
{
    const string Key = "LadderFight";

    static Settings Settings => Stage.Current.Service<Settings>();

    /// <summary>There is one that nobody has reported.</summary>
    public static bool IsOpen => Settings.GetText(Key) != "";

    internal static void Begin(string id) => Settings.SetText(Key, $"{id} {Time.Today.Ticks}");
    internal static void End() => Settings.Remove(Key);

    /// <summary>Reports it as lost. It is kept until somebody has heard of it.</summary>
    public static void Report()
    {
        if (!IsOpen || ServerManager.Instance is not { } server) return;
        var fight = Settings.GetText(Key);
        server.ModuleLadder.UpdateWinLose(Record.Write(new WinLoseUpdate { id = fight.Split(' ')[0] }), er =>
        {
            if (er != (int)ErrorCode.Disconnect && Settings.GetText(Key) == fight) End();
        });
    }
}
