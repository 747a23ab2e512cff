using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>The seasonal events: winter (First Snow) and autumn (Lantern Night). Each year's event resets the progress of the previous one; pumpkins are
/// kept.</summary>
public static class Seasons
{
    const string KeyWinter = "EventWinterBegan", KeyAutumn = "EventAutumnBegan", ProductOfDollars = "com.krelo.tovan.brushkin.sagas.noads";
    const float PriceInDollars = 0.99f;

    /// <summary>Whether the end of the winter event was processed and its unclaimed rewards were paid.</summary>
    sealed class WinterEndState { public bool IsProcessed; }

    static GameManager Hub => GameManager.Instance;
    static Settings Settings => Stage.Current.Service<Settings>();

    // ---- schedule

    /// <summary>Remaining time of the winter event; null if it isn't running.</summary>
    public static TimeSpan? WinterLeft => Left(RemoteConfigValue.Instance.WinterEvent);
    /// <summary>Remaining time of the autumn event; null if it isn't running.</summary>
    public static TimeSpan? AutumnLeft => Left(RemoteConfigValue.Instance.AutumnEvent);

    static TimeSpan? Left(TimeEvent? running) =>
        running == null ? null : UtilityGame.ConvertStringTime(running.timeEnd!) - (UtilityGame.serverNow ?? Time.LocalNow.ToUniversalTime());

    /// <summary>Updates which events are running, and starts a new year's event, which requires the server time.</summary>
    public static void Check()
    {
        var (winter, autumn) = (RemoteConfigValue.Instance.WinterEvent, RemoteConfigValue.Instance.AutumnEvent);
        (Hub.isEndNoelEvent, Hub.isEndHaloweenEvent) = (winter == null, autumn == null);
        if (UtilityGame.serverNow == null) return;
        var ground = Stage.Current.Service<WinterEndState>();
        if (winter == null && !ground.IsProcessed && RemoteConfig.Instance.IsHasData) UnclaimedWinterRewards.PayOut();
        ground.IsProcessed = winter == null && RemoteConfig.Instance.IsHasData;
        var (lastWinter, lastAutumn) = (Settings.GetText(KeyWinter), Settings.GetText(KeyAutumn));
        if (IsNew(winter, KeyWinter))
        {
            UnclaimedWinterRewards.PayOut();                                 // in case the game wasn't started between the two events
            EarlierRuns.Save(KeyWinter, lastWinter, WinterProgress.Current);
            (EarlierRuns.Find(KeyWinter, winter!.timeStart!, typeof(WinterProgress)) as WinterProgress ?? new()).Restore();
            Hub.SaveDataPlayerCreated();
        }
        if (!IsNew(autumn, KeyAutumn)) return;
        EarlierRuns.Save(KeyAutumn, lastAutumn, AutumnProgress.Current);
        (EarlierRuns.Find(KeyAutumn, autumn!.timeStart!, typeof(AutumnProgress)) as AutumnProgress ?? new()).Restore();
    }

    /// <summary>Whether the event has started since the last check. The very first check returns false, so that progress from another device is kept.</summary>
    static bool IsNew(TimeEvent? running, string key)
    {
        if (running == null) return false;
        var last = Settings.GetText(key);
        if (last == running.timeStart) return false;
        Settings.SetText(key, running.timeStart!);
        return last != "";
    }

    // ---- currency

    /// <summary>Converts an amount from the store's currency to US dollars, using the local price of a known product; 0 if that price is unknown.</summary>
    public static float InDollars(float local)
    {
        float price = Settings.GetFloat(ProductOfDollars);
        if (price <= 0) price = (float)Store.Instance.GetPriceById(ProductOfDollars);
        return price > 0 ? local / price * PriceInDollars : 0;
    }
}
