using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Shop;

/// <summary>Schedules the limited offers: a pack is discounted for a day, and the next one follows after a pause.</summary>
static class LimitedOfferSchedule
{
    const double Day = 86400;

    static GameManager Hub => GameManager.Instance;

    public static UserLimitedOffer SavedState => Hub.dataPlayerCreated.UserLimitedOffer;
    public static List<LimitedOfferData> Rows => ObjectDataHelper.GetPackLimitedOffer(SavedState.idPackCurrent).ConvertAll(WithOriginalContent);

    /// <summary>Dates on which the offers were reduced to fewer shortcuts. A pack that started earlier keeps its original content.</summary>
    static readonly DateTime[] reductionDates = [new(2026, 12, 25, 20, 0, 0), new(2026, 12, 26, 6, 0, 0)];

    /// <summary>The offer with the content that it had when the current pack started.</summary>
    public static LimitedOfferData WithOriginalContent(LimitedOfferData row) =>
        Hub.dataPlayerCreated._userLimitedOffer is { timeStart: { IsKnown: true } start } state && row.idPack == state.idPackCurrent
            ? row.Before(Array.FindIndex(reductionDates, change => start.DateTime < change)) : row;

    /// <summary>Longest pause between two packs. A stored start that is further in the future comes from a wrong clock.</summary>
    static TimeSpan MaxPause =>
        TimeSpan.FromSeconds(ObjectDataManager.Instance.listLimitedOfferData.Max(static row => Math.Max(row.timeNextBuy, row.timeNextNotBuy)));

    /// <summary>Remaining time of the current pack; null if there is none. Also starts the next pack when it is due.</summary>
    public static TimeSpan? Left(DateTime now)
    {
        if (SavedState.timeStart is { IsKnown: true } start) start.Since(now, MaxPause);
        if (Rows.Count == 0) SavedState.NextPack(now.AddSeconds(Day), 0);                // starts the first pack, or the first one again after the last
        if (SavedState.GetTimeEnd() > now && !SavedState.CanBuy) SavedState.EndImidiately(now);      // sold out while the server time was unknown
        if (SavedState.GetTimeEnd() <= now)
        {
            if (SavedState.isAutoShow && SavedState.CanBuy) Begin(now);                        // restart a pack that the player hasn't seen
            else SavedState.CheckNextPack(now);
        }
        var left = SavedState.GetTimeEnd() - now;
        return left > TimeSpan.Zero && left.TotalSeconds <= SavedState.GetDuration() && SavedState.CanBuy ? left : null;
    }

    static void Begin(DateTime now)
    {
        SavedState.timeStart = new(now);
        Hub.SaveDataPlayerCreated();
    }

    /// <summary>Marks a new pack as seen and returns true, if it should open by itself. Waits until the player can afford a part of it.</summary>
    public static bool TryAutoShow() =>
        SavedState.isAutoShow && Rows.Exists(static row => !SavedState.idsBought.Contains(row.id) && Store.Instance.CanPay(row.price)) && MarkSeen();

    /// <summary>Marks the pack as seen. Returns false if it was seen before.</summary>
    public static bool MarkSeen()
    {
        if (!SavedState.isAutoShow) return false;
        SavedState.isAutoShow = false;
        Hub.SaveDataPlayerCreated();
        return true;
    }

    /// <summary>Marks a part of the pack as sold. Ends the pack when everything is sold.</summary>
    public static void MarkSold(LimitedOfferData row)
    {
        if (row.idPack != SavedState.idPackCurrent || SavedState.idsBought.Contains(row.id))
            return;
        SavedState.idsBought.Add(row.id);
        if (!SavedState.CanBuy && UtilityGame.serverNow is { } now) SavedState.EndImidiately(now);
    }
}
