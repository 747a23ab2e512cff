/*
 * Unlocks the rewards of a table one after another, one for each counted visit. OnVisit adds a day
 * to State.numberDayLogin and sets a daily flag, which keeps further visits from counting while it
 * is set. StateOf compares a row's index with that number, and both the page and Claim rely on it.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>Event with a reward for each day with a visit.</summary>
sealed class ControlTabLimitedEventLogin : EventTab<VisitsPage>, ILimitedEvent
{
    static UserDataEventLogin State => Account.dataEventLogin;
    static List<int> ClaimedIds => State.allRewardLoginReceived;

    public (string Icon, string Name) TabLabel => ("house-door", "event_login_title");
    public LimitedEventRecord Record => State;
    public ref bool SeenFlag(DataDailyLocal day) => ref day.wasNotiLimitedEventLogin;
    /// <summary>
    /// Visits beyond the end of the table unlock nothing: with 9 visits, 7 rows and 5 claims, 2
    /// rewards are waiting.
    /// </summary>
    public int Waiting => Math.Min(State.numberDayLogin, Tables.allDataEventLogin.Count) - ClaimedIds.Count;

    /// <summary>Resets the progress. If today's visit was already counted for an earlier run, it counts for this one too.</summary>
    public void OnStarted(bool isFirst)
    {
        // While the flag is set OnVisit won't count today, so the new run has to begin with 1.
        State.numberDayLogin = ManagerFeatureMain.Instance.dataDaiLyResetOnDay.wasLoginCounted ? 1 : 0;
        State.allRewardLoginReceived = [];
    }

    /// <summary>Counts today's visit, once.</summary>
    public void OnVisit()
    {
        // The pattern also fails if the manager or its daily data is null, and then nothing is
        // counted.
        if (ManagerFeatureMain.Instance is not { dataDaiLyResetOnDay: { wasLoginCounted: false } today } days)
            return;
        today.wasLoginCounted = true;
        State.numberDayLogin++;
        days.SaveDataLocalAccount();
    }

    /// <summary>
    /// The index starts at 0, so after 3 visits rows 0 to 2 can be claimed and row 3 is not
    /// reached.
    /// </summary>
    static GoalState StateOf(int day) =>
        ClaimedIds.Contains(Tables.allDataEventLogin[day].id) ? GoalState.Claimed : day < State.numberDayLogin ? GoalState.Ready : GoalState.NotReached;

    protected override void Init(VisitsPage page) => page.ClaimClicked += Claim;

    protected override void InitData(VisitsPage page)
    {
        for (int i = 0; i < Tables.allDataEventLogin.Count; i++)
            page.Day(i).Show(Text("day_number", i + 1), EventRewards.RewardsOf(Tables.allDataEventLogin[i].rewardItems.ScaledToLevel()), StateOf(i));
    }

    void Claim(int day)
    {
        if (StateOf(day) != GoalState.Ready) return;
        var row = Tables.allDataEventLogin[day];
        // Stored before the reward is granted, so that StateOf turns down a repeated click.
        ClaimedIds.Add(row.id);
        Refresh();
        EventRewards.GrantAndShow(row.rewardItems.ScaledToLevel(), TabLabel.Name, FireBaseManager.Instance.ParamClaimLoginEvent + row.id);
    }
}
