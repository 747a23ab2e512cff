/*
 * Prepares a player, a menu and fake surroundings for tests of the charm windows. A test calls
 * OpenMenu first: it registers the services, starts play, fills the wallet, sets the game's time
 * to noon on 1 May 2026 and tells the menu's guests that the menu has opened. After that, Open and
 * View reach the windows, while Has, NotificationText and Yes check the results and answer
 * questions. The fake clock and the fake menu are fields, so a test can change the connection or
 * read the dots while it runs.
 */
using Krelo.Charms;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Tests.Charms;

/// <summary>Base for tests of the charm windows: a player with a menu and these windows.</summary>
public abstract class CharmsTest : ProfileTest
{
    /// <summary>Fake server time that answers at once, on demand, or as if there were no connection.</summary>
    protected sealed class FakeServerTime : ServerTimeService
    {
        public bool IsConnected = true, IsSlow;
        /// <summary>
        /// Holds one answer only: a second request made before Answer replaces the first, which is
        /// then never answered.
        /// </summary>
        Action? pendingAnswer;

        protected override void GetTime(Action<string> answer)
        {
            // The time is read when the request comes in, so an answer held back by IsSlow still
            // carries the time of the request, not that of its delivery.
            string time = IsConnected ? UtilityGame.ConvertTimeToString(UtilityGame.serverNow ?? new(2026, 5, 1)) : "";
            pendingAnswer = () => answer(time);
            if (!IsSlow) Answer();
        }

        /// <summary>Sends the pending answer.</summary>
        public void Answer()
        {
            // The field is cleared before the call, so a handler that asks for the time again
            // keeps its new request. With nothing pending, the call does nothing.
            var now = pendingAnswer;
            pendingAnswer = null;
            now?.Invoke();
        }
    }

    /// <summary>Fake menu that records the red dots.</summary>
    protected sealed class FakeMenu : IMainMenu
    {
        public readonly Dictionary<TypeWindowInMainMenu, int> Dots = [];

        public bool CanOpenAutomatically => true;
        public IMenuCard AddCard(TypeWindowInMainMenu window, string picture, string name) => throw new NotSupportedException("Charms hang no cards.");
        public IMenuCard AddCard(Action clicked, string picture, string name) => throw new NotSupportedException("Charms hang no cards.");
        public void SetDot(TypeWindowInMainMenu window, int count) => Dots[window] = count;
        public void Show(TypeWindowInMainMenu window, bool show) { }
    }

    protected readonly FakeMenu mainMenu = new();
    protected readonly FakeServerTime serverTime = new();
    protected PanelController menu = null!;

    protected static AccessoriesData Tables => Data.accessoriesData;

    protected void OpenMenu(int gold = 1_000_000, int soul = 100_000)
    {
        stage.Provide<ServerTimeService>(serverTime);
        ServiceParts.Register(stage);
        stage.Provide<Statistics>(statistics);
        ModeParts.Register(stage);
        CharmParts.Register(stage);
        Play();
        // The coins are added to what the wallet already holds, so a test that restarts the game
        // passes zeros to keep its balances.
        Wallet.AddResource([Coins(TypeResourcesValue.Gold, gold), Coins(TypeResourcesValue.Soul, soul)], save: true);
        UtilityGame.currentTimeServerTimeZoneZero = new(2026, 5, 1, 12, 0, 0);
        menu = new SceneObject("menu").Add<PanelController>();
        // Two passes, so that every guest has its menu before the first one hears of the opening.
        stage.Service<MenuModules>().Each(guest => guest.Menu = mainMenu);
        stage.Service<MenuModules>().Each(guest => guest.OnMenuOpened());
    }

    public override void Dispose()
    {
        UnsavedData.CutPower(stage);
        base.Dispose();
    }

    protected T Open<T>(TypeWindowInMainMenu type) where T : class
    {
        menu.OpenPopupAndCloseParent(type);
        return menu.GetPanelControl<T>(type)!;
    }

    /// <summary>
    /// Throws if no such view is in the stage, so the window has to be opened before.
    /// </summary>
    protected T View<T>() where T : class => stage.FindAll<T>().First();

    protected static void Give(TypeResources kind, int id, int count = 1) => Wallet.AddResource(kind, id, count, save: true);
    protected static long Has(TypeResources kind, int id) => Wallet.GetCountItemByIdItem(kind, id);
    protected static long Has(TypeResourcesValue coin) => Has(TypeResources.Resources, (int)coin);

    /// <summary>Text of the open notification; empty if none is open.</summary>
    protected static string NotificationText =>
        PopupManager.Instance.IsNotificationOpening ? PopupManager.Instance.controlNotification.Object.Find("text")!.Get<Label>()!.Text : "";

    protected static void Yes() => PopupManager.Instance.controlNotification.ClickBtnYes();
}
