/*
 * Builds the community view, gives its panel to a CommunityController, and lets that refresh the
 * postcards on opening and whenever FBManager reports a change.
 */
using Krelo.Engine;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The window with the postcards for social actions.</summary>
public sealed class ControlUIFacebook : AnimatorPanel
{
    CommunityController controller = null!;

    protected override void OnCreate()
    {
        var view = Object.Add<CommunityView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        controller = new(view.Panel);
        FBManager.Instance.OnChange += controller.Show;
    }

    protected override void OnDestroy()
    {
        // Otherwise FBManager would go on calling the controller of a destroyed window.
        if (!Stage.IsQuitting) FBManager.Instance.OnChange -= controller.Show;
    }

    public override void OpenPanelOnly()
    {
        controller.Show();
        SceneMainMenu.controls?.controlsUI.Entries.SetDot(windowType, 0);
        base.OpenPanelOnly();
    }
}
