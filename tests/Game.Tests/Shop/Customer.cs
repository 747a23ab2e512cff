/*
 * Buys random products from a fixed list until it is killed or 20 seconds are over, and in the
 * last run reports what the player should have next to what he has. Run starts the game on a
 * folder that survives from run to run; the store's book lies beside the saved game. DiskStore
 * writes "paid" before it offers a payment to the game and "done" after the game has accepted it,
 * so that Open can repeat what was interrupted. Due adds up the book for the final report.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Tests;

/// <summary>What this assembly does when it runs as a program that buys: one thing after the other, until it is killed. The store keeps its book in a file of its own.</summary>
static class Customer
{
    /// <summary>A store whose payments outlive the game, as those of platforms do.</summary>
    sealed class DiskStore(string path) : IStoreFront
    {
        readonly Dictionary<string, Product> products = [];
        readonly FileStream book = new(path, FileMode.Append, FileAccess.Write, FileShare.Read, 0);
        readonly Dictionary<string, string> open = Read(path);
        /// <summary>
        /// Null until Open is called, so nothing can be bought before.
        /// </summary>
        IStoreGuest guest = null!;

        /// <summary>Payments whose goods are still due. A line that was being written counts for nothing.</summary>
        static Dictionary<string, string> Read(string path)
        {
            // "paid" opens a number and any other line closes it, so the order of the lines
            // matters.
            var open = new Dictionary<string, string>();
            foreach (var line in Lines(path))
                if (line is ["paid", var number, var id]) open[number] = id;
                else open.Remove(line[1]);
            return open;
        }

        /// <summary>
        /// A line counts only with its closing semicolon, which is written last. The empty rest
        /// after the final line break drops out the same way.
        /// </summary>
        static IEnumerable<string[]> Lines(string path) =>
            File.Exists(path) ? File.ReadAllText(path).Split('\n').Where(line => line.EndsWith(';')).Select(line => line.TrimEnd(';').Split(' ')) : [];

        public static IEnumerable<string> Paid(string path) => Lines(path).Where(line => line[0] == "paid").Select(line => line[2]);

        void Write(string line)
        {
            // The whole line goes out in one call and is then forced to the disk, before the
            // caller goes on.
            book.Write(System.Text.Encoding.ASCII.GetBytes($"{line};\n"));
            book.Flush(true);
        }

        public string Currency => "USD";
        public Product? Find(string id) => products.GetValueOrDefault(id);
        public bool HasReceipt(string id) => false;

        /// <summary>
        /// The catalogue comes first, since the guest may look up products in OnInitialized; the
        /// payments left open by an earlier run follow.
        /// </summary>
        public void Open(IReadOnlyList<Product> catalogue, IStoreGuest guest)
        {
            this.guest = guest;
            foreach (var product in catalogue) products[product.Id] = product;
            guest.OnInitialized(this);
            Answer();
        }

        /// <summary>
        /// A kill after Write leaves a payment that the next Open delivers; a kill before it means
        /// that nothing was paid.
        /// </summary>
        public void Buy(string id)
        {
            var number = Guid.NewGuid().ToString("N");
            Write($"paid {number} {id}");
            open[number] = id;
            Answer();
        }

        void Answer()
        {
            // A copy, since Complete changes the dictionary during the loop.
            foreach (var (number, id) in open.ToArray())
            {
                var payment = new Payment { Number = number, Product = id };
                if (guest.ProcessPurchase(payment)) Complete(payment);
            }
        }

        public void Complete(Payment payment)
        {
            // Only the first completion of a number is written.
            if (open.Remove(payment.Number)) Write($"done {payment.Number}");
        }
    }

    sealed class Around : Neighbours
    {
        public override void CallQueue() => IAPManager.Instance.CallQueue();
    }

    /// <summary>
    /// Mixes rows of souls, packages, limited offers and a hero, so that different ways of granting
    /// are interrupted.
    /// </summary>
    static readonly string[] wishes = ["soul_0", "soul_1", "package_0", "offer_0_1", "package_5", "hero_1", "advance_2"];

    /// <summary>How much cinnabar, gold and shortcuts a player must have who has paid for all this.</summary>
    static (long Soul, long Gold, long Skip) Due(List<string> paid)
    {
        var tables = ObjectDataManager.Instance;
        var start = tables.dataCreatePlayer;
        long soul = start.soul, gold = start.gold, skip = start.skip;
        bool isFirst = true;
        foreach (var id in paid)
        {
            var goods = new IAPDataInGame();
            goods.GetDataById(id);
            if (goods.Offer is ShopItemValue row)
            {
                // The first row of souls counts double: 50 with a bonus of 5 gives 110, the next
                // one 55.
                soul += (row.value + row.bonus) * (isFirst ? 2 : 1);
                isFirst = false;
            }
            // Other kinds of offer add nothing here; the report checks hero_1 separately.
            List<Item> items = goods.Offer switch { PackageData box => box.allItem, LimitedOfferData bargain => [bargain.reward], TimedPack pack => pack.rewardData.allItem, _ => [] };
            // Resource 0 is gold, 1 is soul and 2 is skip; items of any other kind or id are not
            // counted.
            foreach (var item in items.Where(item => item.type == TypeResources.Resources))
                if (item.id == 0) gold += item.value;
                else if (item.id == 1) soul += item.value;
                else if (item.id == 2) skip += item.value;
        }
        return (soul, gold, skip);
    }

    public static void Run(string folder, int seed, bool isLast)
    {
        // Taken before the game's own output is silenced, so that only the report gets through.
        var report = Console.Out;
        Console.SetOut(TextWriter.Null);
        using var stage = new Stage(new() { Data = Path.Combine(folder, "game"), Seed = seed, Calendar = () => new(2026, 5, 1) });
        CoreParts.Register(stage);
        UiParts.Register(stage);
        DataTemplates.Register(stage.Templates);
        ProfileParts.Register(stage);
        ServiceParts.Register(stage);
        ModeParts.Register(stage);
        ShopParts.Register(stage);
        stage.Provide<Neighbours>(new Around());
        var book = Path.Combine(folder, "store");
        stage.Provide<IStoreFront>(new DiskStore(book));
        var hub = GameManager.Instance;
        hub.LoadPlayerCreated();
        IAPManager.Instance.Init();
        var dice = stage.Random;
        if (dice.Next(3) == 0) IAPManager.Instance.BuyProductID("soul_0");               // before there is a hero
        // Later runs load the hero from the folder instead of creating a second one.
        if (hub.dataPlayerCreated.listPlayerCreated.Count == 0) hub.CreateHero(0, "Anna");
        hub.SelectPlayerStartGame(0);
        // One update after the selection, before the last run takes stock.
        stage.Update();
        if (isLast)
        {
            var wallet = ResourcesUtil.Instance;
            List<string> paid = [.. DiskStore.Paid(book)];
            // The amounts are printed side by side without a verdict. The hero part is True if
            // hero 1 is unlocked exactly when it was paid, so a hero without payment is noticed
            // too.
            report.WriteLine($"{paid.Count}: due {Due(paid)}, has {(wallet.GetResourceSoul(), wallet.GetResourceGold(), wallet.GetResourceSkip())}, hero {hub.dataPlayerCreated.IsUnlockedHero(1) == paid.Contains("hero_1")}");
            return;
        }
        report.WriteLine("open");
        for (var life = System.Diagnostics.Stopwatch.StartNew(); life.Elapsed.TotalSeconds < 20;)
        {
            IAPManager.Instance.BuyProductID(wishes[dice.Next(wishes.Length)]);
            // With 0 updates, the next purchase follows at once.
            for (int i = dice.Next(3); i > 0; i--) stage.Update();
        }
    }
}
