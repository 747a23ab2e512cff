/*
 * Moves the server time and checks what a new day does to limits, visit counts and events. Most
 * tests set the switch of an event first and then call Visit, which sets the time and runs the
 * checks for a new day, for events and for seasons. Times are offsets from noon: 11 hours later is
 * 23:00 on the same day, 13 hours later is 01:00 on the next.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Events;
using Krelo.Profile;

namespace Krelo.Tests.Events;

public class DayTests : EventTest
{
    [Fact]
    public void New_day_resets_the_limits_of_all_heroes_once()
    {
        // The first visit makes this day known. Only after it are the limits used up, so that the
        // later visits decide whether they come back.
        Visit(noon);
        foreach (var slot in Hub.dataPlayerCreated.listPlayerCreated) slot.dataPlayer!.turnSurvivalWasPlay = 3;
        Hub.dataPlayerCreated.TurnRaid[0] = 0;
        Visit(noon.AddHours(11));
        Assert.Equal(0, Hub.dataPlayerCreated.TurnRaid[0]);
        Visit(noon.AddHours(13));
        Assert.Equal(2, Hub.dataPlayerCreated.TurnRaid[0]);
        // Reads each hero through LoadDataPlayer instead of the slot changed above, which also
        // covers the hero that isn't selected.
        Assert.All(Hub.dataPlayerCreated.listPlayerCreated, slot => Assert.Equal(0, UtilityGame.LoadDataPlayer(slot.indexCreate).turnSurvivalWasPlay));
    }

    [Fact]
    public void New_day_resets_all_daily_limits()
    {
        Visit(noon);
        var films = Account.rewardAdsMain;
        var kettles = Account.dataOnlineGift;
        var settings = stage.Service<Krelo.Engine.Settings>();
        // Left puts all limits into one text, so a single comparison covers them and a failure
        // shows which one differs.
        string fresh = Left();
        foreach (var slot in Player.listPlayerCreated) { slot.dataPlayer!.turnSurvivalBuy = 2; slot.dataPlayer.turnSurvivalWasPlay = 5; }
        for (int map = 0; map < Player.TurnRaid.Count; map++) { Player.TurnRaid[map] = map == 0 ? 0 : 1; Player.TurnRaidBuy[map] = 3; }
        for (int box = 0; box < Player.chestFreeOnday.Count; box++) Player.chestFreeOnday[box] = 4;
        films.countVideoMainInDay = 6;
        kettles.idOnlineGiftCurent = 2;
        kettles.timeInGameFromLastReceive = 900;
        // Left only asks whether this key exists, so any text will do.
        settings.SetText(UserAdsRewardData.KeySaveRewarded, "{}");
        Player.dayCollectR = ObjectDataManager.Instance.listItemDaily.Count;       // all daily gifts are claimed, so a new series must start
        string used = Left();
        Visit(noon.AddHours(11));
        Assert.Equal(used, Left());
        Visit(noon.AddHours(13));
        Assert.Equal(fresh, Left());

        string Left() =>
            $"nights {string.Join(' ', Player.listPlayerCreated.Select(slot => (slot.dataPlayer!.turnSurvivalBuy, slot.dataPlayer.turnSurvivalWasPlay)))}"
            + $" raids {string.Join(' ', Player.TurnRaid)}, bought {string.Join(' ', Player.TurnRaidBuy)}, boxes {string.Join(' ', Player.chestFreeOnday)}"
            + $" films {films.countVideoMainInDay}, paid {settings.Has(UserAdsRewardData.KeySaveRewarded)}"
            + $" kettles {kettles.idOnlineGiftCurent} {kettles.timeInGameFromLastReceive}, mornings {Player.dayCollectR}";
    }

    /// <summary>A clock that is set back after midnight must not start the day again.</summary>
    [Fact]
    public void Repeated_hour_of_a_clock_change_does_not_start_a_new_day()
    {
        switches.Texts["event_login_on"] = Period(noon.Date.AddDays(-9), 90);
        var midnight = noon.Date.AddDays(1);
        // The visits are at 12:00, 00:20, 23:20 of the day before, 00:05 and the following
        // midnight. Going back to 23:20 and passing midnight again must leave the count at 2; only
        // the last visit makes it 3.
        foreach (var (time, days) in new[] { (noon, 1), (midnight.AddMinutes(20), 2), (midnight.AddMinutes(-40), 2), (midnight.AddMinutes(5), 2),
            (midnight.AddDays(1), 3) })
        {
            Visit(time);
            // The daily gift is claimed whenever it is open, so a day that started twice would
            // also raise dayCollectR.
            if (!Hub.IsCollectedDailyReward()) Hub.ClampDailyReward();
            Assert.Equal((time, days, days), (time, Account.dataEventLogin.numberDayLogin, Player.dayCollectR));
        }
    }

    [Fact]
    public void Visits_are_counted_once_a_day_even_if_the_event_becomes_known_late()
    {
        Visit(noon);
        // The next day is checked while the switch of the event is still unknown. When it arrives
        // later that day, the visit must still count as the first.
        Days.CheckNewDay(noon.AddDays(1));
        switches.Texts["event_login_on"] = Period(noon.Date.AddDays(-9), 90);
        Visit(noon.AddDays(1));
        Assert.Equal(1, Hub.dataAccount.dataEventLogin.numberDayLogin);
        Visit(noon.AddDays(1).AddHours(1));
        Visit(noon.AddDays(2));
        Assert.Equal(2, Hub.dataAccount.dataEventLogin.numberDayLogin);
        // A new period, which has begun by the next visit, starts counting at 1 again instead of
        // going on from 2.
        switches.Texts["event_login_on"] = Period(noon.Date.AddDays(2), 9);
        Visit(noon.AddDays(3));
        Assert.Equal(1, Hub.dataAccount.dataEventLogin.numberDayLogin);
    }

    [Fact]
    public void Unclaimed_sale_rewards_are_granted_when_the_next_run_starts()
    {
        var sale = Hub.dataAccount.dataEventContinuousSpend;
        switches.Texts["event_continuous_spend_on"] = Period(noon.Date, 5, "~0");
        Visit(noon);
        // Several payments on the same day complete only one day of the sale.
        foreach (float money in new[] { 0, 5f, 5f }) Days.PostEvent(EventID.SpendMoney, money);
        Assert.Equal(1, sale.numberDaycomplete);
        Now = noon.AddDays(1);
        Days.AddSpendMoneyEventSale(1);
        Now = noon.AddDays(9);                             // the event is over
        Days.AddSpendMoneyEventSale(1);
        Assert.Equal(2, sale.numberDaycomplete);
        // Marks the reward of the first day as received, so that only the second day, index 1, is
        // still owed.
        sale.allRewardHasReceived.Add(0);
        var second = ObjectDataManager.Instance.generalGameData.allDataEventSale[0].DaysSaleData[1].dataItem.allItem[0];
        long before = ResourcesUtil.Instance.GetCountItemByIdItem(second.type, second.id);
        switches.Texts["event_continuous_spend_on"] = Period(noon.Date.AddDays(9), 5, "~0");
        Visit(noon.AddDays(9));
        // Only a lower bound is checked, so the test also passes if more of the same item is
        // granted on this visit.
        Assert.True(ResourcesUtil.Instance.GetCountItemByIdItem(second.type, second.id) >= before + second.value);
        Assert.Equal((0, -1), (sale.numberDaycomplete, sale.indexLastDayComplete));
    }

    [Theory]
    [InlineData("", false), InlineData("nonsense", false), InlineData("false", true), InlineData("true~20260101000000~20260201000000", true),
        InlineData("true~20990101000000~20990201000000", true)]
    public void Challenge_ends_only_with_a_valid_configuration(string text, bool ends)
    {
        // A challenge must be running first, or there would be nothing to end. An empty or
        // unreadable text then keeps it, while "false" and a period wholly before or after the
        // visit end it.
        switches.Texts["event_level_challenges_on"] = Period(noon.Date, 90);
        Visit(noon);
        Hub.dataAccount.dataEventLevelChallenges.ChallengesLevel(0, 0);
        switches.Texts["event_level_challenges_on"] = text;
        Visit(noon);
        Assert.Equal(ends, Hub.dataAccount.dataEventLevelChallenges.GetCurrentData() == null);
    }

    [Fact]
    public void Final_stage_goal_is_reached_with_all_others()
    {
        var goals = ObjectDataManager.Instance.generalGameData.allDataEventStage;
        // Goals without a map are not reported here, yet the check below expects their ids too:
        // they must be completed by reaching the others.
        foreach (var goal in goals) if (goal.typeMap != TypeLevelMap.None) Days.CheckEventStage(goal.typeMap, goal.map, goal.stage);
        Assert.Equal(goals.Select(goal => goal.id).Order(), Hub.dataAccount.dataEventStage.allIdEventStageComplete.Order());
    }

    [Fact]
    public void Event_starts_on_time_while_the_main_menu_is_open()
    {
        var login = Hub.dataAccount.dataEventLogin;
        var street = new DayMenuModule();
        switches.Texts["event_login_on"] = Period(noon.AddMinutes(1), 5);
        // The event begins at 12:01:00, three seconds from here. The first two waits lead to about
        // 12:00:59.3, when nothing may have started, and the last one to about 12:01:01.3.
        Now = noon.AddSeconds(57);
        street.OnMenuOpened();
        RunFor(1.2f);
        Assert.Equal(0, login.numberDayLogin);             // the new day must start before its events
        street.OnTimeKnown(Now);
        RunFor(1.1f);
        Assert.Equal(TimeSpan.Zero, LimitedEvents.Left(LimitedEventTab.EventLogin));
        RunFor(2);
        // A little less than five days are left by now, which is rounded up to 5.
        Assert.Equal((5, 1), (Math.Ceiling(LimitedEvents.Left(LimitedEventTab.EventLogin).TotalDays), login.numberDayLogin));
    }
}
