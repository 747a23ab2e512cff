using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Shop;

/// <summary>Conditions of the offer for the first purchase: available from a certain stage on, until the player buys anything for money.</summary>
static class FirstPurchaseOffer
{
    static GameManager Hub => GameManager.Instance;
    static UserFirstPurchaseData SavedState => Hub.dataAccount.firstpurchaseData;

    /// <summary>The offer can be bought.</summary>
    public static bool IsOpen => SavedState.IsShow && Hub.dataPlayerCreated.accumulateSpendLocal <= 0;

    /// <summary>The offer is unlocked and can be bought, so the main menu shows its card.</summary>
    public static bool IsOffered()
    {
        if (RemoteConfigValue.Instance.EnableFeatureFirstPurchase) SavedState.SetState(true);
        int stage = ObjectDataManager.Instance.generalGameData.firstPurchaseData.stageShow;
        return SavedState.Enable
            && IsOpen
            && MapLevelManager.Instance.IsCompletedStage(TypeLevelMap.Normal, stage / UtilityGame.MAX_STAGE_IN_MAP, stage % UtilityGame.MAX_STAGE_IN_MAP);
    }
}
