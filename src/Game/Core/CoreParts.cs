using Krelo.Engine;

namespace Krelo.Core;

/// <summary>What this folder adds to a game: managers that can be asked for, and the loading scene.</summary>
public static class CoreParts
{
    public static void Register(Stage stage)
    {
        stage.AddManager<LanguageManager>();
        stage.AddManager<PlayerPrefManager>();
        stage.AddManager<SceneManager>();
        stage.AddManager<SoundManager>();
        stage.Scenes.Register(nameof(NameScene.loadingScene), Loading.Build, Loading.Cover);
    }
}
