/*
 * Tests the window of the limited events, the claims on its pages, the item exchange and the level
 * challenge. SwitchOn writes a period into the switch of each event and then visits the game at
 * noon. Tests put progress directly into the saved data and claim through the buttons with
 * TakeAll, whose count should match the dots of LimitedEvents. Others move the clock with Visit to
 * show that progress survives a wrong date and that rewards aren't paid twice. Rules for costumes
 * and chosen items are checked directly on ItemExchange, EventRewards and LevelChallenges.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Events;
using Krelo.Profile;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Events;

public class LimitedEventTests : EventTest
{
    /// <summary>
    /// Looked up at each use, so it follows the current menu instance.
    /// </summary>
    static ControlUILimitedEvent Window => Menu.GetPanelControl<ControlUILimitedEvent>(LimitedEvent)!;

    T Page<T>(LimitedEventTab tab) where T : EventPage
    {
        // Opens the window only if it is closed, because Open first closes all windows.
        if (!Window.IsOpened) Open<ControlUILimitedEvent>(LimitedEvent);
        Window.OpenTab(tab);
        return stage.FindAll<T>().First();
    }

    void SwitchOn(params LimitedEventTab[] tabs)
    {
        // All periods last seven days from the start of the day. Sale and exchange also get "~0"
        // appended, and their tests read entry 0 of the tables.
        foreach (var tab in tabs)
            switches.Texts[tab.SwitchKey()] = Period(noon.Date, 7, tab is LimitedEventTab.EventSale or LimitedEventTab.EventExchange ? "~0" : "");
        Visit(noon);
    }

    [Fact]
    public void Window_opens_at_a_running_event_and_closes_after_the_last_one()
    {
        SwitchOn(LimitedEventTab.EventStage, LimitedEventTab.EventLogin);
        Open<ControlUILimitedEvent>(LimitedEvent);
        // The login event is chosen although the stage event was switched on first in the call.
        Assert.Equal(LimitedEventTab.EventLogin, Window.currentTab);
        // Opening the tab also marks the login event as noticed for this day.
        Assert.True(Days.dataDaiLyResetOnDay.wasNotiLimitedEventLogin);
        switches.Texts["event_login_on"] = "false";
        RunFor(1.1f);
        Assert.Equal(LimitedEventTab.EventStage, Window.currentTab);
        // The period began at midnight, so it ended twelve hours before this time. The window has
        // to close by itself, and CheckToOpen must find nothing to open.
        Now = noon.AddDays(7);
        RunFor(1.1f);
        Assert.Equal(None, Menu.currentWindow);
        Window.CheckToOpen();
        Assert.Equal(None, Menu.currentWindow);
    }

    /// <summary>
    /// A missing text is returned as an empty string. Comparing the list of such names with an
    /// empty one makes a failure show which names lack a text.
    /// </summary>
    [Fact]
    public void Every_event_has_a_name() =>
        Assert.Equal([], LimitedEvents.TabLabels.Select(sign => sign.Name).Where(name => Localize.GetLocalizedString(name) == ""));

    [Fact]
    public void Each_event_reward_can_be_claimed_once_when_it_is_reached()
    {
        SwitchOn(LimitedEventTab.EventLogin, LimitedEventTab.EventLadder, LimitedEventTab.EventStage);
        // Nine wins in total, which reach the first two rewards of the ladder.
        Account.dataEventLadder.winLadder = [7, 2];
        Days.CheckEventStage(TypeLevelMap.Normal, 0, 14);
        foreach (var (tab, gifts) in new[] { (LimitedEventTab.EventLogin, 1), (LimitedEventTab.EventLadder, 2), (LimitedEventTab.EventStage, 1) })
        {
            Menu.CloseToNonePopup();
            Open<ControlUILimitedEvent>(LimitedEvent);
            Window.OpenTab(tab);
            // The dots must announce exactly as many rewards as the buttons pay, and drop to 0
            // afterwards.
            Assert.Equal(gifts, LimitedEvents.DotCount(tab));
            Assert.Equal(gifts, TakeAll(LimitedEvent));
            Assert.Equal(0, LimitedEvents.DotCount(tab));
        }
        Assert.Equal([0, 1], Account.dataEventLadder.allRewardLadderReceived.Order());
    }

    /// <summary>
    /// Rewards are open at 12 and at 20. The one of 12 can't be claimed late: at 15 there is
    /// nothing to take.
    /// </summary>
    [Theory]
    [InlineData(10, 0), InlineData(12, 1), InlineData(15, 0), InlineData(20, 1)]
    public void Timed_reward_can_be_claimed_only_at_its_hours(int hour, int gifts)
    {
        SwitchOn(LimitedEventTab.EventViral);
        // SwitchOn has visited at noon, so the clock is moved to the tested hour afterwards.
        Visit(noon.Date.AddHours(hour));
        Page<HourlyRewardsPage>(LimitedEventTab.EventViral);
        Assert.Equal(gifts, TakeAll(LimitedEvent));
        Assert.Equal(0, TakeAll(LimitedEvent));
    }

    [Fact]
    public void Sale_event_pays_one_reward_for_each_day_with_a_purchase()
    {
        SwitchOn(LimitedEventTab.EventSale);
        var page = Page<SaleDaysPage>(LimitedEventTab.EventSale);
        // Without a purchase the page leads to the shop; the purchase brings up the claim button.
        Assert.True(page.Shop.Object.IsShown);
        GameCounter.Instance.AddSpendLocalMoney(5);
        Assert.True(page.Claim.Object.IsShown);
        Assert.Equal(1, TakeAll(LimitedEvent));
        Assert.Equal(Gift(0), Assert.Single(shown).data.allItem.Select(item => item.ToString()));
        Visit(noon.AddDays(6));                            // the last day: only the second reward can still be reached
        GameCounter.Instance.AddSpendLocalMoney(5);
        Assert.Equal(1, TakeAll(LimitedEvent));
        // Rewards follow the number of days with a purchase, not the day of the event: the
        // purchase on the seventh day pays reward 1, not 6.
        Assert.Equal([0, 1], Account.dataEventContinuousSpend.allRewardHasReceived);
        Assert.Equal(Gift(1), shown[^1].data.allItem.Select(item => item.ToString()));

        static IEnumerable<string> Gift(int day) => Tables.allDataEventSale[0].DaysSaleData[day].dataItem.allItem.Select(item => item.ToString());
    }

    [Fact]
    public void Wheel_event_pays_for_spins_and_gives_premium_players_daily_tokens()
    {
        SwitchOn(LimitedEventTab.EventWheel);
        // Fifteen spins reach two rewards of the wheel.
        Account.dataEventWheel.roll = 15;
        Page<WheelSpinsPage>(LimitedEventTab.EventWheel);
        Assert.Equal(2, TakeAll(LimitedEvent));
        // Spending this much makes the player premium. The open page shows the daily tokens after
        // its next update, and claiming them adds 6 coins.
        Player.accumulateSpendLocal = 1e6f;
        long before = Owned(TypeResourcesValue.CoinNormal);
        RunFor(1.1f);
        Assert.Equal(1, TakeAll(LimitedEvent));
        Assert.Equal(before + 6, Owned(TypeResourcesValue.CoinNormal));
        // The tokens return on the next day, but the rewards for spins stay claimed, so there is
        // one claim and not three.
        Visit(noon.AddDays(1));
        RunFor(1.1f);
        Assert.Equal(1, TakeAll(LimitedEvent));
    }

    // ---- a wrong clock for one day

    [Theory, InlineData(2), InlineData(20)]
    public void Events_keep_their_progress_after_a_wrong_date(int daysIntoLaterRun)
    {
        foreach (var tab in LimitedEvents.Order) switches.Texts[tab.SwitchKey()] = RepeatedPeriod(noon.Date.AddDays(-3));
        Visit(noon);
        Account.dataEventLadder.winLadder = [7, 2];
        Account.dataEventWheel.roll = 15;
        Account.dataEventExchange.ClaimExchange(1);
        Account.dataEventLevelChallenges.ChallengesLevel(0, 0);
        Hub.HeroLv.SetLevel(34);
        Days.CheckEventStage(TypeLevelMap.Normal, 0, 14);
        GameCounter.Instance.AddSpendLocalMoney(5);
        Assert.Equal("visits 1, ladder 2, stages 1, turns 3, swaps 1, days with a purchase 1, marks 3", Take());
        // 28 * 130 is 3640 days, a whole number of 28-day cycles. The run began three days before
        // noon's date, so subtracting 3 lands daysIntoLaterRun days after the start of a later
        // run.
        var other = noon.AddDays(28 * 130 + daysIntoLaterRun - 3);
        Visit(other);
        // A second day under the wrong date, so that a change of the day happens there too.
        Visit(other.AddDays(1));
        Visit(noon.AddDays(1));
        // Only the login and the daily tokens of the wheel come anew each day. The swaps are a
        // stored count and not a claim, so they remain 1.
        Assert.Equal("visits 1, ladder 0, stages 0, turns 1, swaps 1, days with a purchase 0, marks 0", Take());
        // The 7 and 2 wins still add up to 9, the spins are kept, and the challenge of hero 0 is
        // still running.
        Assert.Equal((9, 15, 0), (Account.dataEventLadder.CurrentWinLadderWeek, Account.dataEventWheel.roll, LevelChallenges.Running?.heroId));
    }

    /// <summary>
    /// Claims what each tab offers while it builds the text, so a second call reports only what has
    /// become claimable since the first. The swaps are only read.
    /// </summary>
    string Take()
    {
        int Of(LimitedEventTab tab)
        {
            // Each tab starts from closed windows, so a reward left open by the previous tab can't
            // get in the way.
            GoHome();
            Open<ControlUILimitedEvent>(LimitedEvent);
            Window.OpenTab(tab);
            return TakeAll(LimitedEvent);
        }
        return $"visits {Of(LimitedEventTab.EventLogin)}, ladder {Of(LimitedEventTab.EventLadder)}, stages {Of(LimitedEventTab.EventStage)}, turns {Of(LimitedEventTab.EventWheel)}, "
            + $"swaps {Account.dataEventExchange.NumberTimesClaim(1)}, days with a purchase {Of(LimitedEventTab.EventSale)}, marks {Of(LimitedEventTab.EventLevelChallenges)}";
    }

    [Fact]
    public void Rewards_granted_at_the_start_of_another_run_are_not_granted_again()
    {
        switches.Texts["event_continuous_spend_on"] = RepeatedPeriod(noon.Date);
        Visit(noon);
        GameCounter.Instance.AddSpendLocalMoney(5);
        // The start of a later run pays the reward left over from the purchase, which is therefore
        // shown once.
        Visit(noon.AddDays(28 * 130));
        Assert.Equal(1, CountRewardsTitled("continuous_spend"));
        // Back at the right date the same reward must not be offered again.
        Visit(noon.AddDays(1));
        Assert.Null(LimitedEvents.FirstWithReward);
    }

    // ---- exchange event

    [Fact]
    public void Exchange_takes_exactly_the_required_items()
    {
        SwitchOn(LimitedEventTab.EventExchange);
        var offer = Tables.allDataEventExchange[0].allDataExchange[0];
        // One more than each price, so that a remainder of exactly 1 proves that the exact price
        // was taken.
        foreach (var price in offer.prices.allItem) Wallet.AddResource(price.type, price.id, price.value + 1, save: true);
        var row = Page<SwapPage>(LimitedEventTab.EventExchange).Rows(5)[0];
        row.Swap.Click();
        // The click only opens the question; nothing is exchanged before it is confirmed.
        Assert.Equal(0, ItemExchange.TimesExchanged(offer));
        var gifts = offer.rewards.ScaledToLevel().allItem;
        long[] before = [.. gifts.Select(gift => Wallet.GetCountItemByIdItem(gift.type, gift.id))];
        SayYes();
        Assert.Equal(gifts.Select((gift, i) => before[i] + gift.value), gifts.Select(gift => (long)Wallet.GetCountItemByIdItem(gift.type, gift.id)));
        Assert.Equal(1, ItemExchange.TimesExchanged(offer));
        Assert.All(offer.prices.allItem, price => Assert.Equal(1, Wallet.GetCountItemByIdItem(price.type, price.id)));
        Menu.OpenPopupOnly(LimitedEvent);
        Assert.True(row.Swap.IsDisabled);
    }

    [Fact]
    public void Unavailable_exchange_names_the_missing_item()
    {
        SwitchOn(LimitedEventTab.EventExchange);
        var rows = Page<SwapPage>(LimitedEventTab.EventExchange).Rows(Tables.allDataEventExchange[0].allDataExchange.Count);
        // The wallet was given nothing, so each offer lacks an item. The pattern requires a
        // readable name with a capital letter, so an empty name or a raw key with underscores
        // would fail.
        Assert.All(rows, row => Assert.Matches(@"^Too few: [A-Z][a-z]+( [A-Za-z]+)*\.$", row.Swap.DisabledReason));
    }

    [Fact]
    public void Owned_costume_cannot_be_exchanged_and_is_replaced_in_rewards()
    {
        // The id -1 stands for the selected hero, and the value 9 is the costume.
        var offer = new EventExchangeData { id = 71, maxClaim = 1, rewards = new() { allItem = [new(TypeResources.Skin, -1, 9)] },
            prices = new() { allItem = [new(TypeResources.Resources, 0, 1)] } };
        // The price is covered, so only the owned costume can be the reason for the refusal.
        Wallet.AddResource(TypeResources.Resources, 0, 5, save: true);
        Hub.SetSkinOwned(Hub.selectedHeroId, 9);
        Assert.False(ItemExchange.Instance.Exchange(offer));
        var last = Tables.allDataEventSale[0].DaysSaleData[^1];
        // Makes sure that the last sale reward contains a costume; otherwise the final check would
        // pass without any replacement.
        Assert.Contains(last.dataItem.allItem, item => item.type == TypeResources.Skin);
        Hub.SetSkinOwned(Hub.selectedHeroId, last.dataItem.allItem.Find(item => item.type == TypeResources.Skin)!.value);
        Assert.DoesNotContain(EventRewards.WithoutOwned(last.dataItem, last.overrideSkin).allItem, item => item.type == TypeResources.Skin);
    }

    [Fact]
    public void Exchange_rejects_chosen_items_that_are_gone_or_worn()
    {
        var offer = new EventExchangeData { id = 70, maxClaim = 1, rewards = new() { allItem = [new(TypeResources.Resources, 0, 1)] },
            prices = new() { allItem = [new(TypeResources.Accessory, 5, 2)] } };
        for (int i = 0; i < 3; i++) Wallet.AddResource(TypeResources.Accessory, 5, 1, save: true);
        var charms = ItemExchange.Candidates(offer.prices.allItem[0]);
        Assert.Equal(3, charms.Count);
        charms[1].level = 4;
        ItemExchange.Instance.Choose(offer, 0, [charms[0], charms[1]]);
        // The highest level among the chosen items is 4, and null means that nothing is missing
        // for the price.
        Assert.Equal((4, null), (ItemExchange.Instance.HighestLevel(offer), ItemExchange.Instance.Missing(offer)));
        // Put on after it was chosen, so the exchange has to check the items again and can't rely
        // on the choice.
        Hub.GetCurrDataPlayerCreated().IdAccessory[0] = charms[0].idOnInventory;
        Assert.False(ItemExchange.Instance.Exchange(offer));            // worn charms can't be exchanged
        ItemExchange.Instance.Choose(offer, 0, [charms[1], charms[2]]);
        Assert.True(ItemExchange.Instance.Exchange(offer));
        // Only the worn one is left, so exactly the two chosen items were taken.
        Assert.Equal(charms[0].idOnInventory, Assert.Single(Wallet.GetResourceAccessory()).idOnInventory);
        // The chosen items are gone, and maxClaim of 1 is used up as well.
        Assert.False(ItemExchange.Instance.Exchange(offer));
    }

    // ---- level challenge event

    [Fact]
    public void Level_challenge_pays_each_reached_level_once()
    {
        SwitchOn(LimitedEventTab.EventLevelChallenges);
        var page = Page<LevelChallengePage>(LimitedEventTab.EventLevelChallenges);
        page.ConfirmRules.Click();
        page.StartChallenge.Click();
        SayYes();
        // Hero 0 has started, and no other hero can begin while this challenge runs.
        Assert.Equal((0, false), (LevelChallenges.Running!.heroId, LevelChallenges.CanChallenge(1)));
        Assert.Equal(0, TakeAll(LimitedEvent));
        Hub.HeroLv.SetLevel(34);                           // displayed as 35
        Menu.OpenPopupOnly(LimitedEvent);
        Assert.Equal(3, LimitedEvents.DotCount(LimitedEventTab.EventLevelChallenges));
        Window.Refresh();
        Assert.Equal(3, TakeAll(LimitedEvent));
        Hub.HeroLv.SetLevel(99);                           // reached while the page is closed
        switches.Texts["event_level_challenges_on"] = "false";
        Visit(noon.AddDays(1));
        // Level 99 is recorded as 100, counted from one like the displayed level, although the
        // page was never opened to see it.
        Assert.Equal(100, LevelChallenges.ChallengeOf(0)!.levelMaxReach);
        Assert.True(LevelChallenges.CanChallenge(1));
        // The end of the event frees hero 1 for a challenge, but hero 0 has already had one.
        Assert.False(LevelChallenges.CanChallenge(0));
    }

    [Fact]
    public void Owned_costume_in_a_challenge_reward_is_replaced()
    {
        var mark = new EventLevelChallengesRewardData { id = 7, rewards = new() { allItem = [new(TypeResources.Skin, 0, 6)] },
            overrideSkin = new(TypeResources.Resources, 1, 50) };
        var record = new ChallengesEventSelected(0, 0);
        Assert.Equal(TypeResources.Skin, LevelChallenges.GiftOf(mark, record).allItem[0].type);
        Hub.SetSkinOwned(0, 6);
        Assert.Equal(TypeResources.Resources, LevelChallenges.GiftOf(mark, record).allItem[0].type);
        // Reward 7 is now recorded as having granted its costume here, so it shows the costume
        // again although the hero owns it, and not the 50 souls.
        record.rewardedSkinIds.Add(7);
        Assert.Equal(TypeResources.Skin, LevelChallenges.GiftOf(mark, record).allItem[0].type);
    }
}
