using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>What leads to which window, seen by those who hang cards there and put red dots on things. A window that nobody has built
/// yet has no way that leads to it.</summary>
public sealed class Street(MainMenuView view, PanelController panels) : IStreet
{
    /// <summary>Until this stage of the first land is won, nobody offers anything to a newcomer.</summary>
    const int Peace = 2;
    /// <summary>Who sees the street for less than this has only run past.</summary>
    const float Glance = 1.5f;

    /// <summary>Something in the street that leads somewhere.</summary>
    /// <param name="to">None if that is no window.</param>
    sealed class Way(TypeWindowInMainMenu to, Pressable thing, Action<int>? dot = null)
    {
        readonly bool isBuilt = to == TypeWindowInMainMenu.None || Stage.Current.Templates.Has($"UI/{to}");
        int shown;

        public readonly TypeWindowInMainMenu To = to;
        public bool IsShown => thing.Object.IsShown;
        public HungCard? Card => thing as HungCard;
        /// <summary>How much there is to see: 0 nothing, below 0 "!".</summary>
        public int News { get; set; }

        public void Show(bool show)
        {
            if (thing is HungCard card) card.Show(isBuilt && show);
            else thing.Object.Show(isBuilt && show);
        }

        public void Call(bool calls)
        {
            int count = calls ? News : 0;
            if (count == shown) return;
            shown = count;
            if (dot != null) dot(count);
            else thing.Dot().Count = count;
        }
    }

    readonly List<Way> ways = [];
    readonly Callers callers = Stage.Current.Service<Callers>().Begin();
    readonly Arrivals arrivals = new();
    bool isStale;
    float seenFor;

    /// <summary>Nothing hides it.</summary>
    public bool IsSeen => panels.currentWindow == TypeWindowInMainMenu.None && PopupManager.Instance.IsAllPopupClose && !PopupNeeds.Instance.IsTutorialPlaying;

    /// <summary>Something new was painted in this visit: that is what he shall look at.</summary>
    public bool HasOpened { get; set; }
    public bool IsInterrupted { get; private set; }
    public void Interrupt() => IsInterrupted = true;
    public bool HasCome(TypeWindowInMainMenu who) => arrivals.HasCome(who, HasOpened);
    public bool HasPresent => Present != null;
    /// <summary>Its card, and what that opens.</summary>
    public (HungCard Card, TypeWindowInMainMenu Opens)? Present =>
        ways.Find(way => way is { Card.IsReady: true, IsShown: true }) is { Card: { } card } way ? (card, way.To) : null;
    public bool IsBare =>
        IsSeen
            && !HasOpened
            && !IsInterrupted
            && !PopupNeeds.Instance.IsTutorialWanted
            && MapLevelManager.Instance.IsCompletedStage(TypeLevelMap.Normal, 0, Peace);

    // ---- what leads where

    /// <summary>A click opens a window.</summary>
    /// <param name="inPlace">It takes the place of the one that is open, instead of lying over it.</param>
    /// <param name="dot">How it shows that something waits; a red dot in its corner if nothing is said.</param>
    public void Lead(Pressable thing, TypeWindowInMainMenu to, bool inPlace = false, Action<int>? dot = null)
    {
        Add(new(to, thing, dot) { News = callers.HasToTell(to) ? -1 : 0 });
        thing.Clicked += () => Open(to, inPlace);
    }

    /// <summary>What leads out of the menu has news, too: those of None.</summary>
    public void LeadOut(Pressable thing) => Add(new(TypeWindowInMainMenu.None, thing));

    Way Add(Way way)
    {
        ways.Add(way);
        Show(way, true);
        return way;
    }

    void Open(TypeWindowInMainMenu to, bool inPlace)
    {
        if (callers.Heed(to)) Dot(to, 0);
        if (panels.GetPanelPopup(to) is IChecksFirst window) window.CheckToOpen();
        else if (inPlace) panels.OpenPopupAndCloseParent(to);
        else panels.OpenPopupAndKeepParent(to);
    }

    void Show(Way way, bool show)
    {
        way.Show(show);
        isStale = true;
    }

    void Dot(Way way, int count)
    {
        isStale |= way.News != count;
        way.News = count;
    }

    public void Show(TypeWindowInMainMenu leadsTo, bool show)
    {
        if (ways.Find(way => way.To == leadsTo) is { } way) Show(way, show);
    }

    public void Dot(TypeWindowInMainMenu leadsTo, int count)
    {
        if (ways.Find(way => way.To == leadsTo) is { } way) Dot(way, count);
    }

    /// <summary>A red dot that goes with the first look.</summary>
    public void DotUntilSeen(TypeWindowInMainMenu leadsTo)
    {
        callers.Tell(leadsTo);
        Dot(leadsTo, -1);
    }

    /// <summary>Once a frame: however many have news, it is decided once who calls.</summary>
    public void Settle()
    {
        if (IsSeen && !callers.WereHeard && (seenFor += Time.RealDelta) > Glance)
        {
            callers.WereHeard = true;
            arrivals.Meet(HasOpened);
        }
        if (!isStale) return;
        isStale = false;
        var calling = callers.Choose([.. ways.Where(way => way.News != 0 && way.IsShown).Select(way => way.To)]);
        foreach (var way in ways) way.Call(calling.Contains(way.To));
    }

    // ---- cards

    public IStreetCard Hang(TypeWindowInMainMenu opens, string picture, string name)
    {
        var card = view.Line.Hang(picture, name);
        Lead(card, opens);
        return new Card(this, card, ways[^1]) { IsShown = false };
    }

    public IStreetCard Hang(Action clicked, string picture, string name)
    {
        var card = view.Line.Hang(picture, name);
        card.Clicked += clicked;
        return new Card(this, card, Add(new(TypeWindowInMainMenu.None, card))) { IsShown = false };
    }

    sealed class Card(Street street, HungCard card, Way way) : IStreetCard
    {
        public string Picture { get => card.Picture; set => card.Picture = value; }
        public bool IsShown { get => card.Object.IsShown; set => street.Show(way, value); }
        public int News { set => street.Dot(way, value); }
        public void Say(string? text, bool isReady) => card.Say(text, isReady);
    }
}
