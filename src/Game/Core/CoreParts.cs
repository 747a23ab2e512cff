using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Registers the managers of this folder and the loading scene.</summary>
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
