using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Quests;
using Krelo.Shop;

namespace Krelo.Boot;

/// <summary>All that the game's folders bring to a stage: templates and scenes.</summary>
public static class GameParts
{
    public static void Register(Stage stage)
    {
        CoreParts.Register(stage);
        DataTemplates.Register(stage.Templates);
        Manager<ModeManager>(stage);
        Manager<MapLevelManager>(stage);
        Manager<DataSceneManager>(stage);
        Manager<IAPManager>(stage);
        Manager<AchievementManager>(stage);
        Manager<TutorialUiManager>(stage);
    }

    static void Manager<T>(Stage stage) where T : Component, new() => stage.Templates.Register<T>("Managers/" + typeof(T).Name);
}
