using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Keeps a copy of the game once a day by itself. A copy of another game is never overwritten without a word: the player says
/// with which one he goes on.</summary>
public sealed class DailyCopy : Component
{
    /// <summary>Who closes the question without an answer is asked again the next time he plays.</summary>
    sealed class Memory { public bool WasAsked; }

    static GameManager Hub => GameManager.Instance;
    static SaveCloudManager Copies => SaveCloudManager.Instance;

    /// <summary>Something is being shown, and perhaps given: it belongs into the copy.</summary>
    static bool IsBusy => PanelController.Instance is { currentWindow: not TypeWindowInMainMenu.None } || !PopupManager.Instance.IsAllPopupClose;

    /// <summary>To be called when the time is known.</summary>
    public void AutoBackup() => this.StartDelayMethod(1, () =>
    {
        if (IsBusy)
        {
            AutoBackup();
            return;
        }
        if (Hub.isTest || !SocialManager.Instance.IsLogin) return;
        if (Copies.IsAutoBackupDue && Hub.dataPlayerCreated.timeBackupData?.IsSameDay(UtilityGame.serverNow!.Value) != true)
            Copies.AutoBackupData(null, LookAtOther);
    });

    void LookAtOther()
    {
        if (ServerManager.Instance?.NewerCopy == null || Stage.Service<Memory>().WasAsked) return;
        Stage.Service<Memory>().WasAsked = true;
        FoundGame.Look(Hub.dataPlayerCreated.GetSocialId(), game =>
        {
            if (game != null) Ask(game);
            else if (ServerManager.Instance.NewerCopy == null) Copies.AutoBackupData(null, null);
        });
    }

    void Ask(FoundGame game)
    {
        if (IsGone) return;
        if (PopupNeeds.Instance.IsTutorialPlaying || !game.Ask(stays: () => Copies.AutoBackupData(null, null))) this.StartDelayMethod(1, () => Ask(game));
    }
}
