using Krelo.Profile;

namespace Krelo.Events;

/// <summary>A limited event: its schedule, its rewards and its page. The implementations are in the Tabs folder. The progress is stored in the profile, and the
/// remote configuration sets the dates.</summary>
interface ILimitedEvent
{
    /// <summary>Icon and text key of the tab.</summary>
    (string Icon, string Name) TabLabel { get; }
    LimitedEventRecord Record { get; }
    /// <summary>Reference to the flag that tells whether the page was seen today.</summary>
    ref bool SeenFlag(DataDailyLocal day);
    /// <summary>Event that comes before this one when a tab is selected automatically; null for the order of the tabs.</summary>
    LimitedEventTab? SelectedAfter => null;

    // ---- rewards

    /// <summary>Number of rewards that can be claimed.</summary>
    int Waiting { get; }
    /// <summary>False if no rewards are configured; then the event is hidden even if it is switched on.</summary>
    bool HasGifts => true;
    /// <summary>The player can start something, which is marked like a new page.</summary>
    bool CanStartChallenge => false;
    /// <summary>The event justifies a card in the main menu even if no other one is running.</summary>
    bool IsWorthACard => true;

    // ---- schedule

    /// <summary>Called before another run replaces the last one, to pay unclaimed rewards.</summary>
    void OnReplaced() { }
    /// <summary>Called when a new run starts, to reset the progress.</summary>
    /// <param name="isFirst">Whether this is the first run that the player sees.</param>
    void OnStarted(bool isFirst);
    /// <summary>Called several times a day while the event is running and the player is in the main menu.</summary>
    void OnVisit() { }
    /// <summary>Called on each new day, even if the event isn't running.</summary>
    void NewDay() { }
    /// <summary>Called when the event is over, repeatedly until the next run.</summary>
    void OnEnded() { }

    // ---- page

    EventTab Connect(EventWindow view, Action changed);
}
