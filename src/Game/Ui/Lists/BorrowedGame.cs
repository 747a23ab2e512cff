using Krelo.Online;
using Krelo.Profile;

namespace Krelo.Ui;

/// <summary>Makers may look at the game of anybody in a list: it takes the place of the one on this machine.</summary>
public static class BorrowedGame
{
    public static void Ask(Ranked who)
    {
        if (GameManager.Instance.isTest && who.Id != "")
            PopupManager.Instance.OpenNotification(UtilityGame.Format("{0}: {1}", who.Name, who.Id), () => Fetch(who.Id), true);
    }

    public static void Fetch(string id)
    {
        if (!GameManager.Instance.isTest || id == "" || ServerManager.Instance is not { } server) return;
        server.idTest = id;
        SaveCloudManager.Instance.RestoreAllData();
    }
}
