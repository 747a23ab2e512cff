/*
 * Pays a reward once for each goal whose number of wins has been reached in this run. Wins and
 * claimed ids are kept in Account.dataEventLadder, which OnStarted resets. InitData sorts the
 * goals into `shown`, and the row number of a claim is an index into that array. Waiting, InitData
 * and Claim test the same condition, so a change to it must be made in all three.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>Event with rewards for ladder matches won since its start.</summary>
sealed class ControlTabLimitedEventLadder : EventTab<LadderGoalsPage>, ILimitedEvent
{
    EventLadderData[] shown = [];

    static UserDataEventLadder State => Account.dataEventLadder;
    static List<int> ClaimedIds => State.allRewardLadderReceived;

    public (string Icon, string Name) TabLabel => ("ladder", "ladder_event_title");
    public LimitedEventRecord Record => State;
    public ref bool SeenFlag(DataDailyLocal day) => ref day.wasNotiLimitedEventLadder;
    public int Waiting => Tables.allDataEventLadder.Count(goal => goal.winRequired <= State.CurrentWinLadderWeek && !ClaimedIds.Contains(goal.id));

    /// <summary>Resets the progress. The first run takes over the counters of older versions, which had no separate runs.</summary>
    public void OnStarted(bool isFirst)
    {
        State.currentLadderSeason = 0;
        State.winLadder = [];
        State.allRewardLadderReceived = [];
        // Later runs stop here with empty counters. The lists below are copied, so claims in this
        // event don't alter those of the Player.
        if (!isFirst) return;
        State.currentLadderSeason = Player.currentLadderSeason;
        State.winLadder = [.. Player.winLadder];
        State.allRewardLadderReceived = [.. Player.allRewardLadderReceived];
    }

    protected override void Init(LadderGoalsPage page) => page.Goals.Claimed += row => Claim(shown[row]);

    protected override void InitData(LadderGoalsPage page)
    {
        int wins = State.CurrentWinLadderWeek, most = Tables.allDataEventLadder.Max(goal => goal.winRequired);
        // Share of the largest goal, at most 1: with a largest goal of 20, 5 wins give 0.25 and 30
        // wins give 1. Without the cast, the integer division would drop the fraction.
        page.ShowHero(Hub.selectedHeroId, Math.Min(1, wins / (float)most));
        // Claimed goals sink to the end; within both groups the easier goal comes first.
        shown = [.. Tables.allDataEventLadder.OrderBy(goal => ClaimedIds.Contains(goal.id)).ThenBy(goal => goal.winRequired)];
        var rows = page.Goals.Rows(shown.Length);
        for (int i = 0; i < shown.Length; i++)
            rows[i].Show($"{Text("win")} {shown[i].winRequired}", wins, shown[i].winRequired, EventRewards.RewardsOf(shown[i].rewards),
                ClaimedIds.Contains(shown[i].id) ? GoalState.Claimed : wins >= shown[i].winRequired ? GoalState.Ready : GoalState.NotReached, Text("not_yet"));
    }

    void Claim(EventLadderData goal)
    {
        if (ClaimedIds.Contains(goal.id) || State.CurrentWinLadderWeek < goal.winRequired)
            return;
        // The id is stored before the refresh and the grant, so the page can show the goal as
        // claimed and a second click is stopped by the check above.
        ClaimedIds.Add(goal.id);
        Refresh();
        EventRewards.GrantAndShow(goal.rewards, TabLabel.Name, FireBaseManager.Instance.ParamClaimLadderEvent + goal.id);
    }
}
