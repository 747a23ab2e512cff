using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Shop;

/// <summary>Schedules the limited offers: a pack is discounted for a day, and the next one follows after a pause.</summary>
static class LimitedOfferSchedule
{
    const double Day = 86400;

    static GameManager Hub => GameManager.Instance;

    public static UserLimitedOffer Mine => Hub.dataPlayerCreated.UserLimitedOffer;
    public static List<LimitedOfferData> Rows => ObjectDataHelper.GetPackLimitedOffer(Mine.idPackCurrent).ConvertAll(AsPromised);

    /// <summary>Dates on which the offers were reduced to fewer shortcuts. A pack that started earlier keeps its original content.</summary>
    static readonly DateTime[] fewerShortcuts = [new(2026, 12, 25, 20, 0, 0), new(2026, 12, 26, 6, 0, 0)];

    /// <summary>The offer with the content that it had when the current pack started.</summary>
    public static LimitedOfferData AsPromised(LimitedOfferData row) =>
        Hub.dataPlayerCreated._userLimitedOffer is { timeStart: { IsKnown: true } start } mine && row.idPack == mine.idPackCurrent
            ? row.Before(Array.FindIndex(fewerShortcuts, change => start.DateTime < change)) : row;

    /// <summary>Longest pause between two packs. A stored start that is further in the future comes from a wrong clock.</summary>
    static TimeSpan LongestWait =>
        TimeSpan.FromSeconds(ObjectDataManager.Instance.listLimitedOfferData.Max(static row => Math.Max(row.timeNextBuy, row.timeNextNotBuy)));

    /// <summary>Remaining time of the current pack; null if there is none. Also starts the next pack when it is due.</summary>
    public static TimeSpan? Left(DateTime now)
    {
        if (Mine.timeStart is { IsKnown: true } start) start.Since(now, LongestWait);
        if (Rows.Count == 0) Mine.NextPack(now.AddSeconds(Day), 0);                // starts the first pack, or the first one again after the last
        if (Mine.GetTimeEnd() > now && !Mine.CanBuy) Mine.EndImidiately(now);      // sold out while the server time was unknown
        if (Mine.GetTimeEnd() <= now)
        {
            if (Mine.isAutoShow && Mine.CanBuy) Begin(now);                        // restart a pack that the player hasn't seen
            else Mine.CheckNextPack(now);
        }
        var left = Mine.GetTimeEnd() - now;
        return left > TimeSpan.Zero && left.TotalSeconds <= Mine.GetDuration() && Mine.CanBuy ? left : null;
    }

    static void Begin(DateTime now)
    {
        Mine.timeStart = new(now);
        Hub.SaveDataPlayerCreated();
    }

    /// <summary>Marks a new pack as seen and returns true, if it should open by itself. Waits until the player can afford a part of it.</summary>
    public static bool TryAutoShow() =>
        Mine.isAutoShow && Rows.Exists(static row => !Mine.idsBought.Contains(row.id) && Store.Instance.CanPay(row.price)) && MarkSeen();

    /// <summary>Marks the pack as seen. Returns false if it was seen before.</summary>
    public static bool MarkSeen()
    {
        if (!Mine.isAutoShow) return false;
        Mine.isAutoShow = false;
        Hub.SaveDataPlayerCreated();
        return true;
    }

    /// <summary>Marks a part of the pack as sold. Ends the pack when everything is sold.</summary>
    public static void MarkSold(LimitedOfferData row)
    {
        if (row.idPack != Mine.idPackCurrent || Mine.idsBought.Contains(row.id)) return;
        Mine.idsBought.Add(row.id);
        if (!Mine.CanBuy && UtilityGame.serverNow is { } now) Mine.EndImidiately(now);
    }
}
