using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Replaces the store on platforms that have none. Prices are those of the tables, and they are paid with virtual pocket money, of which the player
/// gets a little on each day with a visit.</summary>
public sealed class PocketMoneyStore : IStoreFront
{
    const string KeyBook = "TillBook", KeyPurse = "PocketMoney";
    /// <summary>Pocket money for each day, in dollars. Unspent money is kept. More would make saving souls for a hero pointless, as simulated playthroughs
    /// show.</summary>
    public const decimal DailyAllowance = 0.5m;
    /// <summary>Pocket money for the first day, in dollars: enough for the first-purchase offer.</summary>
    public const decimal FirstAllowance = 1;

    /// <summary>State that a real store would keep: open payments and owned products.</summary>
    sealed class Book
    {
        public List<Payment> open = [];
        public List<string> owned = [];
        /// <summary>Current balance and total expenses in cents, and the last day that was paid.</summary>
        public int cents, spent, day;
    }

    /// <summary>The balance as stored in backups. Income and expenses only ever grow, so merging two states by their maximum counts each day and each purchase
    /// once.</summary>
    sealed class Purse { public int come, spent, day; }

    Dictionary<string, Product> products = [];
    IStoreListener guest = null!;
    Book book = new();

    static Settings Settings => Stage.Current.Service<Settings>();

    public string Currency => "USD";
    public decimal Balance => book.cents / 100m;
    /// <summary>Developer option: purchases need no pocket money.</summary>
    public bool HasUnlimitedMoney { get; set; }

    /// <summary>Pays the pocket money of a day, once.</summary>
    public void PayAllowance(DateTime today)
    {
        Unpack();
        if (!TimeInGame.IsDayOver(book.day, today)) return;
        (book.day, book.cents) = (TimeInGame.DayOf(today), book.cents + (int)((book.day == 0 ? FirstAllowance : DailyAllowance) * 100));
        SaveBook();
    }

    /// <summary>Merges the balance with the one of a restored backup.</summary>
    void Unpack()
    {
        if (!Record.TryRead<Purse>(Settings.GetText(KeyPurse), out var other)) return;
        int come = Math.Max(book.cents + book.spent, other.come);
        (book.spent, book.day) = (Math.Max(book.spent, other.spent), Math.Max(book.day, other.day));
        book.cents = come - book.spent;
    }

    public void Open(IReadOnlyList<Product> catalogue, IStoreListener guest)
    {
        (products, this.guest) = (catalogue.ToDictionary(product => product.Id), guest);
        if (Settings.Has(KeyBook) && Record.TryRead<Book>(Settings.GetText(KeyBook), out var stored)) book = stored;
        guest.OnInitialized(this);
        foreach (var payment in book.open.ToArray()) Show(payment);
    }

    public Product? Find(string id) => products.GetValueOrDefault(id);
    public bool HasReceipt(string id) => book.owned.Contains(id);

    public void Buy(string id) => PopupManager.Instance.Popup<TillPopup>().Open(products[id], HasUnlimitedMoney ? null : Balance,
        () => Charge(products[id]), () => guest.OnPurchaseFailed(id, StoreFailure.Cancelled));

    void Charge(Product product)
    {
        if (!HasUnlimitedMoney)
        {
            if (product.Price > Balance)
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
        SaveBook();
        Show(payment);
    }

    void Show(Payment payment)
    {
        if (guest.ProcessPurchase(payment)) Complete(payment);
    }

    public void Complete(Payment payment)
    {
        book.open.RemoveAll(other => other.Number == payment.Number);
        SaveBook();
    }

    void SaveBook()
    {
        Settings.SetText(KeyBook, Record.Write(book));
        Settings.SetText(KeyPurse, Record.Write(new Purse { come = book.cents + book.spent, spent = book.spent, day = book.day }));
        Settings.Save();
    }
}
