using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Stands where the platform has no store: everything costs what the tables say, and is paid with painted pocket money. A little of it comes with each
/// day on which somebody plays.</summary>
public sealed class PaintedTill : IStoreFront
{
    const string KeyBook = "TillBook", KeyPurse = "PocketMoney";
    /// <summary>What a day brings. It keeps until it is spent. With more of it nobody would save cinnabar for a hero any more: the long game tells.</summary>
    public const decimal ADay = 0.5m;
    /// <summary>What the first day brings: enough for what is sold as the first coin.</summary>
    public const decimal FirstDay = 1;

    /// <summary>What a store would know of its customers.</summary>
    sealed class Book
    {
        public List<Payment> open = [];
        public List<string> owned = [];
        /// <summary>What is in the pocket, what was ever paid from it, and the last day that brought something.</summary>
        public int cents, spent, day;
    }

    /// <summary>The pocket as the game's copies take it along. Both numbers only grow: wherever two pockets of one player meet, each day and each purchase
    /// counts once.</summary>
    sealed class Purse { public int come, spent, day; }

    Dictionary<string, Product> products = [];
    IStoreGuest guest = null!;
    Book book = new();

    static Settings Settings => Stage.Current.Service<Settings>();

    public string Currency => "USD";
    public decimal Pocket => book.cents / 100m;
    /// <summary>For makers who try things out.</summary>
    public bool PaysAll { get; set; }

    /// <summary>Somebody plays on this day.</summary>
    public void Come(DateTime today)
    {
        Unpack();
        if (!TimeInGame.IsDayOver(book.day, today)) return;
        (book.day, book.cents) = (TimeInGame.DayOf(today), book.cents + (int)((book.day == 0 ? FirstDay : ADay) * 100));
        Keep();
    }

    /// <summary>The game may have been brought back from a copy, and its pocket money with it.</summary>
    void Unpack()
    {
        if (!Record.TryRead<Purse>(Settings.GetText(KeyPurse), out var other)) return;
        int come = Math.Max(book.cents + book.spent, other.come);
        (book.spent, book.day) = (Math.Max(book.spent, other.spent), Math.Max(book.day, other.day));
        book.cents = come - book.spent;
    }

    public void Open(IReadOnlyList<Product> catalogue, IStoreGuest guest)
    {
        (products, this.guest) = (catalogue.ToDictionary(product => product.Id), guest);
        if (Settings.Has(KeyBook) && Record.TryRead<Book>(Settings.GetText(KeyBook), out var stored)) book = stored;
        guest.OnInitialized(this);
        foreach (var payment in book.open.ToArray()) Show(payment);
    }

    public Product? Find(string id) => products.GetValueOrDefault(id);
    public bool HasReceipt(string id) => book.owned.Contains(id);

    public void Buy(string id) => PopupManager.Instance.Popup<TillPopup>().Open(products[id], PaysAll ? null : Pocket,
        () => Pay(products[id]), () => guest.OnPurchaseFailed(id, StoreFailure.Cancelled));

    void Pay(Product product)
    {
        if (!PaysAll)
        {
            if (product.Price > Pocket)
            {
                guest.OnPurchaseFailed(product.Id, StoreFailure.Refused);
                return;
            }
            int cents = (int)(product.Price * 100);
            (book.cents, book.spent) = (book.cents - cents, book.spent + cents);
        }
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
        Settings.SetText(KeyPurse, Record.Write(new Purse { come = book.cents + book.spent, spent = book.spent, day = book.day }));
        Settings.Save();
    }
}
