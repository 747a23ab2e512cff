using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Shop;

/// <summary>Conditions of the offer for the first purchase: available from a certain stage on, until the player buys anything for money.</summary>
static class FirstCoinOffer
{
    static GameManager Hub => GameManager.Instance;
    static UserFirstPurchaseData Mine => Hub.dataAccount.firstpurchaseData;

    /// <summary>The offer can be bought.</summary>
    public static bool IsOpen => Mine.IsShow && Hub.dataPlayerCreated.accumulateSpendLocal <= 0;

    /// <summary>The offer is unlocked and can be bought, so the main menu shows its card.</summary>
    public static bool IsOffered()
    {
        if (RemoteConfigValue.Instance.EnableFeatureFirstPurchase) Mine.SetState(true);
        int stage = ObjectDataManager.Instance.generalGameData.firstPurchaseData.stageShow;
        return Mine.Enable
            && IsOpen
            && MapLevelManager.Instance.IsCompletedStage(TypeLevelMap.Normal, stage / UtilityGame.MAX_STAGE_IN_MAP, stage % UtilityGame.MAX_STAGE_IN_MAP);
    }
}
