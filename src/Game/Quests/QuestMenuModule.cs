using Krelo.Ui;

namespace Krelo.Quests;

/// <summary>Lights the red dot of the quest window in the main menu while a reward can be claimed.</summary>
sealed class QuestMenuModule : MenuModule
{
    public override void OnMenuOpened()
    {
        AchievementManager.Instance.StartLoad();
        foreach (var deed in new[] { EventID.UpdateQuestProcess, EventID.UpdateAchievementProcess })
            EventDispatcher.Instance!.RegisterListener(deed, (_, _) => UpdateDots());
    }

    public override void UpdateDots() => Menu.SetDot(TypeWindowInMainMenu.DailyQuestAchievement,
        QuestManager.Instance.CheckCanClamQuest() || AchievementManager.Instance.IsCanReward ? -1 : 0);
}
