/*
 * Ties scenes to their HUDs by registering templates under MatchScene.HudPath plus the scene. The
 * try-out and raid scenes share the HUD of the PVE mode, and Add has each HUD built by the
 * callback it registers.
 */
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.MatchUi;

/// <summary>Registers the HUDs of all game modes.</summary>
public static class MatchUiParts
{
    public static void Register(Stage stage)
    {
        Add<ControlUIPVE>(stage, NameScene.gameplayPVEMode);
        Add<ControlUIPVE>(stage, NameScene.gameplayHeroTryingMode);
        Add<ControlUIPVE>(stage, NameScene.gameplayRaidMode);
        Add<ControlUISurvival>(stage, NameScene.gameplayServivalMode);
        Add<ControlUITrickMode>(stage, NameScene.gameplayTrickGameMode);
        // The duel HUD comes from its own factory, so Build isn't called from here.
        stage.Templates.Register(MatchScene.HudPath + NameScene.gameplayPVPMode, ControlUIPVP.Make);
    }

    static void Add<T>(Stage stage, NameScene scene) where T : ControlUIModeBase, new() =>
        stage.Templates.Register<T>(MatchScene.HudPath + scene, hud => hud.Build());
}
