using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>The requirements for duels and for the Ladder: a level, an account, a name, and the permission of the server.</summary>
static class EntryRequirements
{
    static GameManager Hub => GameManager.Instance;
    static PopupManager Popups => PopupManager.Instance;

    static void Notify(string text) => Popups.OpenNotification(text);

    /// <summary>Checks the requirements, and tells the player what is missing.</summary>
    /// <param name="level">Required level as it is displayed, counted from 1.</param>
    /// <param name="again">Called after a login, to check again.</param>
    /// <param name="name">Called with the window that asks for a name, to set what follows.</param>
    /// <param name="enter">Called when all requirements are met. The waiting popup is still open.</param>
    public static void Check(int level, Action again, Action<ControlUINamePVP> name, Action enter)
    {
        if (Hub.HeroLv.Lv + 1 < level) Notify(UtilityGame.Format(UtilityGame.TryPlayPVPMode, level));
        else if (!Hub.dataPlayerCreated.isLoggedGoogle) Popups.OpenNotification(UtilityGame.LoginGoogle, actionClose: () => LogIn(again));
        else CheckWithServer(name, enter);
    }

    static void LogIn(Action again)
    {
        if (PanelController.Instance is not { } menu || menu.GetPanelControl<ILoginWindow>(TypeWindowInMainMenu.Login) is not { } login)
            return;
        login.AfterLogin = again;
        menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.Login);
    }

    static void CheckWithServer(Action<ControlUINamePVP> name, Action enter)
    {
        if (Hub.currentDataPlayer is not { } record || ServerManager.Instance is not { } server)
            return;
        var menu = PanelController.Instance;
        Popups.OpenWaiting(UtilityGame.Waiting);
        server.CheckValidJoinPVP(record.GetPVPId(), record.namePVP, er =>
        {
            var code = (ErrorCode)er;
            if (PanelController.Instance != menu) Popups.CloseWaiting();
            else if (code == ErrorCode.Change_Name || record.namePVP == "" && code is not (ErrorCode.Version_Old or ErrorCode.Disconnect))
                Popups.CloseWaiting(() => AskName(name));
            else if (code == ErrorCode.Success)
            {
                TakeName(record);
                enter();
            }
            else Popups.CloseWaiting(() => Refuse(code));
        });
    }

    static void Refuse(ErrorCode code)
    {
        if (code == ErrorCode.Version_Old) Popups.OpenNotification(UtilityGame.UpdateVersion, () => { }, isYesNo: true);
        else
            Notify(code switch { ErrorCode.Maintain => UtilityGame.ServerMaintain, ErrorCode.Cheated => UtilityGame.BannedUser,
                _ => UtilityGame.DisconnectServer });
    }

    static void AskName(Action<ControlUINamePVP> name)
    {
        if (PanelController.Instance is not { } menu || menu.GetPanelControl<ControlUINamePVP>(TypeWindowInMainMenu.InputNamePVP) is not { } window)
            return;
        menu.OpenPopupAndCloseParent(TypeWindowInMainMenu.InputNamePVP);
        name(window);
    }

    /// <summary>Gives the hero the name that the server knows.</summary>
    static void TakeName(DataPlayer record)
    {
        if (record.IsNamePVPEqualNamePlayer) return;
        Hub.GetCurrDataPlayerCreated().Name = record.Name = record.namePVP;
        Hub.SaveDataToLocal();
    }
}
