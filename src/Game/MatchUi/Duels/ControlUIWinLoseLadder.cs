/*
 * Builds the result view of a Ladder fight on creation and fills it from the running mode and the
 * current profile when UpdateWinLose is called. Home and Next share one ControlUIPVP handler,
 * while Retry goes to the Ladder mode and does nothing in another mode.
 */
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.MatchUi;

/// <summary>Fills the result window of a fight on the Ladder. After a defeat it offers a rematch.</summary>
public sealed class ControlUIWinLoseLadder : Component
{
    public LadderResultView View { get; private set; } = null!;

    protected override void OnCreate()
    {
        View = Object.Add<LadderResultView>(v => v.Build());
        View.Home.Clicked += ControlUIPVP.NextClick;
        View.Next.Clicked += ControlUIPVP.NextClick;
        View.Retry.Clicked += Retry;
    }

    public void UpdateWinLose(bool isWin, int ladderPoint)
    {
        // The running mode must be a ManagerPVPMode here; another type makes the cast throw.
        var fight = (ManagerPVPMode)ManagerModeBase.Instance!;
        View.ShowNames(fight.namePlayer, fight.dataHero.l + 1, fight.nameEnemy, fight.levelEnemy);
        var record = GameManager.Instance.currentDataPlayer;
        // Without a profile record the number of turns falls back to 0.
        View.Show(isWin, fight.dataHero, fight.dataEnemy, ladderPoint,
            UnreportedFights.WinsOf(record?.GetPVPId() ?? ""), record?.NumberTurnLadderAvailable ?? 0, ControlUIWinLosePVP.ResultMessage(fight, isWin));
    }

    public static void Retry() => (ManagerModeBase.Instance as ManagerLadderMode)?.Retry();
}
