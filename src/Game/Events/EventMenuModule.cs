/*
 * Keeps the main menu's event cards and red dots up to date. Opening the menu creates three cards,
 * which the other methods rely on, and starts a tick every second that shows or hides the seasonal
 * cards with their remaining time. UpdateDots also runs that tick, then sets the wheel card and
 * the dots.
 */
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Connects the events with the main menu: shows the cards of the seasonal events and the wheels, and sets the red dots.</summary>
sealed class EventMenuModule : MenuModule
{
    IMenuCard wheels = null!, winter = null!, autumn = null!;

    public override void OnMenuOpened()
    {
        winter = Menu.AddCard(TypeWindowInMainMenu.NoelEvent, "items/parcels/snow-parcel", "first_snow");
        autumn = Menu.AddCard(TypeWindowInMainMenu.HaloweenPopup, "items/parcels/pumpkin-parcel", "card_autumn");
        wheels = Menu.AddCard(TypeWindowInMainMenu.LuckyPrize, "ui/wheel", "card_wheel");
        CountToTimeController.EverySecond(who: null, Tick);
    }

    public override void OnTimeKnown(DateTime now) => UpdateDots();
    public override void OnConfigLoaded() => UpdateDots();

    public override void UpdateDots()
    {
        // Comes first because it decides whether the winter card is shown, which the last step
        // here reads.
        Tick();
        bool isIntroduced = Menu.IsIntroduced(TypeWindowInMainMenu.LuckyPrize);
        if (wheels.IsShown != isIntroduced) wheels.IsShown = isIntroduced;
        Menu.Show(TypeWindowInMainMenu.LimitedEvent, Menu.IsIntroduced(TypeWindowInMainMenu.LimitedEvent) && LimitedEvents.IsWorthACard);
        Menu.SetDot(TypeWindowInMainMenu.LimitedEvent,
            Sum(LimitedEvents.Order.Where(tab => LimitedEvents.Left(tab) > TimeSpan.Zero).Select(LimitedEvents.DotCount)));
        Menu.SetDot(TypeWindowInMainMenu.Event, Sum(Enum.GetValues<EventPlace>().Select(ControlUIDailyReward.DotCount)));
        wheels.DotCount = LuckyWheel.Market.Coins + LuckyWheel.Palace.Coins > 0 ? -1 : 0;
        if (winter.IsShown) winter.DotCount = Sum(ControlUIEventNoel.DotCounts.Select(page => page.Count));
    }

    /// <summary>Combines the counts of several pages: their sum, or below 0 if pages are only new.</summary>
    static int Sum(IEnumerable<int> dotCounts)
    {
        // Counts of 2, -1 and 3 give 5, since a negative mark is dropped once something is
        // waiting; 0 and -1 give -1; no counts give 0.
        int waiting = 0;
        bool isNew = false;
        foreach (int count in dotCounts)
        {
            if (count > 0) waiting += count;
            else isNew |= count < 0;
        }
        return waiting > 0 ? waiting : isNew ? -1 : 0;
    }

    void Tick()
    {
        Seasons.Check();
        ShowTimeLeft(winter, Seasons.WinterLeft);
        ShowTimeLeft(autumn, Seasons.AutumnLeft);
    }

    void ShowTimeLeft(IMenuCard card, TimeSpan? left)
    {
        // The introduction of NoelEvent gates both seasonal cards, the autumn one too.
        if (!Menu.IsIntroduced(TypeWindowInMainMenu.NoelEvent)) left = null;
        if (card.IsShown != (left != null)) card.IsShown = left != null;
        // One day and five hours is shown as one day; below 24 hours the countdown takes over.
        if (left is { } time) card.ShowStatus(time.Days > 0 ? Numerals.Plural("days_count", time.Days) : CountdownSign.Write(time));
    }
}
