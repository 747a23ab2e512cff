using Krelo.Engine;
using Krelo.Online;
using Record = Krelo.Engine.Record;

namespace Krelo.Modes;

/// <summary>Remembers that somebody fights on the Ladder. If the game ends before the fight does, it counts as lost; and a win counts even if the far end hears of it only at the next start.</summary>
public static class LeftFight
{
    const string Key = "LadderFight";

    static Settings Settings => Stage.Current.Service<Settings>();

    /// <summary>There is one that nobody has reported.</summary>
    public static bool IsOpen => Settings.GetText(Key) != "";

    internal static void Begin(string id) => Settings.SetText(Key, $"{id} {Time.LocalNow.Ticks}");
    internal static void Win(string rival) => Settings.SetText(Key, $"{Settings.GetText(Key)} {rival}");
    internal static void End() => Settings.Remove(Key);

    /// <summary>Reports it, as lost unless it was won. It is kept until somebody has heard of it.</summary>
    public static void Report()
    {
        if (!IsOpen || ServerManager.Instance is not { } server) return;
        var fight = Settings.GetText(Key);
        var words = fight.Split(' ');
        server.ModuleLadder.UpdateWinLose(Record.Write(new WinLoseUpdate { id = words[0], did = words.ElementAtOrDefault(2) ?? "" }), er =>
        {
            if (er != (int)ErrorCode.Disconnect && Settings.GetText(Key) == fight) End();
        });
    }
}
