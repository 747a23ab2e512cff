/*
 * Rewards the number of wheel spins in this run and gives premium players free tokens once a day.
 * State holds the spins, the claimed prizes and the flag for the daily tokens; OnStarted resets
 * all three, NewDay just the flag. Prizes are identified by their index in the table, and InitData
 * sorts these indexes into `shown` to map a clicked row to its prize. ShowClaim is separate from
 * InitData so that Tick can update the claim button without rebuilding the rows.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>Event with rewards for spins of the Market Wheel, and free daily tokens for premium players.</summary>
sealed class ControlTabLimitedEventWheel : EventTab<WheelSpinsPage>, ILimitedEvent
{
    /// <summary>
    /// Holds indexes into Prizes, not the prizes themselves.
    /// </summary>
    int[] shown = [];

    static UserDataEventWheel State => Account.dataEventWheel;
    static List<EventWheelRollPrize> Prizes => Tables.eventWheelData.listRollPrizeData;
    static bool IsMember => Hub.GetMaxPremiumUser() > TypePremiumUser.None;

    public (string Icon, string Name) TabLabel => ("ship-wheel", "lucky_wheel");
    public LimitedEventRecord Record => State;
    public ref bool SeenFlag(DataDailyLocal day) => ref day.wasNotiLimitedEventWheel;
    /// <summary>
    /// One for the free tokens plus one for each prize reached but unclaimed. A member with
    /// unclaimed tokens and 30 spins, with prizes at 10, 20 and 50 and the first one claimed, gets
    /// 1 + 1 = 2.
    /// </summary>
    public int Waiting =>
        (IsMember && !State.claimedFreeTurn ? 1 : 0) + Prizes.Where((prize, i) => prize.roll <= State.roll && !State.ClaimedRollPrize(i)).Count();

    /// <summary>Resets the progress. The first run takes over the counters of older versions, which had no separate runs.</summary>
    public void OnStarted(bool isFirst)
    {
        State.claimedFreeTurn = false;
        State.roll = 0;
        State.listIdReward = [];
        if (!isFirst) return;
        var old = GameCounter.Instance.eventWheelCounterData;
        State.claimedFreeTurn = old.claimedFreeTurn;
        State.roll = old.roll;
        // A copy, so later claims don't change the old counter's list.
        State.listIdReward = [.. old.listId];
    }

    public void NewDay() => State.claimedFreeTurn = false;

    protected override void Init(WheelSpinsPage page)
    {
        page.Wheel.Prizes = LuckyWheel.Market.DisplayedPrizes();
        page.Claim.Clicked += OnClaimFreeTurn;
        page.Prizes.Claimed += row => ClaimPrize(shown[row]);
    }

    protected override void InitData(WheelSpinsPage page)
    {
        page.ShowTurns(UtilityGame.ConvertKMT(State.roll));
        var own = Hub.GetMaxPremiumUser();
        // The row without premium is left out, so the tiers on the page are numbered from 0 by the
        // remaining rows.
        var members = Tables.eventWheelData.listFreeTurnData.Where(row => row.type != TypePremiumUser.None).ToArray();
        for (int i = 0; i < members.Length; i++)
            page.ShowTier(i, UtilityGame.GetLocalizeMember(members[i].type), members[i].freeTurn.ToString(), members[i].type == own);
        ShowClaim(page);
        // Unclaimed prizes come first. OrderBy is stable, so the table's order remains within both
        // groups.
        shown = [.. Enumerable.Range(0, Prizes.Count).OrderBy(State.ClaimedRollPrize)];
        var rows = page.Prizes.Rows(shown.Length);
        for (int i = 0; i < shown.Length; i++)
        {
            var prize = Prizes[shown[i]];
            rows[i].Show(Text("turns_count", prize.roll), State.roll, prize.roll, [.. prize.listItems.Select(Ui.Reward.Of)],
                State.ClaimedRollPrize(shown[i]) ? GoalState.Claimed : State.roll >= prize.roll ? GoalState.Ready : GoalState.NotReached, Text("not_yet"));
        }
    }

    static void ShowClaim(WheelSpinsPage page)
    {
        (page.Claim.IsDisabled, page.Claim.DisabledReason) =
            (!IsMember || State.claimedFreeTurn, Text(IsMember ? "free_tokens_tomorrow" : "house_friends_only"));
        // After a claim the button counts down to midnight of the server's day: at 21:30 it shows
        // the remaining 2 hours and 30 minutes.
        page.Claim.Text = IsMember && State.claimedFreeTurn && UtilityGame.serverNow is { } now
            ? UtilityGame.TimeSpanToString(now.Date.AddDays(1) - now)
            : Text("claim");
    }

    public override void Tick() => ShowClaim(Page!);

    /// <summary>
    /// A player whose type has no row gets 0, which OnClaimFreeTurn treats as nothing to claim.
    /// </summary>
    static int GetFreeTurn => Tables.eventWheelData.listFreeTurnData.Find(row => row.type == Hub.GetMaxPremiumUser())?.freeTurn ?? 0;

    void OnClaimFreeTurn()
    {
        if (State.claimedFreeTurn || GetFreeTurn <= 0) return;
        // Set before the refresh and the grant, so the button is locked and a further click
        // returns above.
        State.claimedFreeTurn = true;
        Refresh();
        EventRewards.GrantAndShow(new() { allItem = [new(TypeResources.Resources, (int)TypeResourcesValue.CoinNormal, GetFreeTurn)] }, TabLabel.Name);
    }

    void ClaimPrize(int id)
    {
        if (State.ClaimedRollPrize(id) || State.roll < Prizes[id].roll) return;
        // Stores the position in the table, so reordering the prizes during a run would assign the
        // claims to other prizes.
        State.listIdReward.Add(id);
        Refresh();
        EventRewards.GrantAndShow(new() { allItem = [.. Prizes[id].listItems] }, TabLabel.Name, FireBaseManager.Instance.ParamClaimSpinEvent + id);
    }
}
