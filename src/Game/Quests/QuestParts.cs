using Krelo.Engine;

namespace Krelo.Quests;

/// <summary>What this folder adds to a game: quests, achievements and lessons.</summary>
public static class QuestParts
{
    public static void Register(Stage stage)
    {
        stage.AddManager<AchievementManager>();
        stage.AddManager<TutorialUiManager>();
    }
}
