using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Menu;

/// <summary>Introduces the shops and events of the main menu to a new player, one per visit. Each needs a certain stage of the first map.</summary>
sealed class MenuIntroductions
{
    const string KeyMet = "StreetHasMet";

    static readonly (int Stage, TypeWindowInMainMenu[] Who)[] order =
    [
        (5, [LuckyPrize]), (7, [LimitedEvent]), (8, [NoelEvent, HaloweenPopup]),
        (9, [FirstPurchase, PremiumUser]), (11, [StarterPackage]), (12, [LimitedOffer]),
    ];

    /// <summary>Number of introductions in earlier visits. For a save without this number it follows from the stages that were won.</summary>
    readonly int shownCount = Settings.GetInt(KeyMet) is > 0 and var stored ? stored - 1 : order.Count(one => IsWon(one.Stage));

    static Settings Settings => Stage.Current.Service<Settings>();
    bool IsNextDue => shownCount < order.Length && IsWon(order[shownCount].Stage);

    static bool IsWon(int stage) => MapLevelManager.Instance.IsCompletedStage(TypeLevelMap.Normal, 0, stage - 1);

    /// <summary>Whether a shop or event was introduced and may be shown.</summary>
    /// <param name="isBusy">True if there is something else to look at, so that this visit introduces nothing new.</param>
    public bool IsIntroduced(TypeWindowInMainMenu window, bool isBusy)
    {
        int place = Array.FindIndex(order, one => one.Who.Contains(window));
        return place < shownCount || place == shownCount && !isBusy && IsNextDue;
    }

    /// <summary>Stores the introduction of this visit. Called when the player has seen the menu.</summary>
    public void StoreIntroduction(bool isBusy)
    {
        if (shownCount < order.Length) Settings.SetInt(KeyMet, 1 + shownCount + (!isBusy && IsNextDue ? 1 : 0));
    }
}
