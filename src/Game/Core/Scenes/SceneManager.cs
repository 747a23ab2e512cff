using Krelo.Engine;

namespace Krelo.Core;

/// <summary>The scenes; each is registered under its very name.</summary>
public enum NameScene
{
    loadingMenu, SelectCharacter, mainMenu, gameplayPVEMode, gameplayRaidMode, gameplayServivalMode, gameplayTrickGameMode, gameplayPVPMode,
    gameplayHeroTryingMode, loadingScene,
}

/// <summary>What the main menu opens when the player comes back to it.</summary>
public enum TypeEventScene
{
    None, OpenMap, OpenStage, OpenSurvival, OpenTrickMode, OpenPVP, OpenLadder, OpenRaid, OpenAccessories, OpenUpdateChar, OpenUpgradeSkill, OpenEasyGold,
}

/// <summary>A scene and its music.</summary>
public sealed record SceneData(NameScene nameScene, string? bgmAudio);

/// <summary>The one way from scene to scene.</summary>
public sealed class SceneManager : SingletonMonoDontDestroy<SceneManager>
{
    public TypeEventScene eventChangeScene;

    public readonly List<SceneData> listScene =
    [
        new(NameScene.loadingMenu, "title"),
        new(NameScene.SelectCharacter, "title"),
        new(NameScene.mainMenu, "menu"),
        new(NameScene.gameplayPVEMode, null),                  // a stage brings its own music
        new(NameScene.gameplayRaidMode, "survival"),
        new(NameScene.gameplayServivalMode, "survival"),
        new(NameScene.gameplayTrickGameMode, "trick_wheel"),
        new(NameScene.gameplayPVPMode, "duel"),
        new(NameScene.gameplayHeroTryingMode, null),
    ];

    /// <summary>The scene that is open; <see cref="NameScene.loadingScene"/> on the way from one to the next.</summary>
    public NameScene CurrentScene { get; set; }

    /// <summary>What the loading scene shows; whoever leads somewhere may set it before. It is used once.</summary>
    public Journey? Journey { get; set; }

    /// <summary>The hero who plays, and his costume or -1: he runs through the loading scene.</summary>
    public Func<(int Hero, int Costume)> WhoGoes { get; set; } = () => (0, -1);

    /// <summary>The looks that his weapon and his armour have reached.</summary>
    public Func<(int Weapon, int Armour)> HisGear { get; set; } = () => default;

    /// <summary>From 0, also before there is a hero.</summary>
    public Func<int> HisLevel { get; set; } = () => 0;

    /// <summary>The scene is about to be left: work that belongs to it should end.</summary>
    public event Action? Leaving;

    protected override void OnCreate() => className = "SceneManager";

    public void Init() { }

    /// <summary>Goes to another scene; false, with nothing changed, if there is no such scene.</summary>
    /// <param name="SysnScene">By way of the loading scene.</param>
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
