using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Lets the player in at the far end, ties his game to that account, and keeps and fetches its copy.</summary>
public sealed class LoginGameService : Component
{
    const float Moment = 0.3f;

    /// <summary>The first attempt of a visit is made without a word.</summary>
    bool isStart;

    /// <summary>After every login.</summary>
    public event Action? loginSucceededEvent;

    static GameManager Hub => GameManager.Instance;
    static DataCreatePlayer Player => Hub.dataPlayerCreated;
    static PopupManager Popups => PopupManager.Instance;
    Settings Settings => Stage.Service<Settings>();

    static void Say(string text) => Popups.OpenNotification(text);

    protected override void OnStart()
    {
        loginSucceededEvent += LeaderboardManager.Instance.Post;
        Login();
        isStart = true;
    }

    // ---- coming in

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
            if (isAsked) Popups.CloseWaiting(isIn ? null : () => Say(UtilityGame.LoginFall));
            if (isIn) this.StartDelayMethod(Moment, () => Panel?.GoOn());
        });
    }

    static ControlSocial? Panel => PanelController.Instance?.GetControllerUI(TypeWindowInMainMenu.Login) as ControlSocial;

    void SignIn()
    {
        var club = SocialManager.Instance;
        (Player.nameGoogle, Player.isLoggedGoogle) = (club.UserName, true);
        Account.TieGame();                                 // whose file lies here plays here: his game may come from another machine
        FireBaseManager.Instance.SetUserId(Player.GetSocialId());
        Hub.SaveDataPlayerCreated();
        loginSucceededEvent?.Invoke();
    }

    // ---- the copy

    /// <summary>One a day is enough.</summary>
    public void BackUp()
    {
        if (UtilityGame.serverNow is not { } now) Say(UtilityGame.DisconnectServer);
        else if (!Hub.isTest && Player.timeBackupData?.IsSameDay(now) == true) Say(UtilityGame.LimitTimeBackUp);
        else Popups.OpenNotification(UtilityGame.NotiBackUp, () => SaveCloudManager.Instance.BackupAllData(() =>
        {
            Settings.SetInt(UtilityGame.KeyEnableRestore, UtilityGame.TRUE);
            Panel?.UpdateLocalInfo();
        }, () => Panel?.UpdateLocalInfo()), isYesNo: true);
    }

    public void Restore() => SaveCloudManager.Instance.RestoreAllData();
}
