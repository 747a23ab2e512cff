using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Shop;

/// <summary>The round of bargains: a pack is cheap for a day, then its successor comes after a wait.</summary>
static class Bargains
{
    const double Day = 86400;

    static GameManager Hub => GameManager.Instance;

    public static UserLimitedOffer Mine => Hub.dataPlayerCreated.UserLimitedOffer;
    public static List<LimitedOfferData> Rows => ObjectDataHelper.GetPackLimitedOffer(Mine.idPackCurrent).ConvertAll(AsPromised);

    /// <summary>Since then a shortcut costs what it saves, and bargains hold fewer of them. A pack that stood already keeps what it promised.</summary>
    static readonly DateTime[] fewerShortcuts = [new(2026, 12, 25, 20, 0, 0), new(2026, 12, 26, 6, 0, 0)];

    public static LimitedOfferData AsPromised(LimitedOfferData row) =>
        Hub.dataPlayerCreated._userLimitedOffer is { timeStart: { IsKnown: true } start } mine && row.idPack == mine.idPackCurrent
            ? row.Before(Array.FindIndex(fewerShortcuts, change => start.DateTime < change)) : row;

    /// <summary>So early a pack is announced at most.</summary>
    static TimeSpan LongestWait =>
        TimeSpan.FromSeconds(ObjectDataManager.Instance.listLimitedOfferData.Max(static row => Math.Max(row.timeNextBuy, row.timeNextNotBuy)));

    /// <summary>How long the pack on sale still stands; null while there is none.</summary>
    public static TimeSpan? Left(DateTime now)
    {
        if (Mine.timeStart is { IsKnown: true } start) start.Since(now, LongestWait);
        if (Rows.Count == 0) Mine.NextPack(now.AddSeconds(Day), 0);                // the round begins, or begins anew
        if (Mine.GetTimeEnd() > now && !Mine.CanBuy) Mine.EndImidiately(now);      // sold out while nobody knew the time
        if (Mine.GetTimeEnd() <= now)
        {
            if (Mine.isAutoShow && Mine.CanBuy) Begin(now);                        // nobody has seen it: its day comes again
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

    /// <summary>True once a pack: it wants to be seen, as soon as the player can pay for something in it. Until then its day comes again.</summary>
    public static bool ShowsItself() =>
        Mine.isAutoShow && Rows.Exists(static row => !Mine.idsBought.Contains(row.id) && Store.Instance.CanPay(row.price)) && See();

    /// <summary>The player sees it, whoever opened it. True for the first time.</summary>
    public static bool See()
    {
        if (!Mine.isAutoShow) return false;
        Mine.isAutoShow = false;
        Hub.SaveDataPlayerCreated();
        return true;
    }

    /// <summary>A thing of it was paid for. When nothing is left, its time is over.</summary>
    public static void Take(LimitedOfferData row)
    {
        if (row.idPack != Mine.idPackCurrent || Mine.idsBought.Contains(row.id)) return;
        Mine.idsBought.Add(row.id);
        if (!Mine.CanBuy && UtilityGame.serverNow is { } now) Mine.EndImidiately(now);
    }
}
