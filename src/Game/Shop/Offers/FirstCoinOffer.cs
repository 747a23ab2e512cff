using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Shop;

/// <summary>The pack for the first coin: from a stage on, until anything was bought for money.</summary>
static class FirstCoinOffer
{
    static GameManager Hub => GameManager.Instance;
    static UserFirstPurchaseData Mine => Hub.dataAccount.firstpurchaseData;

    public static bool IsOpen => Mine.IsShow && Hub.dataPlayerCreated.accumulateSpendLocal <= 0;

    /// <summary>Its card hangs on the line.</summary>
    public static bool IsOffered()
    {
        if (RemoteConfigValue.Instance.EnableFeatureFirstPurchase) Mine.SetState(true);
        int stage = ObjectDataManager.Instance.generalGameData.firstPurchaseData.stageShow;
        return Mine.Enable
            && IsOpen
            && MapLevelManager.Instance.IsCompletedStage(TypeLevelMap.Normal, stage / UtilityGame.MAX_STAGE_IN_MAP, stage % UtilityGame.MAX_STAGE_IN_MAP);
    }
}
