using Krelo.Engine;

namespace Krelo.Menu;

/// <summary>What this folder adds to a game: the street between the fights, and the ways into them.</summary>
public static class MenuParts
{
    public static void Register(Stage stage)
    {
        SceneMainMenu.Register(stage);
    }
}
