using Krelo.Data;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>Gifts for ladder fights that were won since the event began.</summary>
sealed class ControlTabLimitedEventLadder : EventTab<LadderGoalsPage>
{
    EventLadderData[] shown = [];

    static List<int> Taken => Account.dataEventLadder.allRewardLadderReceived;

    protected override void Init(LadderGoalsPage page) => page.Goals.Taken += row => Claim(shown[row]);

    protected override void InitData(LadderGoalsPage page)
    {
        int wins = Account.dataEventLadder.CurrentWinLadderWeek, most = Tables.allDataEventLadder.Max(goal => goal.winRequired);
        page.ShowHero(Hub.selectedHeroId, Math.Min(1, wins / (float)most));
        shown = [.. Tables.allDataEventLadder.OrderBy(goal => Taken.Contains(goal.id)).ThenBy(goal => goal.winRequired)];
        var rows = page.Goals.Rows(shown.Length);
        for (int i = 0; i < shown.Length; i++)
            rows[i].Show($"{Text("win")} {shown[i].winRequired}", wins, shown[i].winRequired, Payment.Look(shown[i].rewards),
                Taken.Contains(shown[i].id) ? GoalState.Taken : wins >= shown[i].winRequired ? GoalState.Ready : GoalState.Ahead, Text("not_yet"));
    }

    void Claim(EventLadderData goal)
    {
        if (Taken.Contains(goal.id) || Account.dataEventLadder.CurrentWinLadderWeek < goal.winRequired) return;
        Taken.Add(goal.id);
        Renew();
        Payment.Hand(goal.rewards, "ladder_event_title", FireBaseManager.Instance.ParamClaimLadderEvent + goal.id);
    }
}
