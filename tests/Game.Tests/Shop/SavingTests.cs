using Krelo.Core;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Shop;

namespace Krelo.Tests.Shop;

/// <summary>What an event asks for can be had with pocket money, also by somebody who comes when a third of it is over.</summary>
public sealed class SavingTests : ShopTest
{
    static decimal Saved(TimeEvent? run)
    {
        var days = UtilityGame.ConvertStringTime(run!.timeEnd!) - UtilityGame.ConvertStringTime(run.timeStart!);
        return PaintedTill.ADay * (int)(days.TotalDays * 2 / 3);
    }

    [Fact]
    public void Nobody_comes_too_late_for_the_last_prize()
    {
        now = new(2026, 12, 26, 12, 0, 0);
        Play();
        Assert.InRange((decimal)Tables.dataNoelEvent.spendDataEvent.Max(step => step.requireLocal), 1, Saved(RemoteConfigValue.Instance.WinterEvent));
        decimal least = Tables.listLimitedOfferData.Min(offer => (decimal)offer.price);          // whatever is bought, the day counts
        int days = Tables.generalGameData.allDataEventSale[0].DaysSaleData.Count;
        Assert.InRange(days * least, 1, Saved(RemoteConfigValue.Instance.GetTimeStartEvent(LimitedEventTab.EventSale, new())));
    }
}
