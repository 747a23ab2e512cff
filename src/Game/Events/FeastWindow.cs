using Krelo.Ui;

namespace Krelo.Events;

/// <summary>The window of a feast. It opens as long as that runs, and closes with it; but nobody is torn away from a prize that he is just getting.</summary>
public abstract class FeastWindow : AnimatorPanel, IChecksFirst
{
    /// <summary>Null when the feast is over.</summary>
    protected abstract TimeSpan? TimeLeft { get; }
    protected abstract CountdownSign Ends { get; }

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
        Ends.Left = TimeLeft ?? TimeSpan.Zero;
        if (TimeLeft != null || !IsOpened || Controller is not { IsReceiving: false } menu || menu.GetControllerUI(menu.currentWindow) is { CanClose: false })
            return;
        this.PostEvent(EventID.UpdateNotiEvent);
        menu.CloseToNonePopup();
    }
}
