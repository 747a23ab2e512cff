using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Lets a new day begin when the time is known, before any other subject looks at what the day brings; and events that begin
/// later on that day.</summary>
sealed class DayGuest : MenuGuest
{
    /// <summary>When events were last looked for, and what ran then.</summary>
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

    /// <summary>Events begin and end at full minutes. A day has to begin before its events do.</summary>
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
