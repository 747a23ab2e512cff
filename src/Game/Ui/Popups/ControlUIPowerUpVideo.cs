namespace Krelo.Ui;

/// <summary>Offers dumplings for one fight, for a film.</summary>
public sealed class ControlUIPowerUpVideo : SharedPopup
{
    PowerUpVideoView view = null!;
    Action? actionContinue, actionClose, actionWatchVideoFinish, actionWatchVideoFalse;

    [Offered] public UIAniamtionOnOff panelPowerUpVideo => panel;

    protected internal override void Build()
    {
        view = Object.Add<PowerUpVideoView>(v => v.Build());
        view.GoOn.Clicked += OnClickContinue;
        view.Watch.Clicked += OnClickWatchVideo;
        view.Window.CloseButton.Clicked += OnClickClose;
    }

    protected internal override void Back() => OnClickClose();

    public void Open(Action? goOn, Action? close, Action? watched, Action? failed)
    {
        (actionContinue, actionClose, actionWatchVideoFinish, actionWatchVideoFalse) = (goOn, close, watched, failed);
        Open();
    }

    public void Open()
    {
        if (IsOpen) return;
        view.Show(PopupNeeds.Instance.StrengthNow(), PopupNeeds.Instance.StrengthNow(UtilityGame.POWER_UP_VIDEO));
        Manager.Open(this);
    }

    public void Close() => Manager.Close(this);

    public void OnClickContinue() => CloseAnd(actionContinue);
    public void OnClickClose() => CloseAnd(actionClose);
    public void OnClickWatchVideo() =>
        CloseAnd(() => PopupNeeds.Instance.ShowFilm(() => actionWatchVideoFinish?.Invoke(), () => actionWatchVideoFalse?.Invoke()));

    void CloseAnd(Action? next)
    {
        Close();
        next?.Invoke();
    }
}
