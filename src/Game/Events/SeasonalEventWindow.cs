using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Base of the seasonal events' main windows. Opens only while the event is running and closes when it ends, unless a reward is being shown.</summary>
public abstract class SeasonalEventWindow : AnimatorPanel, IChecksFirst
{
    /// <summary>Remaining time of the event; null if it isn't running.</summary>
    protected abstract TimeSpan? TimeLeft { get; }
    protected abstract CountdownSign Countdown { get; }

    public void CheckToOpen()
    {
        if (TimeLeft != null) Controller?.OpenPopupAndCloseParent(windowType);
        else this.PostEvent(EventID.UpdateNotiEvent);
    }

    public override void OpenPanelOnly()
    {
        CountDownTime();
        base.OpenPanelOnly();
    }

    protected void CountDownTime()
    {
        Countdown.Left = TimeLeft ?? TimeSpan.Zero;
        if (TimeLeft != null || !IsOpened || Controller is not { IsReceiving: false } menu || menu.GetControllerUI(menu.currentWindow) is { CanClose: false })
            return;
        this.PostEvent(EventID.UpdateNotiEvent);
        menu.CloseToNonePopup();
    }
}
