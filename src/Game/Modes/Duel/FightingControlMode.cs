/*
 * Registers the duel scene with the engine and later loads it for a prepared duel. The current
 * mode must be set before entering, because it selects both the text shown with the destination
 * and the mode class that is built. The arena and the rival come from shared scene data, so they
 * must be stored by then too.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>The scene of all duels. The current mode decides which kind of duel it runs.</summary>
public static class FightingControlMode
{
    public static void Register(Stage stage)
    {
        FallingTrap.Register(stage);
        ManagerMapPVP.Register(stage);
        stage.Scenes.Register(nameof(NameScene.gameplayPVPMode), Build, () => MatchScene.Prepare(stage, Drawings(stage)));
    }

    /// <summary>Loads the scene for the duel that was prepared.</summary>
    public static bool Enter()
    {
        var way = ModeManager.Instance.CurrentModePlay == TypeMode.Ladder ? "unlock_ladder" : "unlock_pvp";
        SceneManager.Instance.Destination = new(ManagerMapPVP.LandOf(ManagerPVPMode.mapId), Localize.GetLocalizedString(way));
        return SceneManager.Instance.LoadScence(NameScene.gameplayPVPMode, SysnScene: true);
    }

    public static void Build()
    {
        switch (ModeManager.Instance.CurrentModePlay)
        {
            case TypeMode.Ladder: MatchScene.Build<ManagerLadderMode>(NameScene.gameplayPVPMode); break;
            case TypeMode.TeamBattle: MatchScene.Build<ManagerTeamBattleMode>(NameScene.gameplayPVPMode); break;
            // Team battles and Ladder fights aside, whatever mode is current gets the plain duel.
            default: MatchScene.Build<ManagerPVPMode>(NameScene.gameplayPVPMode); break;
        }
    }

    static IEnumerable<string> Drawings(Stage stage)
    {
        // A missing rival becomes a default one, as its fields are read below.
        var rival = DataSceneManager.Instance.dataEnemy ?? new();
        Effects.Prerender(HeroTemplates.ColourOf(rival.h));
        return [.. Land.Drawings(stage, ManagerMapPVP.LandOf(ManagerPVPMode.mapId)), .. Clothes.DrawingsOf(rival.h, rival.sn)];
    }
}
