using Krelo.Engine;

namespace Krelo.Core;

/// <summary>What this folder adds to a game: managers that can be asked for.</summary>
public static class CoreParts
{
    public static void Register(Stage stage)
    {
        stage.Templates.Register<LanguageManager>("Managers/LanguageManager");
        stage.Templates.Register<PlayerPrefManager>("Managers/PlayerPrefManager");
    }
}
