using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.MatchUi;

/// <summary>The introduction and the result of a duel.</summary>
public partial class ControlUIPVP
{
    ControlUIReadyFight? ready;
    ControlUIWinLosePVP? result;
    ControlUIWinLoseLadder? ladderResult;

    public ControlUIReadyFight controlUIReadyFight => ready ??= new SceneObject("ready", Object).Add<ControlUIReadyFight>();
    public ControlUIWinLosePVP controlWinLosePVP => result ??= new SceneObject("result", Object).Add<ControlUIWinLosePVP>();
    public ControlUIWinLoseLadder controlWinLoseLadder => ladderResult ??= new SceneObject("result", Object).Add<ControlUIWinLoseLadder>();

    public void PlayReadyFight(Action onFinishAnim)
    {
        controlUIReadyFight.onFinishAnim = onFinishAnim;
        controlUIReadyFight.PlayReadyFight();
    }

    public void UpdateWinLose(DataWinLosePVP data) => OpenPanelWinLose(controlWinLosePVP.View, () => controlWinLosePVP.UpdateWinLose(data));
    public void UpdateWinLoseLadder(bool isWin, int ladderPoint) =>
        OpenPanelWinLose(controlWinLoseLadder.View, () => controlWinLoseLadder.UpdateWinLose(isWin, ladderPoint));

    void OpenPanelWinLose(DuelEndView view, Action fill)
    {
        if (view.Window.IsOpen) return;
        lockMoveTouch.IsOn = false;
        fill();
        view.Open();
    }

    /// <summary>The result can't be left before its buttons are there.</summary>
    public override bool BackAtEnd() => base.BackAtEnd() || (result?.View ?? (DuelEndView?)ladderResult?.View) is { IsAppearing: true };

    /// <summary>Returns to the menu window that leads to the next duel or the next rival on the Ladder.</summary>
    public static void NextClick() => Match?.ReplayGame();
    public static void HoneClick() => Match?.BackMenu();

    /// <summary>Not used: duels have their own result windows.</summary>
    protected override ControlUIWinLose BuildWinLose(SceneObject place) => throw new NotSupportedException();
    public override void SetValueWinLose(DataWinLose data) => throw new NotSupportedException();
}
