using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Stands where the platform has no store: everything costs what the tables say, no money is taken, and the player is told so.</summary>
public sealed class PaintedTill : IStoreFront
{
    const string KeyBook = "TillBook";

    /// <summary>What a store would know of its customers.</summary>
    sealed class Book
    {
        public List<Payment> open = [];
        public List<string> owned = [];
    }

    Dictionary<string, Product> products = [];
    IStoreGuest guest = null!;
    Book book = new();

    static Settings Settings => Stage.Current.Service<Settings>();

    public string Currency => "USD";

    public void Open(IReadOnlyList<Product> catalogue, IStoreGuest guest)
    {
        (products, this.guest) = (catalogue.ToDictionary(product => product.Id), guest);
        if (Settings.Has(KeyBook) && Record.TryRead<Book>(Settings.GetText(KeyBook), out var stored)) book = stored;
        guest.OnInitialized(this);
        foreach (var payment in book.open.ToArray()) Show(payment);
    }

    public Product? Find(string id) => products.GetValueOrDefault(id);
    public bool HasReceipt(string id) => book.owned.Contains(id);

    public void Buy(string id) => PopupManager.Instance.Popup<TillPopup>().Open(products[id], () => Pay(products[id]), () => guest.OnPurchaseFailed(id, StoreFailure.Cancelled));

    void Pay(Product product)
    {
        var payment = new Payment { Number = Guid.NewGuid().ToString("N"), Product = product.Id };
        book.open.Add(payment);
        if (!product.IsConsumable && !HasReceipt(product.Id)) book.owned.Add(product.Id);
        Keep();
        Show(payment);
    }

    void Show(Payment payment)
    {
        if (guest.ProcessPurchase(payment)) Complete(payment);
    }

    public void Complete(Payment payment)
    {
        book.open.RemoveAll(other => other.Number == payment.Number);
        Keep();
    }

    void Keep()
    {
        Settings.SetText(KeyBook, Record.Write(book));
        Settings.Save();
    }
}
