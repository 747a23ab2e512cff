using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A popup that opens and closes, and what is to be done once when it has closed.</summary>
public sealed class UIAniamtionOnOff(Window window)
{
    public Window Window { get; } = window;
    public Action? callbackClose;

    public bool IsOpen => Window.IsOpen;

    public void RunCloseFunction()
    {
        var callback = callbackClose;
        callbackClose = null;                              // it may open the popup again, with a callback of its own
        callback?.Invoke();
    }
}
