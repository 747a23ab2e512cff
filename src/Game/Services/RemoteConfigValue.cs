using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>Evaluates the remote switches. Their format is "true", "true~start" or "true~start~end", with times as yyyyMMddHHmmss (GMT+0); offers append the
/// number of a pack. For recurring events, see <see cref="RecurringEvents"/>.</summary>
public sealed class RemoteConfigValue : Component
{
    const char FieldSeparator = '~';

    /// <summary>Index of the tutorial that was drawn for this session; negative before.</summary>
    public int index = -1;

    /// <summary>The instance on the same object as <see cref="RemoteConfig"/>.</summary>
    public static RemoteConfigValue Instance => RemoteConfig.Instance.Object.GetOrAdd<RemoteConfigValue>();

    static string Read(string key) => RemoteConfig.Instance.GetStringValue(key);

    /// <summary>The server's time (GMT+0), or the local time without a server.</summary>
    static DateTime Time => UtilityGame.serverNow ?? Engine.Time.LocalNow.ToUniversalTime();

    // ---- live events

    [PublicApi] public bool EnableEventLadder => IsEventOn(RemoteConfigKey.KeyEventLadder);
    [PublicApi] public bool EnableEventSpin => IsEventOn(RemoteConfigKey.KeyEventSpin);
    [PublicApi] public bool EnableEventLogin => IsEventOn(RemoteConfigKey.KeyEventLogin);
    [PublicApi] public bool EnableEventStage => IsEventOn(RemoteConfigKey.KeyEventStage);
    [PublicApi] public bool EnableEventViral => IsEventOn(RemoteConfigKey.KeyEventViral);
    [PublicApi] public bool EnableEventContinuousSpend => IsEventOn(RemoteConfigKey.KeyEventContinuousSpend);
    [PublicApi] public bool EnableEventExchange => IsEventOn(RemoteConfigKey.KeyEventExchange);
    [PublicApi] public bool EnableEventLevelChallenges => IsEventOn(RemoteConfigKey.KeyEventLevelChallenges);

    public bool IsOn(LimitedEventTab eventType) => KeyOf(eventType) is { } key && IsEventOn(key);

    static bool IsEventOn(string key) => TryGetStateEvent(ReadEvent(key), Time);

    /// <summary>Reads the switch of an event. Recurring events get the dates of their latest run.</summary>
    static string ReadEvent(string key) => RecurringEvents.ResolveDates(Read(key), Time);

    /// <summary>The winter and autumn events; null while they don't run.</summary>
    public TimeEvent? WinterEvent => Running(RemoteConfigKey.KeyEventWinter);
    public TimeEvent? AutumnEvent => Running(RemoteConfigKey.KeyEventAutumn);

    static TimeEvent? Running(string key) =>
        IsEventOn(key) && ReadEvent(key).Split(FieldSeparator) is { Length: > 2 } parts ? new() { timeStart = parts[1], timeEnd = parts[2] } : null;

    /// <summary>Start and end of an event; <paramref name="old"/> if the switch doesn't contain them.</summary>
    public TimeEvent GetTimeStartEvent(LimitedEventTab eventType, TimeEvent old)
    {
        var parts = KeyOf(eventType) is { } key ? ReadEvent(key).Split(FieldSeparator) : [];
        return parts.Length >= 3 && bool.TryParse(parts[0], out bool on) && on ? new() { timeStart = parts[1], timeEnd = parts[2] } : old;
    }

    /// <summary>Whether an event is switched off or its end has passed. False for an invalid switch.</summary>
    public bool IsEventOver(LimitedEventTab eventType)
    {
        var parts = KeyOf(eventType) is { } key ? ReadEvent(key).Split(FieldSeparator) : [];
        if (!bool.TryParse(parts.FirstOrDefault(), out bool on)) return false;
        try { return !on || parts.Length > 2 && Time >= UtilityGame.ConvertStringTime(parts[2]); }
        catch (Exception error) when (error is FormatException or ArgumentException) { return false; }
    }

    static string? KeyOf(LimitedEventTab tab)
    {
        if (Enum.IsDefined(tab)) return tab.SwitchKey();
        Log.Error($"The event {tab} has no switch");
        return null;
    }

