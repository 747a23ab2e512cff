using Krelo.Core;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Shop;

namespace Krelo.Tests.Shop;

/// <summary>The last prize of an event must be affordable with pocket money even for players who start after a third of the event.</summary>
public sealed class SavingTests : ShopTest
{
    static decimal Saved(TimeEvent? run)
    {
        var days = UtilityGame.ConvertStringTime(run!.timeEnd!) - UtilityGame.ConvertStringTime(run.timeStart!);
        return PocketMoneyStore.DailyAllowance * (int)(days.TotalDays * 2 / 3);
    }

    [Fact]
    public void Last_event_prize_is_affordable_with_pocket_money_after_a_late_start()
    {
        now = new(2026, 12, 26, 12, 0, 0);
        Play();
        Assert.InRange((decimal)Tables.dataNoelEvent.spendDataEvent.Max(step => step.requireLocal), 1, Saved(RemoteConfigValue.Instance.WinterEvent));
        decimal least = Tables.listLimitedOfferData.Min(offer => (decimal)offer.price);          // any purchase counts for the day
        int days = Tables.generalGameData.allDataEventSale[0].DaysSaleData.Count;
        Assert.InRange(days * least, 1, Saved(RemoteConfigValue.Instance.GetTimeStartEvent(LimitedEventTab.EventSale, new())));
    }
}
