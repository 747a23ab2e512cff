using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>A game of this player that the far end keeps. He says whether he goes on with that one or with the one on this machine.</summary>
public sealed class RemoteGame
{
    readonly GameCopy copy;
    readonly BackupData reply;

    RemoteGame(GameCopy copy, BackupData reply) => (this.copy, this.reply) = (copy, reply);

    static GameManager Hub => GameManager.Instance;

    /// <summary>Null if the copy is damaged.</summary>
    public static RemoteGame? Read(BackupData reply) => AllDataSaving.Unpack(reply.dt) is { } copy ? new(copy, reply) : null;

    /// <summary>Asks the far end for an account's game. Answers null if there is none, or if the one here comes after it.</summary>
    public static void Find(string account, Action<RemoteGame?> answer)
    {
        if (ServerManager.Instance is not { } server) answer(null);
        else server.RestoreData(account, false, (isThere, reply, _) =>
        {
            if (!isThere) answer(null);
            else if (!server.IsOwnCopy(reply!) && Read(reply!) is { copy.Profile.listPlayerCreated.Count: > 0 } other) answer(other);
            else
            {
                server.ContinueFrom(reply!);                     // it is an older one of this game, or nobody can go on with it
                answer(null);
            }
        });
    }

    SavedGameInfo Face
    {
        get
        {
            using var settings = new Settings();
            settings.Import(copy.Others.st);
            return SavedGameInfo.Of(copy.Profile, settings, reply.ti is { Length: >= 14 } time ? UtilityGame.ConvertStringTime(time) : null, reply.dv ?? "");
        }
    }

    /// <summary>False, with nothing asked, while there is another question. Closed without an answer, nothing changes.</summary>
    /// <param name="stays">He goes on with the game that is here.</param>
    public bool Ask(Action? stays = null) =>
        OnlineNeeds.Instance.AskWhichGame(SavedGameInfo.OfThisOne, Face, there: () => SaveCloudManager.Instance.BringBack(copy, reply), here: () =>
    {
        KeepLocalGame();
        stays?.Invoke();
    });

    /// <summary>From now on the far end keeps the game that is here. Its new heroes never take the places of the old ones there.</summary>
    void KeepLocalGame()
    {
        ServerManager.Instance?.ContinueFrom(reply);
        Hub.dataPlayerCreated.ReserveSlotIdsOf(copy.Profile);
        Hub.SaveDataPlayerCreated();
    }
}
