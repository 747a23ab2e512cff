using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>Answers what is switched on now. A switch reads "true", "true~from" or "true~from~until", with times of 14 digits (GMT+0); offers add the number of
/// a pack. How events return is said by <see cref="Returning"/>.</summary>
public sealed class RemoteConfigValue : Component
{
    const char Cut = '~';

    /// <summary>The lesson that was drawn for this run; below 0 until then.</summary>
    public int index = -1;

    /// <summary>The one beside the switches.</summary>
    public static RemoteConfigValue Instance => RemoteConfig.Instance.Object.GetOrAdd<RemoteConfigValue>();

    static string Read(string key) => RemoteConfig.Instance.GetStringValue(key);

    /// <summary>The far end's time. Where there is none, the switches are the player's own as well, and so may be the clock.</summary>
    static DateTime Time => UtilityGame.serverNow ?? Engine.Time.LocalNow.ToUniversalTime();

    // ---- live events

    [Offered] public bool EnableEventLadder => IsEventOn(RemoteConfigKey.KeyEventLadder);
    [Offered] public bool EnableEventSpin => IsEventOn(RemoteConfigKey.KeyEventSpin);
    [Offered] public bool EnableEventLogin => IsEventOn(RemoteConfigKey.KeyEventLogin);
    [Offered] public bool EnableEventStage => IsEventOn(RemoteConfigKey.KeyEventStage);
    [Offered] public bool EnableEventViral => IsEventOn(RemoteConfigKey.KeyEventViral);
    [Offered] public bool EnableEventContinuousSpend => IsEventOn(RemoteConfigKey.KeyEventContinuousSpend);
    [Offered] public bool EnableEventExchange => IsEventOn(RemoteConfigKey.KeyEventExchange);
    [Offered] public bool EnableEventLevelChallenges => IsEventOn(RemoteConfigKey.KeyEventLevelChallenges);

    public bool IsOn(LimitedEventTab eventType) => KeyOf(eventType) is { } key && IsEventOn(key);

    static bool IsEventOn(string key) => TryGetStateEvent(ReadEvent(key), Time);

    /// <summary>Events may come back by themselves.</summary>
    static string ReadEvent(string key) => Returning.Settle(Read(key), Time);

    /// <summary>The feasts of winter and autumn; null while they don't run.</summary>
    public TimeEvent? WinterEvent => Running(RemoteConfigKey.KeyEventWinter);
    public TimeEvent? AutumnEvent => Running(RemoteConfigKey.KeyEventAutumn);

    static TimeEvent? Running(string key) =>
        IsEventOn(key) && ReadEvent(key).Split(Cut) is { Length: > 2 } parts ? new() { timeStart = parts[1], timeEnd = parts[2] } : null;

    /// <summary>From when to when an event runs; as it was before if the switch doesn't say.</summary>
    public TimeEvent GetTimeStartEvent(LimitedEventTab eventType, TimeEvent old)
    {
        var parts = KeyOf(eventType) is { } key ? ReadEvent(key).Split(Cut) : [];
        return parts.Length >= 3 && bool.TryParse(parts[0], out bool on) && on ? new() { timeStart = parts[1], timeEnd = parts[2] } : old;
    }

    /// <summary>It is said that an event is off, or its time has passed. What can't be read says nothing.</summary>
    public bool IsEventOver(LimitedEventTab eventType)
    {
        var parts = KeyOf(eventType) is { } key ? ReadEvent(key).Split(Cut) : [];
        if (!bool.TryParse(parts.FirstOrDefault(), out bool on)) return false;
        try { return !on || parts.Length > 2 && Time >= UtilityGame.ConvertStringTime(parts[2]); }
        catch (Exception error) when (error is FormatException or ArgumentException) { return false; }
    }

    static string? KeyOf(LimitedEventTab tab)
    {
        if (Enum.IsDefined(tab)) return tab.Switch();
        Log.Error($"The event {tab} has no switch");
        return null;
    }

    public int GetIdPackEventContinuousSpend() =>
        Pack(RemoteConfigKey.KeyEventContinuousSpend, ObjectDataManager.Instance.generalGameData.allDataEventSale.Count, -1);
    public int GetIdPackEventExchange() => Pack(RemoteConfigKey.KeyEventExchange, ObjectDataManager.Instance.generalGameData.allDataEventExchange.Count, 0);

