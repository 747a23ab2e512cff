/*
 * Makes the duels and the Ladder available on a stage by registering the manager of player data,
 * the windows and the menu module.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>Registers the windows of the duels and of the Ladder.</summary>
public static class PvpParts
{
    public static void Register(Stage stage)
    {
        stage.AddManager<ControlUpdatePlayerData>();
        stage.AddWindow<ControlUIPVPMode>(TypeWindowInMainMenu.ArenaMode);
        stage.AddWindow<ControlUIPVPMainMenu>(TypeWindowInMainMenu.PVPMainMenu);
        // The key must match the lookup elsewhere: WayIn asks for a ControlUINamePVP under this
        // same value.
        stage.AddWindow<ControlUINamePVP>(TypeWindowInMainMenu.InputNamePVP);
        stage.AddWindow<ControlUIPVPReward>(TypeWindowInMainMenu.RewardPVP);
        stage.AddWindow<ControlUILeaderBoardRewardPVP>(TypeWindowInMainMenu.LeaderboardPVP);
        stage.AddWindow<ControlUILadder>(TypeWindowInMainMenu.Ladder);
        stage.AddWindow<ControlUILadderReward>(TypeWindowInMainMenu.LadderReward);
        stage.Service<MenuModules>().Add(new PvpMenuModule());
    }
}
