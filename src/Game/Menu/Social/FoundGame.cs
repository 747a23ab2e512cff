using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>A game of this player that the far end keeps, and that isn't the one on this machine. He says with which of the two he goes on.</summary>
public sealed class FoundGame
{
    readonly GameCopy copy;
    readonly int version;

    FoundGame(GameCopy copy, int version) => (this.copy, this.version) = (copy, version);

    static GameManager Hub => GameManager.Instance;

    /// <summary>Asks the far end for an account's game. Answers null if there is none.</summary>
    public static void Look(string account, Action<FoundGame?> answer)
    {
        if (ServerManager.Instance is not { } server) answer(null);
        else server.RestoreData(account, false, (isThere, reply, _) =>
        {
            if (isThere && AllDataSaving.Unpack(reply!.dt) is { Profile.listPlayerCreated.Count: > 0 } copy) answer(new(copy, reply.vd));
            else
            {
                if (isThere) server.Follow(reply!.vd);     // nobody can go on with that one
                answer(null);
            }
        });
    }

    /// <summary>False, with nothing asked, while there is another question.</summary>
    public bool Ask(Action? no = null)
    {
        var hero = copy.Profile.listPlayerCreated.MaxBy(slot => slot.LvPlayer)!;
        var words = UtilityGame.Format(Localize.GetLocalizedString("id_has_data_ask"), TypedText.Guard(hero.Name ?? ""), hero.LvPlayer + 1);
        if (!PopupManager.Instance.OpenNotification(words, () => SaveCloudManager.Instance.BringBack(copy, version), isYesNo: true)) return false;
        PopupManager.Instance.controlNotification.ClickNo = () =>
        {
            GiveUp();
            no?.Invoke();
        };
        return true;
    }

    /// <summary>From now on the far end keeps the game that is here. Its new heroes never take the places of the old ones there.</summary>
    void GiveUp()
    {
        ServerManager.Instance?.Follow(version);
        Hub.dataPlayerCreated.CountOnFrom(copy.Profile);
        Hub.SaveDataPlayerCreated();
    }
}
