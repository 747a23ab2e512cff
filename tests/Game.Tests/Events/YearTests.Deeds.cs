using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Profile;
using static Krelo.Profile.LimitedEventTab;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Events;

// Daily actions of the player, and claiming their rewards.
public sealed partial class YearTests
{
    static readonly TypeResourcesValue[] coins =
        [TypeResourcesValue.Gold, TypeResourcesValue.Soul, TypeResourcesValue.Skip, TypeResourcesValue.CoinNormal, TypeResourcesValue.CoinVip,
            TypeResourcesValue.EventCoin];

    /// <summary>Index of the hero who takes part in the current level challenge. Each run has a new one.</summary>
    int Hero => book.RunsOf(EventLevelChallenges);

    /// <summary>Does something for every event.</summary>
    void Live()
    {
        if (Now.Day % 2 == 0)
        {
            GameCounter.Instance.AddSpendLocalMoney(1);
            book.Buy();
            LookAround();                                  // the purchase may have raised the premium tier
        }
        Account.dataEventLadder.winLadder.Add(10);
        foreach (var goal in Tables.allDataEventStage)
            if (goal.typeMap != TypeLevelMap.None) ProfileNeeds.Instance.CheckEventStage(goal.typeMap, goal.map, goal.stage);
        foreach (var deed in ObjectDataManager.Instance.dataNoelEvent.questEvent.listQuest) ProfileNeeds.Instance.AddValueToQuest(deed.type, 30, 0);
        Give(TypeResourcesValue.CoinNormal, 9);
        LuckyWheel.Market.DrawTen();
        if (!ControlUINewPlayerGift.IsOver) Unpack();
        if (book.Today(EventLevelChallenges) is { Days: 1 }) Grow();
        if (book.Today(EventExchange) is { } swaps) swaps.Paid += Swap();
        if (book.Today(EventRecorder.Winter) is { } winter) Snow(winter);
        if (book.Today(EventRecorder.Autumn) is { } autumn) Lanterns(autumn);
    }

    /// <summary>Claims a new player's gift.</summary>
    void Unpack()
    {
        Open<ControlUINewPlayerGift>(NewPlayerGift);
        shown.Clear();
        book.Pay(EventRecorder.Baskets, Press(stage.Find<NewPlayerGiftView>()!.Claim));
    }

    void Grow()
    {
        if (Hub.dataPlayerCreated.NumberSlotCreated <= Hero) Hub.CreateHero(Hero, "Somebody");
        Start(Now, Hero);
        Open<ControlUILimitedEvent>(LimitedEvent).OpenTab(EventLevelChallenges);
        var page = stage.FindAll<GrowthPage>().First();
        page.Understood.Click();
        stage.FindAll<HeroFace>().ElementAt(Hero).Click();
        page.Measure.Click();
        SayYes();
        Hub.HeroLv.SetLevel(34);                           // displayed as 35
        LookAround();                                      // closes the level-up popups
    }

    /// <summary>Accepts the first exchange offer until its limit is reached.</summary>
    int Swap()
    {
        var offer = Tables.allDataEventExchange[0].allDataExchange[0];
        if (!ItemExchange.IsOpen(offer)) return 0;
        foreach (var price in offer.prices.allItem) Wallet.AddResource(price.type, price.id, price.value, true);
        int before = ItemExchange.Done(offer);
        Open<ControlUILimitedEvent>(LimitedEvent).OpenTab(EventExchange);
        stage.FindAll<SwapPage>().First().Rows(Tables.allDataEventExchange[0].allDataExchange.Count)[0].Swap.Click();
        SayYes();
        return ItemExchange.Done(offer) - before;
    }

    void Snow(EventRecorder.Run winter)
    {
        Give(TypeResourcesValue.EventCoin, 150);
        Assert.Equal(50, WinterWheel.Now.Price);
        Assert.NotNull(WinterWheel.Now.Turn());
        Open<ControlUIEventNoel>(NoelEvent).Focus(UiTabNoel.Shop);
        stage.FindAll<LastPumpkinsPage>().First().Stall.Cards(5)[0].Buy.Click();
        Assert.Equal(Math.Min(winter.Days, 20), Player.listNoelShopItemBuyTimes[0]);
    }

    void Lanterns(EventRecorder.Run autumn)
    {
        Give(TypeResourcesValue.EventCoin, 100);
        Assert.Equal(25, AutumnWheel.Now.Price);
        Assert.NotNull(AutumnWheel.Now.Turn());
        Open<PatchShopView>(HaloweenPumkinShop).Stall.Cards(5)[0].Buy.Click();
        Assert.Equal(Math.Min(autumn.Days, 10), Player.listHaloweenPumkinShopItemBuyTimes[0]);
    }

    // ---- claiming

    /// <summary>Claims everything on all pages. Returns a list of it; empty if there was nothing.</summary>
    string TakeAll()
    {
        var gifts = new List<string>();
        foreach (var tab in LimitedEvents.Order)
        {
            if (LimitedEvents.Left(tab) <= TimeSpan.Zero) continue;
            var window = Open<ControlUILimitedEvent>(LimitedEvent);
            window.OpenTab(tab);
            window.Refresh();
            Assert.Equal(tab, window.currentTab);
            if (tab != EventExchange) Take(tab.ToString(), () => TakeAll(LimitedEvent));
            Assert.True(LimitedEvents.DotCount(tab) <= 0, $"Something is left of {tab} on {Now}.");
        }
        if (Seasons.WinterLeft != null)
            foreach (var page in (ReadOnlySpan<UiTabNoel>)[UiTabNoel.Quest, UiTabNoel.AccumulateSpend, UiTabNoel.Bank])
            {
                Open<ControlUIEventNoel>(NoelEvent).Focus(page);
                Take(EventRecorder.Winter, () => TakeAll(NoelEvent));
            }
        Open<ControlUIDailyReward>(Event).Focus(EventPlace.AccumulateSpend);
        Take(EventRecorder.Bill, () => TakeAll(Event));
        Open<ControlUIDailyReward>(Event).Focus(EventPlace.StarterGift);
        Take(EventRecorder.Mornings,
            () => Press(stage.FindAll<DailyGiftsPage>().First().Day(Player.dayCollectR % ObjectDataManager.Instance.listItemDaily.Count)));
        foreach (var _ in Tables.listDataOnlineGift)
        {
            Account.dataOnlineGift.timeInGameFromLastReceive = 100_000;        // simulates the playing time
            Open<ControlUIOnlineGift>(OnlineGift);
            if (!Take(EventRecorder.Hours, () => Press(stage.Find<OnlineGiftView>()!.Claim))) break;
        }
        GoHome();
        return string.Join(", ", gifts);

        bool Take(string what, Func<int> take)
        {
            var purse = coins.ToDictionary(coin => coin, Owned);
            shown.Clear();
            if (take() is not (> 0 and var count)) return false;
            foreach (var item in shown.SelectMany(post => post.data.allItem))
                if (item.type == TypeResources.Resources && purse.ContainsKey((TypeResourcesValue)item.id)) purse[(TypeResourcesValue)item.id] += item.value;
            Assert.Equal((what, Now, string.Join(' ', purse.Values)), (what, Now, string.Join(' ', coins.Select(Owned))));
            book.Pay(what, count);
            gifts.Add($"{what} {count}");
            return true;
        }
    }

    int Press(Pressable button)
    {
        button.Click();
        return shown.Count;
    }
}
