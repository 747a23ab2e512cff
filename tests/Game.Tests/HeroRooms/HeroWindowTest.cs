/*
 * Builds the game on a stage with a fixed seed and date and gives derived tests shortcuts for
 * playing it. Enter has to come before Window, because it loads the scene that holds the
 * PanelController. The methods advance the game by calling stage.Update, so a test decides through
 * RunFor how much time lies between two actions.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Tests.Profile;
using Krelo.Ui;

namespace Krelo.Tests.HeroRooms;

/// <summary>Base for tests of the hero windows: the whole game without a window, in an empty menu scene.</summary>
public abstract class HeroWindowTest : IDisposable
{
    protected readonly Stage stage = new(new() { Seed = 1, Calendar = () => new(2026, 5, 1, 12, 0, 0) });

    protected HeroWindowTest()
    {
        GameParts.Register(stage);
        stage.Scenes.Register("street", () => new SceneObject("street").Add<PanelController>());
        Hub.LoadPlayerCreated();
    }

    public void Dispose() => UnsavedData.CutPower(stage);

    protected static GameManager Hub => GameManager.Instance;
    protected static ResourcesUtil Wallet => ResourcesUtil.Instance;
    protected static ObjectDataManager Tables => ObjectDataManager.Instance;
    protected static List<DataCreatePlayerInfo> Slots => Hub.dataPlayerCreated.listPlayerCreated;
    protected static PopupManager Popups => PopupManager.Instance;
    protected static long Gold => Wallet.GetResourceGold();
    protected static long Soul => Wallet.GetResourceSoul();

    protected static void Give(TypeResourcesValue coin, int amount) => Wallet.AddResource(TypeResources.Resources, (int)coin, amount, save: true);

    protected void Open(string scene)
    {
        var load = stage.Scenes.Load(scene)!;
        // The limit of 600 updates keeps a load that never finishes from hanging the test.
        for (int i = 0; i < 600 && !load.IsDone; i++) stage.Update();
        RunFor(0.1f);
    }

    /// <summary>
    /// Rounds up to whole ticks; zero seconds make no update.
    /// </summary>
    protected void RunFor(float seconds)
    {
        for (float t = 0; t < seconds; t += Clock.Tick) stage.Update();
    }

    /// <summary>Creates a hero of the given level and opens the menu scene.</summary>
    protected void Enter(int level = 60)
    {
        // The hero is created and selected before the scene loads, and his level is set once it is
        // there.
        Hub.CreateHero(0, "Inka");
        Hub.SelectPlayerStartGame(0);
        Open("street");
        Hub.HeroLv.SetLevel(level);
    }

    /// <summary>
    /// Opens the panel unless it is already the current one, and returns it in either case.
    /// </summary>
    protected T Window<T>(TypeWindowInMainMenu type) where T : MainMenuBasePanel
    {
        if (PanelController.Instance!.currentWindow != type) PanelController.Instance.OpenPopupAndKeepParent(type);
        return (T)PanelController.Instance.GetPanelPopup(type)!;
    }

    protected void Yes()
    {
        // Without an open question the click would prove nothing.
        Assert.True(Popups.IsNotificationOpening);
        Popups.controlNotification.ClickBtnYes();
        RunFor(0.4f);
    }

    protected void No()
    {
        Popups.controlNotification.ClickBtnNo();
        RunFor(0.4f);
    }
}
