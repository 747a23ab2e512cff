using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>Logs all analytics events of the game. Errors are logged and never reach the caller.</summary>
public sealed partial class AnalyticManager : SingletonMonoDontDestroy<AnalyticManager>
{
    const string KeyIdentity = "DeviceIdentity";
    /// <summary>Replaces 0 among numbered values, because some analytics systems treat 0 as missing.</summary>
    const long Zero = -9999;

    public bool isTest;

    static FireBaseManager Names => FireBaseManager.Instance;

    protected override void OnCreate() => className = "GAManager";

    public bool IsTest
    {
        get
        {
            if (isTest) return true;
            try { return GameManager.Instance.isTest; }
            catch (Exception error)
            {
                Log.Error(error.Message);
                return true;
            }
        }
        set => isTest = value;
    }

    /// <summary>Random id of this installation. It reveals nothing about the device or the player.</summary>
    string Identity
    {
        get
        {
            var settings = Stage.Service<Settings>();
            if (!settings.Has(KeyIdentity)) settings.SetText(KeyIdentity, Guid.NewGuid().ToString("N"));
            return settings.GetText(KeyIdentity);
        }
    }

    // ---- events with any name

    /// <summary>Logs an event. The values are named "Param0", "Param1" and so on. Integers stay numbers; others become texts.</summary>
    public void LogEventFirebase(string eventName, params object[] args) => Guard(() =>
    {
        if (GameManager.Instance.isTest) return;
        Names.LogEvent(eventName, [.. args.Select((value, i) => value switch
        {
            int number => new FireBaseParameter("Param" + i, number == 0 ? Zero : number),
            long number => new("Param" + i, number == 0 ? Zero : number),
            _ => new("Param" + i, value.ToString()!),
        })]);
    });

    public void LogEventUserBehaviour(string eventName, params object[] args) => LogEventFirebase(eventName, args);

    /// <summary>Logs an event at the social network. Ignored if its manager is missing, which can happen while the game quits.</summary>
    public void LogEventFacebook(string eventName, string description, string value)
    {
        if (FacebookManager.Instance is { } network) network.LogEvent(eventName, description, value, -999);
    }

    // ---- properties of the player

    public void SetDeviceIndentity() => Names.SetUserProperty("UniqueIdentifier", Identity);
    public void SetSlotLevelUserProperty(int slotLevel) => Guard(() => Names.SetUserProperty("SlotLevel", Names.GetSlotLevelProperty(slotLevel).ToString()));
    public void SetMapLevelUserProperty(TypeLevelMap typeLevelMap) => Guard(() => Names.SetUserProperty("MapLevel", typeLevelMap.ToString()));

    static void Guard(Action send)
    {
        try { send(); }
        catch (Exception error) { Log.Error(error.Message); }
    }
}
