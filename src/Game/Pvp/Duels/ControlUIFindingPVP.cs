using Krelo.Engine;

namespace Krelo.Pvp;

/// <summary>Shuts the gate while a rival is looked for or the fight is made ready, and tells when it stands shut or open. The music waits outside.</summary>
public sealed class ControlUIFindingPVP : Component
{
    /// <summary>Run once, when the gate stands shut, or open again. The last one that was set before that counts.</summary>
    public Action? eventAnimFinishCloseGate, eventAnimFinishOpenGate;

    GateView gate = null!;
    bool isShut;

    protected override void OnCreate() => gate = Object.Add<GateView>(g => g.Build());

    /// <summary>Whoever leaves while it is shut hears the next scene's music.</summary>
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
