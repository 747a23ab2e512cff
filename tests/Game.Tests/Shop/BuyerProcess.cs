/*
 * Plays a customer whose game can be killed at any moment, and checks afterwards that each payment
 * was honoured exactly once. Run starts the game on a folder that is reused from run to run, then
 * buys random products for up to 20 seconds. With isLast it compares instead: ExpectedItems works
 * out from the store's log what the player must own and lists the differences. DiskStore logs a
 * payment before the game hears of it and logs its completion afterwards, so a payment without a
 * completion is delivered again by the next run.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Tests.Shop;

/// <summary>Child process of <see cref="KilledWhileBuyingTests"/>: buys products until it is killed. The fake store keeps its payments in a file of its
/// own.</summary>
static class BuyerProcess
{
    /// <summary>A store whose open payments survive a crash of the game, as in a real store.</summary>
    sealed class DiskStore(string path) : IStoreFront
    {
        readonly Dictionary<string, Product> products = [];
        /// <summary>
        /// No buffer, and others may read meanwhile. This field is initialised before the next one,
        /// so Read finds the file already open for writing.
        /// </summary>
        readonly FileStream file = new(path, FileMode.Append, FileAccess.Write, FileShare.Read, 0);
        readonly Dictionary<string, string> open = Read(path);
        /// <summary>
        /// Set by Open, which has to come before Buy, since Answer calls the listener.
        /// </summary>
        IStoreListener listener = null!;

        /// <summary>Reads the open payments. An incompletely written line is ignored.</summary>
        static Dictionary<string, string> Read(string path)
        {
            // Replays the log in order: "paid" adds a number, any other line removes it. What
            // remains was paid but not completed.
            var open = new Dictionary<string, string>();
            foreach (var line in Lines(path))
                if (line is ["paid", var number, var id]) open[number] = id;
                else open.Remove(line[1]);
            return open;
        }

        static IEnumerable<string[]> Lines(string path)
        {
            if (!File.Exists(path)) return [];
            using var open = new StreamReader(File.Open(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));       // the file is open for writing too
            // The semicolon is the last sign of a line, so a text without one was cut off.
            // ReadToEnd takes the whole text before the reader is closed, which lets the query run
            // later.
            return open.ReadToEnd().Split('\n').Where(line => line.EndsWith(';')).Select(line => line.TrimEnd(';').Split(' '));
        }

        /// <summary>
        /// Lists completed and open payments alike, in the order of payment, with a product as
        /// often as it was paid.
        /// </summary>
        public static IEnumerable<string> Paid(string path) => Lines(path).Where(line => line[0] == "paid").Select(line => line[2]);

        void Write(string line)
        {
            file.Write(System.Text.Encoding.ASCII.GetBytes($"{line};\n"));
            // Forces the line to the disk, so that it is there before anything that depends on it
            // happens.
            file.Flush(true);
        }

        public string Currency => "USD";
        public Product? Find(string id) => products.GetValueOrDefault(id);
        /// <summary>
        /// Purchases therefore reach the game through ProcessPurchase alone.
        /// </summary>
        public bool HasReceipt(string id) => false;

        /// <summary>
        /// The products must be known before OnInitialized, because the listener may ask for them
        /// there. Answer then delivers what an earlier run left open.
        /// </summary>
        public void Open(IReadOnlyList<Product> catalogue, IStoreListener listener)
        {
            this.listener = listener;
            foreach (var product in catalogue) products[product.Id] = product;
            listener.OnInitialized(this);
            Answer();
        }

        /// <summary>
        /// The payment is logged before the goods are granted. If the process dies in between, the
        /// next Open finds "paid" without "done" and delivers it. Each purchase has its own number,
        /// so buying a product twice makes two payments.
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
            // Iterates over a copy, because Complete removes entries from the dictionary.
            foreach (var (number, id) in open.ToArray())
            {
                var payment = new Payment { Number = number, Product = id };
                // If the game answers false, the payment stays open until the game calls Complete
                // itself or the store is asked to Answer again.
                if (listener.ProcessPurchase(payment)) Complete(payment);
            }
        }

        /// <summary>
        /// Remove succeeds once per number, so a repeated completion writes no second line.
        /// </summary>
        public void Complete(Payment payment)
        {
            if (open.Remove(payment.Number)) Write($"done {payment.Number}");
        }
    }

    sealed class FakeProfileNeeds : ProfileNeeds
    {
        public override void CallQueue() => IAPManager.Instance.CallQueue();
    }

    /// <summary>Up to three product ids of each kind of offer.</summary>
    static string[] ProductIds =>
        [.. IAPDataInGame.All.GroupBy(offer => offer.GetType()).SelectMany(kind => kind.SelectMany(IAPDataInGame.IdsOf).Where(id => id != "").Take(3)),
            IAPManager.kProductIDNonConsumableNoAds];

    /// <summary>
    /// The first accessory of the shop, which Run buys with in-game money between the real
    /// purchases.
    /// </summary>
    static ItemShopAccessoriesData ShopItem => ObjectDataManager.Instance.generalGameData.listItemShopAccessories[0];

    /// <summary>Compares what the player owns with what the paid products must have granted.</summary>
    sealed class ExpectedItems
    {
        /// <summary>
        /// For each label, the amount due and a function that reads what the player has. The
        /// function is called only when the differences are listed.
        /// </summary>
        readonly Dictionary<string, (long Due, Func<long> Has)> lines = [];

        static GameManager Hub => GameManager.Instance;
        static ResourcesUtil Wallet => ResourcesUtil.Instance;

        public IEnumerable<string> Differences =>
            lines.Where(line => line.Value.Due != line.Value.Has()).Select(line => $"{line.Key}: due {line.Value.Due}, has {line.Value.Has()}");

        /// <summary>
        /// Adds to what is already due under the label: two payments of 100 make 200, and a
        /// negative amount subtracts.
        /// </summary>
        void Expect(string what, long due, Func<long> has) => lines[what] = ((lines.TryGetValue(what, out var line) ? line.Due : 0) + due, has);
        /// <summary>
        /// For things one can own only once: however often they were paid, one is due.
        /// </summary>
        void ExpectOne(string what, Func<bool> has) => lines[what] = (1, () => has() ? 1 : 0);
        void Expect(TypeResources kind, int id, long due) => Expect($"{kind} {id}", due, () => Wallet.GetCountItemByIdItem(kind, id));

        public ExpectedItems(List<string> paid)
        {
            var start = ObjectDataManager.Instance.dataCreatePlayer;
            foreach (var (id, amount) in new[] { (0, start.gold), (1, start.soul), (2, start.skip) })
                Expect(TypeResources.Resources, id, amount);
            // Due 0, so that the line exists for the lookup below even if no payment contained
            // this item.
            Expect(ShopItem.type, ShopItem.idItem, 0);
            bool isFirst = true;
            foreach (var id in paid)
            {
                var goods = new IAPDataInGame();
                goods.GetDataById(id);
                switch (goods.Offer)
                {
                    case ShopItemValue row:
                        // The first purchase of such a row counts double: 100 with a bonus of 10
                        // gives 220, each later one 110. This relies on the log being in the order
                        // of payment.
                        Expect(TypeResources.Resources, 1, (row.value + row.bonus) * (isFirst ? 2 : 1));
                        isFirst = false;
                        break;
                    case ItemGroup box: box.allItem.ForEach(Expect); break;
                    case TimedPack pack: pack.rewardData.allItem.ForEach(Expect); break;
                    case FirstPurchaseData pack: pack.rewards.allItem.ForEach(Expect); break;
                    case LimitedOfferData bargain: Expect(bargain.reward); break;
                    case SkinData skin: Expect(new(TypeResources.Skin, skin.PlayerId, skin.Id)); break;
                    case PurchaseHeroData hero: Expect(new(TypeResources.Hero, hero.HeroId, 1)); break;
                    case InvestmentData saving:
                        int way = saving.GetPackageId(id);
                        // Each payment must have its own saved entry, so the same plan bought
                        // twice is due twice.
                        Expect(id, 1, () => Hub.dataPlayerCreated.listInvestmentPlayerPrefData.Count(mine => (mine.id, mine.packageId) == (saving.Id, way)));
                        break;
                    case GrowUpData growth: ExpectOne(id, () =>
                        growth.Id == 0 ? Hub.currentDataPlayer!.isBoughtGrowUpPackage : Hub.currentDataPlayer!.isBoughtGrowUpPackageSkip); break;
                    // Also reached if the id has no offer; then the player must be free of ads.
                    default: ExpectOne(id, () => Hub.removeAds); break;
                }
            }
            // What the player has beyond the paid amount counts as bought in the shop. With 2 due
            // and 5 owned, 3 were bought, and at a price of 50 the souls due fall by 150. A lost
            // or doubled item therefore shows up as a difference in souls.
            var (due, has) = lines[$"{ShopItem.type} {ShopItem.idItem}"];
            Expect(ShopItem.type, ShopItem.idItem, has() - due);                            // the rest was bought for souls, which must have been paid
            Expect(TypeResources.Resources, 1, -(has() - due) * ShopItem.price.value);
        }

        void Expect(Item item)
        {
            // A negative id of a costume counts as player 0. Costumes and heroes are due once,
            // amounts add up, and stamina is left out of the comparison.
            if (item.type == TypeResources.Skin) ExpectOne($"costume {item.id} {item.value}", () => Hub.IsOwnedSkin(Math.Max(0, item.id), item.value));
            else if (item.type == TypeResources.Hero) ExpectOne($"hero {item.id}", () => Hub.dataPlayerCreated.IsUnlockedHero(item.id));
            else if (item is not { type: TypeResources.Resources, id: (int)TypeResourcesValue.Stamina }) Expect(item.type, item.id, item.value);
        }
    }

    public static void Run(string folder, int seed, bool isLast)
    {
        // Keeps the real output for the report, before everything the game itself prints is
        // discarded.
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
        stage.Provide<ProfileNeeds>(new FakeProfileNeeds());
        var file = Path.Combine(folder, "store");
        // The store has to be provided before IAPManager.Init.
        stage.Provide<IStoreFront>(new DiskStore(file));
        var hub = GameManager.Instance;
        hub.LoadPlayerCreated();
        IAPManager.Instance.Init();
        var dice = stage.Random;
        // Happens in about one run out of three, the last run included; the log is read later, so
        // this payment is counted too.
        if (dice.Next(3) == 0) IAPManager.Instance.BuyProductID("soul_0");               // before a hero is selected
        // Only the first run creates the hero; later runs find it in the saved data.
        if (hub.dataPlayerCreated.listPlayerCreated.Count == 0) hub.CreateHero(0, "Anna");
        hub.SelectPlayerStartGame(0);
        stage.Update();
        if (isLast)
        {
            // Read after the hero is selected and one update has run, so payments that were still
            // open have had their chance to be granted.
            List<string> paid = [.. DiskStore.Paid(file)], wrong = [.. new ExpectedItems(paid).Differences];
            report.WriteLine($"{paid.Count} paid, of {paid.Distinct().Count()} kinds: {(wrong.Count == 0 ? "all there once" : string.Join("; ", wrong))}");
            return;
        }
        report.WriteLine("open");
        var wishes = ProductIds;
        // The time limit ends the process even if nobody kills it.
        for (var life = System.Diagnostics.Stopwatch.StartNew(); life.Elapsed.TotalSeconds < 20;)
        {
            IAPManager.Instance.BuyProductID(wishes[dice.Next(wishes.Length)]);
            if (ResourcesUtil.Instance.CheckResource(ShopItem.price)) ResourcesUtil.Instance.BuyItembyIngameMoneySuccess(ShopItem, ShopItem.price);
            report.WriteLine("bought");
            // Zero to two updates, so some purchases follow each other without any update in
            // between.
            for (int i = dice.Next(3); i > 0; i--) stage.Update();
        }
    }
}
