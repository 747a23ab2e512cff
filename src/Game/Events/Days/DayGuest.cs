using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Lets a new day begin when the time is known, before any other subject looks at what the day brings.</summary>
sealed class DayGuest : MenuGuest
{
    static ManagerFeatureMain Days => ManagerFeatureMain.Instance;

    public override void Enter() => Days.LoadDataLocalAccount();

    public override void TimeKnown(DateTime now)
    {
        Days.CheckNewDay(now);
        Days.CheckNewEventData();
    }

    public override void SwitchesKnown()
    {
        if (UtilityGame.haveTimeServer) Days.CheckNewEventData();
    }
}
