/*
 * Holds one screenshot at a time and writes it to the pictures folder only when the player saves
 * or shares it. Both buttons go through Save, which remembers the path, so using both creates a
 * single file.
 */
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Shows a screenshot, which can be saved or shared.</summary>
public sealed class ControlUIShareScreenshot : SharedPopup
{
    ShareView view = null!;
    Screenshot? photo;
    string? file;

    protected internal override void Build()
    {
        view = Object.Add<ShareView>(v => v.Build());
        view.Save.Clicked += SavePhoto;
        view.Share.Clicked += Share;
        view.Window.CloseButton.Clicked += Back;
    }

    public void Show(Screenshot? taken)
    {
        photo = taken;
        // Without this, Save would return the path of the previous picture.
        file = null;
        view.Show(taken, PopupNeeds.Instance.ShareReward);
        view.Save.IsDisabled = view.Share.IsDisabled = taken == null;
    }

    /// <summary>
    /// Null if there is no folder or no photo. A null isn't remembered, so the next click tries
    /// again.
    /// </summary>
    string? Save() => file ??= Stage.Options.Pictures is { } folder ? photo?.Save(folder, Time.LocalNow) : null;

    void SavePhoto()
    {
        bool saved = Save() != null;
        Stage.Service<WidgetInput>().ShowTooltip(view.Save, Text(saved ? "photo_kept" : "photo_not_kept"));
        view.Save.IsDisabled = saved;
    }

    void Share()
    {
        if (Save() is not { } picture)
        {
            Stage.Service<WidgetInput>().ShowTooltip(view.Share, Text("photo_not_kept"));
            return;
        }
        PopupNeeds.Instance.Share(picture, shared =>
        {
            // The answer may arrive after the popup was closed.
            if (IsOpen) Stage.Service<WidgetInput>().ShowTooltip(view.Share, Text(shared ? "photo_shared" : "noti_share_facebook_error"));
        });
    }
}
