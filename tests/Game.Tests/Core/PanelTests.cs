/*
 * Checks how the menu's controller opens, closes and goes back through windows, and how panels and
 * popups treat their callbacks. The constructor registers a page template for four window types,
 * and the controller is then driven through its own methods. Shown condenses its state into one
 * string, while told collects the callbacks in the order they ran.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Core;

public class PanelTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });
    readonly List<string> told = [];
    readonly PanelController menu;

    /// <summary>
    /// While Stays is set the panel refuses to close; the back press clears it, so that the next
    /// press gets through.
    /// </summary>
    sealed class TestPanel : AnimatorPanel
    {
        public bool Stays;
        public override bool CanClose => !Stays;
        public override void ProcessBackButton() => Stays = false;
    }

    sealed class Credits : StaticPanel;

    public PanelTests()
    {
        CoreParts.Register(stage);
        UiParts.Register(stage);
        // Mail is left out, which the test of a missing template relies on.
        foreach (var type in new[] { BlackMarket, Accessories, Optain, Skill })
            stage.Templates.Register($"UI/{type}", () => new SceneObject("page").Put<Window>("sheet", new(100, 100, 600, 400)).Object.Add<TestPanel>().Object);
        menu = new SceneObject("menu").Add<PanelController>();
        menu.Left += () => told.Add("left");
    }

    public void Dispose() => stage.Dispose();

    TestPanel At(TypeWindowInMainMenu type) => (TestPanel)menu.GetPanelPopup(type)!;

    /// <summary>
    /// Gives the current window, then the open ones in the order of this array, not in the order of
    /// opening. "Optain: Accessories Optain" means that Optain is in front and its parent is still
    /// open.
    /// </summary>
    string Shown() =>
        $"{menu.currentWindow}: "
            + string.Join(" ", new[] { BlackMarket, Accessories, Optain, Skill }.Where(t => menu.GetControllerUI(t) is { IsOpened: true }));

    [Fact]
    public void Back_returns_through_the_opened_windows()
    {
        menu.OpenPopupAndCloseParent(BlackMarket, () => told.Add("out of the shop"));
        menu.OpenPopupAndCloseParent(Accessories);
        menu.OpenPopupAndKeepParent(Optain, () => throw new("must not stop the way"));
        Assert.Equal("Optain: Accessories Optain", Shown());
        menu.OpenPopupAndCloseAllParentBefore(Skill);
        Assert.Equal("Skill: Skill", Shown());
        At(Skill).Stays = true;
        menu.BackGlobalWindow();                           // the window handles the first press itself
        Assert.Equal("Skill: Skill", Shown());
        // Opening Skill closed the windows before it but kept them in the history, so the way back
        // opens them one at a time. Optain now comes back without Accessories beside it, and its
        // throwing callback must not break the chain.
        string[] steps = ["Optain: Optain", "Accessories: Accessories", "BlackMarket: BlackMarket", "None: "];
        foreach (var step in steps)
        {
            menu.BackGlobalWindow();
            Assert.Equal(step, Shown());
        }
        // With no window left, going back raises Left.
        menu.BackGlobalWindow();
        Assert.Equal(["out of the shop", "left"], told);
    }

    [Fact]
    public void CloseToNonePopup_closes_all_windows_and_clears_the_history()
    {
        menu.OpenPopupAndCloseParent(Accessories);
        menu.OpenPopupAndKeepParent(Optain);
        menu.OpenPopupAndKeepParent(Accessories);
        menu.CloseToNonePopup();
        Assert.Equal("None: ", Shown());
        // Had the history survived, closing Optain would bring back one of the earlier windows
        // instead of None.
        menu.OpenPopupOnly(Optain);
        menu.CloseCurrentPopupAndOpenOrigin();
        Assert.Equal("None: ", Shown());
    }

    [Fact]
    public void Opening_a_window_without_a_template_has_no_effect()
    {
        menu.OpenPopupOnly(BlackMarket);
        // This call would normally close the parent, so BlackMarket must stay open when there is
        // nothing to replace it.
        menu.OpenPopupAndCloseParent(Mail);
        menu.OpenPopupAndKeepParent(None);
        Assert.Equal("BlackMarket: BlackMarket", Shown());
    }

    [Fact]
    public void Only_the_last_callback_runs_and_may_register_another()
    {
        var shop = At(BlackMarket);
        shop.AddCallBack(() => told.Add("first"));
        // Replaces "first". The slot has to be emptied before the callback runs, or clearing it
        // afterwards would wipe out "third".
        shop.AddCallBack(() => { told.Add("second"); shop.AddCallBack(() => told.Add("third")); });
        shop.CallActionOpenParentAgain();
        Assert.Equal(["second"], told);
        shop.CallActionOpenParentAgain();
        Assert.Equal(["second", "third"], told);
    }

    [Fact]
    public void Window_stays_visible_during_its_closing_animation()
    {
        var shop = At(BlackMarket);
        menu.OpenPopup(shop);
        shop.Close();
        // IsOpened turns false at once, but the object stays shown until the animation ends,
        // within ten updates here. CloseNotPlayAnimation hides it immediately.
        Assert.False(shop.IsOpened);
        Assert.True(shop.Object.IsShown);
        for (int i = 0; i < 10; i++) stage.Update();
        Assert.False(shop.Object.IsShown);
        shop.Open();
        shop.CloseNotPlayAnimation();
        Assert.False(shop.Object.IsShown);
    }

    [Fact]
    public void Close_callback_may_register_another()
    {
        var popup = new UIAniamtionOnOff(At(BlackMarket).panel.Window);
        popup.callbackClose = () => { told.Add("one"); popup.callbackClose = () => told.Add("two"); };
        popup.RunCloseFunction();
        popup.RunCloseFunction();
        // The third call finds no callback, since "two" was used up by the second.
        popup.RunCloseFunction();
        Assert.Equal(["one", "two"], told);
    }

    [Fact]
    public void Static_panel_shows_and_hides_its_background()
    {
        var credits = new SceneObject("credits").Add<Credits>(c => { c.panelWindow = new("window"); c.layerBg = new("ground"); });
        credits.Close();
        // Passes when both are false: the panel is closed and its background hidden.
        Assert.False(credits.IsOpened || credits.layerBg!.IsShown);
        credits.Open();
        Assert.True(credits.IsOpened && credits.layerBg!.IsShown);
    }
}
