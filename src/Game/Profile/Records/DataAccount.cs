namespace Krelo.Profile;

/// <summary>Data of the player that doesn't depend on the hero: quests, achievements, gifts, offers, and events (see EventRecords.cs).</summary>
public sealed partial class DataAccount
{
    public UserBetData betData = new();
    public UserQuestData questData = new();
    public UserStarterPackData starterPackData = new();
    public UserDataOnlineGift dataOnlineGift = new();
    public UserAchievementData achievementData = new();
    public UserAdsRewardData rewardAdsMain = new();
    public UserPlayGiftData playGiftData = new();
    public UserFirstPurchaseData firstpurchaseData = new();
    public UserAdvancePackData advancePackData = new();
}

public enum StateFeatureAndEvent { NONE, INVALID, VALID }

/// <summary>Stores that a feature was enabled once. It then stays enabled, whatever the remote switch says.</summary>
public abstract class StateEventAndFeature
{
    public StateFeatureAndEvent state;

    public bool Enable => state == StateFeatureAndEvent.VALID;

    public void SetState(bool enable)
    {
        if (enable) state = StateFeatureAndEvent.VALID;
    }
}

/// <summary>The player's current offers on the black market. Stored separately, under <see cref="UtilityGame.KeyBlackMarketUserData"/>.</summary>
public sealed class DataBlackMarketUser
{
    /// <summary>Number of paid restocks today.</summary>
    public int numberResetOnday;
    public TimeInGame timeLastReset = new();
    public TimeInGame timeLogin = new();
    public List<int> itemsIdCurrent = [];
    /// <summary>Indexes of the bought offers.</summary>
    public List<int> itemsHaveBuy = [];
}
