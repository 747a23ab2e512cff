using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Ui;

/// <summary>Purchases for real money, from any module: <c>PurchaseService.Instance.Buy(skin)</c>. An event reports the delivery. The shop replaces this
/// service. For prices, see the table rows and <see cref="Store.PriceText"/>.</summary>
public class PurchaseService
{
    public static PurchaseService Instance => Stage.Current.Service<PurchaseService>();

    public virtual void Buy(SkinData skin) { }
    public virtual void Buy(PurchaseHeroData hero) { }
    public virtual void Buy(ItemBlackMarket offer) { }
    public virtual void Buy(GrowUpData growth) { }
    /// <summary>Buys the removal of ads between matches.</summary>
    public virtual void RemoveAd() { }
    /// <summary>Restores purchases that can be made only once.</summary>
    public virtual void RestorePurchases() { }
}
