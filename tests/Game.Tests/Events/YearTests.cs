using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;
using static Krelo.Core.LimitedEventTab;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests;

/// <summary>Somebody who comes every noon for two years and takes part in everything, with the switches of the game.</summary>
public class YearTests : EventTest
{
    const int Noons = 728;

    /// <summary>An event from its beginning to its end.</summary>
    sealed record Run(string Began)
    {
        public int Noons, Bought, Paid;
    }

    readonly Dictionary<LimitedEventTab, List<Run>> runs = LimitedEvents.Order.ToDictionary(tab => tab, _ => new List<Run>());
    readonly List<Run> winters = [], autumns = [];
    bool buys;
    int bills;

    public YearTests()
    {
        using var text = System.Text.Json.JsonDocument.Parse(File.ReadAllText(Path.Combine(stage.Options.Content, "switches.json")), new() { CommentHandling = System.Text.Json.JsonCommentHandling.Skip });
        foreach (var entry in text.RootElement.EnumerateObject()) switches.Texts[entry.Name] = entry.Value.ToString();
        stage.Service<Settings>().SetFloat("com.krelo.tovan.brushkin.sagas.noads", 0.99f);
    }

    [Fact]
    public void Every_event_opens_is_played_pays_each_gift_once_and_leaves_nothing_behind()
    {
        var first = new DateTime(2026, 1, 5, 12, 0, 0);
        int mornings = 0;
        for (int noon = 0; noon < Noons; noon++)
        {
            Visit(first.AddDays(noon));
            buys = noon % 2 == 0;
            foreach (var tab in LimitedEvents.Order) Begin(tab);
            var winter = Begin(RemoteConfigValue.Now.WinterEvent, winters, () =>
                (int)(Player.accumulateSpendLocalEvent + Player.moneyBankLastReceive) + Player.listNoelShopItemBuyTimes.Count + WinterQuests.Waiting + TabAccumulateSpendEvent.Waiting);
            var autumn = Begin(RemoteConfigValue.Now.AutumnEvent, autumns, () => Player.listHaloweenPumkinShopItemBuyTimes.Count);
            Live();
            foreach (var tab in LimitedEvents.Order) TakePart(tab);
            if (winter != null) Snow(winter);
            if (autumn != null) Lanterns(autumn);
            mornings += GetUp();
            Menu.CloseToNonePopup();
        }
        Assert.Equal((Noons, ObjectDataManager.Instance.listAccumulateSpendData.Count), (mornings, bills));
        // five jobs, the steps of spending, and what the bank owes after each purchase
        Assert.Equal([15, 50, 33], winters.Select(run => run.Noons));
        Assert.All(winters, run => Assert.Equal(5 + ObjectDataManager.Instance.dataNoelEvent.spendDataEvent.Count(step => step.requireLocal <= run.Bought) + run.Bought, run.Paid));
        Assert.Equal([25, 25], autumns.Select(run => run.Noons));
        foreach (var (tab, all) in runs)
        {
            Assert.Equal(tab switch { EventLevelChallenges => 4, EventLadder => 52, _ => 26 }, all.Count);
            Assert.All(all, run => Assert.Equal((tab, run.Began, Promised(tab, run)), (tab, run.Began, run.Paid)));
        }
    }

    /// <summary>How many gifts somebody gets who lives like that.</summary>
    static int Promised(LimitedEventTab tab, Run run) => tab switch
    {
        EventSale => run.Bought,
        EventLadder => Tables.allDataEventLadder.Count,
        EventWheel => Tables.eventWheelData.listRollPrizeData.Count(prize => prize.roll <= run.Noons * 10) + run.Noons,
        EventViral => run.Noons,
        EventStage => Tables.allDataEventStage.Count,
        EventLogin => Tables.allDataEventLogin.Count,
        EventExchange => Tables.allDataEventExchange[0].allDataExchange[0].maxClaim,
        _ => GrowthChart.Marks(0).Count(mark => mark.levelRequired <= 35),
    };

    /// <summary>What an event remembers: nothing on its first day.</summary>
    static int Memory(LimitedEventTab tab) => tab switch
    {
        EventSale => Account.dataEventContinuousSpend.numberDaycomplete + Account.dataEventContinuousSpend.allRewardHasReceived.Count,
        EventLadder => Account.dataEventLadder.CurrentWinLadderWeek + Account.dataEventLadder.allRewardLadderReceived.Count,
        EventWheel => Account.dataEventWheel.roll + Account.dataEventWheel.listIdReward.Count,
        EventViral => Account.dataEventViral.allRewardViralReceived.Count,
        EventStage => Account.dataEventStage.allIdEventStageComplete.Count + Account.dataEventStage.allRewardStageReceived.Count,
        EventLogin => Account.dataEventLogin.numberDayLogin - 1 + Account.dataEventLogin.allRewardLoginReceived.Count,
        EventExchange => Tables.allDataEventExchange[0].allDataExchange.Sum(Swapping.Done),
        _ => GrowthChart.Running == null ? 0 : 1,
    };

    void Begin(LimitedEventTab tab)
    {
        if (LimitedEvents.Left(tab) <= TimeSpan.Zero) return;
        string began = LimitedEvents.Period(tab)!.timeStart!;
        if (runs[tab].LastOrDefault()?.Began != began)
        {
            Assert.Equal((tab, began, 0), (tab, began, Memory(tab)));
            runs[tab].Add(new(began));
        }
        runs[tab][^1].Noons++;
        if (buys) runs[tab][^1].Bought++;
    }

