using Krelo.Profile;

namespace Krelo.Services;

/// <summary>Names of the remote switches.</summary>
public static class RemoteConfigKey
{
    public static string KeyEventLadder => LimitedEventTab.EventLadder.Switch();
    public static string KeyEventSpin => LimitedEventTab.EventWheel.Switch();
    public static string KeyEventLogin => LimitedEventTab.EventLogin.Switch();
    public static string KeyEventStage => LimitedEventTab.EventStage.Switch();
    public static string KeyEventViral => LimitedEventTab.EventViral.Switch();
    public static string KeyEventContinuousSpend => LimitedEventTab.EventSale.Switch();
    public static string KeyEventExchange => LimitedEventTab.EventExchange.Switch();
    public static string KeyEventLevelChallenges => LimitedEventTab.EventLevelChallenges.Switch();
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
