using Krelo.Engine;

namespace Krelo.Pvp;

/// <summary>Closes the gate while a rival is searched or a duel is prepared. There is no music meanwhile.</summary>
public sealed class ControlUIFindingPVP : Component
{
    /// <summary>Called once, when the gate is closed, and when it is open again. Only the last value that was set before counts.</summary>
    public Action? eventAnimFinishCloseGate, eventAnimFinishOpenGate;

    GateView gate = null!;
    bool isShut;

    protected override void OnCreate() => gate = Object.Add<GateView>(g => g.Build());

    /// <summary>Behind a closed gate there is no music until the next scene starts its own.</summary>
    protected override void OnDestroy()
    {
        if (isShut) SoundManager.Instance?.StaySilent();
        else SoundManager.Instance?.SetCurrentVolume();
    }

    public void OnCloseGate()
    {
        gate.Show();
        isShut = true;
        SoundManager.Instance.SetMinVolume();
        gate.Shut(() => Run(ref eventAnimFinishCloseGate));
    }

    public void OnOpenGate() => gate.Open(() =>
    {
        isShut = false;
        SoundManager.Instance.SetCurrentVolume();
        Run(ref eventAnimFinishOpenGate);
    });

    public void OnFindingGate() => gate.Wait(UtilityGame.SearchingEnemy);
    public void OnReadyForBattle() => gate.Wait(UtilityGame.ReadyForBattle, isKnocking: false);

    static void Run(ref Action? due)
    {
        var action = due;
        due = null;
        action?.Invoke();
    }
}
