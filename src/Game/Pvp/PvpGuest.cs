using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>A red dot where one may fight rivals and never has; and from the first visit on, rivals meet the hero as he is now.</summary>
sealed class PvpGuest : MenuGuest
{
    public override void Enter() => ControlUpdatePlayerData.Instance.InvokeUpdateDataPlayer();

    public override void Look()
    {
        var (modes, record) = (ModeManager.Instance, GameManager.Instance.currentDataPlayer);
        if (record == null) return;
        Street.Dot(TypeWindowInMainMenu.ArenaMode, modes.CanPlayLadder && !record.isPlayedLadder || modes.CanPlayPVPMode && !record.isPlayedPVP ? -1 : 0);
    }
}
