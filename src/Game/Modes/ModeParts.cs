using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>What this folder adds to a game: the kinds of matches, and what is known before one begins.</summary>
public static class ModeParts
{
    public static void Register(Stage stage)
    {
        stage.AddManager<ModeManager>();
        stage.AddManager<MapLevelManager>();
        stage.AddManager<DataSceneManager>();
        MatchScene.Register(stage);
    }
}
