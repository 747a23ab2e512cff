/*
 * Runs a whole game without a screen for the shop tests, with a temporary save folder, a clock set
 * by the test and fakes for the store and main menu. Begin registers the services and loads the
 * profile, Enter selects a hero and opens the menu, and Play does both. Restart repeats this with
 * the same folder, so whatever wasn't saved is lost, while the test's own fields keep their
 * values. A test sets the clock or store first if the start of the game depends on them.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Shop;
using Krelo.Tests.Profile;
using Krelo.Ui;

namespace Krelo.Tests.Shop;

/// <summary>Base for tests of the shop. The game is saved on disk, so it can be restarted.</summary>
public abstract class ShopTest : IDisposable
{
    /// <summary>
    /// Shared by each stage of one test, which is how saved progress gets through Restart. Dispose
    /// deletes it.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("shop").FullName;
    /// <summary>
    /// The stage reads this field through a lambda, so a new value also reaches a running game.
    /// </summary>
    protected DateTime now = new(2026, 5, 1, 12, 0, 0);
    protected Stage stage = null!;
    /// <summary>
    /// Must be set before Begin, which hands it to the stage. If it stays null, the game uses a
    /// PocketMoneyStore.
    /// </summary>
    protected FakeStore? store;

    protected FakeMainMenu MainMenu { get; private set; } = null!;

    protected static GameManager Hub => GameManager.Instance;
    protected static ResourcesUtil Wallet => ResourcesUtil.Instance;
    protected static IAPManager Purchases => IAPManager.Instance;
    protected static ObjectDataManager Tables => ObjectDataManager.Instance;
    protected static DataCreatePlayer Player => Hub.dataPlayerCreated;
    protected PanelController Menu => stage.Find<PanelController>()!;

    /// <summary>Starts the game up to the hero selection.</summary>
    protected void Begin()
    {
        stage = new(new() { Seed = 1, Data = folder, Calendar = () => now });
        CoreParts.Register(stage);
        UiParts.Register(stage);
        DataTemplates.Register(stage.Templates);
        ProfileParts.Register(stage);
        ServiceParts.Register(stage);
        ShopParts.Register(stage);
        stage.Provide<ProfileNeeds>(new FakeProfileNeeds());
        stage.Provide<PopupNeeds>(new Needs());
        if (store != null) stage.Provide<IStoreFront>(store);
        ModeParts.Register(stage);
        stage.Scenes.Register("street", () =>
        {
            var page = new SceneObject("street");
            page.Add<PanelController>();
            page.Add<CountToTimeController>(clock => clock.Init());
            MainMenu = new();
            // Runs in three rounds, so each module has its menu before the first one hears that
            // the menu was opened, and dots are updated only after that.
            var guests = stage.Service<MenuModules>();
            guests.Each(listener => listener.Menu = MainMenu);
            guests.Each(listener => listener.OnMenuOpened());
            guests.Each(listener => listener.UpdateDots());
        });
        stage.Scenes.Register("heroes", () => { });
        stage.Scenes.Load("heroes");
        stage.Update();
        Hub.LoadPlayerCreated();
        RemoteConfig.Instance.Init();
        RemoteConfig.Instance.FetchData();
        Purchases.Init();
    }

    /// <summary>Continues to the main menu with a hero.</summary>
    protected void Enter(int hero = 0)
    {
        // After a restart the saved hero is loaded, so the argument matters only for an empty
        // profile.
        if (Player.listPlayerCreated.Count == 0) Hub.CreateHero(hero, "Anna");
        Hub.SelectPlayerStartGame(0);
        stage.Scenes.Load("street");
        RunFor(0.1f);
    }

    protected void Play()
    {
        Begin();
        Enter();
    }

    protected void RunFor(float seconds)
    {
        // Counts 60 updates per second and rounds a part of an update up: 0.1 s runs 6 updates,
        // 0.11 s runs 7.
        for (int i = 0; i < seconds * 60; i++) stage.Update();
    }

    /// <summary>Restarts the game.</summary>
    protected void Restart()
    {
        stage.Dispose();
        Play();
    }

    protected T Window<T>(TypeWindowInMainMenu type) where T : Component => Menu.GetPanelPopup(type)!.Get<T>()!;

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        // The stage is null if the test never started a game. The folder is deleted last, after
        // the stage that uses it has been stopped.
        if (stage != null) UnsavedData.CutPower(stage);
        Directory.Delete(folder, true);
    }

    sealed class Needs : PopupNeeds
    {
        /// <summary>
        /// Lists packs in the order of ShopGoods.Rows, which Buy relies on when it takes a pack's
        /// index.
        /// </summary>
        public override IReadOnlyList<ShopPack> Packs(TypeTabShop tab) => [.. ShopGoods.Rows(tab).Select(row => new ShopPack(row.value, ShopGoods.Of(row)))];
        public override void Buy(TypeTabShop tab, int pack) => Purchases.BuyIAP(ShopGoods.Rows(tab)[pack]);
        public override long Owned(TypeResources kind, int id) => Wallet.GetCountItemByIdItem(kind, id);
    }

    sealed class FakeProfileNeeds : ProfileNeeds
    {
        public override bool isRestore => Purchases.isRestore;
        public override void CallQueue() => Purchases.CallQueue();
        public override bool OpenNotification(string text) => PopupManager.Instance.OpenNotification(text);
        public override bool IsAllPopupClose => PopupManager.Instance.IsAllPopupClose;
    }
}

/// <summary>Fake store whose answers the test controls. It outlives restarts of the game, as a real store does.</summary>
public sealed class FakeStore : IStoreFront
{
    readonly Dictionary<string, Product> products = [];
    IStoreListener? listener;

    /// <summary>
    /// Payments that the game hasn't completed yet. The field takes the name Open, so the
    /// interface's method of that name is implemented explicitly.
    /// </summary>
    public readonly List<Payment> Open = [];
    public readonly List<string> RequestedProducts = [], Owned = [];
    /// <summary>Purchases wait until the test calls <see cref="Pay"/> or <see cref="Fail"/>.</summary>
    public bool IsSlow;
    /// <summary>
    /// Read only when the game opens the store, so a change shows after the next restart.
    /// </summary>
    public bool IsClosed;
    /// <summary>
    /// Multiplies catalogue prices at opening: with 1.2, a price of 5 becomes 6.
    /// </summary>
    public decimal Rate = 1;
    public string Currency { get; set; } = "USD";

    void IStoreFront.Open(IReadOnlyList<Product> catalogue, IStoreListener listener)
    {
        this.listener = listener;
        if (IsClosed)
        {
            listener.OnInitializeFailed("closed");
            return;
        }
        foreach (var product in catalogue) products[product.Id] = product with { Price = product.Price * Rate };
        listener.OnInitialized(this);
        // Delivers payments left open by an earlier run, once the new listener knows that the
        // store is ready.
        Answer();
    }

    public Product? Find(string id) => products.GetValueOrDefault(id);
    public bool HasReceipt(string id) => Owned.Contains(id);

    public void Buy(string id)
    {
        RequestedProducts.Add(id);
        if (!IsSlow) Pay(id);
    }

    public void Pay(string id)
    {
        // The number needs the Guid, because the count of open payments falls again when some are
        // completed, and Complete finds a payment by number alone. The product must be in the
        // catalogue of an opened store.
        Open.Add(new() { Number = $"{id}#{Open.Count}{Guid.NewGuid()}", Product = id });
        if (!products[id].IsConsumable) Owned.Add(id);
        Answer();
    }

    public void Fail(string id) => listener!.OnPurchaseFailed(id, StoreFailure.Refused);

    /// <summary>Repeats all open payments.</summary>
    public void Answer()
    {
        // Loops over a copy, since Complete removes from the list. A payment that the listener
        // turns down with false stays open and comes again with the next answer.
        foreach (var payment in Open.ToArray())
            if (listener!.ProcessPurchase(payment)) Complete(payment);
    }

    public void Complete(Payment payment) => Open.RemoveAll(other => other.Number == payment.Number);
}

/// <summary>Fake main menu that records its cards.</summary>
public sealed class FakeMainMenu : IMainMenu
{
    public sealed class Card : IMenuCard
    {
        public string Picture { get; set; } = "";
        public bool IsShown { get; set; }
        public int DotCount { get; set; }
        public string? Text;
        public void ShowStatus(string? text, bool isReady) => Text = text;
    }

    public readonly Dictionary<TypeWindowInMainMenu, Card> Cards = [];

    public bool CanOpenAutomatically => PanelController.Instance!.currentWindow == TypeWindowInMainMenu.None && PopupManager.Instance.IsAllPopupClose;
    public bool HasReadyGift { get; set; }
    /// <summary>Visible cards, without the one for rewarded videos, which is always there.</summary>
    public IEnumerable<TypeWindowInMainMenu> Shown =>
        Cards.Where(card => card.Value.IsShown && card.Key != TypeWindowInMainMenu.AdsRewardMain).Select(card => card.Key);

    /// <summary>
    /// A second card for the same window replaces the first. Cards with a click action, below, are
    /// handed out but not recorded, so they don't appear in Shown.
    /// </summary>
    public IMenuCard AddCard(TypeWindowInMainMenu window, string picture, string name) => Cards[window] = new() { Picture = picture };
    public IMenuCard AddCard(Action clicked, string picture, string name) => new Card();
    public void SetDot(TypeWindowInMainMenu window, int count) { }
    public void Show(TypeWindowInMainMenu window, bool show) { }
}
