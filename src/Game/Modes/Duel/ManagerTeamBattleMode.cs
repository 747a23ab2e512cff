using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>A duel to look at: both heroes play by themselves, and nothing to drink falls down.</summary>
public sealed class ManagerTeamBattleMode : ManagerPVPMode
{
    protected override TypeMode Mode => TypeMode.TeamBattle;
    protected override string Title => "Game Team Battle Mode";
    public new ManagerMapTeamBattle mapController => (ManagerMapTeamBattle)base.mapController;

    protected override ManagerMapPVP MakeMap() => ManagerMapPVP.Make<ManagerMapTeamBattle>();

    protected override void InitPlayer()
    {
        base.InitPlayer();
        mController.autoController.SetAutoPlayer(true);
        eController!.autoController.SetAutoPlayer(true);
    }
}

public sealed class ManagerMapTeamBattle : ManagerMapPVP
{
    public override void UpdateMap(int mapId) => ShowMap(mapId);
}