    public int GetIdPackEventContinuousSpend() =>
        PackIndex(RemoteConfigKey.KeyEventContinuousSpend, ObjectDataManager.Instance.generalGameData.allDataEventSale.Count, -1);
    public int GetIdPackEventExchange() => PackIndex(RemoteConfigKey.KeyEventExchange, ObjectDataManager.Instance.generalGameData.allDataEventExchange.Count, 0);

    static int PackIndex(string key, int count, int otherwise) =>
        Read(key).Split(FieldSeparator) is { Length: > 3 } parts && int.TryParse(parts[3], out int pack) && pack < count ? pack : otherwise;

    // ---- features

    public bool EnableOldDropRateOld => IsFeatureOn(RemoteConfigKey.KeyEnableOldDropRate);
    public bool EnableFeatureWaitVideoAds => IsFeatureOn(RemoteConfigKey.KeyEnableWaitVideoMain);
    public bool EnableFeatureFirstPurchase => IsFeatureOn(RemoteConfigKey.KeyEnableFirstPurchaseGift);
    public bool EnableFeatureStarterPackage => IsFeatureOn(RemoteConfigKey.KeyEnableStarterPackage);
    public bool EnableFeaturePlayGift => IsFeatureOn(RemoteConfigKey.KeyEnablePlayGift);
    public bool EnableFeatureRetensionGift => IsFeatureOn(RemoteConfigKey.KeyEnableRetensionGift);
    public bool EnableFeatureOnlineGift => IsFeatureOn(RemoteConfigKey.KeyFeatureOnlineGift);
    public bool EnableIntensityAds() => IsFeatureOn(RemoteConfigKey.KeyEnableIntensityAds);

    /// <summary>Players who have started to collect these gifts can continue.</summary>
    public bool EnableFeatureStarterGift => GameManager.Instance.dataPlayerCreated.dayCollectR > 0 || IsFeatureOn(RemoteConfigKey.KeyEnableStarterGift);

    static bool IsFeatureOn(string key) => TryGetStateFeatureOnOffCanHaventTime(Read(key), Time);

    // ---- lists

    [PublicApi] public bool EnableVideoAdsEndGame(int mode) => TryGetListIdFromRemove(Read(RemoteConfigKey.KeyEnableVideoAdsEndGame)).Contains(mode);
    public List<int> ListLimitedOfferPackAvailable => TryGetListIdFromRemove(Read(RemoteConfigKey.KeyLimitedOffer));

    /// <summary>Index of this player's tutorial, drawn once by weight.</summary>
    public int IndexMapTutorials
    {
        get
        {
            if (index >= 0) return index;
            var text = Read(RemoteConfigKey.KeyTutorials);
            if (text == "") return 0;
            try { return index = UtilityGame.GetRateId([.. text.Split(FieldSeparator).Select(part => new RateItem(part))]); }
            catch (Exception error) when (error is FormatException or OverflowException or IndexOutOfRangeException) { return index = 0; }
        }
    }

    // ---- parsing

    /// <summary>Whether an event is active. Without a start time it is off.</summary>
    public static bool TryGetStateEvent(string text, DateTime now) => IsOn(text, now, needsStart: true);

    /// <summary>Whether a feature is active. Times are optional.</summary>
    public static bool TryGetStateFeatureOnOffCanHaventTime(string text, DateTime now) => IsOn(text, now, needsStart: false);

    static bool IsOn(string text, DateTime now, bool needsStart)
    {
        if (text == "") return false;                      // the switch doesn't exist
        try
        {
            var parts = text.Split(FieldSeparator);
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

    /// <summary>Parses a list of integers; empty if any of them is invalid.</summary>
    public static List<int> TryGetListIdFromRemove(string? text)
    {
        var ids = new List<int>();
        if (string.IsNullOrEmpty(text)) return ids;
        foreach (var part in text.Split(FieldSeparator))
        {
            if (!int.TryParse(part, out int id)) return [];
            ids.Add(id);
        }
        return ids;
    }
}

/// <summary>Cache of fetched switches. Not needed, because they are local files.</summary>
public static class RemoteConfigCache
{
    [PublicApi] public static void GetRemoteConfigCache(string key) { }
    [PublicApi] public static void SetRemoteConfigCache(string key) { }
}
