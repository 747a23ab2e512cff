using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Shop;

/// <summary>Schedules the starter pack: available once, for some hours after it was first seen.</summary>
static class StarterOffer
{
    static GameManager Hub => GameManager.Instance;
    static UserStarterPackData SavedState => Hub.dataAccount.starterPackData;

    public static StarterPackageData Pack => ObjectDataManager.Instance.starterPackageData;
    public static bool IsBought => Stage.Current.Service<Settings>().GetInt(UtilityGame.KeyIsBoughtStarterPackage) != 0;

    /// <summary>Starts the offer if a won stage has unlocked it.</summary>
    public static void Begin(DateTime now)
    {
        if (RemoteConfigValue.Instance.EnableFeatureStarterPackage) SavedState.SetState(true);
        if (!SavedState.wasActiveNext || SavedState.wasActive) return;
        SavedState.timeStartStarterPack = new(now);
        SavedState.isCanBought = true;
        SavedState.isAutoShow = true;
        SavedState.wasActive = true;
        Hub.SaveDataAccount();
    }

    /// <summary>Remaining time of the offer; null if there is none.</summary>
    public static TimeSpan? Left(DateTime now)
    {
        if (!SavedState.Enable || !SavedState.isCanBought || IsBought) return null;
        if (SavedState.isAutoShow || SavedState.timeStartStarterPack == null) return TimeSpan.FromHours(Pack.lifeHours);      // the time starts when the offer is seen
        var left = SavedState.timeStartStarterPack.Since(now).AddHours(Pack.lifeHours) - now;
        return left > TimeSpan.Zero ? left : null;
    }

    /// <summary>Marks the offer as seen and returns true, if it should open by itself. True only once.</summary>
    public static bool TryAutoShow(DateTime now)
    {
        if (!MarkSeen(now)) return false;
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventStarterPackageAutoShow);
        return true;
    }

    /// <summary>Marks the offer as seen, which starts its time. Returns false if it was seen before.</summary>
    public static bool MarkSeen(DateTime now)
    {
        if (!SavedState.isAutoShow) return false;
        SavedState.isAutoShow = false;
        SavedState.timeStartStarterPack = new(now);
        Hub.SaveDataAccount();
        return true;
    }
}
