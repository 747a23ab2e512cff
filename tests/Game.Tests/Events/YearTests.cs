using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Profile;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests;

/// <summary>Somebody who comes every day for a year and takes part in everything, with the switches of the game.</summary>
public class YearTests : EventTest
{
    readonly Dictionary<LimitedEventTab, (int Runs, int Paid, string? Began)> seen = [];
    int winterDays, autumnDays;

    public YearTests()
    {
        using var text = System.Text.Json.JsonDocument.Parse(File.ReadAllText(Path.Combine(stage.Options.Content, "switches.json")), new() { CommentHandling = System.Text.Json.JsonCommentHandling.Skip });
        foreach (var entry in text.RootElement.EnumerateObject()) switches.Texts[entry.Name] = entry.Value.ToString();
        stage.Service<Settings>().SetFloat("com.krelo.tovan.brushkin.sagas.noads", 0.99f);
    }

    [Fact]
    public void Every_event_of_a_year_opens_pays_each_gift_once_and_ends()
    {
        var first = new DateTime(2026, 2, 2, 12, 0, 0);
        Hub.dataAccount.dataEventLevelChallenges.ChallengesLevel(0, 0);
        for (int day = 0; day < 365; day++)
        {
            Visit(first.AddDays(day));
            Live(day);
            foreach (var tab in LimitedEvents.Order) TakePart(tab);
            Feasts();
            Menu.CloseToNonePopup();
        }
        Assert.All(LimitedEvents.Order, tab => Assert.True(seen.GetValueOrDefault(tab).Runs >= (tab == LimitedEventTab.EventLevelChallenges ? 2 : 12), $"{tab} ran {seen.GetValueOrDefault(tab).Runs} times"));
        // seven days of every run, all goals of every run
        Assert.Equal(seen[LimitedEventTab.EventLogin].Runs * Tables.allDataEventLogin.Count, seen[LimitedEventTab.EventLogin].Paid, 7d);
        Assert.Equal(seen[LimitedEventTab.EventStage].Runs * Tables.allDataEventStage.Count, seen[LimitedEventTab.EventStage].Paid, 7d);
        Assert.Equal(seen[LimitedEventTab.EventLadder].Runs * Tables.allDataEventLadder.Count, seen[LimitedEventTab.EventLadder].Paid, 5d);
        Assert.True(seen[LimitedEventTab.EventSale].Paid <= seen[LimitedEventTab.EventSale].Runs * 7 && seen[LimitedEventTab.EventSale].Paid > 40);
        Assert.Equal((50, 25), (winterDays, autumnDays));
    }

    /// <summary>What somebody does on a day.</summary>
    void Live(int day)
    {
        if (day % 2 == 0) GameCounter.Instance.AddSpendLocalMoney(1);
        if (LimitedEvents.Left(LimitedEventTab.EventLadder) > TimeSpan.Zero) Account.dataEventLadder.winLadder.Add(10);
        foreach (var goal in Tables.allDataEventStage)
            if (goal.typeMap != TypeLevelMap.None) Days.CheckEventStage(goal.typeMap, goal.map, goal.stage);
        Give(TypeResourcesValue.CoinNormal, 9);
        LuckyWheel.Market.DrawTen();
    }

    void TakePart(LimitedEventTab tab)
    {
        if (LimitedEvents.Left(tab) <= TimeSpan.Zero) return;
        var (runs, paid, began) = seen.GetValueOrDefault(tab);
        string now = LimitedEvents.Period(tab)!.timeStart!;
        if (Menu.GetControllerUI(LimitedEvent) is not ControlUILimitedEvent { IsOpened: true }) Menu.OpenPopupOnly(LimitedEvent);
        var window = Menu.GetPanelControl<ControlUILimitedEvent>(LimitedEvent)!;
        window.OpenTab(tab);
        window.Refresh();
        Assert.Equal(tab, window.currentTab);
        paid += TakeAll(LimitedEvent);
        Assert.True(LimitedEvents.News(tab) <= 0, $"Something is left of {tab} on {Now:d}");
        seen[tab] = (runs + (now == began ? 0 : 1), paid, now);
    }

    void Feasts()
    {
        if (Seasons.WinterLeft != null)
        {
            if (winterDays++ == 0) Assert.Equal((0, 0), (Player.moneyBankLastReceive, Player.listNoelShopItemBuyTimes.Count));
            Give(TypeResourcesValue.EventCoin, 150);
            Assert.Equal(50, LampWheel.Now.Price);
            LampWheel.Now.Turn();
            if (SnowBank.Waiting > 0) Assert.True(SnowBank.Empty() > 0);
        }
        if (Seasons.AutumnLeft == null) return;
        if (autumnDays++ == 0) Assert.Empty(Player.listHaloweenPumkinShopItemBuyTimes);
        Give(TypeResourcesValue.EventCoin, 100);
        Assert.Equal(25, DoorWheel.Now.Price);
        DoorWheel.Now.Turn();
    }
}
