using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The ways into a match.</summary>
public static class StageParts
{
    public static void Register(Stage stage)
    {
        stage.AddWindow<ControlMapLevel>(TypeWindowInMainMenu.MapSelect);
        stage.AddWindow<ControlRequestMap>(TypeWindowInMainMenu.MapRequest);
    }
}
