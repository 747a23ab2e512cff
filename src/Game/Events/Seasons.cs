using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>First Snow and Lantern Night: they come back every year, and what was bought, spent and taken in the last one is forgotten
/// then. Pumpkins keep.</summary>
public static class Seasons
{
    const string KeyWinter = "EventWinterBegan", KeyAutumn = "EventAutumnBegan", ProductOfDollars = "com.krelo.tovan.brushkin.sagas.noads";
    const float PriceInDollars = 0.99f;

    /// <summary>It was seen that no snow lies, and all that was owed is paid.</summary>
    sealed class Ground { public bool IsBare; }

    static GameManager Hub => GameManager.Instance;
    static Settings Settings => Stage.Current.Service<Settings>();

    // ---- when

    /// <summary>How long it still runs; null while it doesn't.</summary>
    public static TimeSpan? WinterLeft => Left(RemoteConfigValue.Instance.WinterEvent);
    public static TimeSpan? AutumnLeft => Left(RemoteConfigValue.Instance.AutumnEvent);

    static TimeSpan? Left(TimeEvent? running) =>
        running == null ? null : UtilityGame.ConvertStringTime(running.timeEnd!) - (UtilityGame.serverNow ?? Time.LocalNow.ToUniversalTime());

    /// <summary>Tells the rest of the game what runs, and begins a new year's event. Only the far end's time can begin one.</summary>
    public static void Check()
    {
        var (winter, autumn) = (RemoteConfigValue.Instance.WinterEvent, RemoteConfigValue.Instance.AutumnEvent);
        (Hub.isEndNoelEvent, Hub.isEndHaloweenEvent) = (winter == null, autumn == null);
        if (UtilityGame.serverNow == null) return;
        var ground = Stage.Current.Service<Ground>();
        if (winter == null && !ground.IsBare && RemoteConfig.Instance.IsHasData) Thaw.PayOut();
        ground.IsBare = winter == null && RemoteConfig.Instance.IsHasData;
        var (lastWinter, lastAutumn) = (Settings.GetText(KeyWinter), Settings.GetText(KeyAutumn));
        if (IsNew(winter, KeyWinter))
        {
            Thaw.PayOut();                                 // nobody was here when the last one ended
            EarlierRuns.Keep(KeyWinter, lastWinter, WinterBook.Now);
            (EarlierRuns.Find(KeyWinter, winter!.timeStart!, typeof(WinterBook)) as WinterBook ?? new()).Open();
            Hub.SaveDataPlayerCreated();
        }
        if (!IsNew(autumn, KeyAutumn)) return;
        EarlierRuns.Keep(KeyAutumn, lastAutumn, AutumnBook.Now);
        (EarlierRuns.Find(KeyAutumn, autumn!.timeStart!, typeof(AutumnBook)) as AutumnBook ?? new()).Open();
    }

    /// <summary>It has begun since it was last seen. Who sees it for the first time may have brought something from another machine, which stays.</summary>
    static bool IsNew(TimeEvent? running, string key)
    {
        if (running == null || Settings.GetText(key) is var last && last == running.timeStart) return false;
        Settings.SetText(key, running.timeStart!);
        return last != "";
    }

    // ---- money

    /// <summary>The player's money in dollars, by the price of something that costs the same everywhere. Without a known price it is nothing.</summary>
    public static float InDollars(float local)
    {
        float price = Settings.GetFloat(ProductOfDollars);
        if (price <= 0) price = (float)Store.Instance.GetPriceById(ProductOfDollars);
        return price > 0 ? local / price * PriceInDollars : 0;
    }
}
