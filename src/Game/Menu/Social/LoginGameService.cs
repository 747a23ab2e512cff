using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Logs the player in, connects his game with the account, and handles its backup.</summary>
public sealed class LoginGameService : Component
{
    const float ContinueDelay = 0.3f;

    /// <summary>False during the automatic login of a visit, which shows no messages.</summary>
    bool isStart;

    /// <summary>Raised after every login.</summary>
    public event Action? loginSucceededEvent;

    static GameManager Hub => GameManager.Instance;
    static DataCreatePlayer Player => Hub.dataPlayerCreated;
    static PopupManager Popups => PopupManager.Instance;
    Settings Settings => Stage.Service<Settings>();

    static void Notify(string text) => Popups.OpenNotification(text);

    protected override void OnStart()
    {
        loginSucceededEvent += LeaderboardManager.Instance.Post;
        Login();
        isStart = true;
    }

    // ---- login

    public void Login()
    {
        if (SocialManager.Instance.IsLogin)
        {
            SignIn();
            return;
        }
        bool isAsked = isStart;
        if (isAsked) Popups.OpenWaiting(UtilityGame.Waiting);
        SocialManager.Instance.Login(isIn =>
        {
            if (isIn) SignIn();
            if (isAsked) Popups.CloseWaiting(isIn ? null : () => Notify(UtilityGame.LoginFall));
            if (isIn) this.StartDelayMethod(ContinueDelay, () => Panel?.ContinueAfterLogin());
        });
    }

    static ControlSocial? Panel => PanelController.Instance?.GetControllerUI(TypeWindowInMainMenu.Login) as ControlSocial;

    void SignIn()
    {
        var club = SocialManager.Instance;
        Player.nameGoogle = club.UserName;
        Player.isLoggedGoogle = true;
        Account.AdoptGame();                                 // the save may come from another machine
        FireBaseManager.Instance.SetUserId(Player.GetSocialId());
        Hub.SaveDataPlayerCreated();
        loginSucceededEvent?.Invoke();
    }

    // ---- backup

    /// <summary>Makes a backup if the player confirms it. There is at most one per day.</summary>
    public void BackUp()
    {
        if (UtilityGame.serverNow is not { } now) Notify(UtilityGame.DisconnectServer);
        else if (!Hub.isTest && Player.timeBackupData?.IsSameDay(now) == true) Notify(UtilityGame.LimitTimeBackUp);
        else Popups.OpenNotification(UtilityGame.NotiBackUp, () => SaveCloudManager.Instance.BackupAllData(() =>
        {
            Settings.SetInt(UtilityGame.KeyEnableRestore, UtilityGame.TRUE);
            Panel?.UpdateLocalInfo();
        }, () => Panel?.UpdateLocalInfo()), isYesNo: true);
    }

    public void Restore() => SaveCloudManager.Instance.RestoreAllData();
}
