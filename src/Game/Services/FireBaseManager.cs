/*
 * Defines how events and player properties are logged, while a subclass decides where they go. The
 * LogEvent overloads for single values wrap their value in a FireBaseParameter and end in the
 * overload with an array, which does nothing here. Overriding that one is therefore enough to
 * receive all events.
 */
namespace Krelo.Services;

/// <summary>Interface to the analytics system, with the names of all events.</summary>
public abstract partial class FireBaseManager : SingletonMonoDontDestroy<FireBaseManager>
{
    /// <summary>Ranges of hero levels, for grouping players.</summary>
    public enum SlotLevelProperty { Level_001_010, Level_011_030, Level_031_100, Level_101_150, Level_251_500 }

    protected override void OnCreate() => className = nameof(FireBaseManager);

    public void Init() { }

    /// <summary>
    /// The first match wins, so the limits must fall from top to bottom. Levels 10 to 29 give the
    /// second range, 30 to 99 the third, 100 to 249 the fourth; anything below 10, even a negative
    /// level, gives the first.
    /// </summary>
    public SlotLevelProperty GetSlotLevelProperty(int level) => level switch
    {
        > 249 => SlotLevelProperty.Level_251_500,
        > 99 => SlotLevelProperty.Level_101_150,
        > 29 => SlotLevelProperty.Level_031_100,
        > 9 => SlotLevelProperty.Level_011_030,
        _ => SlotLevelProperty.Level_001_010,
    };

    public virtual void LogEvent(string name, string parameterName, string parameterValue) => LogEvent(name, [new(parameterName, parameterValue)]);
    public virtual void LogEvent(string name, string parameterName, double parameterValue) => LogEvent(name, [new(parameterName, parameterValue)]);
    public virtual void LogEvent(string name, FireBaseParameter[] parameters) { }
    public virtual void LogEvent(string name) => LogEvent(name, []);
    /// <summary>
    /// The cast selects the overload for long. Without it the method would call itself forever.
    /// </summary>
    public virtual void LogEvent(string name, string parameterName, int parameterValue) => LogEvent(name, parameterName, (long)parameterValue);
    public virtual void LogEvent(string name, string parameterName, long parameterValue) => LogEvent(name, [new(parameterName, parameterValue)]);

    public virtual void SetAnalyticsCollectionEnabled(bool enabled) { }
    [PublicApi] public virtual void SetCurrentScreen(string screenName, string screenClass) { }
    public virtual void SetUserId(string userId) { }
    public virtual void SetUserProperty(string name, string property) { }
}
