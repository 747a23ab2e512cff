using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Blocks the game while it waits for the server. The timeout runs in real time, so that a paused game can't wait forever.</summary>
public sealed class ControlUIWaiting : SharedPopup
{
    const double MinSeconds = 1, Timeout = 45;

    readonly List<Action> callbacks = [];
    WaitingView view = null!;
    double shownAt, endsAt;
    int requestCount;

    public bool IsWaiting { get; private set; }
    /// <summary>Whether the popup was open long enough to be read. Setting it to true skips this minimum time.</summary>
    public bool canCloseWaiting
    {
        get => IsWaiting && Stage.Clock.RealNow >= shownAt + MinSeconds;
        set => shownAt = Stage.Clock.RealNow - (value ? MinSeconds : 0);
    }

    protected internal override void Build() => view = Object.Add<WaitingView>(v => v.Build());

    public void SetContent(string text) => view.Show(text);

    internal void Open(string text)
    {
        SetContent(text);
        requestCount++;
        if (!IsWaiting) shownAt = Stage.Clock.RealNow;
        endsAt = Stage.Clock.RealNow + Timeout;
        IsWaiting = true;
        view.Window.Open();
    }

    internal void Close(Action? action)
    {
        if (action != null) callbacks.Add(action);
        if (requestCount > 0) requestCount--;
        if (!IsWaiting || requestCount == 0 && canCloseWaiting) End();
    }

    protected override void OnUpdate()
    {
        if (IsWaiting && (requestCount == 0 && canCloseWaiting || Stage.Clock.RealNow >= endsAt))
            End();
    }

    void End()
    {
        IsWaiting = false;
        requestCount = 0;
        view.Window.CloseAtOnce();
        var now = callbacks.ToArray();                     // a callback may start to wait again
        callbacks.Clear();
        foreach (var action in now)
        {
            try { action(); }
            catch (Exception error) { Journal.Error("What should follow a wait failed", error); }
        }
    }
}
