using Krelo.Core;
using Krelo.Data;
using Krelo.Events;
using Krelo.Profile;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Events;

public class LimitedEventTests : EventTest
{
    static ControlUILimitedEvent Window => Menu.GetPanelControl<ControlUILimitedEvent>(LimitedEvent)!;

    T Page<T>(LimitedEventTab tab) where T : EventPage
    {
        if (!Window.IsOpened) Open<ControlUILimitedEvent>(LimitedEvent);
        Window.OpenTab(tab);
        return stage.FindAll<T>().First();
    }

    void On(params LimitedEventTab[] tabs)
    {
        foreach (var tab in tabs)
            switches.Texts[tab.Switch()] = Period(noon.Date, 7, tab is LimitedEventTab.EventSale or LimitedEventTab.EventExchange ? "~0" : "");
        Visit(noon);
    }

    [Fact]
    public void The_first_event_that_runs_opens_and_the_last_one_closes_the_window()
    {
        On(LimitedEventTab.EventStage, LimitedEventTab.EventLogin);
        Open<ControlUILimitedEvent>(LimitedEvent);
        Assert.Equal(LimitedEventTab.EventLogin, Window.currentTab);
        Assert.True(Days.dataDaiLyResetOnDay.wasNotiLimitedEventLogin);
        switches.Texts["event_login_on"] = "false";
        Pass(1.1f);
        Assert.Equal(LimitedEventTab.EventStage, Window.currentTab);
        Now = noon.AddDays(7);
        Pass(1.1f);
        Assert.Equal(None, Menu.currentWindow);
        Window.CheckToOpen();
        Assert.Equal(None, Menu.currentWindow);
    }

    [Fact]
    public void Every_event_has_a_name() =>
        Assert.Equal([], LimitedEvents.Signs.Select(sign => sign.Name).Where(name => Localize.GetLocalizedString(name) == ""));

    [Fact]
    public void Nobody_can_take_a_gift_twice_or_too_early()
    {
        On(LimitedEventTab.EventLogin, LimitedEventTab.EventLadder, LimitedEventTab.EventStage);
        Account.dataEventLadder.winLadder = [7, 2];
        Days.CheckEventStage(TypeLevelMap.Normal, 0, 14);
        foreach (var (tab, gifts) in new[] { (LimitedEventTab.EventLogin, 1), (LimitedEventTab.EventLadder, 2), (LimitedEventTab.EventStage, 1) })
        {
            Menu.CloseToNonePopup();
            Open<ControlUILimitedEvent>(LimitedEvent);
            Window.OpenTab(tab);
            Assert.Equal(gifts, LimitedEvents.News(tab));
            Assert.Equal(gifts, TakeAll(LimitedEvent));
            Assert.Equal(0, LimitedEvents.News(tab));
        }
        Assert.Equal([0, 1], Account.dataEventLadder.allRewardLadderReceived.Order());
    }

    [Theory]
    [InlineData(10, 0), InlineData(12, 1), InlineData(15, 0), InlineData(20, 1)]
    public void A_house_is_open_at_its_hours(int hour, int gifts)
    {
        On(LimitedEventTab.EventViral);
        Visit(noon.Date.AddHours(hour));
        Page<OpenHousePage>(LimitedEventTab.EventViral);
        Assert.Equal(gifts, TakeAll(LimitedEvent));
        Assert.Equal(0, TakeAll(LimitedEvent));
    }

    [Fact]
    public void Wet_days_dry_one_by_one_and_some_come_too_late()
    {
        On(LimitedEventTab.EventSale);
        var page = Page<WetDaysPage>(LimitedEventTab.EventSale);
        Assert.True(page.Shop.Object.IsShown);
        GameCounter.Instance.AddSpendLocalMoney(5);
        Assert.True(page.Claim.Object.IsShown);
        Assert.Equal(1, TakeAll(LimitedEvent));
        Assert.Equal(Gift(0), Assert.Single(shown).data.allItem.Select(item => item.ToString()));
        Visit(noon.AddDays(6));                            // the last day: only the second reward can still be reached
        GameCounter.Instance.AddSpendLocalMoney(5);
        Assert.Equal(1, TakeAll(LimitedEvent));
        Assert.Equal([0, 1], Account.dataEventContinuousSpend.allRewardHasReceived);
        Assert.Equal(Gift(1), shown[^1].data.allItem.Select(item => item.ToString()));

        static IEnumerable<string> Gift(int day) => Tables.allDataEventSale[0].DaysSaleData[day].dataItem.allItem.Select(item => item.ToString());
    }

