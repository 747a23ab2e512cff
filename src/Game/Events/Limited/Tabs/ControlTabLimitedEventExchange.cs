/*
 * Shows the offers of the exchange pack that the remote configuration selects, and trades the
 * player's items for an offer's rewards. InitData sorts the offers into `shown` and fills the
 * page's rows in the same order, so the row number of a page event leads back to its offer. Pick
 * lets the player choose which items to give, and Claim asks for consent before it swaps. Picks,
 * counts and the payment itself belong to ItemExchange, which both the display and the claim
 * consult.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Event in which items are exchanged for others.</summary>
sealed class ControlTabLimitedEventExchange : EventTab<SwapPage>, ILimitedEvent
{
    /// <summary>
    /// From this level on, the warning in Claim says "max" instead of the number: 9 is shown as 9,
    /// but 10 and 12 as the text for "max".
    /// </summary>
    const int TopLevel = 10;

    EventExchangeData[] shown = [];

    static ItemExchange Table => ItemExchange.Instance;

    public (string Icon, string Name) TabLabel => ("swap", "event_exchange_title");
    public LimitedEventRecord Record => Account.dataEventExchange;
    public ref bool SeenFlag(DataDailyLocal day) => ref day.wasNotiLimitedEventExchange;
    public int Waiting => 0;                               // an exchange is the player's choice and never a reward to claim

    public void OnStarted(bool isFirst) => Account.dataEventExchange.rewardedEvent = [];

    protected override void Init(SwapPage page)
    {
        page.Swapped += row => Claim(shown[row]);
        page.PriceClicked += (row, place) => Pick(shown[row], place);
    }

    protected override void InitData(SwapPage page)
    {
        // Runs before the counts are read, so that the prices and reasons below are worked out
        // after the removal.
        Table.RemoveInvalidItems();
        // An index outside the list gives null here and then an empty page, not an exception.
        var offers = Tables.allDataEventExchange.ElementAtOrDefault(RemoteConfigValue.Instance.GetIdPackEventExchange())?.allDataExchange ?? [];
        // False sorts before true, so open offers come first, and the id decides within each
        // group.
        shown = [.. offers.OrderBy(offer => !ItemExchange.IsOpen(offer)).ThenBy(offer => offer.id)];
        var rows = page.Rows(shown.Length);
        for (int i = 0; i < shown.Length; i++)
        {
            var offer = shown[i];
            rows[i].Show([.. offer.prices.allItem.Select((price, place) =>
                new SwapPrice(Reward.Of(price), Table.AvailableCount(offer, place), price.value, ItemExchange.MustBeChosen(price)))],
                EventRewards.RewardsOf(offer.rewards.ScaledToLevel()), ItemExchange.TimesExchanged(offer), offer.maxClaim, WhyNot(offer));
        }
    }

    /// <summary>
    /// Null means that nothing blocks the offer. Ownership is checked first, then the missing
    /// price. If a price of 3 that needs a choice is lacking and there are 5 candidates, the player
    /// is told to choose; with 2 candidates he is told that he has too few.
    /// </summary>
    static string? WhyNot(EventExchangeData offer) => ItemExchange.IsOwned(offer) ? Text("you_already_owned")
        : Table.Missing(offer) is not { } lacks ? null
        : ItemExchange.MustBeChosen(lacks)
            && ItemExchange.Candidates(lacks).Count >= lacks.value ? $"{Text("choose_things")}: {Numerals.Of(Reward.Of(lacks).Name, lacks.value.ToString())}"
        : Text("too_few", Reward.Of(lacks).Name);

    /// <summary>If the player must choose which of his items to give, opens that choice; otherwise shows details of the item.</summary>
    void Pick(EventExchangeData offer, int place)
    {
        // The place is the position in the offer's price list, which InitData also uses to number
        // the prices.
        var price = offer.prices.allItem[place];
        if (!ItemExchange.IsOpen(offer) || !ItemExchange.MustBeChosen(price))
        {
            ItemGiftCode.ShowDetails(price);
            return;
        }
        Hub.PostEvent(EventID.ChooseItem, new DataChooseItem
        {
            isKeepParent = true, numberChoose = price.value, currentChoose = Table.PickedFor(offer, place), cannotChoose = Table.AllPicked(offer),
            items = ItemExchange.Candidates(price),
            actionChoose = things =>
            {
                Table.Choose(offer, place, things);
                Refresh();
            },
        });
    }

    void Claim(EventExchangeData offer)
    {
        Table.RemoveInvalidItems();
        // Checked again at the click, because the row shows the state of the last redraw.
        if (!ItemExchange.IsOpen(offer) || ItemExchange.IsOwned(offer)) return;
        if (Table.Missing(offer) != null)
        {
            PopupManager.Instance.OpenNotification(Text("you_dont_have_enough", Text("item_word")));
            Refresh();
            return;
        }
        // Warns the player before he gives away something he has levelled up; level 0 adds no
        // warning.
        int level = Table.HighestLevel(offer);
        string question = Text("exchange_item_ask");
        if (level > 0) question += "\n" + Text("have_item_high", level >= TopLevel ? Text("max") : level);
        PopupManager.Instance.OpenNotification(question, () =>
        {
            // The swap runs only after the player agrees, and its result decides about the reward:
            // on false nothing is granted, but the page is still refreshed.
            bool swapped = Table.Exchange(offer);
            Refresh();
            if (swapped) EventRewards.GrantAndShow(offer.rewards.ScaledToLevel(), TabLabel.Name, FireBaseManager.Instance.ParamClaimExchangeEvent + offer.id);
        }, isYesNo: true);
    }
}
