using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Menu;

/// <summary>Who comes into a newcomer's street, and after which stage of the first land: one in each visit.</summary>
sealed class Arrivals
{
    const string KeyMet = "StreetHasMet";

    static readonly (int Stage, TypeWindowInMainMenu[] Who)[] order =
    [
        (5, [LuckyPrize]), (7, [LimitedEvent]), (8, [NoelEvent, HaloweenPopup]), (9, [FirstPurchase, PremiumUser]), (11, [StarterPackage]), (12, [LimitedOffer]),
    ];

    /// <summary>So many he has met in earlier visits. Whoever won stages before anybody counted knows those who came with them.</summary>
    readonly int met = Settings.GetInt(KeyMet) is > 0 and var stored ? stored - 1 : order.Count(one => IsWon(one.Stage));

    static Settings Settings => Stage.Current.Service<Settings>();
    bool IsNextDue => met < order.Length && IsWon(order[met].Stage);

    static bool IsWon(int stage) => MapLevelManager.Instance.IsCompletedStage(TypeLevelMap.Normal, 0, stage - 1);

    /// <param name="isBusy">He has something else to look at: nobody new comes in this visit.</param>
    public bool HasCome(TypeWindowInMainMenu who, bool isBusy)
    {
        int place = Array.FindIndex(order, one => one.Who.Contains(who));
        return place < met || place == met && !isBusy && IsNextDue;
    }

    /// <summary>He has looked around.</summary>
    public void Meet(bool isBusy)
    {
        if (met < order.Length) Settings.SetInt(KeyMet, 1 + met + (!isBusy && IsNextDue ? 1 : 0));
    }
}
