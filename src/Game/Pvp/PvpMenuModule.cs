using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>Charges a duel that was left by closing the game, and keeps the hero up to date on the server. Shows a red dot if the hero can fight rivals but
/// never has.</summary>
sealed class PvpMenuModule : MenuModule
{
    public override void OnMenuOpened()
    {
        ControlUpdatePlayerData.Instance.InvokeUpdateDataPlayer();
        ControlUIPVPMainMenu.PayForLeaving();
    }

    public override void UpdateDots()
    {
        var modes = ModeManager.Instance;
        var record = GameManager.Instance.currentDataPlayer;
        if (record == null) return;
        Menu.SetDot(TypeWindowInMainMenu.ArenaMode, modes.CanPlayLadder && !record.isPlayedLadder || modes.CanPlayPVPMode && !record.isPlayedPVP ? -1 : 0);
    }
}
