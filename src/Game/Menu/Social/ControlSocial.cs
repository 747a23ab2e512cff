/*
 * Passes the clicks of the account view to the login service of the main menu, and fills in the
 * account and the last backup on opening and after a login. A caller may leave an action in
 * AfterLogin; LoginGameService calls ContinueAfterLogin shortly after a login, which closes the
 * window and runs it. Closing the window otherwise drops the action.
 */
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The window of the account and its backup.</summary>
public sealed class ControlSocial : AnimatorPanel, ILoginWindow
{
    AccountView view = null!;

    public Action? AfterLogin { get; set; }

    static LoginGameService? LoginService => SceneMainMenu.controls?.loginGameServices;

    protected override void OnCreate()
    {
        view = Object.Add<AccountView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.Login.Clicked += () => LoginService?.Login();
        view.BackUp.Clicked += () => LoginService?.BackUp();
        view.Restore.Clicked += () => LoginService?.Restore();
        // Subscribes only if the service exists by now. The buttons above look it up at each click
        // instead.
        if (LoginService is { } desk) desk.loginSucceededEvent += UpdateLocalInfo;
    }

    public override void OpenPanelOnly()
    {
        UpdateLocalInfo();
        base.OpenPanelOnly();
    }

    public override void Close()
    {
        AfterLogin = null;
        base.Close();
    }

    /// <summary>Called after a login. Continues with what the player was doing when he was sent here.</summary>
    internal void ContinueAfterLogin()
    {
        if (AfterLogin is not { } next) return;
        // The action was copied to next before this, because Close sets AfterLogin to null.
        Close();
        next();
    }

    public void UpdateLocalInfo()
    {
        if (this is not { IsDestroyed: false }) return;
        var hub = GameManager.Instance;
        var player = hub.dataPlayerCreated;
        var copied = SaveCloudManager.Instance.LastBackup?.ToString() ?? Localize.GetLocalizedString("no_copy_yet");
        view.Hero = hub.selectedHeroId;
        view.Folder = Stage.Options.Data ?? "";
        view.Show(player.isLoggedGoogle ? TypedText.Escape(player.nameGoogle ?? "") : null, picture: null, player.GetSocialId(), copied,
            $"v{UtilityGame.GetVersion()}{(hub.isBuyVersion ? 'p' : 'f')}", UtilityGame.LoginToBackup);
    }
}
