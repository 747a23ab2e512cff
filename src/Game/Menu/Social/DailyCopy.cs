using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Keeps a copy of the game once a day by itself. A copy that was made elsewhere is never overwritten: the player is asked, once, whether he wants it.</summary>
public sealed class DailyCopy : Component
{
    const string KeyNotice = "NoticeRestore";

    static GameManager Hub => GameManager.Instance;
    static SaveCloudManager Copies => SaveCloudManager.Instance;
    Settings Settings => Stage.Service<Settings>();

    /// <summary>To be called when the time is known.</summary>
    public void AutoBackup() => this.StartDelayMethod(1, () =>
    {
        var player = Hub.dataPlayerCreated;
        var owner = Settings.GetText(UtilityGame.KeyIdUser);
        if (Hub.isTest || !SocialManager.Instance.IsLogin || owner != "" && owner != player.GetIdAccount()) return;
        if (UtilityGame.serverNow is not { } now || player.timeBackupData?.IsSameDay(now) == true || !Copies.IsAutoBackupDue) return;
        ServerManager.Instance?.RestoreData(player.GetSocialId(), false, (success, reply, _) =>
        {
            if (reply?.er == (int)ErrorCode.Server_User_Not_Exist || success && string.IsNullOrEmpty(reply?.dt)) Copies.AutoBackupData(null, null);
            else if (success) Compare(reply!.dt);
        });
    });

    /// <summary>Only a copy that this very game has made makes room for the next one.</summary>
    void Compare(string? packed)
    {
        if (Settings.GetInt(UtilityGame.KeyEnableRestore) == UtilityGame.FALSE)
        {
            if (Settings.GetInt(KeyNotice) == UtilityGame.FALSE) NoticeRestore();
        }
        else if (AllDataSaving.Unpack(packed) is { } copy && Hub.dataPlayerCreated.timeBackupData is { } mine && copy.Profile.timeBackupData is { } theirs && mine.CompareTo(theirs) == 0) Copies.AutoBackupData(null, null);
    }

    void NoticeRestore()
    {
        if (!PopupNeeds.Now.IsTutorialPlaying
            && PopupManager.Instance.OpenNotification(Localize.GetLocalizedString("id_has_data_ask"), () => SceneMainMenu.controls?.loginGameServices.Restore(), isYesNo: true))
            Settings.SetInt(KeyNotice, UtilityGame.TRUE);
        else this.StartDelayMethod(1, NoticeRestore);
    }
}
