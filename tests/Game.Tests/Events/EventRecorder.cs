/*
 * Keeps a list of runs for each event and works out from the tables what each run should have
 * paid. Open comes first on each day: it compares the schedule with what the game reports and
 * counts the day. Buy and Pay then add to the runs, and Check compares the totals at the end.
 * Progress and tables are read from the current game, not stored here.
 */
using System.Globalization;
using Krelo.Core;
using Krelo.Data;
using Krelo.Events;
using Krelo.Profile;
using Krelo.Services;
using static Krelo.Profile.LimitedEventTab;

namespace Krelo.Tests.Events;

/// <summary>Records, for each run of an event, what the player did and claimed, and checks it against the tables.</summary>
sealed class EventRecorder
{
    /// <summary>
    /// Keys for what has no LimitedEventTab; the tabs use their own names as keys. Winter and
    /// Autumn follow a switch, the other four are always running.
    /// </summary>
    public const string Winter = "First Snow", Autumn = "Lantern Night", Bill = "the Long Bill", Mornings = "mornings", Hours = "hours in the game",
        Baskets = "baskets";

    /// <summary>A run of an event: the days with a visit, the purchases and the claimed rewards.</summary>
    public sealed record Run(string Began)
    {
        /// <summary>
        /// These counters are part of the record's equality and printed text. A failed check
        /// therefore shows them, and a run can't serve as a hash key while it changes.
        /// </summary>
        public int Days, Bought, Paid;
    }

    Dictionary<string, List<Run>> runs = [];
    /// <summary>
    /// Holds the same objects as the lists in runs, so a change through either is seen in both.
    /// </summary>
    readonly List<Run> today = [];

    static DataAccount Account => GameManager.Instance.dataAccount;
    static DataCreatePlayer Player => GameManager.Instance.dataPlayerCreated;
    static GeneralGameData Tables => ObjectDataManager.Instance.generalGameData;

    /// <summary>An event has started today.</summary>
    public bool HasNewEvent => today.Exists(run => run.Days == 1);

    /// <summary>
    /// Copies each run, so the two recorders count separately. The copy has no runs of today until
    /// Open is called on it.
    /// </summary>
    public EventRecorder Clone() => new() { runs = runs.ToDictionary(row => row.Key, row => row.Value.ConvertAll(run => run with { })) };

    public int RunsOf(LimitedEventTab tab) => runs.GetValueOrDefault(tab.ToString())?.Count ?? 0;
    public Run? Today(LimitedEventTab tab) => Today(tab.ToString());
    /// <summary>
    /// Takes the latest run, but only if it was counted today; an event that is unknown or pausing
    /// gives null.
    /// </summary>
    public Run? Today(string what) => runs.GetValueOrDefault(what)?[^1] is { } run && today.Contains(run) ? run : null;
    public void Buy() => today.ForEach(run => run.Bought++);
    /// <summary>
    /// Goes to the latest run, even if that wasn't counted today. The event must have run before,
    /// or the lookup throws.
    /// </summary>
    public void Pay(string what, int gifts) => runs[what][^1].Paid += gifts;

    // ---- a day

    /// <summary>Starts a day: checks that exactly the scheduled events are running, and that new runs start without progress.</summary>
    public void Open(DateTime now)
    {
        today.Clear();
        // Progress is passed as a function because it is only read on the first day of a run. The
        // visit itself has already counted as a login by then, which is why StoredProgress
        // subtracts 1 there.
        foreach (var tab in LimitedEvents.Order)
            Open(tab.ToString(), tab.SwitchKey(), LimitedEvents.Left(tab) > TimeSpan.Zero ? LimitedEvents.Period(tab) : null, now, () => StoredProgress(tab));
        Open(Winter, RemoteConfigKey.KeyEventWinter, RemoteConfigValue.Instance.WinterEvent, now, () =>
            (int)(Player.accumulateSpendLocalEvent + Player.moneyBankLastReceive) + Player.listNoelShopItemBuyTimes.Count + WinterQuests.Waiting
                + TabAccumulateSpendEvent.Waiting);
        Open(Autumn, RemoteConfigKey.KeyEventAutumn, RemoteConfigValue.Instance.AutumnEvent, now, () => Player.listHaloweenPumkinShopItemBuyTimes.Count);
        // The empty start never changes, so each of these has a single run that goes on for good.
        foreach (var always in (ReadOnlySpan<string>)[Bill, Mornings, Hours, Baskets]) Count(always, "");
    }

    void Open(string what, string key, TimeEvent? running, DateTime now, Func<int> memory)
    {
        var days = RemoteConfig.Instance.GetStringValue(key).Split('~');
        Assert.True(days.Length > 2, $"No switch {key} says when {what} runs.");
        // Name and time stand on both sides only to appear in the message when the check fails.
        Assert.Equal((what, now, IsDue(days, now)), (what, now, running != null));
        // Count must be called on each day that the event runs, not just the first; its result
        // decides whether the stored progress has to be 0.
        if (running != null && Count(what, running.timeStart!)) Assert.Equal((what, now, 0), (what, now, memory()));
    }

