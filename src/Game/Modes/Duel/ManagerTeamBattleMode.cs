using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Modes;

/// <summary>A duel for watching: the AI controls both heroes, and no potions drop.</summary>
public sealed class ManagerTeamBattleMode : ManagerPVPMode
{
    protected override TypeMode Mode => TypeMode.TeamBattle;
    protected override string Title => "Game Team Battle Mode";
    public new ManagerMapTeamBattle mapController => (ManagerMapTeamBattle)base.mapController;

    /// <summary>Starts such a duel against a rival of about the same strength. Only the developer tools call it.</summary>
    public static void Begin()
    {
        var names = Data.generalGameData.allName;
        var rival = Hub.GetBotFindMatching($"{names.firstName[0]} {names.lastName[0]}");
        var hero = Record.Read<DataPlayerInGamePlay>(StringCompressor.DecompressString(rival.dt));
        hero.n = rival.na;
        ModeManager.Instance.CurrentModePlay = TypeMode.TeamBattle;
        SceneData.SaveDataPVP(RandNumber.Random(0, countMapRandom), hero);
        FightingControlMode.Enter();
    }

    protected override ManagerMapPVP MakeMap() => ManagerMapPVP.Make<ManagerMapTeamBattle>();

    /// <summary>The HUD applies its auto-play switches to the player's hero. Here the AI always controls both heroes.</summary>
    protected override void UpdateUI()
    {
        base.UpdateUI();
        mController.autoController.SetAutoPlayer(true);
        eController!.autoController.SetAutoPlayer(true);
    }
}

public sealed class ManagerMapTeamBattle : ManagerMapPVP
{
    public override void UpdateMap(int mapId) => ShowMap(mapId);
}
