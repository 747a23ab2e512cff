using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The entries of the main menu, with the windows that they open and their red dots. Entries without a registered window are hidden.</summary>
public sealed class Street(MainMenuView view, PanelController panels) : IMainMenu
{
    /// <summary>Until this stage of the first map is won, no window opens by itself.</summary>
    const int QuietStages = 2;
    /// <summary>Seconds after which the player has seen the menu.</summary>
    const float SeenAfter = 1.5f;

    /// <summary>An entry of the menu.</summary>
    /// <param name="to">The window that it opens; None if it does something else.</param>
    sealed class Way(TypeWindowInMainMenu to, Pressable thing, Action<int>? dot = null)
    {
        readonly bool isBuilt = to == TypeWindowInMainMenu.None || Stage.Current.Templates.Has($"UI/{to}");
        int shown;

        public readonly TypeWindowInMainMenu To = to;
        public bool IsShown => thing.Object.IsShown;
        public HungCard? Card => thing as HungCard;
        /// <summary>Number for the red dot: 0 for none, below 0 for "!".</summary>
        public int DotCount { get; set; }

        public void Show(bool show)
        {
            if (thing is HungCard card) card.Show(isBuilt && show);
            else thing.Object.Show(isBuilt && show);
        }

        public void Call(bool calls)
        {
            int count = calls ? DotCount : 0;
            if (count == shown) return;
            shown = count;
            if (dot != null) dot(count);
            else thing.Dot().Count = count;
        }
    }

    readonly List<Way> ways = [];
    readonly RedDotSelection callers = Stage.Current.Service<RedDotSelection>().Begin();
    readonly MenuIntroductions arrivals = new();
    bool isStale;
    float seenFor;

    /// <summary>Whether no window, popup or tutorial covers the menu.</summary>
    public bool IsSeen => panels.currentWindow == TypeWindowInMainMenu.None && PopupManager.Instance.IsAllPopupClose && !PopupNeeds.Instance.IsTutorialPlaying;

    /// <summary>True if a feature was unlocked in this visit. The player should look at it first.</summary>
    public bool HasOpened { get; set; }
    public bool IsInterrupted { get; private set; }
    public void Interrupt() => IsInterrupted = true;
    public bool HasCome(TypeWindowInMainMenu who) => arrivals.HasCome(who, HasOpened);
    public bool HasPresent => Present != null;
    /// <summary>The card of a gift that can be taken now, and the window that it opens.</summary>
    public (HungCard Card, TypeWindowInMainMenu Opens)? Present =>
        ways.Find(way => way is { Card.IsReady: true, IsShown: true }) is { Card: { } card } way ? (card, way.To) : null;
    public bool CanOpenAutomatically =>
        IsSeen
            && !HasOpened
            && !IsInterrupted
            && !PopupNeeds.Instance.IsTutorialWanted
            && MapLevelManager.Instance.IsCompletedStage(TypeLevelMap.Normal, 0, QuietStages);

    // ---- entries

    /// <summary>Adds an entry that opens a window.</summary>
    /// <param name="inPlace">The window replaces the open one instead of lying over it.</param>
    /// <param name="dot">Shows the number of new things; by default it is a red dot in the corner.</param>
    public void AddEntry(Pressable thing, TypeWindowInMainMenu to, bool inPlace = false, Action<int>? dot = null)
    {
        Add(new(to, thing, dot) { DotCount = callers.IsUntilOpened(to) ? -1 : 0 });
        thing.Clicked += () => Open(to, inPlace);
    }

    /// <summary>Adds the entry that leaves the menu. Its red dot is that of None.</summary>
    public void LeadOut(Pressable thing) => Add(new(TypeWindowInMainMenu.None, thing));

    Way Add(Way way)
    {
        ways.Add(way);
        Show(way, true);
        return way;
    }

    void Open(TypeWindowInMainMenu to, bool inPlace)
    {
        if (callers.MarkOpened(to)) Dot(to, 0);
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
        isStale |= way.DotCount != count;
        way.DotCount = count;
    }

    public void Show(TypeWindowInMainMenu leadsTo, bool show)
    {
        if (ways.Find(way => way.To == leadsTo) is { } way) Show(way, show);
    }

    public void Dot(TypeWindowInMainMenu leadsTo, int count)
    {
        if (ways.Find(way => way.To == leadsTo) is { } way) Dot(way, count);
    }

    /// <summary>Shows a red dot until the window is opened.</summary>
    public void DotUntilSeen(TypeWindowInMainMenu leadsTo)
    {
        callers.AddUntilOpened(leadsTo);
        Dot(leadsTo, -1);
    }

    /// <summary>Called once per frame. Updates the red dots if something has changed.</summary>
    public void UpdateDots()
    {
        if (IsSeen && !callers.WereSeen && (seenFor += Time.RealDelta) > SeenAfter)
        {
            callers.WereSeen = true;
            arrivals.Meet(HasOpened);
        }
        if (!isStale) return;
        isStale = false;
        var calling = callers.Choose([.. ways.Where(way => way.DotCount != 0 && way.IsShown).Select(way => way.To)]);
        foreach (var way in ways) way.Call(calling.Contains(way.To));
    }

    // ---- cards

    public IMenuCard AddCard(TypeWindowInMainMenu opens, string picture, string name)
    {
        var card = view.Line.AddCard(picture, name);
        AddEntry(card, opens);
        return new Card(this, card, ways[^1]) { IsShown = false };
    }

    public IMenuCard AddCard(Action clicked, string picture, string name)
    {
        var card = view.Line.AddCard(picture, name);
        card.Clicked += clicked;
        return new Card(this, card, Add(new(TypeWindowInMainMenu.None, card))) { IsShown = false };
    }

    sealed class Card(Street street, HungCard card, Way way) : IMenuCard
    {
        public string Picture { get => card.Picture; set => card.Picture = value; }
        public bool IsShown { get => card.Object.IsShown; set => street.Show(way, value); }
        public int DotCount { set => street.Dot(way, value); }
        public void ShowStatus(string? text, bool isReady) => card.Say(text, isReady);
    }
}
