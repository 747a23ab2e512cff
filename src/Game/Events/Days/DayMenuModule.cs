using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Starts new days and new events when the server time is known. Registered before the other events, since these depend on the new day.</summary>
sealed class DayMenuModule : MenuModule
{
    /// <summary>Time of the last check, and the events that were running then.</summary>
    DateTime lastCheck;
    string runningEvents = "";

    static ManagerFeatureMain Days => ManagerFeatureMain.Instance;

    public override void OnMenuOpened()
    {
        Days.LoadDataLocalAccount();
        lastCheck = default;
        CountToTimeController.EverySecond(who: null, Tick);
    }

    public override void OnTimeKnown(DateTime now)
    {
        Days.CheckNewDay(now);
        Days.CheckNewEventData();
        runningEvents = LimitedEvents.DescribeRunning();
        lastCheck = now;
    }

    public override void OnConfigLoaded()
    {
        if (UtilityGame.haveTimeServer) Days.CheckNewEventData();
    }

    /// <summary>Checks once a minute whether events have started or ended. Waits until a new day has been processed by <see cref="OnTimeKnown"/>.</summary>
    void Tick()
    {
        if (UtilityGame.serverNow is not { } now || now.Date != lastCheck.Date || now.Minute == lastCheck.Minute)
            return;
        lastCheck = now;
        var found = LimitedEvents.DescribeRunning();
        if (found == runningEvents) return;
        runningEvents = found;
        Days.CheckNewEventData();
        Days.PostEvent(EventID.UpdateNotiEvent);
    }
}
