using Krelo.Engine;

namespace Krelo.Online;

/// <summary>What this folder adds to a game: the connection to the game server.</summary>
public static class OnlineParts
{
    public static void Register(Stage stage) => stage.Templates.Register<SaveCloudService>("Managers/SaveCloudManager");
}
