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
    sealed class StoreState
    {
        public List<Payment> open = [];
        public List<string> owned = [];
        /// <summary>Current balance and total expenses in cents, and the last day that was paid.</summary>
        public int cents, spent, day;
    }

    /// <summary>The balance as stored in backups. Income and expenses only ever grow, so merging two states by their maximum counts each day and each purchase
    /// once.</summary>
    sealed class BackedUpBalance { public int come, spent, day; }

    Dictionary<string, Product> products = [];
    IStoreListener listener = null!;
    StoreState state = new();

    static Settings Settings => Stage.Current.Service<Settings>();

    public string Currency => "USD";
    public decimal Balance => state.cents / 100m;
    /// <summary>Developer option: purchases need no pocket money.</summary>
    public bool HasUnlimitedMoney { get; set; }

    /// <summary>Pays the pocket money of a day, once.</summary>
    public void PayAllowance(DateTime today)
    {
        MergeBackup();
        if (!TimeInGame.IsDayOver(state.day, today)) return;
        state.cents += (int)((state.day == 0 ? FirstAllowance : DailyAllowance) * 100);
        state.day = TimeInGame.DayOf(today);
        SaveBook();
    }

    /// <summary>Merges the balance with the one of a restored backup.</summary>
    void MergeBackup()
    {
        if (!Record.TryRead<BackedUpBalance>(Settings.GetText(KeyPurse), out var other)) return;
        int come = Math.Max(state.cents + state.spent, other.come);
        state.spent = Math.Max(state.spent, other.spent);
        state.day = Math.Max(state.day, other.day);
        state.cents = come - state.spent;
    }

    public void Open(IReadOnlyList<Product> catalogue, IStoreListener listener)
    {
        products = catalogue.ToDictionary(product => product.Id);
        this.listener = listener;
        if (Settings.Has(KeyBook) && Record.TryRead<StoreState>(Settings.GetText(KeyBook), out var stored))
            state = stored;
        listener.OnInitialized(this);
        foreach (var payment in state.open.ToArray()) Show(payment);
    }

    public Product? Find(string id) => products.GetValueOrDefault(id);
    public bool HasReceipt(string id) => state.owned.Contains(id);

    public void Buy(string id) => PopupManager.Instance.Popup<CheckoutPopup>().Open(products[id], HasUnlimitedMoney ? null : Balance,
        () => Charge(products[id]), () => listener.OnPurchaseFailed(id, StoreFailure.Cancelled));

    void Charge(Product product)
    {
        if (!HasUnlimitedMoney)
        {
            if (product.Price > Balance)
            {
                listener.OnPurchaseFailed(product.Id, StoreFailure.Refused);
                return;
            }
            int cents = (int)(product.Price * 100);
            state.cents -= cents;
            state.spent += cents;
        }
        var payment = new Payment { Number = Guid.NewGuid().ToString("N"), Product = product.Id };
        state.open.Add(payment);
        if (!product.IsConsumable && !HasReceipt(product.Id)) state.owned.Add(product.Id);
        SaveBook();
        Show(payment);
    }

    void Show(Payment payment)
    {
        if (listener.ProcessPurchase(payment)) Complete(payment);
    }

    public void Complete(Payment payment)
    {
        state.open.RemoveAll(other => other.Number == payment.Number);
        SaveBook();
    }

    void SaveBook()
    {
        Settings.SetText(KeyBook, Record.Write(state));
        Settings.SetText(KeyPurse, Record.Write(new BackedUpBalance { come = state.cents + state.spent, spent = state.spent, day = state.day }));
        Settings.Save();
    }
}