    /// <summary>Counts a day of a run. Returns true on its first day.</summary>
    bool Count(string what, string began)
    {
        if (!runs.TryGetValue(what, out var all)) runs[what] = all = [];
        // A run is recognised by its start text: the same text continues the last run, another one
        // begins a new run.
        if (all.LastOrDefault()?.Began != began) all.Add(new(began));
        today.Add(all[^1]);
        return ++all[^1].Days == 1;
    }

    /// <summary>Parses a schedule: "12-01~01-20" is yearly, "20260105000000~7/28" is seven of every 28 days.</summary>
    static bool IsDue(string[] parts, DateTime now)
    {
        // With 7/28, day 6.5 after the start is due and day 7 is not; day 28 leaves a remainder of
        // 0 and is due again.
        if (DateTime.TryParseExact(parts[1], "yyyyMMddHHmmss", CultureInfo.InvariantCulture, DateTimeStyles.None, out var from))
            return (now - from).TotalDays % int.Parse(parts[2].Split('/')[1]) < int.Parse(parts[2].Split('/')[0]);
        var first = parts[1];
        var last = parts[2];
        var day = now.ToString("MM-dd");
        bool hasBegun = string.CompareOrdinal(day, first) >= 0, isBefore = string.CompareOrdinal(day, last) < 0;
        // A period whose first day sorts after its last goes over New Year, so one condition is
        // enough. For "12-01~01-20", 12-25 is after the first day and 01-10 before the last, but
        // 06-01 is neither. The last day itself is not included.
        return string.CompareOrdinal(first, last) < 0 ? hasBegun && isBefore : hasBegun || isBefore;
    }

#pragma warning disable CS8524                             // an unnamed enum value can't occur, but a missing case must stay an error
    /// <summary>Progress that is stored for an event; 0 on its first day.</summary>
    static int StoredProgress(LimitedEventTab tab) => tab switch
    {
        EventSale => Account.dataEventContinuousSpend.numberDaycomplete + Account.dataEventContinuousSpend.allRewardHasReceived.Count,
        EventLadder => Account.dataEventLadder.CurrentWinLadderWeek + Account.dataEventLadder.allRewardLadderReceived.Count,
        EventWheel => Account.dataEventWheel.roll + Account.dataEventWheel.listIdReward.Count,
        EventViral => Account.dataEventViral.allRewardViralReceived.Count,
        EventStage => Account.dataEventStage.allIdEventStageComplete.Count + Account.dataEventStage.allRewardStageReceived.Count,
        EventLogin => Account.dataEventLogin.numberDayLogin - 1 + Account.dataEventLogin.allRewardLoginReceived.Count,
        EventExchange => Tables.allDataEventExchange[0].allDataExchange.Sum(ItemExchange.TimesExchanged),
        EventLevelChallenges => LevelChallenges.Running == null ? 0 : 1,
    };
#pragma warning restore CS8524

    // ---- result

    /// <summary>Checks that each event has run repeatedly, and that every run has paid each reward exactly once.</summary>
    public void Check()
    {
        foreach (var (what, all) in runs)
        {
            // Only scheduled events have to come again; an empty start marks those that are always
            // running.
            if (all[0].Began != "") Assert.True(all.Count > 1, $"{what} has come only once.");
            Assert.All(all, run => Assert.Equal((what, run, ExpectedRewards(what, run)), (what, run, run.Paid)));
        }
    }

    /// <summary>
    /// The numbers assume a fixed play per visited day: ten wins or rolls, so three days reach the
    /// goals up to 30. Whoever plays the days must keep to that. Bill is measured by the player's
    /// total, so that player must still be loaded. Autumn has no case and falls to 0, so nothing
    /// may be paid for it.
    /// </summary>
    static int ExpectedRewards(string what, Run run) => what switch
    {
        nameof(EventSale) => Math.Min(run.Bought, Tables.allDataEventSale[0].daysSaleData.Count),
        nameof(EventLadder) => Tables.allDataEventLadder.Count(goal => goal.winRequired <= run.Days * 10),
        nameof(EventWheel) => Tables.eventWheelData.listRollPrizeData.Count(prize => prize.roll <= run.Days * 10) + run.Days,
        nameof(EventViral) => run.Days,
        nameof(EventStage) => Tables.allDataEventStage.Count,
        nameof(EventLogin) => Math.Min(run.Days, Tables.allDataEventLogin.Count),
        nameof(EventExchange) => Math.Min(run.Days, Tables.allDataEventExchange[0].allDataExchange[0].maxClaim),
        nameof(EventLevelChallenges) => LevelChallenges.RewardLevels(0).Count(mark => mark.levelRequired <= 35),
        // five quests, the rewards for purchases, and a payment of the bank after each purchase
        Winter => 5 + ObjectDataManager.Instance.dataNoelEvent.spendDataEvent.Count(step => step.requireLocal <= run.Bought) + run.Bought,
        Bill => ObjectDataManager.Instance.listAccumulateSpendData.Count(step => step.requireLocal <= Player.accumulateSpendLocal),
        Mornings => run.Days,
        Hours => run.Days * Tables.listDataOnlineGift.Count,
        Baskets => Tables.newPlayGiftData.Count,
        _ => 0,
    };
}
