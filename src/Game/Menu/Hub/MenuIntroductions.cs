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
    readonly int met = Settings.GetInt(KeyMet) is > 0 and var stored ? stored - 1 : order.Count(one => IsWon(one.Stage));

    static Settings Settings => Stage.Current.Service<Settings>();
    bool IsNextDue => met < order.Length && IsWon(order[met].Stage);

    static bool IsWon(int stage) => MapLevelManager.Instance.IsCompletedStage(TypeLevelMap.Normal, 0, stage - 1);

    /// <summary>Whether a shop or event was introduced and may be shown.</summary>
    /// <param name="isBusy">True if there is something else to look at, so that this visit introduces nothing new.</param>
    public bool HasCome(TypeWindowInMainMenu who, bool isBusy)
    {
        int place = Array.FindIndex(order, one => one.Who.Contains(who));
        return place < met || place == met && !isBusy && IsNextDue;
    }

    /// <summary>Stores the introduction of this visit. Called when the player has seen the menu.</summary>
    public void Meet(bool isBusy)
    {
        if (met < order.Length) Settings.SetInt(KeyMet, 1 + met + (!isBusy && IsNextDue ? 1 : 0));
    }
}
