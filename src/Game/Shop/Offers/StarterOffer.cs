using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Shop;

/// <summary>When the moving-in box is on offer: some hours from the moment when it was first seen, and once.</summary>
static class StarterOffer
{
    static GameManager Hub => GameManager.Instance;
    static UserStarterPackData Mine => Hub.dataAccount.starterPackData;

    public static StarterPackageData Pack => ObjectDataManager.Instance.starterPackageData;
    public static bool IsBought => Stage.Current.Service<Settings>().GetInt(UtilityGame.KeyIsBoughtStarterPackage) != 0;

    /// <summary>A stage that was won has brought it.</summary>
    public static void Begin(DateTime now)
    {
        if (RemoteConfigValue.Instance.EnableFeatureStarterPackage) Mine.SetState(true);
        if (!Mine.wasActiveNext || Mine.wasActive) return;
        (Mine.timeStartStarterPack, Mine.isCanBought, Mine.isAutoShow, Mine.wasActive) = (new(now), true, true, true);
        Hub.SaveDataAccount();
    }

    /// <summary>How long it stands; null without an offer.</summary>
    public static TimeSpan? Left(DateTime now)
    {
        if (!Mine.Enable || !Mine.isCanBought || IsBought) return null;
        if (Mine.isAutoShow || Mine.timeStartStarterPack == null) return TimeSpan.FromHours(Pack.lifeHours);      // its time begins when it is seen
        var left = Mine.timeStartStarterPack.Since(now).AddHours(Pack.lifeHours) - now;
        return left > TimeSpan.Zero ? left : null;
    }

    /// <summary>True once: it wants to be seen.</summary>
    public static bool ShowsItself(DateTime now)
    {
        if (!See(now)) return false;
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventStarterPackageAutoShow);
        return true;
    }

    /// <summary>The player sees it, whoever opened it. True for the first time.</summary>
    public static bool See(DateTime now)
    {
        if (!Mine.isAutoShow) return false;
        (Mine.isAutoShow, Mine.timeStartStarterPack) = (false, new(now));
        Hub.SaveDataAccount();
        return true;
    }
}
