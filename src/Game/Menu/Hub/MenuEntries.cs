using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The entries of the main menu, with the windows that they open and their red dots. Entries without a registered window are hidden.</summary>
public sealed class MenuEntries(MainMenuView view, PanelController panels) : IMainMenu
{
    /// <summary>Until this stage of the first map is won, no window opens by itself.</summary>
    const int QuietStages = 2;
    /// <summary>Seconds after which the player has seen the menu.</summary>
    const float SeenAfter = 1.5f;

    /// <summary>An entry of the menu.</summary>
    /// <param name="to">The window that it opens; None if it does something else.</param>
    sealed class Entry(TypeWindowInMainMenu to, Pressable thing, Action<int>? dot = null)
    {
        readonly bool isBuilt = to == TypeWindowInMainMenu.None || Stage.Current.Templates.Has($"UI/{to}");
        int shown;

        public readonly TypeWindowInMainMenu Window = to;
        public bool IsShown => thing.Object.IsShown;
        public HungCard? Card => thing as HungCard;
        /// <summary>Number for the red dot: 0 for none, below 0 for "!".</summary>
        public int DotCount { get; set; }

        public void Show(bool show)
        {
            if (thing is HungCard card) card.Show(isBuilt && show);
            else thing.Object.Show(isBuilt && show);
        }

        public void UpdateDot(bool isVisible)
        {
            int count = isVisible ? DotCount : 0;
            if (count == shown) return;
            shown = count;
            if (dot != null) dot(count);
            else thing.Dot().Count = count;
        }
    }

    readonly List<Entry> entries = [];
    readonly RedDotSelection dotSelection = Stage.Current.Service<RedDotSelection>().StartVisit();
    readonly MenuIntroductions introductions = new();
    bool isStale;
    float secondsSeen;

    /// <summary>Whether no window, popup or tutorial covers the menu.</summary>
    public bool IsSeen => panels.currentWindow == TypeWindowInMainMenu.None && PopupManager.Instance.IsAllPopupClose && !PopupNeeds.Instance.IsTutorialPlaying;

    /// <summary>True if a feature was unlocked in this visit. The player should look at it first.</summary>
    public bool HasUnlocked { get; set; }
    /// <summary>Whether a window has opened by itself in this visit. Then no other one may.</summary>
    public bool HasOpenedWindow { get; private set; }
    public void MarkWindowOpened() => HasOpenedWindow = true;
    public bool IsIntroduced(TypeWindowInMainMenu window) => introductions.IsIntroduced(window, HasUnlocked);
    public bool HasReadyGift => ReadyGift != null;
    /// <summary>The card of a gift that can be taken now, and the window that it opens.</summary>
    public (HungCard Card, TypeWindowInMainMenu Opens)? ReadyGift =>
        entries.Find(entry => entry is { Card.IsReady: true, IsShown: true }) is { Card: { } card } entry ? (card, entry.Window) : null;
    public bool CanOpenAutomatically =>
        IsSeen
            && !HasUnlocked
            && !HasOpenedWindow
            && !PopupNeeds.Instance.IsTutorialWanted
            && MapLevelManager.Instance.IsCompletedStage(TypeLevelMap.Normal, 0, QuietStages);

    // ---- entries

    /// <summary>Adds an entry that opens a window.</summary>
    /// <param name="inPlace">The window replaces the open one instead of lying over it.</param>
    /// <param name="dot">Shows the number of new things; by default it is a red dot in the corner.</param>
    public void AddEntry(Pressable thing, TypeWindowInMainMenu to, bool inPlace = false, Action<int>? dot = null)
    {
        Add(new(to, thing, dot) { DotCount = dotSelection.IsUntilOpened(to) ? -1 : 0 });
        thing.Clicked += () => Open(to, inPlace);
    }

    /// <summary>Adds the entry that leaves the menu. Its red dot is set with <c>SetDot(TypeWindowInMainMenu.None, …)</c>.</summary>
    public void AddExit(Pressable thing) => Add(new(TypeWindowInMainMenu.None, thing));

    Entry Add(Entry entry)
    {
        entries.Add(entry);
        Show(entry, show: true);
        return entry;
    }

    void Open(TypeWindowInMainMenu to, bool inPlace)
    {
        if (dotSelection.MarkOpened(to)) SetDot(to, 0);
        if (panels.GetPanelPopup(to) is IChecksFirst window) window.CheckToOpen();
        else if (inPlace) panels.OpenPopupAndCloseParent(to);
        else panels.OpenPopupAndKeepParent(to);
    }

    void Show(Entry entry, bool show)
    {
        entry.Show(show);
        isStale = true;
    }

    void SetDot(Entry entry, int count)
    {
        isStale |= entry.DotCount != count;
        entry.DotCount = count;
    }

    public void Show(TypeWindowInMainMenu window, bool show)
    {
        if (entries.Find(entry => entry.Window == window) is { } entry) Show(entry, show);
    }

    public void SetDot(TypeWindowInMainMenu window, int count)
    {
        if (entries.Find(entry => entry.Window == window) is { } entry) SetDot(entry, count);
    }

    /// <summary>Shows a red dot until the window is opened.</summary>
    public void DotUntilSeen(TypeWindowInMainMenu window)
    {
        dotSelection.AddUntilOpened(window);
        SetDot(window, -1);
    }

    /// <summary>Called once per frame. Updates the red dots if something has changed.</summary>
    public void UpdateDots()
    {
        if (IsSeen && !dotSelection.WereSeen && (secondsSeen += Time.RealDelta) > SeenAfter)
        {
            dotSelection.WereSeen = true;
            introductions.StoreIntroduction(HasUnlocked);
        }
        if (!isStale) return;
        isStale = false;
        var calling = dotSelection.Choose([.. entries.Where(entry => entry.DotCount != 0 && entry.IsShown).Select(entry => entry.Window)]);
        foreach (var entry in entries) entry.UpdateDot(calling.Contains(entry.Window));
    }

    // ---- cards

    public IMenuCard AddCard(TypeWindowInMainMenu window, string picture, string name)
    {
        var card = view.Line.AddCard(picture, name);
        AddEntry(card, window);
        return new Card(this, card, entries[^1]) { IsShown = false };
    }

    public IMenuCard AddCard(Action clicked, string picture, string name)
    {
        var card = view.Line.AddCard(picture, name);
        card.Clicked += clicked;
        return new Card(this, card, Add(new(TypeWindowInMainMenu.None, card))) { IsShown = false };
    }

    sealed class Card(MenuEntries menu, HungCard card, Entry entry) : IMenuCard
    {
        public string Picture { get => card.Picture; set => card.Picture = value; }
        public bool IsShown { get => card.Object.IsShown; set => menu.Show(entry, value); }
        public int DotCount { set => menu.SetDot(entry, value); }
        public void ShowStatus(string? text, bool isReady) => card.ShowStatus(text, isReady);
    }
}
