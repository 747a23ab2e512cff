using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>What leads to which window, seen by those who hang cards there and put red dots on things. A window that nobody has built
/// yet has no way that leads to it.</summary>
public sealed class Street(MainMenuView view, PanelController panels) : IStreet
{
    /// <summary>Something in the street that opens a window.</summary>
    sealed class Way(Pressable thing, Action<int> dot, bool isBuilt)
    {
        bool isWanted = true;

        public readonly Pressable Thing = thing;
        public readonly Action<int> Dot = dot;
        public bool IsWanted { get => isWanted; set { isWanted = value; Renew(); } }

        public void Renew()
        {
            if (Thing is HungCard card) card.Show(isBuilt && isWanted);
            else Thing.Object.Show(isBuilt && isWanted);
        }
    }

    readonly Dictionary<TypeWindowInMainMenu, Way> ways = [];
    readonly HashSet<TypeWindowInMainMenu> unseen = [];

    /// <summary>Nothing hides it.</summary>
    public bool IsSeen => panels.currentWindow == TypeWindowInMainMenu.None && PopupManager.Instance.IsAllPopupClose && !PopupNeeds.Instance.IsTutorialPlaying;
    /// <summary>Until this stage of the first land is won, nobody offers anything to a newcomer.</summary>
    const int Peace = 2;
    /// <summary>Until this one is won, red dots call only to what helps in the next fight, and to presents.</summary>
    const int Beginning = 4;

    /// <summary>What costs something, and what is for showing around.</summary>
    static readonly HashSet<TypeWindowInMainMenu> later =
    [
        TypeWindowInMainMenu.Shop, TypeWindowInMainMenu.PremiumUser, TypeWindowInMainMenu.Costume, TypeWindowInMainMenu.LimitedEvent,
        TypeWindowInMainMenu.LuckyPrize,
        TypeWindowInMainMenu.AdsRewardMain, TypeWindowInMainMenu.Facebook, TypeWindowInMainMenu.FriendsLeaderboard,
    ];

    /// <summary>Somebody has looked around.</summary>
    public static bool IsAtHome => MapLevelManager.Instance.IsCompletedStage(TypeLevelMap.Normal, 0, Beginning);

    /// <summary>Something new was painted in this visit: that is what he shall look at.</summary>
    public bool HasOpened { get; set; }
    public bool IsInterrupted { get; private set; }
    public void Interrupt() => IsInterrupted = true;
    public bool HasPresent => view.Line.Cards.Any(card => card.IsReady && card.Object.IsShown);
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
        dot ??= count => thing.Dot().Count = count;
        var way = new Way(thing, later.Contains(to) ? count => dot(IsAtHome ? count : 0) : dot, Stage.Current.Templates.Has($"UI/{to}"));
        ways[to] = way;
        thing.Clicked += () => Open(to, inPlace);
        way.Renew();
    }

    void Open(TypeWindowInMainMenu to, bool inPlace)
    {
        if (unseen.Remove(to)) Dot(to, 0);
        if (panels.GetPanelPopup(to) is IChecksFirst window) window.CheckToOpen();
        else if (inPlace) panels.OpenPopupAndCloseParent(to);
        else panels.OpenPopupAndKeepParent(to);
    }

    public void Dot(TypeWindowInMainMenu leadsTo, int count)
    {
        if (ways.TryGetValue(leadsTo, out var way)) way.Dot(count);
    }

    /// <summary>A red dot that goes with the first look.</summary>
    public void DotUntilSeen(TypeWindowInMainMenu leadsTo)
    {
        unseen.Add(leadsTo);
        Dot(leadsTo, -1);
    }

    public void Show(TypeWindowInMainMenu leadsTo, bool show)
    {
        if (ways.TryGetValue(leadsTo, out var way)) way.IsWanted = show;
    }

    // ---- cards

    public IStreetCard Hang(TypeWindowInMainMenu opens, string picture, string name)
    {
        var card = view.Line.Hang(picture, name);
        Lead(card, opens);
        return new Card(card, ways[opens]) { IsShown = false };
    }

    public IStreetCard Hang(Action clicked, string picture, string name)
    {
        var card = view.Line.Hang(picture, name);
        card.Clicked += clicked;
        return new Card(card, new(card, count => card.Dot().Count = count, true)) { IsShown = false };
    }

    sealed class Card(HungCard card, Way way) : IStreetCard
    {
        public string Picture { get => card.Picture; set => card.Picture = value; }
        public bool IsShown { get => way.IsWanted; set => way.IsWanted = value; }
        public int News { set => way.Dot(value); }
        public void Say(string? text, bool isReady) => card.Say(text, isReady);
    }
}
