namespace Krelo.Profile;

/// <summary>What belongs to the player rather than to one hero: quests, achievements, gifts and offers; and events, see EventRecords.cs.</summary>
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

/// <summary>Remembers that a feature was once switched on: it stays, whatever the switch says later.</summary>
public abstract class StateEventAndFeature
{
    public StateFeatureAndEvent state;

    public bool Enable => state == StateFeatureAndEvent.VALID;

    public void SetState(bool enable)
    {
        if (enable) state = StateFeatureAndEvent.VALID;
    }
}

/// <summary>What the market offers the player now. It is stored by itself, under <see cref="UtilityGame.KeyBlackMarketUserData"/>.</summary>
public sealed class DataBlackMarketUser
{
    /// <summary>The paid refreshes of one day.</summary>
    public int numberResetOnday;
    public TimeInGame timeLastReset = new();
    public TimeInGame timeLogin = new();
    public List<int> itemsIdCurrent = [];
    /// <summary>Places within the offer.</summary>
    public List<int> itemsHaveBuy = [];
}
