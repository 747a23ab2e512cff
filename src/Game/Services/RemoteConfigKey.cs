namespace Krelo.Services;

/// <summary>The switches by name.</summary>
public static class RemoteConfigKey
{
    public static string KeyEventLadder => "event_ladder_on";
    public static string KeyEventSpin => "event_spin_on";
    public static string KeyEventLogin => "event_login_on";
    public static string KeyEventStage => "event_stage_on";
    public static string KeyEventViral => "event_viral_on";
    public static string KeyEventContinuousSpend => "event_continuous_spend_on";
    public static string KeyEventExchange => "event_exchange_on";
    public static string KeyEventLevelChallenges => "event_level_challenges_on";
    public static string KeyEventWinter => "event_winter_on";
    public static string KeyEventAutumn => "event_autumn_on";
    public static string KeyTutorials => "tutorial_map";
    public static string KeyLimitedOffer => "limited_offer";
    public static string KeyFeatureOnlineGift => "feature_online_gift";
    public static string KeyEnableVideoAdsEndGame => "feature_video_ads_end";
    public static string KeyEnableIntensityAds => "feature_intensity_ads";
    public static string KeyEnableRetensionGift => "retension_gift";
    public static string KeyEnablePlayGift => "play_gift";
    public static string KeyEnableFirstPurchaseGift => "first_purchase";
    public static string KeyEnableStarterPackage => "starter_package";
    public static string KeyEnableWaitVideoMain => "wait_video_main";
    public static string KeyEnableStarterGift => "starter_gift";
    public static string KeyEnableOldDropRate => "old_drop_rate";
}
