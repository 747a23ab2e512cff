/*
 * Rewards the player for winning the stages listed in a table, plus a goal of type None for
 * completing the whole list. Count is the entry for a won stage and stores the ids of the goals
 * reached in State. StateOf combines those ids with the claimed ones, and the page and Claim go by
 * its result. InitData sorts the goals into `shown`, which turns the row of a claim back into its
 * goal.
 */
using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>Event with rewards for stages won since its start, and another one for winning all of them.</summary>
sealed class ControlTabLimitedEventStage : EventTab<StagesPage>, ILimitedEvent
{
    EventStageData[] shown = [];

    static UserDataEventStage State => Account.dataEventStage;
    static List<int> ClaimedIds => State.allRewardStageReceived;

    public (string Icon, string Name) TabLabel => ("running-ninja", "event_stage_title");
    public LimitedEventRecord Record => State;
    public ref bool SeenFlag(DataDailyLocal day) => ref day.wasNotiLimitedEventStage;
    public LimitedEventTab? SelectedAfter => LimitedEventTab.EventLogin;
    /// <summary>
    /// The subtraction works because ids are added once to either list, and a goal must be reached
    /// before it can be claimed.
    /// </summary>
    public int Waiting => State.allIdEventStageComplete.Count - ClaimedIds.Count;

    public void OnStarted(bool isFirst)
    {
        State.allIdEventStageComplete = [];
        State.allRewardStageReceived = [];
    }

    /// <summary>Counts a stage that was won or swept. The goal without a land is reached when all others are.</summary>
    public static void Count(TypeLevelMap typeMap, int mapId, int stageId)
    {
        // This is the stored list itself, so adding to it changes the progress.
        var done = State.allIdEventStageComplete;
        // A temporary goal computes the key with the same property as the table's goals, so the
        // two can be compared.
        int key = new EventStageData { typeMap = typeMap, map = mapId, stage = stageId }.GetIdStage;
        foreach (var goal in Tables.allDataEventStage)
            if (goal.typeMap != TypeLevelMap.None && goal.GetIdStage == key && !done.Contains(goal.id))
                done.Add(goal.id);
        var whole = Tables.allDataEventStage.FindLast(goal => goal.typeMap == TypeLevelMap.None);
        // Checked after the loop, so the win that completes the last stage also unlocks the
        // overall goal in the same call. Goals of type None are passed over, as they would
        // otherwise wait for themselves.
        bool isAll = Tables.allDataEventStage.TrueForAll(goal => goal.typeMap == TypeLevelMap.None || done.Contains(goal.id));
        if (whole != null && isAll && !done.Contains(whole.id)) done.Add(whole.id);
        Hub.SaveDataPlayerCreated();
    }

    static GoalState StateOf(EventStageData goal) =>
        ClaimedIds.Contains(goal.id) ? GoalState.Claimed : State.allIdEventStageComplete.Contains(goal.id) ? GoalState.Ready : GoalState.NotReached;

    protected override void Init(StagesPage page) => page.Goals.Claimed += row => Claim(shown[row]);

    protected override void InitData(StagesPage page)
    {
        shown = [.. Tables.allDataEventStage.OrderBy(goal => ClaimedIds.Contains(goal.id)).ThenBy(goal => goal.GetIdStage)];
        // The first unreached stage in the displayed order decides the scenery. It is null when
        // all stages are done, and map 0 is used then.
        var next = Array.Find(shown, goal => goal.typeMap != TypeLevelMap.None && StateOf(goal) == GoalState.NotReached);
        page.ShowRunner(Hub.selectedHeroId, MapLevelManager.Instance.listAllMap[next?.map ?? 0].land);
        var rows = page.Goals.Rows(shown.Length);
        // The two zeros stand where other events pass progress and target: a stage is either won
        // or not, and its state says which.
        for (int i = 0; i < shown.Length; i++)
            rows[i].Show(NameOf(shown[i]), 0, 0, EventRewards.RewardsOf(shown[i].rewardItems), StateOf(shown[i]), Text("not_yet"));
    }

    /// <summary>Name of a goal: "1-15 Almost Village, Ink". The last part is the difficulty.</summary>
    static string NameOf(EventStageData goal) => goal.typeMap == TypeLevelMap.None ? Text("pass_all_stage")
        : Text("stage_goal", goal.map + 1, goal.stage + 1, Text("map_name_" + goal.map), UtilityGame.GetLocalizeTypeLevelMap(goal.typeMap));

    void Claim(EventStageData goal)
    {
        // Only Ready passes, which rules out both unreached goals and those already claimed.
        if (StateOf(goal) != GoalState.Ready) return;
        ClaimedIds.Add(goal.id);
        Refresh();
        EventRewards.GrantAndShow(goal.rewardItems, TabLabel.Name, FireBaseManager.Instance.ParamClaimStageEvent + goal.id);
    }
}
