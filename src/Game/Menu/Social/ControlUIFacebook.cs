using Krelo.Engine;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The window with the postcards for social actions.</summary>
public sealed class ControlUIFacebook : AnimatorPanel
{
    CommunityDesk desk = null!;

    protected override void OnCreate()
    {
        var view = Object.Add<CommunityView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        desk = new(view.Panel);
        FBManager.Instance.OnChange += desk.Show;
    }

    protected override void OnDestroy()
    {
        if (!Stage.IsQuitting) FBManager.Instance.OnChange -= desk.Show;
    }

    public override void OpenPanelOnly()
    {
        desk.Show();
        SceneMainMenu.controls?.controlsUI.Street.Dot(windowType, 0);
        base.OpenPanelOnly();
    }
}
