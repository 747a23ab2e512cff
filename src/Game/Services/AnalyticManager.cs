using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>The one door through which the game tells what players do. It never disturbs the game: what fails is logged and forgotten.</summary>
public sealed partial class AnalyticManager : SingletonMonoDontDestroy<AnalyticManager>
{
    const string KeyIdentity = "DeviceIdentity";
    /// <summary>Stands for a zero among the numbered values, for some who count take a zero for nothing.</summary>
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

    /// <summary>This installation. It says nothing about the machine or whoever sits before it.</summary>
    string Identity
    {
        get
        {
            var settings = Stage.Service<Settings>();
            if (!settings.Has(KeyIdentity)) settings.SetText(KeyIdentity, Guid.NewGuid().ToString("N"));
            return settings.GetText(KeyIdentity);
        }
    }

    // ---- whatever the callers say

    /// <summary>Values become "Param0", "Param1" and so on; only whole numbers stay numbers.</summary>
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

    /// <summary>Nobody hears of what happens when the game ends before the network was ever asked for.</summary>
    public void LogEventFacebook(string eventName, string description, string value)
    {
        if (FacebookManager.Instance is { } network) network.LogEvent(eventName, description, value, -999);
    }

    // ---- about the player

    public void SetDeviceIndentity() => Names.SetUserProperty("UniqueIdentifier", Identity);
    public void SetSlotLevelUserProperty(int slotLevel) => Guard(() => Names.SetUserProperty("SlotLevel", Names.GetSlotLevelProperty(slotLevel).ToString()));
    public void SetMapLevelUserProperty(TypeLevelMap typeLevelMap) => Guard(() => Names.SetUserProperty("MapLevel", typeLevelMap.ToString()));

    static void Guard(Action send)
    {
        try { send(); }
        catch (Exception error) { Log.Error(error.Message); }
    }
}
