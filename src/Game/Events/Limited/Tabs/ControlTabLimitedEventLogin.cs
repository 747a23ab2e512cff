using Krelo.Services;

namespace Krelo.Events;

/// <summary>A gift for each day on which the game was started.</summary>
sealed class ControlTabLimitedEventLogin : EventTab<VisitsPage>
{
    static List<int> Taken => Account.dataEventLogin.allRewardLoginReceived;

    static GoalState StateOf(int day) => Taken.Contains(Tables.allDataEventLogin[day].id) ? GoalState.Taken : day < Account.dataEventLogin.numberDayLogin ? GoalState.Ready : GoalState.Ahead;

    protected override void Init(VisitsPage page) => page.Taken += Claim;

    protected override void InitData(VisitsPage page)
    {
        for (int i = 0; i < Tables.allDataEventLogin.Count; i++) page.Day(i).Show(Text("day_number", i + 1), Payment.Look(Tables.allDataEventLogin[i].rewardItems), StateOf(i));
    }

    void Claim(int day)
    {
        if (StateOf(day) != GoalState.Ready) return;
        var row = Tables.allDataEventLogin[day];
        Taken.Add(row.id);
        Renew();
        Payment.Hand(row.rewardItems, "event_login_title", FireBaseManager.Instance.ParamClaimLoginEvent + row.id);
    }
}
