using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>The scenes in which matches are played.</summary>
public static class MatchScene
{
    /// <summary>Before the name of the scene: the template of the screen around the fight.</summary>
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

    /// <param name="drawings">What its map will show.</param>
    static void Add<T>(Stage stage, NameScene scene, Func<Stage, IEnumerable<string>> drawings) where T : ManagerModeBase, new() =>
        stage.Scenes.Register(scene.ToString(), () => Build<T>(scene), () => Prepare(stage, drawings(stage)));

    /// <summary>The match comes first: what it decides is seen in the same update.</summary>
    public static void Build<T>(NameScene scene) where T : ManagerModeBase, new()
    {
        var stage = Stage.Current;
        Controls.Bind(stage.Service<Input>());
        var camera = new SceneObject("camera") { Position = new(0, 2.5f) };
        camera.Add<Camera>();
        camera.Add<ManagerStateCamera>();
        var hud = stage.Templates.Has(HudPath + scene) ? stage.Templates.Make(HudPath + scene)!.GetBelow<IMatchHud>(hidden: true) : null;
        new SceneObject("match").Add<T>(match =>
        {
            if (hud != null) match.controlUI = hud;
        });
    }

    /// <summary>Has all that will be seen painted before the match opens.</summary>
    internal static IEnumerable<float> Prepare(Stage stage, IEnumerable<string> drawings)
    {
        int hero = Math.Clamp(DataSceneManager.Instance.dataPlayer?.h ?? 0, 0, HeroTemplates.Count - 1);
        Effects.Warm(HeroTemplates.PigmentOf(hero));
        Effects.Warm(Pigment.Vermilion);                   // the pigment of all who have none of their own
        var load = stage.Service<Art>().Load([.. drawings, .. Clothes.DrawingsOf(hero, DataSceneManager.Instance.dataPlayer?.sn ?? -1), "props"]);
        while (!load.IsDone) yield return load.Progress;
    }
}