    static int Pack(string key, int count, int otherwise) =>
        Read(key).Split(Cut) is { Length: > 3 } parts && int.TryParse(parts[3], out int pack) && pack < count ? pack : otherwise;

    // ---- features

    public bool EnableOldDropRateOld => IsFeatureOn(RemoteConfigKey.KeyEnableOldDropRate);
    public bool EnableFeatureWaitVideoAds => IsFeatureOn(RemoteConfigKey.KeyEnableWaitVideoMain);
    public bool EnableFeatureFirstPurchase => IsFeatureOn(RemoteConfigKey.KeyEnableFirstPurchaseGift);
    public bool EnableFeatureStarterPackage => IsFeatureOn(RemoteConfigKey.KeyEnableStarterPackage);
    public bool EnableFeaturePlayGift => IsFeatureOn(RemoteConfigKey.KeyEnablePlayGift);
    public bool EnableFeatureRetensionGift => IsFeatureOn(RemoteConfigKey.KeyEnableRetensionGift);
    public bool EnableFeatureOnlineGift => IsFeatureOn(RemoteConfigKey.KeyFeatureOnlineGift);
    public bool EnableIntensityAds() => IsFeatureOn(RemoteConfigKey.KeyEnableIntensityAds);

    /// <summary>Who has begun to collect them goes on.</summary>
    public bool EnableFeatureStarterGift => GameManager.Instance.dataPlayerCreated.dayCollectR > 0 || IsFeatureOn(RemoteConfigKey.KeyEnableStarterGift);

    static bool IsFeatureOn(string key) => TryGetStateFeatureOnOffCanHaventTime(Read(key), Time);

    // ---- lists

    [Offered] public bool EnableVideoAdsEndGame(int mode) => TryGetListIdFromRemove(Read(RemoteConfigKey.KeyEnableVideoAdsEndGame)).Contains(mode);
    public List<int> ListLimitedOfferPackAvailable => TryGetListIdFromRemove(Read(RemoteConfigKey.KeyLimitedOffer));

    /// <summary>Which of the first lessons this player gets, drawn once.</summary>
    public int IndexMapTutorials
    {
        get
        {
            if (index >= 0) return index;
            var text = Read(RemoteConfigKey.KeyTutorials);
            if (text == "") return 0;
            try { return index = UtilityGame.GetRateId([.. text.Split(Cut).Select(part => new RateItem(part))]); }
            catch (Exception error) when (error is FormatException or OverflowException or IndexOutOfRangeException) { return index = 0; }
        }
    }

    // ---- how a switch is read

    /// <summary>An event has a beginning; without one it is off.</summary>
    public static bool TryGetStateEvent(string text, DateTime now) => IsOn(text, now, needsStart: true);

    /// <summary>A feature may have no times at all.</summary>
    public static bool TryGetStateFeatureOnOffCanHaventTime(string text, DateTime now) => IsOn(text, now, needsStart: false);

    static bool IsOn(string text, DateTime now, bool needsStart)
    {
        if (text == "") return false;                      // nobody has said anything
        try
        {
            var parts = text.Split(Cut);
            if (!bool.Parse(parts[0])) return false;
            if (parts.Length == 1 && !needsStart) return true;
            if (parts.Length == 1) throw new FormatException($"\"{text}\" has no beginning.");
            return now > UtilityGame.ConvertStringTime(parts[1]) && (parts.Length < 3 || now < UtilityGame.ConvertStringTime(parts[2]));
        }
        catch (Exception error) when (error is FormatException or ArgumentException)
        {
            Log.Error(error.Message);
            return false;
        }
    }

    /// <summary>Whole numbers; one that isn't spoils them all.</summary>
    public static List<int> TryGetListIdFromRemove(string? text)
    {
        var ids = new List<int>();
        if (string.IsNullOrEmpty(text)) return ids;
        foreach (var part in text.Split(Cut))
        {
            if (!int.TryParse(part, out int id)) return [];
            ids.Add(id);
        }
        return ids;
    }
}

/// <summary>Switches that were fetched before; nobody keeps them.</summary>
public static class RemoteConfigCache
{
    [Offered] public static void GetRemoteConfigCache(string key) { }
    [Offered] public static void SetRemoteConfigCache(string key) { }
}
