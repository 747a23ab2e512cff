using Krelo.Data;
using Krelo.Modes;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>Gifts for stages that were won since the event began, and one for all of them.</summary>
sealed class ControlTabLimitedEventStage : EventTab<StagesPage>
{
    EventStageData[] shown = [];

    static List<int> Taken => Account.dataEventStage.allRewardStageReceived;

    static GoalState StateOf(EventStageData goal) =>
        Taken.Contains(goal.id) ? GoalState.Taken : Account.dataEventStage.allIdEventStageComplete.Contains(goal.id) ? GoalState.Ready : GoalState.Ahead;

    protected override void Init(StagesPage page) => page.Goals.Taken += row => Claim(shown[row]);

    protected override void InitData(StagesPage page)
    {
        shown = [.. Tables.allDataEventStage.OrderBy(goal => Taken.Contains(goal.id)).ThenBy(goal => goal.GetIdStage)];
        var next = Array.Find(shown, goal => goal.typeMap != TypeLevelMap.None && StateOf(goal) == GoalState.Ahead);
        page.ShowRunner(Hub.selectedHeroId, MapLevelManager.Instance.listAllMap[next?.map ?? 0].land);
        var rows = page.Goals.Rows(shown.Length);
        for (int i = 0; i < shown.Length; i++) rows[i].Show(NameOf(shown[i]), 0, 0, Payment.Look(shown[i].rewardItems), StateOf(shown[i]), Text("not_yet"));
    }

    /// <summary>"1-15 Almost Village, Ink": the difficulty is the row's own.</summary>
    static string NameOf(EventStageData goal) => goal.typeMap == TypeLevelMap.None ? Text("pass_all_stage")
        : Text("stage_goal", goal.map + 1, goal.stage + 1, Text("map_name_" + goal.map), UtilityGame.GetLocalizeTypeLevelMap(goal.typeMap));

    void Claim(EventStageData goal)
    {
        if (StateOf(goal) != GoalState.Ready) return;
        Taken.Add(goal.id);
        Renew();
        Payment.Hand(goal.rewardItems, "event_stage_title", FireBaseManager.Instance.ParamClaimStageEvent + goal.id);
    }
}
