/*
 * Gives the key under which RemoteConfigValue looks up each switch in RemoteConfig. Keys of events
 * with a LimitedEventTab come from the tab's SwitchKey, as in RemoteConfigValue's own lookup by
 * tab, so both agree; the others are fixed texts that have to match the names in the switches
 * file. A key without an entry reads as an empty text, which counts as off.
 */
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>Names of the remote switches.</summary>
public static class RemoteConfigKey
{
    public static string KeyEventLadder => LimitedEventTab.EventLadder.SwitchKey();
    public static string KeyEventSpin => LimitedEventTab.EventWheel.SwitchKey();
    public static string KeyEventLogin => LimitedEventTab.EventLogin.SwitchKey();
    public static string KeyEventStage => LimitedEventTab.EventStage.SwitchKey();
    public static string KeyEventViral => LimitedEventTab.EventViral.SwitchKey();
    public static string KeyEventContinuousSpend => LimitedEventTab.EventSale.SwitchKey();
    public static string KeyEventExchange => LimitedEventTab.EventExchange.SwitchKey();
    public static string KeyEventLevelChallenges => LimitedEventTab.EventLevelChallenges.SwitchKey();
    public static string KeyEventWinter => "event_winter_on";
    public static string KeyEventAutumn => "event_autumn_on";
    public static string KeyTutorials => "tutorial_map";
    /// <summary>
    /// Holds pack ids instead of true or false: "3~7" gives 3 and 7, and one invalid part empties
    /// the list.
    /// </summary>
    public static string KeyLimitedOffer => "limited_offer";
    public static string KeyFeatureOnlineGift => "feature_online_gift";
    /// <summary>
    /// Also a list: "1~3" turns the videos on for modes 1 and 3.
    /// </summary>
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
