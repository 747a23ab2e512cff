using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Starts new days and new events when the server time is known. Registered before the other events, since these depend on the new day.</summary>
sealed class DayMenuModule : MenuModule
{
    /// <summary>Time of the last check, and the events that were running then.</summary>
    DateTime looked;
    string running = "";

    static ManagerFeatureMain Days => ManagerFeatureMain.Instance;

    public override void Enter()
    {
        Days.LoadDataLocalAccount();
        looked = default;
        CountToTimeController.EverySecond(null, Tick);
    }

    public override void TimeKnown(DateTime now)
    {
        Days.CheckNewDay(now);
        Days.CheckNewEventData();
        (looked, running) = (now, LimitedEvents.Running());
    }

    public override void SwitchesKnown()
    {
        if (UtilityGame.haveTimeServer) Days.CheckNewEventData();
    }

    /// <summary>Checks once a minute whether events have started or ended. Waits until a new day has been processed by <see cref="TimeKnown"/>.</summary>
    void Tick()
    {
        if (UtilityGame.serverNow is not { } now || now.Date != looked.Date || now.Minute == looked.Minute) return;
        looked = now;
        if (LimitedEvents.Running() is var found && found == running) return;
        running = found;
        Days.CheckNewEventData();
        Days.PostEvent(EventID.UpdateNotiEvent);
    }
}
