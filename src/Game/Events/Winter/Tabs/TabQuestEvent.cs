/*
 * Lists the winter quests and grants their rewards. A claimed row is looked up in the list from
 * the last refresh, so rows and list must keep the same order.
 */
using Krelo.Data;

namespace Krelo.Events;

/// <summary>Controls the quest page of the winter event.</summary>
sealed class TabQuestEvent : EventTab<WinterQuestsPage>
{
    QuestElement[] shown = [];

    protected override void Init(WinterQuestsPage page) => page.Goals.Claimed += row => Claim(shown[row]);

    protected override void InitData(WinterQuestsPage page)
    {
        // False sorts before true: quests ready to claim come first, then unfinished ones, then
        // those already rewarded.
        shown = [.. WinterQuests.Quests.OrderBy(WinterQuests.IsRewarded).ThenBy(quest => !WinterQuests.IsComplete(quest))];
        var rows = page.Goals.Rows(shown.Length);
        for (int i = 0; i < shown.Length; i++)
            rows[i].Show(NameOf(shown[i]), WinterQuests.Value(shown[i]), WinterQuests.Required(shown[i]), EventRewards.RewardsOf(WinterQuests.GiftOf(shown[i])),
                WinterQuests.IsRewarded(shown[i]) ? GoalState.Claimed
                    : WinterQuests.IsComplete(shown[i]) ? GoalState.Ready : GoalState.NotReached, Text("not_yet"));
    }

    static string NameOf(QuestElement quest)
    {
        // This text has the number 200 written into it, so a quest for 500 replaces "200" by
        // "500".
        if (quest.type == QuestType.KillMonster) return Text("achievement_combative_i").Replace("200", $"{quest.required}");
        return Text(QuestKind.Of(quest.type).Text, quest.required, quest.required);
    }

    void Claim(QuestElement quest)
    {
        // A refused claim ends here, before anything is granted.
        if (!WinterQuests.Claim(quest)) return;
        EventRewards.GrantAndShow(WinterQuests.GiftOf(quest), "winter_quest");
        Refresh();
    }
}
