using Krelo.Online;
using Krelo.Profile;

namespace Krelo.Ui;

/// <summary>Test mode: loads the saved game of any player in a ranking. It replaces the local one.</summary>
public static class OtherPlayerGame
{
    public static void Ask(RankEntry player)
    {
        if (GameManager.Instance.isTest && player.Id != "")
            PopupManager.Instance.OpenNotification(UtilityGame.Format("{0}: {1}", player.Name, player.Id), () => Fetch(player.Id), isYesNo: true);
    }

    public static void Fetch(string id)
    {
        if (!GameManager.Instance.isTest || id == "" || ServerManager.Instance is not { } server)
            return;
        server.idTest = id;
        SaveCloudManager.Instance.RestoreAllData();
    }
}
