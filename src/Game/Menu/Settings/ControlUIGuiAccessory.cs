/*
 * Closes through either of its two buttons and resets Chosen to 0 before each opening, so the
 * guide doesn't resume at an earlier choice.
 */
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Shows the guide to charms.</summary>
public sealed class ControlUIGuiAccessory : AnimatorPanel
{
    GuideView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<GuideView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.Ok.Clicked += Close;
    }

    public override void OpenPanelOnly()
    {
        view.Chosen = 0;
        base.OpenPanelOnly();
    }
}
