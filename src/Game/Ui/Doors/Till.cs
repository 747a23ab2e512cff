using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Ui;

/// <summary>Where things are bought for money, whoever shows them: <c>Till.Instance.Buy(skin)</c>. The goods come with their event on the bus.
/// What something costs is said by its row, or by <see cref="Store.PriceText"/>.</summary>
public class Till
{
    public static Till Instance => Stage.Current.Service<Till>();

    public virtual void Buy(SkinData skin) { }
    public virtual void Buy(PurchaseHeroData hero) { }
    public virtual void Buy(ItemBlackMarket offer) { }
    public virtual void Buy(GrowUpData growth) { }
    /// <summary>No more films between fights.</summary>
    public virtual void RemoveAd() { }
    /// <summary>Brings back what can be bought only once.</summary>
    public virtual void RestorePurchases() { }
}