    [Fact]
    public void Turns_of_the_market_wheel_pay_and_members_get_tokens_each_day()
    {
        On(LimitedEventTab.EventWheel);
        Account.dataEventWheel.roll = 15;
        Page<RollsPage>(LimitedEventTab.EventWheel);
        Assert.Equal(2, TakeAll(LimitedEvent));
        Player.accumulateSpendLocal = 1e6f;
        long before = Owned(TypeResourcesValue.CoinNormal);
        Pass(1.1f);
        Assert.Equal(1, TakeAll(LimitedEvent));
        Assert.Equal(before + 6, Owned(TypeResourcesValue.CoinNormal));
        Visit(noon.AddDays(1));
        Pass(1.1f);
        Assert.Equal(1, TakeAll(LimitedEvent));
    }

    // ---- a wrong clock for one day

    [Theory, InlineData(2), InlineData(20)]
    public void A_run_goes_on_after_a_day_in_another_year(int sinceItsRunBegan)
    {
        foreach (var tab in LimitedEvents.Order) switches.Texts[tab.Switch()] = $"true~{noon.Date.AddDays(-3):yyyyMMddHHmmss}~14/28~0";
        Visit(noon);
        Account.dataEventLadder.winLadder = [7, 2];
        Account.dataEventWheel.roll = 15;
        Account.dataEventExchange.ClaimExchange(1);
        Account.dataEventLevelChallenges.ChallengesLevel(0, 0);
        Hub.HeroLv.SetLevel(34);
        Days.CheckEventStage(TypeLevelMap.Normal, 0, 14);
        GameCounter.Instance.AddSpendLocalMoney(5);
        Assert.Equal("visits 1, ladder 2, stages 1, turns 3, swaps 1, wet days 1, marks 3", Take());
        var other = noon.AddDays(28 * 130 + sinceItsRunBegan - 3);
        Visit(other);
        Visit(other.AddDays(1));
        Visit(noon.AddDays(1));
        Assert.Equal("visits 1, ladder 0, stages 0, turns 1, swaps 1, wet days 0, marks 0", Take());
        Assert.Equal((9, 15, 0), (Account.dataEventLadder.CurrentWinLadderWeek, Account.dataEventWheel.roll, GrowthChart.Running?.heroId));
    }

    string Take()
    {
        int Of(LimitedEventTab tab)
        {
            GoHome();
            Open<ControlUILimitedEvent>(LimitedEvent);
            Window.OpenTab(tab);
            return TakeAll(LimitedEvent);
        }
        return $"visits {Of(LimitedEventTab.EventLogin)}, ladder {Of(LimitedEventTab.EventLadder)}, stages {Of(LimitedEventTab.EventStage)}, turns {Of(LimitedEventTab.EventWheel)}, "
            + $"swaps {Account.dataEventExchange.NumberTimesClaim(1)}, wet days {Of(LimitedEventTab.EventSale)}, marks {Of(LimitedEventTab.EventLevelChallenges)}";
    }

    [Fact]
    public void What_another_run_has_paid_out_is_not_paid_again()
    {
        switches.Texts["event_continuous_spend_on"] = $"true~{noon.Date:yyyyMMddHHmmss}~14/28~0";
        Visit(noon);
        GameCounter.Instance.AddSpendLocalMoney(5);
        Visit(noon.AddDays(28 * 130));
        Assert.Equal(1, Shown("continuous_spend"));
        Visit(noon.AddDays(1));
        Assert.Null(LimitedEvents.WithGift);
    }

    // ---- exchange event

    [Fact]
    public void A_swap_takes_exactly_what_it_asks_for()
    {
        On(LimitedEventTab.EventExchange);
        var offer = Tables.allDataEventExchange[0].allDataExchange[0];
        foreach (var price in offer.prices.allItem) Wallet.AddResource(price.type, price.id, price.value + 1, true);
        var row = Page<SwapPage>(LimitedEventTab.EventExchange).Rows(5)[0];
        row.Swap.Click();
        Assert.Equal(0, Swapping.Done(offer));
        var gifts = offer.rewards.Today().allItem;
        long[] before = [.. gifts.Select(gift => Wallet.GetCountItemByIdItem(gift.type, gift.id))];
        SayYes();
        Assert.Equal(gifts.Select((gift, i) => before[i] + gift.value), gifts.Select(gift => (long)Wallet.GetCountItemByIdItem(gift.type, gift.id)));
        Assert.Equal(1, Swapping.Done(offer));
        Assert.All(offer.prices.allItem, price => Assert.Equal(1, Wallet.GetCountItemByIdItem(price.type, price.id)));
        Menu.OpenPopupOnly(LimitedEvent);
        Assert.True(row.Swap.IsGrey);
    }

