namespace Krelo.Shop;

/// <summary>A product that the store sells for money.</summary>
/// <param name="IsConsumable">Whether the product can be bought repeatedly.</param>
/// <param name="Price">Price in the store's currency.</param>
public sealed record Product(string Id, bool IsConsumable, decimal Price);

/// <summary>A payment. The store repeats it at every start until it is confirmed with <see cref="IStoreFront.Complete"/>.</summary>
public sealed class Payment
{
    /// <summary>Unique transaction number.</summary>
    public string Number = "";
    public string Product = "";
    /// <summary>Receipt of the store.</summary>
    public string Receipt = "";
}

public enum StoreFailure { Cancelled, Refused }

/// <summary>Interface to a platform's store. Implement it for each store; <see cref="PocketMoneyStore"/> is used where there is none.</summary>
public interface IStoreFront
{
    /// <summary>Currency code: "USD".</summary>
    string Currency { get; }

    /// <summary>Starts the store with all products; their prices are in US dollars. The store calls <see cref="IStoreListener.OnInitialized"/> when it is
    /// ready, and then repeats all open payments.</summary>
    void Open(IReadOnlyList<Product> catalogue, IStoreListener listener);
    /// <summary>Data of a product; null if it can't be bought.</summary>
    Product? Find(string id);
    /// <summary>Lets the player pay for a product. The result is reported to the <see cref="IStoreListener"/>.</summary>
    void Buy(string id);
    /// <summary>Confirms that the goods of a payment were granted and saved.</summary>
    void Complete(Payment payment);
    /// <summary>Whether the player owns a non-consumable product.</summary>
    bool HasReceipt(string id);
}

/// <summary>Receives the events of a store.</summary>
public interface IStoreListener
{
    void OnInitialized(IStoreFront store);
    void OnInitializeFailed(string reason);
    /// <summary>Grants the goods of a payment. Returns false if that isn't possible yet; then the store keeps the payment open.</summary>
    bool ProcessPurchase(Payment payment);
    void OnPurchaseFailed(string id, StoreFailure reason);
}
