/*
 * Checks the winter and autumn events by moving a simulated calendar and reading what the player
 * is owed or has received. The constructor sets both periods; each test then calls Visit for a
 * date, adds spending, quest progress or purchases, and claims in the event window or moves the
 * date again. Order matters, because progress made outside the period doesn't count. WinterBank,
 * WinterQuests and TabAccumulateSpendEvent report waiting rewards, while Player and GameCounter
 * hold the progress behind them.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Events;

public class SeasonTests : EventTest
{
    public SeasonTests()
    {
        // Periods are given as month and day, so they recur each year, and the winter one runs
        // across New Year. The last day is exclusive: this event ends at midnight after 19
        // January.
        switches.Texts["event_winter_on"] = "true~12-01~01-20";
        switches.Texts["event_autumn_on"] = "true~10-10~11-04";
        // WinterBank needs this stored price to convert local spending; with the price removed and
        // a new Store it reports nothing spent.
        stage.Service<Settings>().SetFloat("com.krelo.tovan.brushkin.sagas.noads", 0.99f);             // prices are in US dollars
    }

    static void VisitInWinter(int year = 2026) => Visit(new(year, 12, 24, 12, 0, 0));

    /// <summary>
    /// The first 5 dollars pay 20 coins each, the next 15 pay 30 and the 21st pays 40. So 15
    /// dollars give 100 + 300 = 400, and 21 give 400 + 150 + 40 = 590.
    /// </summary>
    [Fact]
    public void Winter_bank_pays_for_each_dollar_once()
    {
        VisitInWinter();
        Assert.Equal((20 * 5 + 30 * 10, 400 + 5 * 30 + 40), (WinterBank.GetRewardBySpendMoney(15), WinterBank.GetRewardBySpendMoney(21)));
        GameCounter.Instance.AddSpendLocalMoney(15);
        Open<ControlUIEventNoel>(NoelEvent).Focus(UiTabNoel.Bank);
        Assert.Equal(1, TakeAll(NoelEvent));
        Assert.Equal(400, Owned(TypeResourcesValue.EventCoin));
        GameCounter.Instance.AddSpendLocalMoney(6);
        // With 15 dollars already paid for, the 6 new ones fall into the upper blocks: 5 at 30 and
        // 1 at 40. The final 590 equals one payment for 21 dollars, so claiming in parts changes
        // nothing.
        Assert.Equal([0, 150, 40], WinterBank.Blocks.Select(block => WinterBank.GetRewardByBlock(block, WinterBank.Spent, Player.moneyBankLastReceive)));
        Assert.Equal(1, TakeAll(NoelEvent));
        Assert.Equal((590, 0), (Owned(TypeResourcesValue.EventCoin), WinterBank.Waiting));
    }

    [Fact]
    public void Winter_bank_pays_nothing_without_a_known_exchange_rate()
    {
        VisitInWinter();
        GameCounter.Instance.AddSpendLocalMoney(15);
        stage.Service<Settings>().Remove("com.krelo.tovan.brushkin.sagas.noads");
        stage.Provide<Store>(new());
        Assert.Equal((0, 0), (WinterBank.Spent, WinterBank.Waiting));
    }

    [Fact]
    public void Winter_quests_count_only_during_the_event_and_pay_once()
    {
        // Winter hasn't been visited yet, so this progress must be dropped; the same call after
        // the visit completes one quest.
        ProfileNeeds.Instance.AddValueToQuest(QuestType.UpgardeItem, 9, 0);
        VisitInWinter();
        Assert.Equal(0, WinterQuests.Waiting);
        ProfileNeeds.Instance.AddValueToQuest(QuestType.UpgardeItem, 9, 0);
        WinterQuests.ClearCache();
        Assert.Equal(1, WinterQuests.Waiting);             // the progress was saved at once
        DoAll();
        Assert.Equal(4, WinterQuests.Waiting);             // the raid quest is hidden while the mode is locked
        // Winning this stage reveals the raid quest, but progress reported while it was hidden
        // isn't credited. The count stays at 4 until DoAll runs again and makes it 5.
        MapLevelManager.Instance.WinStage(1, 0);
        Assert.Equal(4, WinterQuests.Waiting);
        DoAll();
        Open<ControlUIEventNoel>(NoelEvent).Focus(UiTabNoel.Quest);
        Assert.Equal(5, TakeAll(NoelEvent));
        Assert.Equal(65, Owned(TypeResourcesValue.EventCoin));
        Assert.Equal(0, WinterQuests.Waiting);

        static void DoAll()
        {
            foreach (var quest in ObjectDataManager.Instance.dataNoelEvent.questEvent.listQuest)
                ProfileNeeds.Instance.AddValueToQuest(quest.type, quest.required, 7);
        }
    }

    [Fact]
    public void Next_winter_event_starts_without_the_old_progress()
    {
        VisitInWinter();
        GameCounter.Instance.AddSpendLocalMoney(300);
        Open<ControlUIEventNoel>(NoelEvent).Focus(UiTabNoel.AccumulateSpend);
        int steps = ObjectDataManager.Instance.dataNoelEvent.spendDataEvent.Count;
        Assert.Equal(steps, TabAccumulateSpendEvent.Waiting);
        Assert.Equal((steps, 0), (TakeAll(NoelEvent), TabAccumulateSpendEvent.Waiting));
        Player.listNoelShopItemBuyTimes = [20, 5];
        // The end of the event sets the flag but keeps the purchase counts; they are cleared when
        // the next winter starts.
        Visit(new(2027, 2, 1));
        Assert.True(Hub.isEndNoelEvent);
        Assert.Equal([20, 5], Player.listNoelShopItemBuyTimes);
        GameCounter.Instance.AddSpendLocalMoney(50);       // the event isn't running
        VisitInWinter(2027);
        Assert.Equal((0, 0, 0, 0),
            (Player.accumulateSpendLocalEvent, Player.moneyBankLastReceive, Player.listNoelShopItemBuyTimes.Count, TabAccumulateSpendEvent.Waiting));
        // One dollar reaches just one step, which shows that the 50 spent between the events were
        // left out and that a step claimed last winter can be earned again.
        GameCounter.Instance.AddSpendLocalMoney(1);
        Assert.Equal(1, TabAccumulateSpendEvent.Waiting);
    }

    /// <summary>The clock shows another year for one day.</summary>
    [Fact]
    public void Seasonal_events_keep_their_progress_after_a_wrong_date()
    {
        DateTime christmas = new(2026, 12, 24, 12, 0, 0), lanterns = new(2026, 10, 30, 12, 0, 0);
        Visit(lanterns);
        Player.listHaloweenPumkinShopItemBuyTimes = [3];
        GameCounter.Instance.AddPumpkins(7);
        // Ten years later counts as a new event, so the purchases look empty. Returning to the
        // right year must bring back the saved ones instead of starting afresh.
        Visit(lanterns.AddYears(10));
        Assert.Empty(Player.listHaloweenPumkinShopItemBuyTimes);
        Visit(lanterns.AddDays(1));
        Assert.Equal((3, 7), (Player.listHaloweenPumkinShopItemBuyTimes[0], GameCounter.Instance.allTimeAllSlotCounterData.PumkinScore));

        Visit(christmas);
        GameCounter.Instance.AddSpendLocalMoney(15);
        Player.listNoelShopItemBuyTimes = [20, 5];
        ProfileNeeds.Instance.AddValueToQuest(QuestType.UpgardeItem, 9, 0);
        Open<ControlUIEventNoel>(NoelEvent).Focus(UiTabNoel.Quest);
        Assert.Equal(1, TakeAll(NoelEvent));
        Visit(christmas.AddYears(10));
        Assert.Equal((0f, 0), (Player.accumulateSpendLocalEvent, Player.listNoelShopItemBuyTimes.Count));
        Visit(christmas.AddDays(1));
        // The 15 dollars are back, yet nothing waits: rewards already handed out must not become
        // claimable again after the detour.
        Assert.Equal((15f, 20, 0, 0, 0),
            (Player.accumulateSpendLocalEvent, Player.listNoelShopItemBuyTimes[0], WinterBank.Waiting, TabAccumulateSpendEvent.Waiting, WinterQuests.Waiting));
        Assert.Contains(WinterQuests.Quests, WinterQuests.IsRewarded);
    }

    [Theory, InlineData(1), InlineData(82)]
    public void Event_shop_grants_the_displayed_gold_which_grows_with_the_level(int level)
    {
        VisitInWinter();
        Player.bonusLevelUp = level;
        Give(TypeResourcesValue.EventCoin, 700);
        // Offers and cards share their order, so the index of the first gold row also selects its
        // card.
        int offer = ObjectDataManager.Instance.dataNoelEvent.shopData.FindIndex(row => row.reward is { type: TypeResources.Resources, id: 0 });
        int due = GoldScaling.At(level, ObjectDataManager.Instance.dataNoelEvent.shopData[offer].reward.value);
        Open<ControlUIEventNoel>(NoelEvent).Focus(UiTabNoel.Shop);
        var card = stage.FindAll<WinterShopPage>().First().Stall.Cards(ObjectDataManager.Instance.dataNoelEvent.shopData.Count)[offer];
        Assert.Equal(Reward.Of(TypeResourcesValue.Gold, due).Amount, card.Object.GetInDescendants<RewardCell>()!.Reward!.Amount);
        long gold = Owned(TypeResourcesValue.Gold);
        card.Buy.Click();
        Assert.Equal(gold + due, Owned(TypeResourcesValue.Gold));
    }

    [Fact]
    public void Hero_can_be_bought_once_in_the_event_shop_even_if_sold_nowhere_else()
    {
        const int Hero = 3;
        ObjectDataManager.Instance.inAppPurchaseHero.purchaseHeroDatas.RemoveAll(row => row.HeroId == Hero);
        ObjectDataManager.Instance.dataNoelEvent.shopData.Add(new() { reward = new(TypeResources.Hero, Hero, 1),
            price = new(TypeResources.Resources, (int)TypeResourcesValue.EventCoin, 300), maxBuyTimes = 1 });
        VisitInWinter();
        Give(TypeResourcesValue.EventCoin, 700);
        Open<ControlUIEventNoel>(NoelEvent).Focus(UiTabNoel.Shop);
        // The added row is last, hence [^1], and the cards are looked up again for each click. The
        // second click must not charge: 700 - 300 leaves 400.
        for (int i = 0; i < 2; i++)
            stage.FindAll<WinterShopPage>().First().Stall.Cards(ObjectDataManager.Instance.dataNoelEvent.shopData.Count)[^1].Buy.Click();
        Assert.Equal((true, 400), (Player.IsUnlockedHero(Hero), Owned(TypeResourcesValue.EventCoin)));
        Assert.Contains(ObjectDataManager.Instance.GetHero(Hero).Name, PopupManager.Instance.controlNotification.Object.Find("text")!.Get<Label>()!.Text);
    }

    /// <param name="isThere">Whether the player returns right after the event, and not only in the next winter.</param>
    [Theory, InlineData(true), InlineData(false)]
    public void Unclaimed_winter_rewards_are_granted_after_the_event(bool isThere)
    {
        VisitInWinter();
        GameCounter.Instance.AddSpendLocalMoney(15);
        var due = ObjectDataManager.Instance.dataNoelEvent.spendDataEvent.FindAll(step => step.requireLocal <= 15);
        long gold = Owned(TypeResourcesValue.Gold), pumpkins = Owned(TypeResourcesValue.EventCoin);
        // The second visit after the event checks that the rewards aren't granted again the next
        // day. Without these visits, the start of the next winter has to grant them.
        if (isThere) Visit(new(2027, 2, 1));
        if (isThere) Visit(new(2027, 2, 2));
        VisitInWinter(2027);
        Assert.NotEmpty(due);
        Assert.Equal((gold + Of(TypeResourcesValue.Gold), pumpkins + Of(TypeResourcesValue.EventCoin) + 400),
            (Owned(TypeResourcesValue.Gold), Owned(TypeResourcesValue.EventCoin)));

        int Of(TypeResourcesValue coin) =>
            due.SelectMany(step => step.allItem).Where(item => item.type == TypeResources.Resources && item.id == (int)coin).Sum(item => item.value);
    }

    [Theory, InlineData(NoelEvent, 1, 19), InlineData(HaloweenPopup, 11, 3)]
    public void Window_of_a_seasonal_event_closes_when_the_event_ends(TypeWindowInMainMenu type, int month, int lastDay)
    {
        // Starts two seconds before midnight, so that RunFor(3) crosses the end of the period
        // while the window is open.
        Visit(new(2027, month, lastDay, 23, 59, 58));
        var window = Open<SeasonalEventWindow>(type);
        Assert.Equal(type, Menu.currentWindow);
        RunFor(3);
        Assert.Equal(None, Menu.currentWindow);
        window.CheckToOpen();
        Assert.Equal(None, Menu.currentWindow);
    }
}
