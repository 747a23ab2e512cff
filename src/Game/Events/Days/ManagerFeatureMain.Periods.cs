/*
 * Starts limited events afresh when the remote switches name another period than the one stored in
 * the account. CheckNewEventData is the entry: it goes through the events that are switched on,
 * and their check methods ask IsNew, reset the progress and store the new period. Storing it is
 * what keeps the next check from resetting again. The event for purchases also pays unclaimed days
 * before its reset, and AddSpendMoneyEventSale counts its days while it runs.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

// Events begin anew when their switch names another beginning.
public sealed partial class ManagerFeatureMain
{
    /// <summary>Looks whether events have begun. Without the switches, nothing is known and nothing changes.</summary>
    public void CheckNewEventData()
    {
        // Leaves all progress alone and asks for the switches. The menu calls this method again
        // once they have arrived, provided that the server time is known.
        if (!RemoteConfig.Instance.IsHasData)
        {
            RemoteConfig.Instance.FetchData();
            return;
        }
        // Comes before CheckResetEventLogin, so a new login event begins at day 1 whatever was
        // counted here.
        AddDayEventLogin();
        if (Switches.EnableEventSpin) CheckResetEventWheel();
        if (Switches.EnableEventViral) Account.dataEventViral.timeEvent = Offered(LimitedEventTab.EventViral, Account.dataEventViral.timeEvent);
        if (Switches.EnableEventLadder) CheckResetWinLadderWeek();
        if (Switches.EnableEventLogin) CheckResetEventLogin();
        if (Switches.EnableEventStage) CheckResetEventStage();
        if (Switches.EnableEventContinuousSpend) CheckResetEventContinuousSpend();
        if (Switches.EnableEventExchange) CheckResetEventExchange();
        // Runs without asking for a switch, because challenges also have to end when their event
        // is off.
        CheckResetEventLevelChallenges();
        // Saves once for all checks above; a reset method called from elsewhere would need its own
        // save.
        Hub.SaveDataToLocal();
    }

    /// <summary>What is on by now, and since when.</summary>
    internal static string Running() => string.Join(' ', LimitedEvents.Order.Where(Switches.IsOn).Select(tab => tab + Offered(tab, null).timeStart));

    /// <summary>
    /// True if no beginning is known: for a stored period, the event hasn't been recorded yet; for
    /// an offered one, the switches name none.
    /// </summary>
    static bool IsFirst(TimeEvent? time) => string.IsNullOrEmpty(time?.timeStart);

    static TimeEvent Offered(LimitedEventTab tab, TimeEvent? stored) => Switches.GetTimeStartEvent(tab, stored ?? new());

    /// <summary>The time that the switch names, if it isn't the one that is stored. An event whose end was moved is still the same.</summary>
    static bool IsNew(LimitedEventTab tab, TimeEvent? stored, out TimeEvent offered)
    {
        // On true, the caller has to store the offered period itself. On false, progress stays,
        // and a moved end has already been copied into the stored period.
        offered = Offered(tab, stored);
        if (IsFirst(offered)) return false;
        if (IsFirst(stored) || !offered.Equals(stored)) return true;
        stored!.timeEnd = offered.timeEnd;
        return false;
    }

    static void CheckResetEventWheel()
    {
        var wheel = Account.dataEventWheel;
        if (!IsNew(LimitedEventTab.EventWheel, wheel.timeEvent, out var time)) return;
        var old = GameCounter.Instance.eventWheelCounterData;          // from the time before events had a beginning
        // An account without a stored period takes over its progress from the old counter instead
        // of losing it. The list is copied, so later rewards don't alter the counter's own. The
        // period is stored last, because this test needs the old one.
        if (IsFirst(wheel.timeEvent)) (wheel.claimedFreeTurn, wheel.roll, wheel.listIdReward) = (old.claimedFreeTurn, old.roll, [.. old.listId]);
        else (wheel.claimedFreeTurn, wheel.roll, wheel.listIdReward) = (false, 0, []);
        wheel.timeEvent = time;
    }

    static void CheckResetWinLadderWeek()
    {
        var ladder = Account.dataEventLadder;
        if (!IsNew(LimitedEventTab.EventLadder, ladder.timeEvent, out var time)) return;
        // Like the wheel, takes over copies of the progress kept in the player's data the first
        // time, and starts from nothing at each later period.
        if (IsFirst(ladder.timeEvent))
            (ladder.currentLadderSeason, ladder.winLadder, ladder.allRewardLadderReceived) = (Player.currentLadderSeason, [.. Player.winLadder], [.. Player.allRewardLadderReceived]);
        else (ladder.currentLadderSeason, ladder.winLadder, ladder.allRewardLadderReceived) = (0, [], []);
        ladder.timeEvent = time;
    }

    static void CheckResetEventLogin()
    {
        var login = Account.dataEventLogin;
        // Starts at 1, so the day of the reset counts as the first login.
        if (IsNew(LimitedEventTab.EventLogin, login.timeEvent, out var time)) (login.timeEvent, login.numberDayLogin, login.allRewardLoginReceived) = (time, 1, []);
    }

    static void CheckResetEventStage()
    {
        var stages = Account.dataEventStage;
        if (IsNew(LimitedEventTab.EventStage, stages.timeEvent, out var time)) (stages.timeEvent, stages.allIdEventStageComplete, stages.allRewardStageReceived) = (time, [], []);
    }

    static void CheckResetEventExchange()
    {
        var exchange = Account.dataEventExchange;
        if (IsNew(LimitedEventTab.EventExchange, exchange.timeEvent, out var time)) (exchange.timeEvent, exchange.rewardedEvent) = (time, []);
    }

    /// <summary>A running challenge ends with its event, or when it is said that it is off; not when nothing can be read.</summary>
    static void CheckResetEventLevelChallenges()
    {
        var challenges = Account.dataEventLevelChallenges;
        bool isNew = IsNew(LimitedEventTab.EventLevelChallenges, challenges.timeEvent, out var time);
        if (isNew) challenges.timeEvent = time;
        // Goes on for a new period, or for the same one once its event is over. Otherwise the
        // running challenges are kept.
        if (!isNew && !Switches.IsEventOver(LimitedEventTab.EventLevelChallenges)) return;
        // Has to come before EndAllChallenges, which would otherwise end them with outdated
        // progress.
        GrowthChart.Measure();                             // what he reached since the page was open counts as well
        challenges.EndAllChallenges();
    }

    // ---- days on which something was bought

    void CheckResetEventContinuousSpend()
    {
        var sale = Account.dataEventContinuousSpend;
        if (!IsNew(LimitedEventTab.EventSale, sale.timeEvent, out var time)) return;
        // Pays first, since the number of days, the claimed rewards and the pack that it reads are
        // all overwritten below. Without an earlier period there is nothing to pay.
        if (!IsFirst(sale.timeEvent))
        {
            GetOldRewardNotReceive();
            sale.numberDaycomplete = 0;
        }
        (sale.timeEvent, sale.isEnable, sale.indexLastDayComplete, sale.allRewardHasReceived) = (time, true, -1, []);
        // Read anew for each period and then kept, so the rewards of a running event stay those of
        // one pack.
        sale.indexPackReward = Switches.GetIdPackEventContinuousSpend();
    }

    /// <summary>Pays the days of the last event that were completed and never claimed.</summary>
    public void GetOldRewardNotReceive()
    {
        var sale = Account.dataEventContinuousSpend;
        // The pack has to be a valid index into the table; a negative one or one beyond its end
        // pays nothing.
        if (!sale.isEnable || sale.indexPackReward < 0 || sale.indexPackReward >= Tables.allDataEventSale.Count) return;
        var days = Tables.allDataEventSale[sale.indexPackReward].DaysSaleData;
        // With three days completed and the first one claimed, the second and third are paid.
        var unpaid = days.Take(sale.numberDaycomplete).Where(day => !sale.allRewardHasReceived.Contains(day.id)).ToList();
        var gift = new ItemGroup { allItem = [.. unpaid.SelectMany(day => Payment.WithoutOwned(day.dataItem, day.overrideSkin).allItem)] };
        if (gift.allItem.Count == 0) return;
        // Marked as claimed before the items are handed over, so a second call finds these days
        // paid.
        sale.allRewardHasReceived.AddRange(unpaid.Select(day => day.id));
        ResourcesUtil.Instance.ReceiveItem(gift);
        this.PostEvent(EventID.ReceiveItemData, new ItemDataPost(gift, true, Localize.GetLocalizedString("continuous_spend"), Localize.GetLocalizedString("notification_recieved"), true));
    }

    /// <summary>Counts today as a day on which something was bought.</summary>
    public void AddSpendMoneyEventSale(float money)
    {
        var sale = Account.dataEventContinuousSpend;
        if (money <= 0 || !sale.isEnable || sale.indexPackReward < 0 || IsFirst(sale.timeEvent) || UtilityGame.serverNow is not { } now) return;
        // The beginning belongs to the event, the end doesn't: a purchase at the exact end no
        // longer counts.
        if (now < UtilityGame.ConvertStringTime(sale.timeEvent!.timeStart!) || now >= UtilityGame.ConvertStringTime(sale.timeEvent.timeEnd!)) return;
        // Counts calendar days and not spans of 24 hours: if the event begins at 18:00, a purchase
        // at 02:00 that night is already day 1.
        int day = (now.Date - UtilityGame.ConvertStringTime(sale.timeEvent.timeStart!).Date).Days;
        // A second purchase on the same day adds nothing. Day 0 is a valid day, which is why a
        // reset stores -1. Purchases on days 0 and 3 make two completed days, as gaps aren't
        // counted.
        if (day == sale.indexLastDayComplete) return;
        (sale.indexLastDayComplete, sale.numberDaycomplete) = (day, sale.numberDaycomplete + 1);
        Hub.SaveDataAccount();
    }
}
