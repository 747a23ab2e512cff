using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>What is asked of everybody who wants to meet rivals, in duels and on the Ladder: a level, an account, a name, and whether
/// the far end lets him in.</summary>
static class WayIn
{
    static GameManager Hub => GameManager.Instance;
    static PopupManager Popups => PopupManager.Instance;

    static void Say(string text) => Popups.OpenNotification(text);

    /// <summary>Tells the player what is missing, or lets him in.</summary>
    /// <param name="level">From this one on, as it is shown.</param>
    /// <param name="again">Comes back here, when he has logged in.</param>
    /// <param name="name">Is told where to go on when he has chosen a name.</param>
    /// <param name="enter">The sign of waiting is still there.</param>
    public static void Check(int level, Action again, Action<ControlUINamePVP> name, Action enter)
    {
        if (Hub.HeroLv.Lv + 1 < level) Say(UtilityGame.Format(UtilityGame.TryPlayPVPMode, level));
        else if (!Hub.dataPlayerCreated.isLoggedGoogle) Popups.OpenNotification(UtilityGame.LoginGoogle, actionClose: () => LogIn(again));
        else Ask(name, enter);
    }

    static void LogIn(Action again)
    {
        if (PanelController.Instance is not { } menu || menu.GetPanelControl<ILoginDoor>(TypeWindowInMainMenu.Login) is not { } login) return;
        login.Then = again;
        menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.Login);
    }

    static void Ask(Action<ControlUINamePVP> name, Action enter)
    {
        if (Hub.currentDataPlayer is not { } record || ServerManager.Instance is not { } server) return;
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
            Say(code switch { ErrorCode.Maintain => UtilityGame.ServerMaintain, ErrorCode.Cheated => UtilityGame.BannedUser,
                _ => UtilityGame.DisconnectServer });
    }

    static void AskName(Action<ControlUINamePVP> name)
    {
        if (PanelController.Instance is not { } menu || menu.GetPanelControl<ControlUINamePVP>(TypeWindowInMainMenu.InputNamePVP) is not { } window) return;
        menu.OpenPopupAndCloseParent(TypeWindowInMainMenu.InputNamePVP);
        name(window);
    }

    /// <summary>Here the hero bears the name under which rivals know him.</summary>
    static void TakeName(DataPlayer record)
    {
        if (record.IsNamePVPEqualNamePlayer) return;
        Hub.GetCurrDataPlayerCreated().Name = record.Name = record.namePVP;
        Hub.SaveDataToLocal();
    }
}
