using Krelo.Profile;

namespace Krelo.Services;

/// <summary>Forwards the profile's analytics events.</summary>
public sealed class ServiceStatistics : Statistics
{
    /// <summary>Null while the game quits. Saving then must not fail because of it.</summary>
    static AnalyticManager? Door => AnalyticManager.Instance;

    public override void LogLevelUp(int level) => Door?.LogLevelUp(level);
    public override void SetSlotLevelUserProperty(int level) => Door?.SetSlotLevelUserProperty(level);
    public override void LogUnlockedBet() => Door?.LogUnlockedBet();
    public override void LogBecomePremiumUser(int tier) => Door?.LogBecomePremiumUser(tier);
    public override void LogCompleteInvestment(string name, string totalDays) => Door?.LogCompleteInvestment(name, totalDays);
    public override void LogBuyShopItem(TypeTabShop tab, int itemId) => Door?.LogBuyShopItem(tab, itemId);
    public override void LogEventIAPItemSuccess(ItemTypeBuy type, int itemId, string typeShop) => Door?.LogEventIAPItemSuccess((int)type, itemId, typeShop);
    public override void LogEventUserBehaviour(string eventName, params object[] args) => Door?.LogEventUserBehaviour(eventName, args);
    public override void LogEventFacebook(string eventName, string description, string value) => Door?.LogEventFacebook(eventName, description, value);
}
