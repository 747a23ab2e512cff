using System.Collections;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>What the main menu counts down to. Each has one end, and everybody who shows it is told.</summary>
public enum KeyCountTime
{
    StarterPack, LimitedOffer, OnlineGift, Event_Viral, Event_Ladder, Event_Login, Event_ContinuousSpend, Event_Stage, Event_Wheel, EndOfDay,
    Event_Exchange, Event_LevelChallenges, AdvancePackage,
}

/// <summary>The clock of a countdown.</summary>
public enum TypeCountTime { Server_GMT_0, LocalTime }

/// <summary>One countdown: its end, and who is told the time left.</summary>
/// <param name="timeRepeatCall">Told every so many seconds.</param>
public sealed class CountTimeData(TypeCountTime type, DateTime timeEnd, Action<TimeSpan>? actionPerTime, int timeRepeatCall = 1)
{
    public readonly TypeCountTime type = type;
    public DateTime timeEnd = timeEnd;
    public int timeToCallAction = Math.Max(1, timeRepeatCall);
    public Action<TimeSpan>? actionPerTime = actionPerTime;
    public TimeSpan remainingTime;

    /// <summary>Reads the clock. False while nobody knows the time.</summary>
    internal bool Update()
    {
        var now = type == TypeCountTime.LocalTime ? Time.LocalNow : UtilityGame.serverNow;
        if (now is not { } moment) return false;
        remainingTime = timeEnd > moment ? timeEnd - moment : TimeSpan.Zero;
        return true;
    }

    /// <summary>Tells everybody; who fails doesn't keep the others from hearing it.</summary>
    public void CallAction()
    {
        foreach (var action in Delegate.EnumerateInvocationList(actionPerTime))
        {
            try { action(remainingTime); }
            catch (Exception error) { Log.Error(error); }
        }
    }
}

/// <summary>The countdowns of the main menu, stepped once a second. They wait while the server's time is unknown.</summary>
public sealed class CountToTimeController : Component
{
    readonly Dictionary<KeyCountTime, CountTimeData> allCountTimeRemaining = [];
    readonly List<CountTimeData> due = [];
    readonly List<(Component? Who, Action Tick)> everySecond = [];
    int time;

    /// <summary>That of the menu which is shown, if one is.</summary>
    public static CountToTimeController? Instance => Stage.Current.Find<CountToTimeController>();

    public void Init()
    {
        StopSequences();
        Run(StartCountTime());
    }

    /// <summary>Tells somebody that a second has passed, also while nobody knows the time. A window hears it until it goes, the street
    /// as long as it is there.</summary>
    public static void EverySecond(Component? who, Action tick) => Instance?.everySecond.Add((who, tick));

    /// <summary>Begins a countdown, or moves the end of the one that runs.</summary>
    [Offered] public void RegisterOrOverrideTime(KeyCountTime key, CountTimeData data, bool isCallInit)
    {
        if (!allCountTimeRemaining.TryAdd(key, data)) OverrideTimeEnd(key, data.timeEnd);
        if (isCallInit) CallInit(key);
    }

    /// <summary>Begins a countdown, or listens to the one that runs.</summary>
    [Offered] public void RegisterOrAddCallBack(KeyCountTime key, CountTimeData data, bool isCallInit)
    {
        if (!allCountTimeRemaining.TryAdd(key, data)) allCountTimeRemaining[key].actionPerTime += data.actionPerTime;
        if (isCallInit) CallInit(key);
    }

    public void OverrideTimeEnd(KeyCountTime key, DateTime timeEnd)
    {
        if (allCountTimeRemaining.TryGetValue(key, out var data)) data.timeEnd = timeEnd;
    }

    /// <summary>Tells the time left at once.</summary>
    public void CallInit(KeyCountTime key)
    {
        if (allCountTimeRemaining.TryGetValue(key, out var data) && data.Update()) data.CallAction();
    }

    IEnumerator StartCountTime()
    {
        while (true)
        {
            time++;
            due.Clear();                                   // who is told may begin new countdowns
            foreach (var data in allCountTimeRemaining.Values)
                if (data.Update() && time % data.timeToCallAction == 0) due.Add(data);
            foreach (var data in due) data.CallAction();
            TellSecond();
            yield return UtilityGame.OneSecond;
        }
    }

    void TellSecond()
    {
        everySecond.RemoveAll(static one => one.Who is { IsGone: true });
        for (int i = 0; i < everySecond.Count; i++)        // who is told may bring others
        {
            try { everySecond[i].Tick(); }
            catch (Exception error) { Log.Error(error); }
        }
    }
}
