/*
 * Adds the managers, one window and its menu module to the given stage.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Quests;

/// <summary>Registers quests, achievements and tutorials.</summary>
public static class QuestParts
{
    public static void Register(Stage stage)
    {
        stage.AddManager<AchievementManager>();
        stage.AddManager<QuestManager>();
        stage.AddManager<TutorialUiManager>();
        stage.AddWindow<PanelQuestAchievement>(TypeWindowInMainMenu.DailyQuestAchievement);
        // Sets its dot under the window's key, DailyQuestAchievement, so change both together.
        stage.Service<MenuModules>().Add(new QuestMenuModule());
    }
}
