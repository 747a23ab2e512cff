/*
 * Checks a name in three steps: locally in OnSubmitName, then on the server, whose answer goes to
 * OnNameChecked, and finally by sending the hero's data under the new name. The waiting popup
 * stays open from the first request to the last answer. This window may be destroyed meanwhile, so
 * the answers check IsDestroyed before they touch it.
 */
using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>Asks for the hero's name in duels, and whether it is still free. Then it opens the window that needed the name.</summary>
public sealed class ControlUINamePVP : AnimatorPanel
{
    const int MinLength = 4;
    const string AllowedSymbols = " .-_()'?[]";

    /// <summary>The window that needed the name. Both are false if the player only wants another name.</summary>
    public bool isOpenPVP, isOpenLadder;

    DuelNameView view = null!;
    /// <summary>
    /// True while the server checks a name; further clicks on the button then send nothing.
    /// </summary>
    bool isAsking;

    static GameManager Hub => GameManager.Instance;
    static DataPlayer Record => Hub.currentDataPlayer!;
    static PopupManager Popups => PopupManager.Instance;

    protected override void OnCreate()
    {
        view = Object.Add<DuelNameView>(v => v.Build());
        view.Confirm.Clicked += OnSubmitName;
        view.Close.Clicked += Close;
    }

    /// <summary>
    /// Resets both targets, so a caller has to set isOpenPVP or isOpenLadder after this call. If
    /// the window is open already, the view keeps what was typed.
    /// </summary>
    public override void OpenPanelOnly()
    {
        (isOpenPVP, isOpenLadder) = (false, false);
        var hero = Duellist.Of(DuelReport.Hero());
        if (!IsOpened) view.Show(hero.Name == "" ? hero with { Name = Record.Name ?? "" } : hero);         // the current name is proposed
        base.OpenPanelOnly();
    }

    /// <summary>Allows letters, digits and a few signs.</summary>
    public static bool IsNameInputValid(string name) => name != "" && name.All(letter => char.IsAsciiLetterOrDigit(letter) || AllowedSymbols.Contains(letter));

    public void OnSubmitName()
    {
        // Spaces at the ends don't count: " Bob " has 3 letters and is too short.
        var name = view.Name.Text.Trim();
        if (name.Length < MinLength) view.ShowError(Localize.GetLocalizedString("name_length"));
        else if (!IsNameInputValid(name)) view.ShowError(UtilityGame.NameInvalid);
        else if (!isAsking && ServerManager.Instance is { } server)
        {
            isAsking = true;
            Popups.OpenWaiting(UtilityGame.Waiting);
            // The checked name is handed on to the answer, so typing in the meantime can't change
            // what is stored.
            server.CheckRequiredChangeName(Record.GetPVPId(), name, er => OnNameChecked((ErrorCode)er, name));
        }
    }

    void OnNameChecked(ErrorCode code, string name)
    {
        // Reset for every result, so that the player can try again after an error.
        isAsking = false;
        if (code == ErrorCode.Success)
        {
            Record.namePVP = name;
            Hub.GetCurrDataPlayerCreated().Name = Record.Name = name;
            Hub.SaveDataToLocal();
            ControlUpdatePlayerData.Instance.CheckAndUpdatePlayerData();
            UpdateDataEndBattleToServer();
        }
        else if (code == ErrorCode.Change_Name)
        {
            Popups.CloseWaiting();
            if (!IsDestroyed) view.ShowError(UtilityGame.NameExisted);
        }
        else if (code != ErrorCode.Disconnect) ServerManager.Instance!.GetErrorCode((int)code);      // a lost connection was reported already
    }

    /// <summary>Sends the hero to the server, then continues.</summary>
    public void UpdateDataEndBattleToServer() => ServerManager.Instance?.SendEndBattle(DuelReport.Create(), (er, _) =>
    {
        Popups.controlUIWaiting.canCloseWaiting = true;
        if (IsDestroyed)
        {
            Popups.CloseWaiting();
            return;
        }
        // Read before closing, as the next opening resets them.
        var (toDuels, toLadder) = (isOpenPVP, isOpenLadder);
        Close();
        var code = (ErrorCode)er;
        // A timeout is always reported. Other errors stop only the way to the duels; the Ladder is
        // still opened after them.
        if (code == ErrorCode.Time_Out || toDuels && code != ErrorCode.Success)
            Popups.CloseWaiting(() => Popups.OpenNotification(code == ErrorCode.Maintain ? UtilityGame.ServerMaintain : UtilityGame.DisconnectServer));
        else
        {
            Popups.CloseWaiting();
            // Duels win if both targets are set.
            var next = toDuels ? TypeWindowInMainMenu.PVPMainMenu : toLadder ? TypeWindowInMainMenu.Ladder : TypeWindowInMainMenu.None;
            PanelController.Instance?.GetPanelControl<IChecksFirst>(next)?.CheckToOpen();
        }
    }, isNoti: false);
}
