using Krelo.Engine;

namespace Krelo.Core;

/// <summary>What this folder adds to a game: managers that can be asked for, and the loading scene.</summary>
public static class CoreParts
{
    public static void Register(Stage stage)
    {
        stage.Templates.Register<LanguageManager>("Managers/LanguageManager");
        stage.Templates.Register<PlayerPrefManager>("Managers/PlayerPrefManager");
        stage.Templates.Register<SceneManager>("Managers/SceneManager");
        stage.Templates.Register<SoundManager>("Managers/SoundManager");
        stage.Scenes.Register(nameof(NameScene.loadingScene), Loading.Build, Loading.Cover);
    }
}