    /// <summary>A feast that is on: nothing is left of the one a year ago but pumpkins.</summary>
    Run? Begin(TimeEvent? running, List<Run> feasts, Func<int> memory)
    {
        if (running?.timeStart is not { } began) return null;
        if (feasts.LastOrDefault()?.Began != began)
        {
            Assert.Equal((began, 0), (began, memory()));
            feasts.Add(new(began));
        }
        feasts[^1].Noons++;
        if (buys) feasts[^1].Bought++;
        return feasts[^1];
    }

    /// <summary>What somebody does on a day, whatever is on.</summary>
    void Live()
    {
        if (buys) GameCounter.Instance.AddSpendLocalMoney(1);
        Account.dataEventLadder.winLadder.Add(10);
        foreach (var goal in Tables.allDataEventStage)
            if (goal.typeMap != TypeLevelMap.None) Days.CheckEventStage(goal.typeMap, goal.map, goal.stage);
        foreach (var deed in ObjectDataManager.Instance.dataNoelEvent.questEvent.listQuest) WinterQuests.AddValueToQuest(deed.type, 30);
        Give(TypeResourcesValue.CoinNormal, 9);
        LuckyWheel.Market.DrawTen();
    }

    void TakePart(LimitedEventTab tab)
    {
        if (LimitedEvents.Left(tab) <= TimeSpan.Zero) return;
        if (Menu.currentWindow != LimitedEvent) Menu.OpenPopupOnly(LimitedEvent);
        var window = Menu.GetPanelControl<ControlUILimitedEvent>(LimitedEvent)!;
        window.OpenTab(tab);
        var run = runs[tab][^1];
        if (tab == EventLevelChallenges && run.Noons == 1) Grow(runs[tab].Count - 1);
        window.Refresh();
        Assert.Equal(tab, window.currentTab);
        run.Paid += tab == EventExchange ? Swap() : TakeAll(LimitedEvent);
        Assert.True(LimitedEvents.News(tab) <= 0, $"Something is left of {tab} on {Now:d}");
    }

    /// <summary>Each time another hero stands in the door, and grows.</summary>
    void Grow(int hero)
    {
        if (hero > 1) Hub.CreateHero(hero, "Somebody");
        Hub.SelectPlayerStartGame(hero);
        var page = stage.FindAll<GrowthPage>().First();
        page.Understood.Click();
        stage.FindAll<HeroFace>().ElementAt(hero).Click();
        page.Measure.Click();
        SayYes();
        Hub.HeroLv.SetLevel(34);                           // he reads 35
        Menu.OpenPopupOnly(LimitedEvent);
    }

    /// <summary>The first offer, as long as it stands.</summary>
    int Swap()
    {
        var offer = Tables.allDataEventExchange[0].allDataExchange[0];
        if (!Swapping.IsOpen(offer)) return 0;
        foreach (var price in offer.prices.allItem) Wallet.AddResource(price.type, price.id, price.value, true);
        Menu.OpenPopupOnly(LimitedEvent);
        int before = Swapping.Done(offer);
        stage.FindAll<SwapPage>().First().Rows(Tables.allDataEventExchange[0].allDataExchange.Count)[0].Swap.Click();
        SayYes();
        Menu.OpenPopupOnly(LimitedEvent);
        return Swapping.Done(offer) - before;
    }

    void Snow(Run winter)
    {
        var window = Open<ControlUIEventNoel>(NoelEvent);
        foreach (var page in (ReadOnlySpan<UiTabNoel>)[UiTabNoel.Quest, UiTabNoel.AccumulateSpend, UiTabNoel.Bank])
        {
            window.Focus(page);
            winter.Paid += TakeAll(NoelEvent);
            Assert.Equal(0, TakeAll(NoelEvent));
        }
        Give(TypeResourcesValue.EventCoin, 150);
        Assert.Equal(50, LampWheel.Now.Price);
        Assert.NotNull(LampWheel.Now.Turn());
        window.Focus(UiTabNoel.Shop);
        stage.FindAll<LastPumpkinsPage>().First().Stall.Cards(5)[0].Buy.Click();
        Assert.Equal(Math.Min(winter.Noons, 20), Player.listNoelShopItemBuyTimes[0]);
    }

    void Lanterns(Run autumn)
    {
        Give(TypeResourcesValue.EventCoin, 100);
        Assert.Equal(25, DoorWheel.Now.Price);
        Assert.NotNull(DoorWheel.Now.Turn());
        Open<PatchShopView>(HaloweenPumkinShop).Stall.Cards(5)[0].Buy.Click();
        Assert.Equal(Math.Min(autumn.Noons, 10), Player.listHaloweenPumkinShopItemBuyTimes[0]);
    }

    /// <summary>Takes the gift of the morning, and what the Long Bill owes.</summary>
    int GetUp()
    {
        var table = Open<ControlUIDailyReward>(Event);
        table.Focus(EventPlace.AccumulateSpend);
        bills += TakeAll(Event);
        table.Focus(EventPlace.StarterGift);
        int before = Shown("daily_gift_title");
        for (int i = 0; i < 2; i++)
        {
            stage.FindAll<MorningsPage>().First().Day(Player.dayCollectR % ObjectDataManager.Instance.listItemDaily.Count).Click();
            Menu.OpenPopupOnly(Event);
        }
        return Shown("daily_gift_title") - before;
    }
}
