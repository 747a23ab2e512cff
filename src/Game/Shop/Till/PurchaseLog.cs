using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Shop;

/// <summary>Product data that is sent to the server with a payment.</summary>
public sealed class IAPProductMetadata
{
    public string localizedPriceString = "", localizedTitle = "", localizedDescription = "", isoCurrencyCode = "";
    public decimal localizedPrice;
}

/// <summary>The store's definition of a product, sent to the server with a payment.</summary>
public sealed class IAPProductDefinition
{
    public string id = "", storeSpecificId = "", type = "";
    public bool enabled = true;
}

/// <summary>Reports granted payments to the server and to analytics. Errors are logged and don't affect the purchase.</summary>
static class PurchaseLog
{
    /// <summary>Provider id of all platforms except Android.</summary>
    const int Provider = 1;

    public static void LogPurchase(Payment payment, Product product, string currency, bool isRestore)
    {
        try
        {
            var goods = new IAPDataInGame();
            goods.GetDataById(product.Id);
            var about = new IAPProductMetadata
            {
                localizedPrice = product.Price, localizedPriceString = Data.Store.FormatMoney(currency, product.Price), localizedTitle = goods.Name,
                isoCurrencyCode = currency.Trim(),
            };
            var kept = new IAPProductDefinition { id = product.Id, storeSpecificId = product.Id, type = product.IsConsumable ? "Consumable" : "NonConsumable" };
            ServerManager.Instance?.ModuleLog.LogIAP(Provider, GameManager.Instance.dataPlayerCreated.GetSocialId(), payment.Number, payment.Receipt,
                Record.Write(about), Record.Write(kept));
            if (isRestore && !product.IsConsumable) return;
            AnalyticManager.Instance.LogEventFacebook(FacebookManager.Instance.EventIAP, "id", product.Id);
            FacebookManager.Instance.LogPurchase((float)product.Price, currency.Trim(), new() { ["id"] = product.Id });
        }
        catch (Exception error) { Log.Error(error); }
    }
}
