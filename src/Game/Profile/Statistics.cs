using Krelo.Engine;

namespace Krelo.Profile;

/// <summary>Analytics events that the profile reports. Services replaces this class with the real implementation; the default does nothing.</summary>
public class Statistics
{
    public static Statistics Instance => Stage.Current.Service<Statistics>();

    public virtual void LogLevelUp(int level) { }
    public virtual void SetSlotLevelUserProperty(int level) { }
    public virtual void LogUnlockedBet() { }
    public virtual void LogBecomePremiumUser(int tier) { }
    public virtual void LogCompleteInvestment(string name, string totalDays) { }
    public virtual void LogBuyShopItem(TypeTabShop tab, int itemId) { }
    public virtual void LogEventIAPItemSuccess(ItemTypeBuy type, int itemId, string typeShop) { }
    public virtual void LogEventUserBehaviour(string eventName, params object[] args) { }
    public virtual void LogEventFacebook(string eventName, string description, string value) { }
}
