using Krelo.Engine;

namespace Krelo.Core;

/// <summary>The scenes. Each is registered under the name of its member.</summary>
public enum NameScene
{
    loadingMenu, SelectCharacter, mainMenu, gameplayPVEMode, gameplayRaidMode, gameplayServivalMode, gameplayTrickGameMode, gameplayPVPMode,
    gameplayHeroTryingMode, loadingScene,
}

/// <summary>What the main menu opens when the player returns to it.</summary>
public enum TypeEventScene
{
    None, OpenMap, OpenStage, OpenSurvival, OpenTrickMode, OpenPVP, OpenLadder, OpenRaid, OpenAccessories, OpenUpdateChar, OpenUpgradeSkill, OpenEasyGold,
}

/// <summary>A scene and its music; null if the scene selects its music itself.</summary>
public sealed record SceneData(NameScene nameScene, string? bgmAudio);

/// <summary>Switches between scenes.</summary>
public sealed class SceneManager : SingletonMonoDontDestroy<SceneManager>
{
    public TypeEventScene eventChangeScene;

    public readonly List<SceneData> listScene =
    [
        new(NameScene.loadingMenu, "title"),
        new(NameScene.SelectCharacter, "title"),
        new(NameScene.mainMenu, "menu"),
        new(NameScene.gameplayPVEMode, bgmAudio: null),                  // depends on the stage
        new(NameScene.gameplayRaidMode, "survival"),
        new(NameScene.gameplayServivalMode, "survival"),
        new(NameScene.gameplayTrickGameMode, "trick_wheel"),
        new(NameScene.gameplayPVPMode, "duel"),
        new(NameScene.gameplayHeroTryingMode, bgmAudio: null),
    ];

    /// <summary>The open scene; <see cref="NameScene.loadingScene"/> during a switch.</summary>
    public NameScene CurrentScene { get; set; }

    /// <summary>What the next loading scene shows. Optional, and reset after one use.</summary>
    public Destination? Destination { get; set; }

    /// <summary>Returns the current hero and the equipped costume, or -1 without one.</summary>
    public Func<(int Hero, int Costume)> CurrentHero { get; set; } = () => (0, -1);

    /// <summary>Returns the looks, 0 to 4, of the current hero's weapon and armour.</summary>
    public Func<(int Weapon, int Armour)> HeroGear { get; set; } = () => default;

    /// <summary>Returns the current hero's level, from 0; also 0 if there is no hero yet.</summary>
    public Func<int> HeroLevel { get; set; } = () => 0;

    /// <summary>Raised before the scene is left, so that its pending work can be cancelled.</summary>
    public event Action? Leaving;

    protected override void OnCreate() => className = "SceneManager";

    public void Init() { }

    /// <summary>Switches to another scene. Returns false, without any effect, if it doesn't exist.</summary>
    /// <param name="SysnScene">Whether to show the loading scene meanwhile.</param>
    public bool LoadScence(NameScene nameScene, bool SysnScene) => LoadScence(GetSceneName(nameScene), SysnScene);

    public bool LoadScence(string nameScene, bool SysnScene)
    {
        if (listScene.Find(scene => GetSceneName(scene.nameScene) == nameScene) is not { } target || !Stage.Scenes.Has(nameScene))
        {
            Log.Info("Don't have same scence to load!");
            return false;
        }
        Leaving?.Invoke();
        SoundManager.bgmAudio = target.bgmAudio;
        if (SysnScene)
        {
            Loading.SetSceneName(target.nameScene);
            CurrentScene = NameScene.loadingScene;
            nameScene = GetSceneName(CurrentScene);
        }
        Stage.Scenes.Load(nameScene);
        return true;
    }

    public string GetSceneName(NameScene nameScene) => nameScene.ToString();
}
