using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Registers and builds the scenes of matches.</summary>
public static class MatchScene
{
    /// <summary>Path of the HUD templates; the name of the scene follows.</summary>
    public const string HudPath = "UI/GamePlay/";

    public static void Register(Stage stage)
    {
        Pickups.Register(stage);
        TrapControl.Register(stage);
        MapBuilder.Register(stage);
        Add<ManagerPVEMode>(stage, NameScene.gameplayPVEMode, MapBuilder.Drawings);
        Add<ManagerHeroTryingMode>(stage, NameScene.gameplayHeroTryingMode, MapBuilder.Drawings);
        Add<ManagerRaidMode>(stage, NameScene.gameplayRaidMode, MapBuilder.RaidDrawings);
        Add<ManagerSurvivalMode>(stage, NameScene.gameplayServivalMode, ManagerSurvivalMode.Drawings);
        Add<ManagerTrickMode>(stage, NameScene.gameplayTrickGameMode, ManagerTrickMode.Drawings);
        FightingControlMode.Register(stage);
    }

    /// <param name="drawings">Returns the drawings that the map needs.</param>
    static void Add<T>(Stage stage, NameScene scene, Func<Stage, IEnumerable<string>> drawings) where T : ManagerModeBase, new() =>
        stage.Scenes.Register(scene.ToString(), () => Build<T>(scene), () => Prepare(stage, drawings(stage)));

    /// <summary>Builds the camera, the HUD and the match of a scene.</summary>
    public static void Build<T>(NameScene scene) where T : ManagerModeBase, new()
    {
        var stage = Stage.Current;
        Controls.Bind(stage.Service<Input>());
        var camera = new SceneObject("camera") { Position = new(0, 2.5f) };
        camera.Add<Camera>();
        camera.Add<ManagerStateCamera>();
        var hud = stage.Templates.Has(HudPath + scene) ? stage.Templates.Make(HudPath + scene)!.GetInDescendants<IMatchHud>(hidden: true) : null;
        new SceneObject("match").Add<T>(match =>
        {
            if (hud != null) match.controlUI = hud;
        });
    }

    /// <summary>Loads the drawings before the match begins. Yields the progress from 0 to 1.</summary>
    internal static IEnumerable<float> Prepare(Stage stage, IEnumerable<string> drawings)
    {
        int hero = Math.Clamp(DataSceneManager.Instance.dataPlayer?.h ?? 0, 0, HeroTemplates.Count - 1);
        Effects.Prerender(HeroTemplates.ColourOf(hero));
        Effects.Prerender(Pigment.Vermilion);                   // effects of characters without a colour of their own
        var load = stage.Service<Art>().Load([.. drawings, .. Clothes.DrawingsOf(hero, DataSceneManager.Instance.dataPlayer?.sn ?? -1), "props"]);
        while (!load.IsDone) yield return load.Progress;
    }
}
