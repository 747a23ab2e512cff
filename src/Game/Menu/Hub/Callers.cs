using Krelo.Modes;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Menu;

/// <summary>Whose red dots are lit, of all who have something to say: a handful at most. What helps in the next fight always calls. The others call one
/// after the other: who did so in vain lets them speak first the next time. Remembered for as long as the game runs.</summary>
sealed class Callers
{
    /// <summary>So many may call at once, unless more of them help in the next fight.</summary>
    const int Few = 3;

    static readonly TypeWindowInMainMenu[] helpers = [Skill, Update, Accessories, DailyQuestAchievement],
        presents = [NewPlayerGift, Event, OnlineGift, InvestmentDailyMultiPackage];
    /// <summary>The most exciting first; None is the way to the heroes. Who isn't named here comes last.</summary>
    static readonly TypeWindowInMainMenu[] others = [.. presents, None, Mode, ArenaMode, BlackMarket, LimitedEvent, LuckyPrize];

    readonly List<TypeWindowInMainMenu> inVain = [], once = [];
    TypeWindowInMainMenu[] lit = [];

    /// <summary>The street was in sight.</summary>
    public bool WereHeard { get; set; }

    /// <summary>A new visit.</summary>
    public Callers Begin()
    {
        if (WereHeard)
        {
            once.RemoveAll(lit.Contains);
            inVain.RemoveAll(lit.Contains);
            inVain.AddRange(lit);
        }
        (WereHeard, lit) = (false, []);
        return this;
    }

    /// <summary>Has something to say that needs to be heard once.</summary>
    public void Tell(TypeWindowInMainMenu who) => once.Add(who);
    public bool HasToTell(TypeWindowInMainMenu who) => once.Contains(who);

    /// <summary>Somebody came. True if that was all.</summary>
    public bool Heed(TypeWindowInMainMenu who)
    {
        inVain.Remove(who);
        return once.Remove(who);
    }

    /// <summary>A newcomer hears only of his hero and of presents.</summary>
    /// <param name="waiting">All who have something to say.</param>
    public IReadOnlyList<TypeWindowInMainMenu> Choose(IReadOnlyList<TypeWindowInMainMenu> waiting)
    {
        var help = waiting.Where(helpers.Contains).ToArray();
        return lit =
        [
            .. help,
            .. waiting.Except(help).Where(who => ModeManager.IsAtHome || presents.Contains(who)).OrderBy(inVain.IndexOf)
                .ThenBy(who => Array.IndexOf(others, who) is >= 0 and var place ? place : others.Length).Take(Math.Max(1, Few - help.Length)),
        ];
    }
}
