namespace Krelo.Ui;

/// <summary>What one subject brings to the main menu: its cards on the line, its red dots, the windows that open by themselves. The menu asks all guests in
/// the order in which they came; every rule stays with the subject that owns it.</summary>
public abstract class MenuGuest
{
    /// <summary>The street that is shown. Set before anything else is called; a new one comes with each visit of the menu.</summary>
    public IStreet Street { get; set; } = null!;

    /// <summary>The menu was built: hang the cards, listen to the bus of the scene.</summary>
    public virtual void Enter() { }
    /// <summary>The server told its time, for the first time in this visit; and again with each day that begins while the menu stays open.</summary>
    public virtual void TimeKnown(DateTime now) { }
    /// <summary>It is known what is switched on.</summary>
    public virtual void SwitchesKnown() { }
    /// <summary>Something changed that dots depend on: money, a level, a deed. Set all dots of this subject anew.</summary>
    public virtual void Look() { }
}

/// <summary>The street as its guests see it.</summary>
public interface IStreet
{
    /// <summary>Only the street is seen, no lesson is given or due, nothing new has been painted, and the first fights are won: time
    /// for a window that opens by itself.</summary>
    bool IsBare { get; }
    /// <summary>False for a newcomer who is still to meet whoever sells or celebrates that: they come one after the other.</summary>
    bool HasCome(TypeWindowInMainMenu who) => true;
    /// <summary>A present hangs on the line, ready to be taken.</summary>
    bool HasPresent => false;
    /// <summary>A window opens that nobody asked for. One in each visit is enough: the street isn't bare any more.</summary>
    void Interrupt() { }
    /// <summary>Hangs a card on the line, hidden at first. Clicked, it opens its window over the street.</summary>
    /// <param name="picture">A drawing: "items/shop/first-coin"; or a hero's face: "hero1".</param>
    /// <param name="name">The key of its name.</param>
    IStreetCard Hang(TypeWindowInMainMenu opens, string picture, string name);
    /// <summary>A card that does something of its own.</summary>
    IStreetCard Hang(Action clicked, string picture, string name);
    /// <summary>A red dot on whatever leads to a window, as soon as it is its turn; below 0 a "!", 0 takes it away.</summary>
    void Dot(TypeWindowInMainMenu leadsTo, int count);
    /// <summary>Hides or shows whatever leads to a window.</summary>
    void Show(TypeWindowInMainMenu leadsTo, bool show);
}

/// <summary>A card on the washing line.</summary>
public interface IStreetCard
{
    string Picture { get; set; }
    bool IsShown { get; set; }
    /// <summary>A red dot; below 0 a "!", 0 for none.</summary>
    int News { set; }
    /// <summary>How long it still hangs there; null shows its name again.</summary>
    /// <param name="isReady">It can be taken now.</param>
    void Say(string? text, bool isReady = false);
}

/// <summary>All subjects that take part in the main menu. Each folder adds its own as it registers its parts.</summary>
public sealed class MenuGuests
{
    readonly List<MenuGuest> all = [];

    public IReadOnlyList<MenuGuest> All => all;

    public void Add(MenuGuest guest) => all.Add(guest);

    /// <summary>Calls each of them; one that fails doesn't keep the others away.</summary>
    public void Each(Action<MenuGuest> call)
    {
        foreach (var guest in all)
        {
            try { call(guest); }
            catch (Exception error) { Log.Error(error); }
        }
    }
}
