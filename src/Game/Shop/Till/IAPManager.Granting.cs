using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Shop;

// Grants paid goods. They are stored together with the payment's number, so that a payment which the store repeats after a crash isn't granted twice.
public sealed partial class IAPManager
{
    const string keyGiven = "PaymentsGiven";
    const int MaxStoredPayments = 100;

    /// <summary>Payments that arrived before a hero was selected who can receive them. The store keeps them open too.</summary>
    readonly List<Payment> allPackageIdQueueCall = [];

    static ObjectDataManager Tables => ObjectDataManager.Instance;

    public bool ProcessPurchase(Payment payment)
    {
        if (!CanReceive(payment.Product))
        {
            if (!allPackageIdQueueCall.Exists(other => other.Number == payment.Number)) allPackageIdQueueCall.Add(payment);
            return false;
        }
        if (IsGiven(payment)) return Settings.Flush();     // confirm the payment only when it is written to the disk
        isRestore = !ordered.Contains(payment.Product);
        try
        {
            if (!BuyItemsCompleted(payment.Product)) return false;
            MarkGiven(payment);
            if (store?.Find(payment.Product) is { } product) PurchaseLog.LogPurchase(payment, product, IsoCurrencyCode, isRestore);
            return Settings.Flush();
        }
        finally { isRestore = false; }
    }

    /// <summary>Whether a product can be granted now. Without a selected hero, only heroes and currencies can, which are sold in the hero selection
    /// too.</summary>
    static bool CanReceive(string id)
    {
        if (Wallet.IsReadyForPurchases || !Wallet.IsInitedDataPlayer) return Wallet.IsReadyForPurchases;
        var goods = new IAPDataInGame();
        return id == kProductIDNonConsumableNoAds || goods.GetDataById(id) && goods.Offer is PurchaseHeroData or ShopItemValue;
    }

    /// <summary>Grants the payments that had to wait until a hero was selected.</summary>
    public void CallQueue()
    {
        if (allPackageIdQueueCall.Count == 0) return;
        Payment[] due = [.. allPackageIdQueueCall];
        allPackageIdQueueCall.Clear();
        foreach (var payment in due)
        {
            iapData.SetNull();
            if (ProcessPurchase(payment)) store!.Complete(payment);
        }
    }

    bool IsGiven(Payment payment) => Settings.GetText(keyGiven).Split(' ').Contains(payment.Number);

    void MarkGiven(Payment payment) =>
        Settings.SetText(keyGiven,
            string.Join(' ', Settings.GetText(keyGiven).Split(' ', StringSplitOptions.RemoveEmptyEntries).TakeLast(MaxStoredPayments - 1).Append(payment.Number)));

    /// <summary>Grants the goods of a product. Returns false if that fails; then nothing was granted, and the store will repeat the payment.</summary>
    public bool BuyItemsCompleted(string id)
    {
        try
        {
            if (id == kProductIDNonConsumableNoAds)
            {
                Wallet.BuySuccessRemoveAds(isSpendMoney: true);
                return true;
            }
            if (!iapData.Has(id) && !iapData.GetDataById(id)) throw new InvalidOperationException($"Nobody sells \"{id}\".");
            bool counts = iapData.Offer is not PurchaseHeroData hero || !Hub.dataPlayerCreated.IsUnlockedHero(hero.HeroId);
            Grant(iapData.Offer!, id);
            if (counts) GameCounter.Instance.AddSpendLocalMoney((float)GetPriceById(id));
            return true;
        }
        catch (Exception error)
        {
            Log.Error(error);
            PopupManager.Instance.OpenNotification(Localize.GetLocalizedString("purchase_error"));
            return false;
        }
        finally { iapData.SetNull(); }
    }

    static void Grant(object offer, string id)
    {
        switch (offer)
        {
            case ShopItemValue row: Wallet.IAPSuccess(row, isSpendMoney: true); break;
            case SkinData skin: Wallet.IAPSuccess(skin, skin.PlayerId, isSpendMoney: true); break;
            case LimitedOfferData bargain:
                Wallet.IAPSuccess(bargain);
                LimitedOfferSchedule.MarkSold(bargain);
                break;
            case PackageData box: Wallet.IAPSuccess(box); break;
            case InvestmentData saving: Wallet.IAPSuccess(saving, saving.GetPackageId(id)); break;
            case PurchaseHeroData hero: Wallet.IAPSuccess(hero, isSpendMoney: true); break;
            case GrowUpData growth: Wallet.IAPSuccess(growth); break;
            case StarterPackageData pack:
                Wallet.IAPSuccess(pack);
                Hub.dataAccount.starterPackData.isCanBought = false;
                break;
            case AdvancePackData pack: Wallet.IAPSuccess(pack); break;
            case ItemBlackMarket market: Wallet.IAPSuccess(market, isSpendMoney: true); break;
            case ItemShopAccessoriesData row: Wallet.IAPSuccess(row, isSpendMoney: true); break;
            case FirstPurchaseData pack: Wallet.IAPSuccess(pack, isSpendMoney: true); break;
            default: throw new InvalidOperationException($"Nobody knows how to hand out a {offer.GetType().Name}.");
        }
    }

    /// <summary>Restores non-consumable purchases: heroes and the removal of ads.</summary>
    public void RestorePurchases()
    {
        if (store == null)
        {
            Log.Info("RestorePurchases FAIL. Not initialized.");
            return;
        }
        isRestore = true;
        foreach (var hero in Tables.inAppPurchaseHero.purchaseHeroDatas)
            if (!Hub.dataPlayerCreated.IsUnlockedHero(hero.HeroId) && store.HasReceipt(hero.keyIap))
                BuyItemsCompleted(hero.keyIap);
        if (!Hub.removeAds && store.HasReceipt(kProductIDNonConsumableNoAds)) BuyItemsCompleted(kProductIDNonConsumableNoAds);
        isRestore = false;
    }
}
