using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Modes;

/// <summary>A duel to look at: both heroes play by themselves, and nothing to drink falls down.</summary>
public sealed class ManagerTeamBattleMode : ManagerPVPMode
{
    protected override TypeMode Mode => TypeMode.TeamBattle;
    protected override string Title => "Game Team Battle Mode";
    public new ManagerMapTeamBattle mapController => (ManagerMapTeamBattle)base.mapController;

    /// <summary>No door of the game leads here, only a press of the makers: the hero meets somebody about as strong as he is.</summary>
    public static void Begin()
    {
        var names = Data.generalGameData.allName;
        var rival = Hub.GetBotFindMatching($"{names.firstName[0]} {names.lastName[0]}");
        var hero = Record.Read<DataPlayerInGamePlay>(StringCompressor.DecompressString(rival.dt));
        hero.n = rival.na;
        ModeManager.Instance.CurrentModePlay = TypeMode.TeamBattle;
        HandOver.SaveDataPVP(RandNumber.Random(0, countMapRandom), hero);
        FightingControlMode.Enter();
    }

    protected override ManagerMapPVP MakeMap() => ManagerMapPVP.Make<ManagerMapTeamBattle>();

    /// <summary>The screen sets the player's hero to what its switches say; here they mean nothing.</summary>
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
