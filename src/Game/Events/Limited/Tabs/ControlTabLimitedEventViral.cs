/*
 * Offers rewards that can be claimed within certain periods of the server's day. Hours gets the
 * periods for the weekday in order of their start, and StateOf compares them with the present
 * time. InitData keeps the displayed periods in `today` and their states in `states`; Tick
 * compares both with fresh values to notice when the page is out of date. NewDay clears the
 * claims, so the same periods can be claimed again on another day.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>Event with rewards at certain hours, which depend on the day of the week.</summary>
sealed class ControlTabLimitedEventViral : EventTab<HourlyRewardsPage>, ILimitedEvent
{
    EventViralData[] today = [];
    /// <summary>
    /// Snapshot of the states at the last redraw, in the order of `today`.
    /// </summary>
    GoalState[] states = [];

    /// <summary>
    /// Read from the account at each use, because NewDay puts a new list in its place.
    /// </summary>
    static List<int> ClaimedIds => Account.dataEventViral.allRewardViralReceived;

    public (string Icon, string Name) TabLabel => ("teapot", "viral_event_title");
    public LimitedEventRecord Record => Account.dataEventViral;
    public ref bool SeenFlag(DataDailyLocal day) => ref day.wasNotiLimitedEventViral;
    public int Waiting => UtilityGame.serverNow is not { } now ? 0
        : Hours(now).Count(hour => hour.IsInTime(now.TimeOfDay) && !ClaimedIds.Contains(hour.idDefine));

    public void OnStarted(bool isFirst) { }                    // the progress is reset every day
    public void NewDay() => Account.dataEventViral.allRewardViralReceived = [];

    /// <summary>The periods of a day in which a reward can be claimed.</summary>
    static IEnumerable<EventViralData> Hours(DateTime day) =>
        ObjectDataHelper.GetDataEventViralByDay(((int)day.DayOfWeek + 6) % 7).OrderBy(hour => hour.timeStart.GetTime());

    protected override void Init(HourlyRewardsPage page) => page.ClaimClicked += house => Claim(today[house]);

    /// <summary>
    /// The start is excluded and the end included: for 12:00 to 14:00, exactly 12:00 is not reached
    /// yet, exactly 14:00 is still ready, and anything later is missed. A claimed period stays
    /// claimed after its end.
    /// </summary>
    static GoalState StateOf(EventViralData hour)
    {
        if (ClaimedIds.Contains(hour.idDefine)) return GoalState.Claimed;
        if (UtilityGame.serverNow is not { } now || now.TimeOfDay <= hour.timeStart.GetTime())
            return GoalState.NotReached;
        return now.TimeOfDay <= hour.timeEnd.GetTime() ? GoalState.Ready : GoalState.Missed;
    }

    protected override void InitData(HourlyRewardsPage page)
    {
        // Without the server's time neither weekday nor states are known, so the page is left as
        // it is.
        if (UtilityGame.serverNow is not { } now) return;
        // Hours counts weekdays from Monday: Monday is (1 + 6) % 7 = 0 and Sunday (0 + 6) % 7 = 6.
        today = [.. Hours(now)];
        states = [.. today.Select(StateOf)];
        var cards = page.PeriodCards(today.Length);
        for (int i = 0; i < today.Length; i++)
        {
            var (from, until) = (FormatLocalTime(now, today[i].timeStart), FormatLocalTime(now, today[i].timeEnd));
            cards[i].Show(Text("play_game_viral", from, until), states[i] switch
            {
                GoalState.Ready => Text("come_in"),
                GoalState.NotReached => Text("come_later", from),
                GoalState.Claimed => Text("was_here"),
                _ => Text("missed_it"),
            }, EventRewards.RewardsOf(today[i].rewardItems), states[i]);
        }
    }

    /// <summary>A time of the server's day, converted to the player's time zone.</summary>
    static string FormatLocalTime(DateTime day, TimeOnDay time) =>
        DateTime.SpecifyKind(day.Date + time.GetTime(), DateTimeKind.Utc).ToLocalTime().ToString("hh:mm:ss tt",
            System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>Refreshes the page when a period begins or ends.</summary>
    public override void Tick()
    {
        // The first comparison notices a period that began, ended or was claimed; the second
        // notices that the weekday's periods have changed. Without a difference nothing is
        // redrawn.
        if (UtilityGame.serverNow is { } now && (!today.Select(StateOf).SequenceEqual(states) || !Hours(now).SequenceEqual(today)))
            Refresh();
    }

    void Claim(EventViralData hour)
    {
        // Worked out from the present time, as the period may have ended since the page was drawn.
        if (StateOf(hour) != GoalState.Ready) return;
        ClaimedIds.Add(hour.idDefine);
        Refresh();
        // The reported number is one higher than the id, so id 0 is sent as 1.
        EventRewards.GrantAndShow(hour.rewardItems, TabLabel.Name, FireBaseManager.Instance.ParamClaimViralEvent + (hour.idDefine + 1));
    }
}
