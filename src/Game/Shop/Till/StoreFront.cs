namespace Krelo.Shop;

/// <summary>Something that is sold for money, by its name in the store.</summary>
/// <param name="IsConsumable">It can be bought again.</param>
/// <param name="Price">In the store's currency.</param>
public sealed record Product(string Id, bool IsConsumable, decimal Price);

/// <summary>One payment. Until the store hears that its goods were handed out, it shows it again at every start.</summary>
public sealed class Payment
{
    /// <summary>No other payment has it.</summary>
    public string Number = "";
    public string Product = "";
    /// <summary>The store's own proof of it.</summary>
    public string Receipt = "";
}

public enum StoreFailure { Cancelled, Refused }

/// <summary>A platform's store. A real one gets a class of its own beside <see cref="PaintedTill"/>.</summary>
public interface IStoreFront
{
    /// <summary>Its currency's code: "USD".</summary>
    string Currency { get; }

    /// <summary>Opens with all that is for sale, in dollars. It answers whenever it can, and then shows the payments whose goods are still due.</summary>
    void Open(IReadOnlyList<Product> catalogue, IStoreGuest guest);
    /// <summary>What it knows of a product; null for one that can't be bought.</summary>
    Product? Find(string id);
    /// <summary>Lets the player pay, and tells the guest.</summary>
    void Buy(string id);
    /// <summary>The goods of a payment that had to wait are safe.</summary>
    void Complete(Payment payment);
    /// <summary>The player owns something that can be bought only once.</summary>
    bool HasReceipt(string id);
}

/// <summary>Who buys in a store.</summary>
public interface IStoreGuest
{
    void OnInitialized(IStoreFront store);
    void OnInitializeFailed(string reason);
    /// <summary>True if the goods were handed out; otherwise the store keeps the payment open.</summary>
    bool ProcessPurchase(Payment payment);
    void OnPurchaseFailed(string id, StoreFailure reason);
}
