/*
 * Opens a StageChoice on a scene object of its own and destroys that object on closing; IsOpened
 * follows from the object, and the choice's Left event goes through Close to the controller.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The plain list of stages, opened from the street.</summary>
public sealed class StageList : MainMenuBasePanel
{
    SceneObject? page;

    public override bool IsOpened => page;

    public override void Open()
    {
        if (!IsOpened) OpenPanelOnly();
    }

    public override void Close() => Controller?.CloseCurrentPopupAndOpenOrigin();

    public override void OpenPanelOnly()
    {
        page = new("stage choice");
        page.Add<StageChoice>(choice => choice.Left += Close);
    }

    public override void ClosePanelOnly() => page?.Destroy();
    public override void CloseNotPlayAnimation() => ClosePanelOnly();
}
