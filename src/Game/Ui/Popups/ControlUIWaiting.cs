using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Asks for patience while the game waits for somebody else. It counts in real time: a paused game must not wait for ever.</summary>
public sealed class ControlUIWaiting : SharedPopup
{
    const double Least = 1, Most = 45;

    readonly List<Action> callbacks = [];
    WaitingView view = null!;
    double shownAt, endsAt;
    int asked;

    public bool IsWaiting { get; private set; }
    /// <summary>It has been there long enough to be read. Who can't wait for that may say so.</summary>
    public bool canCloseWaiting
    {
        get => IsWaiting && Stage.Clock.RealNow >= shownAt + Least;
        set => shownAt = Stage.Clock.RealNow - (value ? Least : 0);
    }

    protected internal override void Build() => view = Object.Add<WaitingView>(v => v.Build());

    public void SetContent(string text) => view.Show(text);

    internal void Open(string text)
    {
        SetContent(text);
        asked++;
        if (!IsWaiting) shownAt = Stage.Clock.RealNow;
        endsAt = Stage.Clock.RealNow + Most;
        IsWaiting = true;
        view.Window.Open();
    }

    internal void Close(Action? action)
    {
        if (action != null) callbacks.Add(action);
        if (asked > 0) asked--;
        if (!IsWaiting || asked == 0 && canCloseWaiting) End();
    }

    protected override void OnUpdate()
    {
        if (IsWaiting && (asked == 0 && canCloseWaiting || Stage.Clock.RealNow >= endsAt)) End();
    }

    void End()
    {
        (IsWaiting, asked) = (false, 0);
        view.Window.CloseAtOnce();
        var now = callbacks.ToArray();                     // one of them may have to wait for something else
        callbacks.Clear();
        foreach (var action in now)
        {
            try { action(); }
            catch (Exception error) { Journal.Error("What should follow a wait failed", error); }
        }
    }
}
