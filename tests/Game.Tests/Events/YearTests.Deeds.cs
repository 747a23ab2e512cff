/*
 * Plays one visit of the simulated year: TakePartInEvents works towards the rewards, then TakeAll
 * opens the pages and claims what is ready. PlayDay opens the recorder for the current day before
 * both, since the steps for single events ask it for today's run. Claims are counted through the
 * posts in shown, which is cleared before a claim and whose size is then booked in the recorder.
 * TakeAll returns its claims as text, so that callers can assert that a second round is empty.
 */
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
    /// <summary>
    /// Balances that Take compares after a claim. Other items count as posts but are left out of
    /// the sums.
    /// </summary>
    static readonly TypeResourcesValue[] coins =
        [TypeResourcesValue.Gold, TypeResourcesValue.Soul, TypeResourcesValue.Skip, TypeResourcesValue.CoinNormal, TypeResourcesValue.CoinVip,
            TypeResourcesValue.EventCoin];

    /// <summary>Index of the hero who takes part in the current level challenge. Each run has a new one.</summary>
    int Hero => recorder.RunsOf(EventLevelChallenges);

    /// <summary>Does something for every event.</summary>
    void TakePartInEvents()
    {
        if (Now.Day % 2 == 0)
        {
            GameCounter.Instance.AddSpendLocalMoney(1);
            recorder.Buy();
            CloseOpenedWindows();                                  // the purchase may have raised the premium tier
        }
        Account.dataEventLadder.winLadder.Add(10);
        foreach (var goal in Tables.allDataEventStage)
            if (goal.typeMap != TypeLevelMap.None) ProfileNeeds.Instance.CheckEventStage(goal.typeMap, goal.map, goal.stage);
        foreach (var deed in ObjectDataManager.Instance.dataNoelEvent.questEvent.listQuest)
            ProfileNeeds.Instance.AddValueToQuest(deed.type, 30, 0);
        Give(TypeResourcesValue.CoinNormal, 9);
        LuckyWheel.Market.DrawTen();
        if (!ControlUINewPlayerGift.IsOver) ClaimNewPlayerGift();
        // Only on the first day of a run, because the run gets a hero of its own, who is entered
        // and raised once.
        if (recorder.Today(EventLevelChallenges) is { Days: 1 }) RaiseLevel();
        if (recorder.Today(EventExchange) is { } swaps) swaps.Paid += AcceptExchange();
        if (recorder.Today(EventRecorder.Winter) is { } winter) PlayWinterEvent(winter);
        if (recorder.Today(EventRecorder.Autumn) is { } autumn) PlayAutumnEvent(autumn);
    }

    /// <summary>Claims a new player's gift.</summary>
    void ClaimNewPlayerGift()
    {
        Open<ControlUINewPlayerGift>(NewPlayerGift);
        // Press returns the size of the whole list, so older posts would be booked as part of this
        // gift.
        shown.Clear();
        recorder.Pay(EventRecorder.Baskets, Press(stage.Find<NewPlayerGiftView>()!.Claim));
    }

    /// <summary>
    /// Enters the challenge through its page as a player would, then raises the hero. The hero must
    /// exist and be chosen before the page can start the challenge with him.
    /// </summary>
    void RaiseLevel()
    {
        // Slots count from 0: for hero 2 there must be three of them. With two the third is
        // created, with three nothing happens.
        if (Hub.dataPlayerCreated.NumberSlotCreated <= Hero) Hub.CreateHero(Hero, "Somebody");
        Start(Now, Hero);
        Open<ControlUILimitedEvent>(LimitedEvent).OpenTab(EventLevelChallenges);
        var page = stage.FindAll<LevelChallengePage>().First();
        page.ConfirmRules.Click();
        stage.FindAll<HeroFace>().ElementAt(Hero).Click();
        page.StartChallenge.Click();
        SayYes();
        Hub.HeroLv.SetLevel(34);                           // displayed as 35
        CloseOpenedWindows();                                      // closes the level-up popups
    }

    /// <summary>Accepts the first exchange offer until its limit is reached.</summary>
    int AcceptExchange()
    {
        var offer = Tables.allDataEventExchange[0].allDataExchange[0];
        if (!ItemExchange.IsOpen(offer)) return 0;
        // Adds the price of one swap to the wallet first, so that the swap can't fail for lack of
        // means.
        foreach (var price in offer.prices.allItem) Wallet.AddResource(price.type, price.id, price.value, save: true);
        int before = ItemExchange.TimesExchanged(offer);
        Open<ControlUILimitedEvent>(LimitedEvent).OpenTab(EventExchange);
        stage.FindAll<SwapPage>().First().Rows(Tables.allDataEventExchange[0].allDataExchange.Count)[0].Swap.Click();
        SayYes();
        // The counter tells whether the swap went through: 1 if it did, 0 if it was refused.
        return ItemExchange.TimesExchanged(offer) - before;
    }

    void PlayWinterEvent(EventRecorder.Run winter)
    {
        Give(TypeResourcesValue.EventCoin, 150);
        Assert.Equal(50, WinterWheel.Instance.Price);
        Assert.NotNull(WinterWheel.Instance.Spin());
        Open<ControlUIEventNoel>(NoelEvent).Focus(UiTabNoel.Shop);
        stage.FindAll<WinterShopPage>().First().Stall.Cards(5)[0].Buy.Click();
        // One card is bought per call, up to its limit of 20: on day 7 the counter is 7, on day 25
        // it is still 20. A count left over from the previous run would break the equality.
        Assert.Equal(Math.Min(winter.Days, 20), Player.listNoelShopItemBuyTimes[0]);
    }

    void PlayAutumnEvent(EventRecorder.Run autumn)
    {
        Give(TypeResourcesValue.EventCoin, 100);
        Assert.Equal(25, AutumnWheel.Instance.Price);
        Assert.NotNull(AutumnWheel.Instance.Spin());
        Open<PatchShopView>(HaloweenPumkinShop).Stall.Cards(5)[0].Buy.Click();
        // The same rule with a limit of 10: on day 12 the counter stays at 10.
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
            // Exchanges are made in AcceptExchange and have nothing to claim, but their dot is
            // checked below like the others.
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
        // The counter of collected days runs on beyond the table, so the remainder picks the
        // entry: with 7 entries, 9 collected days lead to index 2.
        Take(EventRecorder.Mornings,
            () => Press(stage.FindAll<DailyGiftsPage>().First().Day(Player.dayCollectR % ObjectDataManager.Instance.listItemDaily.Count)));
        // Makes at most one pass per gift in the table and stops at the first that yields nothing.
        foreach (var _ in Tables.listDataOnlineGift)
        {
            Account.dataOnlineGift.timeInGameFromLastReceive = 100_000;        // simulates the playing time
            Open<ControlUIOnlineGift>(OnlineGift);
            if (!Take(EventRecorder.Hours, () => Press(stage.Find<OnlineGiftView>()!.Claim)))
                break;
        }
        GoHome();
        return string.Join(", ", gifts);

        // Runs one claim and checks that the posts shown match what was paid. The purse starts
        // with the balances before the claim and grows by each shown item: 100 gold and posts of
        // 30 and 20 must end as 150 in the wallet. Returns false if nothing was shown; then
        // nothing is compared or booked.
        bool Take(string what, Func<int> take)
        {
            var purse = coins.ToDictionary(coin => coin, Owned);
            shown.Clear();
            if (take() is not (> 0 and var count)) return false;
            foreach (var item in shown.SelectMany(post => post.data.allItem))
                if (item.type == TypeResources.Resources && purse.ContainsKey((TypeResourcesValue)item.id))
                    purse[(TypeResourcesValue)item.id] += item.value;
            // The name and the time are equal on both sides and only serve to identify the claim
            // when the assertion fails.
            Assert.Equal((what, Now, string.Join(' ', purse.Values)), (what, Now, string.Join(' ', coins.Select(Owned))));
            recorder.Pay(what, count);
            gifts.Add($"{what} {count}");
            return true;
        }
    }

    /// <summary>
    /// Returns the number of posts since shown was last cleared, not only those of this click, so
    /// the caller has to clear it first.
    /// </summary>
    int Press(Pressable button)
    {
        button.Click();
        return shown.Count;
    }
}
