/*
 * Shows the player's strength with and without the power-ups and passes the choice on to one of
 * three actions stored by Open. Each button closes the popup before its action runs.
 */
using Krelo.Services;

namespace Krelo.Ui;

/// <summary>Offers power-ups for one match in return for a rewarded video.</summary>
public sealed class ControlUIPowerUpVideo : SharedPopup
{
    PowerUpVideoView view = null!;
    Action? actionContinue, actionClose;
    Action<AdResult>? actionWatchVideo;

    [PublicApi] public UIAniamtionOnOff panelPowerUpVideo => panel;

    protected internal override void Build()
    {
        view = Object.Add<PowerUpVideoView>(v => v.Build());
        view.GoOn.Clicked += OnClickContinue;
        view.Watch.Clicked += OnClickWatchVideo;
        view.Window.CloseButton.Clicked += OnClickClose;
    }

    protected internal override void Back() => OnClickClose();

    public void Open(Action? goOn, Action? close, Action<AdResult>? ended)
    {
        actionContinue = goOn;
        actionClose = close;
        actionWatchVideo = ended;
        Open();
    }

    public void Open()
    {
        // The other overload stores its actions before this check. On an open popup it therefore
        // replaces the actions, while the strengths shown stay as they are.
        if (IsOpen) return;
        view.Show(PopupNeeds.Instance.StrengthNow(), PopupNeeds.Instance.StrengthNow(UtilityGame.POWER_UP_VIDEO));
        Manager.Open(this);
    }

    public void Close() => Manager.Close(this);

    public void OnClickContinue() => CloseAnd(actionContinue);
    public void OnClickClose() => CloseAnd(actionClose);
    /// <summary>
    /// The field is read when the video ends, not at the click, so the result goes to the action
    /// stored by then.
    /// </summary>
    public void OnClickWatchVideo() => CloseAnd(() => PopupNeeds.Instance.ShowVideo(end => actionWatchVideo?.Invoke(end)));

    void CloseAnd(Action? next)
    {
        Close();
        next?.Invoke();
    }
}
