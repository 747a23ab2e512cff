using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Makes a backup of the game once a day. If the server has a newer backup of another game, the player chooses with which one he continues.</summary>
public sealed class DailyBackup : Component
{
    /// <summary>Remembers that the player was asked. He is asked once per run of the game.</summary>
    sealed class Memory { public bool WasAsked; }

    static GameManager Hub => GameManager.Instance;
    static SaveCloudManager Backups => SaveCloudManager.Instance;

    /// <summary>Whether a window is open. It may be paying a reward that the backup should contain.</summary>
    static bool IsBusy => PanelController.Instance is { currentWindow: not TypeWindowInMainMenu.None } || !PopupManager.Instance.IsAllPopupClose;

    /// <summary>Must be called when the time of the server is known.</summary>
    public void AutoBackup() => this.StartDelayMethod(1, () =>
    {
        if (IsBusy)
        {
            AutoBackup();
            return;
        }
        if (Hub.isTest || !SocialManager.Instance.IsLogin) return;
        if (Backups.IsAutoBackupDue && Hub.dataPlayerCreated.timeBackupData?.IsSameDay(UtilityGame.serverNow!.Value) != true)
            Backups.AutoBackupData(successCallBack: null, CheckServerBackup);
    });

    void CheckServerBackup()
    {
        if (ServerManager.Instance?.NewerBackup == null || Stage.Service<Memory>().WasAsked)
            return;
        Stage.Service<Memory>().WasAsked = true;
        RemoteGame.Find(Hub.dataPlayerCreated.GetSocialId(), game =>
        {
            if (game != null) AskWhichGame(game);
            else if (ServerManager.Instance.NewerBackup == null) Backups.AutoBackupData(successCallBack: null, failedCallBack: null);
        });
    }

    void AskWhichGame(RemoteGame game)
    {
        if (IsDestroyed) return;
        if (PopupNeeds.Instance.IsTutorialPlaying
            || !game.AskWhichToContinue(localGameKept: () => Backups.AutoBackupData(successCallBack: null, failedCallBack: null)))
            this.StartDelayMethod(1, () => AskWhichGame(game));
    }
}
