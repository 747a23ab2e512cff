using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A window with a callback that runs once, after it was closed.</summary>
public sealed class UIAniamtionOnOff(Window window)
{
    public Window Window { get; } = window;
    public Action? callbackClose;

    public bool IsOpen => Window.IsOpen;

    public void RunCloseFunction()
    {
        var callback = callbackClose;
        callbackClose = null;                              // the callback may open the window again and set another one
        callback?.Invoke();
    }
}
