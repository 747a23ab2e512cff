using Krelo.Ui;

namespace Krelo.Quests;

/// <summary>The lists in the street: a red dot while a reward waits.</summary>
sealed class QuestGuest : MenuGuest
{
    public override void Enter()
    {
        AchievementManager.Instance.StartLoad();
        foreach (var deed in new[] { EventID.UpdateQuestProcess, EventID.UpdateAchievementProcess })
            EventDispatcher.Instance!.RegisterListener(deed, (_, _) => Look());
    }

    public override void Look() => Street.Dot(TypeWindowInMainMenu.DailyQuestAchievement,
        QuestManager.Instance.CheckCanClamQuest() || AchievementManager.Instance.IsCanReward ? -1 : 0);
}
