/*
 * Passes each event on to the AnalyticManager method of the same name. The instance is looked up
 * again on each call instead of being stored, and when it is null the event is dropped silently.
 */
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>Forwards the profile's analytics events.</summary>
public sealed class ServiceStatistics : Statistics
{
    /// <summary>Null while the game quits. Saving then must not fail because of it.</summary>
    static AnalyticManager? Analytics => AnalyticManager.Instance;

    public override void LogLevelUp(int level) => Analytics?.LogLevelUp(level);
    public override void SetSlotLevelUserProperty(int level) => Analytics?.SetSlotLevelUserProperty(level);
    public override void LogUnlockedBet() => Analytics?.LogUnlockedBet();
    public override void LogBecomePremiumUser(int tier) => Analytics?.LogBecomePremiumUser(tier);
    public override void LogCompleteInvestment(string name, string totalDays) => Analytics?.LogCompleteInvestment(name, totalDays);
    public override void LogBuyShopItem(TypeTabShop tab, int itemId) => Analytics?.LogBuyShopItem(tab, itemId);
    /// <summary>
    /// The item type is logged as its number, so renumbering ItemTypeBuy would change the meaning
    /// of the logged values.
    /// </summary>
    public override void LogEventIAPItemSuccess(ItemTypeBuy type, int itemId, string typeShop) => Analytics?.LogEventIAPItemSuccess((int)type, itemId, typeShop);
    public override void LogEventUserBehaviour(string eventName, params object[] args) => Analytics?.LogEventUserBehaviour(eventName, args);
    public override void LogEventFacebook(string eventName, string description, string value) => Analytics?.LogEventFacebook(eventName, description, value);
}