    [Fact]
    public void What_is_missing_for_a_swap_is_called_by_its_name()
    {
        On(LimitedEventTab.EventExchange);
        var rows = Page<SwapPage>(LimitedEventTab.EventExchange).Rows(Tables.allDataEventExchange[0].allDataExchange.Count);
        Assert.All(rows, row => Assert.Matches(@"^Too few: [A-Z][a-z]+( [A-Za-z]+)*\.$", row.Swap.Why));
    }

    [Fact]
    public void Nobody_pays_with_a_bag_full_for_a_costume_that_he_has()
    {
        var offer = new EventExchangeData { id = 71, maxClaim = 1, rewards = new() { allItem = [new(TypeResources.Skin, -1, 9)] },
            prices = new() { allItem = [new(TypeResources.Resources, 0, 1)] } };
        Wallet.AddResource(TypeResources.Resources, 0, 5, true);
        Hub.SetSkinOwned(Hub.selectedHeroId, 9);
        Assert.False(Swapping.Instance.Swap(offer));
        var last = Tables.allDataEventSale[0].DaysSaleData[^1];
        Assert.Contains(last.dataItem.allItem, item => item.type == TypeResources.Skin);
        Hub.SetSkinOwned(Hub.selectedHeroId, last.dataItem.allItem.Find(item => item.type == TypeResources.Skin)!.value);
        Assert.DoesNotContain(Payment.WithoutOwned(last.dataItem, last.overrideSkin).allItem, item => item.type == TypeResources.Skin);
    }

    [Fact]
    public void What_was_picked_is_asked_for_again_when_it_is_gone()
    {
        var offer = new EventExchangeData { id = 70, maxClaim = 1, rewards = new() { allItem = [new(TypeResources.Resources, 0, 1)] },
            prices = new() { allItem = [new(TypeResources.Accessory, 5, 2)] } };
        for (int i = 0; i < 3; i++) Wallet.AddResource(TypeResources.Accessory, 5, 1, true);
        var charms = Swapping.Candidates(offer.prices.allItem[0]);
        Assert.Equal(3, charms.Count);
        charms[1].level = 4;
        Swapping.Instance.Lay(offer, 0, [charms[0], charms[1]]);
        Assert.Equal((4, null), (Swapping.Instance.HighestLevel(offer), Swapping.Instance.Missing(offer)));
        Hub.GetCurrDataPlayerCreated().IdAccessory[0] = charms[0].idOnInventory;
        Assert.False(Swapping.Instance.Swap(offer));            // worn charms can't be exchanged
        Swapping.Instance.Lay(offer, 0, [charms[1], charms[2]]);
        Assert.True(Swapping.Instance.Swap(offer));
        Assert.Equal(charms[0].idOnInventory, Assert.Single(Wallet.GetResourceAccessory()).idOnInventory);
        Assert.False(Swapping.Instance.Swap(offer));
    }

    // ---- level challenge event

    [Fact]
    public void A_hero_grows_in_the_door_and_every_mark_pays_once()
    {
        On(LimitedEventTab.EventLevelChallenges);
        var page = Page<GrowthPage>(LimitedEventTab.EventLevelChallenges);
        page.Understood.Click();
        page.Measure.Click();
        SayYes();
        Assert.Equal((0, false), (GrowthChart.Running!.heroId, GrowthChart.CanChallenge(1)));
        Assert.Equal(0, TakeAll(LimitedEvent));
        Hub.HeroLv.SetLevel(34);                           // displayed as 35
        Menu.OpenPopupOnly(LimitedEvent);
        Assert.Equal(3, LimitedEvents.News(LimitedEventTab.EventLevelChallenges));
        Window.Refresh();
        Assert.Equal(3, TakeAll(LimitedEvent));
        Hub.HeroLv.SetLevel(99);                           // reached while the page is closed
        switches.Texts["event_level_challenges_on"] = "false";
        Visit(noon.AddDays(1));
        Assert.Equal(100, GrowthChart.Of(0)!.levelMaxReach);
        Assert.True(GrowthChart.CanChallenge(1));
        Assert.False(GrowthChart.CanChallenge(0));
    }

    [Fact]
    public void Who_has_the_costume_gets_something_else()
    {
        var mark = new EventLevelChallengesRewardData { id = 7, rewards = new() { allItem = [new(TypeResources.Skin, 0, 6)] },
            overrideSkin = new(TypeResources.Resources, 1, 50) };
        var record = new ChallengesEventSelected(0, 0);
        Assert.Equal(TypeResources.Skin, GrowthChart.GiftOf(mark, record).allItem[0].type);
        Hub.SetSkinOwned(0, 6);
        Assert.Equal(TypeResources.Resources, GrowthChart.GiftOf(mark, record).allItem[0].type);
        record.rewardedSkinIds.Add(7);
        Assert.Equal(TypeResources.Skin, GrowthChart.GiftOf(mark, record).allItem[0].type);
    }
}
