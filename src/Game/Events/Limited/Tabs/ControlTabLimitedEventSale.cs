/*
 * Rewards days with a purchase: the third such day unlocks the third reward, even if there were
 * days without one in between. Count is called with a payment and updates two numbers in State,
 * the total of purchase days and the last day counted, from which StateOf derives what the page
 * shows. CenterIndex sets `chosen`, the day that Claim pays out. PayOut reads the pack and the
 * claims of the old run, so it has to run before OnStarted replaces them.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Event with a reward for each day with a purchase.</summary>
sealed class ControlTabLimitedEventSale : EventTab<SaleDaysPage>, ILimitedEvent
{
    int chosen;

    static UserDataEventContinuousSpend State => Account.dataEventContinuousSpend;
    /// <summary>
    /// A pack index outside the table, such as a negative one, gives an empty list, and the page
    /// then has no days.
    /// </summary>
    static List<DayEventSaleData> Days => Tables.allDataEventSale.ElementAtOrDefault(State.indexPackReward)?.DaysSaleData ?? [];

    public (string Icon, string Name) TabLabel => ("washing", "continuous_spend");
    public LimitedEventRecord Record => State;
    public ref bool SeenFlag(DataDailyLocal day) => ref day.wasNotiLimitedEventSale;
    public bool HasGifts => State.indexPackReward >= 0;
    public int Waiting => Math.Min(State.numberDaycomplete, Days.Count) - State.allRewardHasReceived.Count;

    // ---- schedule

    public void OnReplaced() => PayOut();

    public void OnStarted(bool isFirst)
    {
        // The first run keeps the number of days that is already stored; later runs start from 0.
        if (!isFirst) State.numberDaycomplete = 0;
        State.isEnable = true;
        // Within the period DayOf gives 0 or more, so the first purchase always differs from -1
        // and is counted.
        State.indexLastDayComplete = -1;
        State.allRewardHasReceived = [];
        State.indexPackReward = RemoteConfigValue.Instance.GetIdPackEventContinuousSpend();
    }

    /// <summary>Grants the unclaimed rewards of the last run.</summary>
    public static void PayOut()
    {
        if (!State.isEnable) return;
        // With 4 purchase days and the first two claimed, this takes the third and the fourth.
        var unpaid = Days.Take(State.numberDaycomplete).Where(day => !State.allRewardHasReceived.Contains(day.id)).ToList();
        var gift = new ItemGroup { allItem = [.. unpaid.SelectMany(day => EventRewards.WithoutOwned(day.dataItem, day.overrideSkin).allItem)] };
        if (gift.allItem.Count == 0) return;
        // Marked as claimed before the delivery, so that a second call finds nothing left to pay.
        State.allRewardHasReceived.AddRange(unpaid.Select(day => day.id));
        Wallet.ReceiveItem(gift);
        Hub.PostEvent(EventID.ReceiveItemData, new ItemDataPost(gift, isShowSkinOfAllHero: true, Text("continuous_spend"), Text("notification_recieved"),
            isKeepParent: true));
    }

    /// <summary>Counts a purchase. Each day counts once.</summary>
    public static void Count(float money)
    {
        if (money <= 0 || !State.isEnable || State.indexPackReward < 0 || UtilityGame.serverNow is not { } now)
            return;
        if (State.timeEvent is not { timeStart.Length: > 0 } period) return;
        // The start belongs to the period, the end doesn't.
        if (now < UtilityGame.ConvertStringTime(period.timeStart) || now >= UtilityGame.ConvertStringTime(period.timeEnd!))
            return;
        int day = DayOf(now);
        if (day == State.indexLastDayComplete) return;
        State.indexLastDayComplete = day;
        State.numberDaycomplete++;
        Hub.SaveDataAccount();
    }

    // ---- page

    protected override void Init(SaleDaysPage page)
    {
        page.Picked += day =>
        {
            CenterIndex(page, day);
            if (StateOf(day) == SaleDayState.TooLate) Engine.Stage.Current.Service<Engine.Sound>().PlayOnce("goat_chew");
        };
        page.Claim.Clicked += Claim;
        page.Shop.Clicked += () =>
        {
            PanelController.Instance?.OpenPopupAndCloseParent(TypeWindowInMainMenu.Shop);
            AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, "continuous_spend_shop_" + chosen);
        };
    }

    /// <summary>Index of the reward that belongs to a purchase of today.</summary>
    static int currentDayReward => State.numberDaycomplete - (UtilityGame.serverNow is { } now && DayOf(now) == State.indexLastDayComplete ? 1 : 0);

    /// <summary>
    /// Counts calendar days, not spans of 24 hours: if the event starts at 18:00, a purchase at
    /// 09:00 the next morning is already day 1. Without a start time the result is -1.
    /// </summary>
    static int DayOf(DateTime now) =>
        State.timeEvent is { timeStart.Length: > 0 } period ? (now.Date - UtilityGame.ConvertStringTime(period.timeStart).Date).Days : -1;

    /// <summary>Number of days after today on which purchases still count.</summary>
    static int DaysLeft => UtilityGame.serverNow is { } now && State.timeEvent is { timeEnd.Length: > 0 } period
        ? Math.Max(0, (UtilityGame.ConvertStringTime(period.timeEnd).AddSeconds(-1).Date - now.Date).Days) : int.MaxValue / 2;

    SaleDayState StateOf(int day)
    {
        // Looks for the index among the claimed ids, so the id of a day must equal its position in
        // Days.
        if (State.allRewardHasReceived.Contains(day)) return SaleDayState.Claimed;
        if (day < State.numberDaycomplete) return SaleDayState.Ready;
        // Reached only if today has no counted purchase. With 3 days counted, the next reward is
        // index 3; if today is one of them, currentDayReward is 2, which the lines above have
        // already handled.
        if (day == currentDayReward) return SaleDayState.Today;
        // Every remaining day can unlock one reward: at index 2 with 3 days left, index 5 is still
        // possible and 6 is too late. DaysLeft is half of the largest int if there is no end, so
        // that this sum doesn't overflow.
        return day > currentDayReward + DaysLeft ? SaleDayState.TooLate : SaleDayState.Later;
    }

    protected override void InitData(SaleDaysPage page)
    {
        page.SetDays(Days.Count, Math.Min(State.numberDaycomplete, Days.Count));
        for (int i = 0; i < Days.Count; i++) page.ShowDay(i, Text("day_number", i + 1), EventRewards.IconOf(MainItemOf(i)), StateOf(i));
        // Opens at the first reward that can be claimed, or else at today's; CenterIndex limits an
        // index past the end to the last day.
        int waiting = Enumerable.Range(0, Days.Count).FirstOrDefault(i => StateOf(i) == SaleDayState.Ready, currentDayReward);
        CenterIndex(page, waiting);
    }

    /// <summary>Reward of a day. Costumes that the player already owns are replaced, unless the reward has been claimed.</summary>
    ItemGroup GiftOf(int day) => StateOf(day) == SaleDayState.Claimed ? Days[day].dataItem
        : EventRewards.WithoutOwned(Days[day].dataItem, Days[day].overrideSkin);

    /// <summary>The item that represents a day's reward.</summary>
    Item MainItemOf(int day) => GiftOf(day).allItem is var gifts && gifts.Find(item => item.type == Days[day].priorityType) is { } sign ? sign : gifts[0];

    void CenterIndex(SaleDaysPage page, int day)
    {
        // Without days the upper limit below would be -1, and Math.Clamp throws if it is less than
        // the lower one.
        if (Days.Count == 0) return;
        chosen = Math.Clamp(day, 0, Days.Count - 1);
        var state = StateOf(chosen);
        page.Choose(chosen, Text("day_number", chosen + 1), EventRewards.RewardsOf(GiftOf(chosen)), state, state switch
        {
            SaleDayState.Later => Text("spend_continue_to_receive", chosen + 1),
            SaleDayState.Today => Text("wet_day_today"),
            SaleDayState.Ready => Text("wet_day_ready"),
            SaleDayState.Claimed => Text("wet_day_taken"),
            _ => Text("wet_day_late"),
        });
    }

    void Claim()
    {
        if (StateOf(chosen) != SaleDayState.Ready) return;
        // Must be read before the id is added: for a claimed day GiftOf returns the plain reward,
        // without replacing costumes that the player owns.
        var gift = GiftOf(chosen);
        State.allRewardHasReceived.Add(Days[chosen].id);
        // Built before the refresh, since InitData can move `chosen` to another day.
        string claim = FireBaseManager.Instance.ParamClaimContinuousEvent + chosen;
        Refresh();
        EventRewards.GrantAndShow(gift, TabLabel.Name, claim);
    }
}
