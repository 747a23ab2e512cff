using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Registers the managers and scenes of all game modes.</summary>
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
