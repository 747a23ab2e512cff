using Krelo.Modes;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Menu;

/// <summary>Chooses the red dots of the main menu, so that there are only a few at a time. Those that help in the next fight are always shown. The others take
/// turns: an ignored one comes last in the next visit. The order is kept while the game runs.</summary>
sealed class RedDotSelection
{
    /// <summary>Number of red dots at a time, unless more of them help in the next fight.</summary>
    const int MaxDots = 3;

    static readonly TypeWindowInMainMenu[] upgradeWindows = [Skill, Update, Accessories, DailyQuestAchievement],
        giftWindows = [NewPlayerGift, Event, OnlineGift, InvestmentDailyMultiPackage, NoelEvent];
    /// <summary>The order of the others. None stands for the way to the hero selection. Windows that aren't listed come last.</summary>
    static readonly TypeWindowInMainMenu[] others = [.. giftWindows, None, Mode, ArenaMode, BlackMarket, LimitedEvent, LuckyPrize];

    readonly List<TypeWindowInMainMenu> ignored = [], untilOpened = [];
    TypeWindowInMainMenu[] shown = [];

    /// <summary>True when the player has seen the red dots of this visit.</summary>
    public bool WereSeen { get; set; }

    /// <summary>Starts a new visit of the main menu.</summary>
    public RedDotSelection StartVisit()
    {
        if (WereSeen)
        {
            untilOpened.RemoveAll(shown.Contains);
            ignored.RemoveAll(shown.Contains);
            ignored.AddRange(shown);
        }
        WereSeen = false;
        shown = [];
        return this;
    }

    /// <summary>Adds a red dot that disappears when its window is opened for the first time.</summary>
    public void AddUntilOpened(TypeWindowInMainMenu window) => untilOpened.Add(window);
    public bool IsUntilOpened(TypeWindowInMainMenu window) => untilOpened.Contains(window);

    /// <summary>Called when a window is opened. Returns true if this removes its red dot.</summary>
    public bool MarkOpened(TypeWindowInMainMenu window)
    {
        ignored.Remove(window);
        return untilOpened.Remove(window);
    }

    /// <summary>Returns the windows that get a red dot. New players only see those of their hero and of gifts.</summary>
    /// <param name="waiting">All windows that have something new.</param>
    public IReadOnlyList<TypeWindowInMainMenu> Choose(IReadOnlyList<TypeWindowInMainMenu> waiting)
    {
        var help = waiting.Where(upgradeWindows.Contains).ToArray();
        return shown =
        [
            .. help,
            .. waiting.Except(help).Where(window => ModeManager.IsIntroductionOver || giftWindows.Contains(window)).OrderBy(ignored.IndexOf)
                .ThenBy(window => Array.IndexOf(others, window) is >= 0 and var place ? place : others.Length).Take(Math.Max(1, MaxDots - help.Length)),
        ];
    }
}
