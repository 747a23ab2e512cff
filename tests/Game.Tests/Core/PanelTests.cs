using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Tests;

public class PanelTests : IDisposable, IPanelController
{
    readonly Stage stage = new(new() { Seed = 1 });
    readonly List<string> asked = [];

    sealed class Shop : AnimatorPanel;
    sealed class Credits : StaticPanel;

    public PanelTests()
    {
        CoreParts.Register(stage);
        stage.Service<MainMenuBasePanel.Host>().Controller = this;
    }

    public void Dispose() => stage.Dispose();
    void IPanelController.OpenPopupOnly(TypeWindowInMainMenu type) => asked.Add($"open {type}");
    void IPanelController.CloseCurrentPopupAndOpenOrigin() => asked.Add("back");

    static Shop NewShop() => new SceneObject("page").Put<Window>("shop", new(100, 100, 600, 400)).Object.Add<Shop>();

    [Fact]
    public void A_window_returns_to_where_it_was_opened_from()
    {
        var shop = NewShop();
        shop.originPanelType = TypeWindowInMainMenu.None;
        Assert.Equal(TypeWindowInMainMenu.None, shop.originPanelType);
        shop.originPanelType = TypeWindowInMainMenu.Skill;
        shop.originPanelType = TypeWindowInMainMenu.MapSelect;
        shop.OpenPanelParent();
        shop.OpenPanelParent();
        shop.OpenPanelParent();
        Assert.Equal(["open MapSelect", "open Skill", "open None"], asked);
    }

    [Fact]
    public void Only_the_last_callback_runs_and_it_may_leave_another()
    {
        var shop = NewShop();
        shop.AddCallBack(() => asked.Add("first"));
        shop.AddCallBack(() => { asked.Add("second"); shop.AddCallBack(() => asked.Add("third")); });
        shop.CallActionOpenParentAgain();
        Assert.Equal(["second"], asked);
        shop.CallActionOpenParentAgain();
        Assert.Equal(["second", "third"], asked);
    }

    [Fact]
    public void A_window_opens_once_and_closes_by_the_main_menu()
    {
        var shop = NewShop();
        shop.Close();
        shop.Open();
        shop.Open();
        Assert.True(shop.IsOpened && shop.Object.IsShown);
        shop.Close();
        Assert.Equal(["back"], asked);
        shop.ClosePanelOnly();
        Assert.False(shop.IsOpened);
        Assert.True(shop.Object.IsShown);                  // it is still rolling up
        for (int i = 0; i < 10; i++) stage.Update();
        Assert.False(shop.Object.IsShown);
        shop.Open();
        shop.CloseNotPlayAnimation();
        Assert.False(shop.Object.IsShown);
    }

    [Fact]
    public void A_close_action_may_open_the_popup_again()
    {
        var popup = new UIAniamtionOnOff(NewShop().panel.Window);
        popup.callbackClose = () => { asked.Add("one"); popup.callbackClose = () => asked.Add("two"); };
        popup.RunCloseFunction();
        popup.RunCloseFunction();
        popup.RunCloseFunction();
        Assert.Equal(["one", "two"], asked);
    }

    [Fact]
    public void A_plain_window_shows_and_hides_what_belongs_to_it()
    {
        var credits = new SceneObject("credits").Add<Credits>(c => (c.panelWindow, c.layerBg) = (new("window"), new("ground")));
        credits.Close();
        Assert.False(credits.IsOpened || credits.layerBg!.IsShown);
        credits.Open();
        Assert.True(credits.IsOpened && credits.layerBg!.IsShown);
    }
}
