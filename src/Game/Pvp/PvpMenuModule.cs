using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>Shows a red dot if the hero can fight rivals but never has. Also starts to keep him up to date on the server.</summary>
sealed class PvpMenuModule : MenuModule
{
    public override void Enter() => ControlUpdatePlayerData.Instance.InvokeUpdateDataPlayer();

    public override void UpdateDots()
    {
        var (modes, record) = (ModeManager.Instance, GameManager.Instance.currentDataPlayer);
        if (record == null) return;
        Street.Dot(TypeWindowInMainMenu.ArenaMode, modes.CanPlayLadder && !record.isPlayedLadder || modes.CanPlayPVPMode && !record.isPlayedPVP ? -1 : 0);
    }
}
