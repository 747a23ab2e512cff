using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>A backup on the server that differs from the local game. The player chooses which one to continue.</summary>
public sealed class RemoteGame
{
    readonly GameBackup copy;
    readonly BackupData reply;

    RemoteGame(GameBackup copy, BackupData reply)
    {
        this.copy = copy;
        this.reply = reply;
    }

    static GameManager Hub => GameManager.Instance;

    /// <summary>Returns null if the backup is damaged.</summary>
    public static RemoteGame? Read(BackupData reply) => AllDataSaving.Unpack(reply.dt) is { } copy ? new(copy, reply) : null;

    /// <summary>Looks for a backup of another game. The callback gets null if there is none, or if the local game continues it.</summary>
    public static void Find(string account, Action<RemoteGame?> answer)
    {
        if (ServerManager.Instance is not { } server) answer(null);
        else server.RestoreData(account, isNotice: false, (isThere, reply, _) =>
        {
            if (!isThere) answer(null);
            else if (!server.IsOwnBackup(reply!) && Read(reply!) is { copy.Profile.listPlayerCreated.Count: > 0 } other) answer(other);
            else
            {
                server.ContinueFrom(reply!);               // an older state of this game, or unusable
                answer(null);
            }
        });
    }

    SavedGameInfo GameInfo
    {
        get
        {
            using var settings = new Settings();
            settings.Import(copy.Others.st);
            return SavedGameInfo.Of(copy.Profile, settings, reply.ti is { Length: >= 14 } time ? UtilityGame.ConvertStringTime(time) : null, reply.dv ?? "");
        }
    }

    /// <summary>Asks the player which game to continue. Returns false if another question is open. Closing the question changes nothing.</summary>
    /// <param name="localGameKept">Called if the player keeps the local game.</param>
    public bool AskWhichToContinue(Action? localGameKept = null) =>
        OnlineNeeds.Instance.AskWhichGame(SavedGameInfo.OfThisOne, GameInfo, restoreRemote: () => SaveCloudManager.Instance.RestoreBackup(copy, reply), keepLocal: () =>
    {
        KeepLocalGame();
        localGameKept?.Invoke();
    });

    /// <summary>Lets the local game replace the backup. New heroes don't reuse the ids of its heroes.</summary>
    void KeepLocalGame()
    {
        ServerManager.Instance?.ContinueFrom(reply);
        Hub.dataPlayerCreated.ReserveSlotIdsOf(copy.Profile);
        Hub.SaveDataPlayerCreated();
    }
}
