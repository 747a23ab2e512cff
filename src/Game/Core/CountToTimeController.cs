using System.Collections;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>The countdowns of the main menu. Each has one end time and any number of listeners.</summary>
public enum KeyCountTime
{
    StarterPack, LimitedOffer, OnlineGift, Event_Viral, Event_Ladder, Event_Login, Event_ContinuousSpend, Event_Stage, Event_Wheel, EndOfDay,
    Event_Exchange, Event_LevelChallenges, AdvancePackage,
}

/// <summary>The clock by which a countdown runs.</summary>
public enum TypeCountTime { Server_GMT_0, LocalTime }

/// <summary>A countdown: its end time and the callbacks that receive the remaining time.</summary>
/// <param name="timeRepeatCall">Interval between the calls, in seconds.</param>
public sealed class CountTimeData(TypeCountTime type, DateTime timeEnd, Action<TimeSpan>? actionPerTime, int timeRepeatCall = 1)
{
    public readonly TypeCountTime type = type;
    public DateTime timeEnd = timeEnd;
    public int timeToCallAction = Math.Max(1, timeRepeatCall);
    public Action<TimeSpan>? actionPerTime = actionPerTime;
    public TimeSpan remainingTime;

    /// <summary>Updates the remaining time. Returns false while the server's time is unknown.</summary>
    internal bool Update()
    {
        var now = type == TypeCountTime.LocalTime ? Time.LocalNow : UtilityGame.serverNow;
        if (now is not { } moment) return false;
        remainingTime = timeEnd > moment ? timeEnd - moment : TimeSpan.Zero;
        return true;
    }

    /// <summary>Calls all callbacks. An exception in one of them is logged and doesn't affect the others.</summary>
    public void CallAction()
    {
        foreach (var action in Delegate.EnumerateInvocationList(actionPerTime))
        {
            try { action(remainingTime); }
            catch (Exception error) { Log.Error(error); }
        }
    }
}

/// <summary>Updates the countdowns of the main menu once a second. Countdowns by the server's clock wait until its time is known.</summary>
public sealed class CountToTimeController : Component
{
    readonly Dictionary<KeyCountTime, CountTimeData> allCountTimeRemaining = [];
    readonly List<CountTimeData> expired = [];
    readonly List<(Component? Who, Action Tick)> everySecond = [];
    int time;

    /// <summary>The controller of the open scene; null outside the main menu.</summary>
    public static CountToTimeController? Instance => Stage.Current.Find<CountToTimeController>();

    public void Init()
    {
        StopSequences();
        Run(StartCountTime());
    }

    /// <summary>Calls back every second, even while the server's time is unknown, until the owner is destroyed or the menu closes.</summary>
    public static void EverySecond(Component? who, Action tick) => Instance?.everySecond.Add((who, tick));

    /// <summary>Starts a countdown, or changes the end time of the running one.</summary>
    [PublicApi] public void RegisterOrOverrideTime(KeyCountTime key, CountTimeData data, bool isCallInit)
    {
        if (!allCountTimeRemaining.TryAdd(key, data)) OverrideTimeEnd(key, data.timeEnd);
        if (isCallInit) CallInit(key);
    }

    /// <summary>Starts a countdown, or adds the callback to the running one.</summary>
    [PublicApi] public void RegisterOrAddCallBack(KeyCountTime key, CountTimeData data, bool isCallInit)
    {
        if (!allCountTimeRemaining.TryAdd(key, data)) allCountTimeRemaining[key].actionPerTime += data.actionPerTime;
        if (isCallInit) CallInit(key);
    }

    public void OverrideTimeEnd(KeyCountTime key, DateTime timeEnd)
    {
        if (allCountTimeRemaining.TryGetValue(key, out var data)) data.timeEnd = timeEnd;
    }

    /// <summary>Passes the remaining time to the callbacks immediately.</summary>
    public void CallInit(KeyCountTime key)
    {
        if (allCountTimeRemaining.TryGetValue(key, out var data) && data.Update()) data.CallAction();
    }

    IEnumerator StartCountTime()
    {
        while (true)
        {
            time++;
            expired.Clear();                                   // callbacks may start new countdowns
            foreach (var data in allCountTimeRemaining.Values)
                if (data.Update() && time % data.timeToCallAction == 0) expired.Add(data);
            foreach (var data in expired) data.CallAction();
            CallEverySecond();
            yield return UtilityGame.OneSecond;
        }
    }

    void CallEverySecond()
    {
        everySecond.RemoveAll(static one => one.Who is { IsDestroyed: true });
        for (int i = 0; i < everySecond.Count; i++)        // callbacks may register others
        {
            try { everySecond[i].Tick(); }
            catch (Exception error) { Log.Error(error); }
        }
    }
}
