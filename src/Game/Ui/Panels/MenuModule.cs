namespace Krelo.Ui;

/// <summary>A module's part of the main menu: its cards, its notification dots, and windows that open automatically. The menu calls all of them in the order of
/// their registration.</summary>
public abstract class MenuModule
{
    /// <summary>The open main menu. Set before any method is called, and new with each visit to the menu.</summary>
    public IMainMenu Menu { get; set; } = null!;

    /// <summary>Called when the menu was built: add cards and event listeners here.</summary>
    public virtual void OnMenuOpened() { }
    /// <summary>Called when the server's time is known for the first time in this visit, and at the start of each day while the menu is open.</summary>
    public virtual void OnTimeKnown(DateTime now) { }
    /// <summary>Called when the remote switches are loaded.</summary>
    public virtual void OnConfigLoaded() { }
    /// <summary>Called after changes that notification dots may depend on, such as money or levels: update all dots of this module.</summary>
    public virtual void UpdateDots() { }
}

/// <summary>The main menu as its modules see it.</summary>
public interface IMainMenu
{
    /// <summary>Whether a window may open automatically: no window or tutorial is open or due, no building is being revealed, and the first stages are
    /// won.</summary>
    bool CanOpenAutomatically { get; }
    /// <summary>Whether the feature behind a window has appeared in the menu. For new players, features appear one after another.</summary>
    bool IsIntroduced(TypeWindowInMainMenu window) => true;
    /// <summary>Whether a gift is ready to be claimed in the menu.</summary>
    bool HasReadyGift => false;
    /// <summary>To be called before a window opens automatically. Only one may do so in each visit;
    /// <see cref="CanOpenAutomatically"/> is false afterwards.</summary>
    void MarkWindowOpened() { }
    /// <summary>Adds a card, initially hidden. A click opens its window.</summary>
    /// <param name="picture">A drawing such as "items/shop/first-coin", or a hero's portrait such as "hero1".</param>
    /// <param name="name">Localization key of its name.</param>
    IMenuCard AddCard(TypeWindowInMainMenu window, string picture, string name);
    /// <summary>Adds a card with its own click action.</summary>
    IMenuCard AddCard(Action clicked, string picture, string name);
    /// <summary>Sets the notification dot on the button or card that leads to a window. A negative count shows "!", 0 removes the dot.</summary>
    void SetDot(TypeWindowInMainMenu window, int count);
    /// <summary>Shows or hides the button or card that leads to a window.</summary>
    void Show(TypeWindowInMainMenu window, bool show);
}

/// <summary>A card in the main menu, for offers and gifts.</summary>
public interface IMenuCard
{
    string Picture { get; set; }
    bool IsShown { get; set; }
    /// <summary>Count on the notification dot. A negative count shows "!", 0 removes the dot.</summary>
    int DotCount { set; }
    /// <summary>Shows a text, such as the remaining time, below the name. For a gift that can be claimed now, it replaces the name.</summary>
    /// <param name="isReady">Whether the gift can be claimed now.</param>
    void ShowStatus(string? text, bool isReady = false);
}

/// <summary>All modules with a part in the main menu. Each folder registers its own at startup.</summary>
public sealed class MenuModules
{
    readonly List<MenuModule> all = [];

    public void Add(MenuModule module) => all.Add(module);

    /// <summary>Calls each module. An exception in one is logged and doesn't affect the others.</summary>
    public void Each(Action<MenuModule> call)
    {
        foreach (var module in all)
        {
            try { call(module); }
            catch (Exception error) { Log.Error(error); }
        }
    }
}
