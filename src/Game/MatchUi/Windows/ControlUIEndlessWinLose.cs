/*
 * Gives survival and trick mode a common result window around one widget that compares this run
 * with the best. UpdateUI in each subclass casts the data to its own type and calls Show, which
 * must come before Play because Play uses the record flag stored there.
 */
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.MatchUi;

/// <summary>Result window of a mode that can't be won. It shows how far the player has come.</summary>
public abstract class ControlUIEndlessWinLose<T> : ControlUIWinLose where T : TimeWinLose, new()
{
    protected T reached = null!;
    protected bool isRecord;

    public override void Build()
    {
        base.Build();
        reached = Window.Put<T>("reached", new(48, 98, 680, 32), t => t.Build());
    }

    /// <summary>
    /// Always presents a defeat, so the next button is hidden and the first focus goes to playing
    /// again. Subclasses may change the focus afterwards.
    /// </summary>
    protected void Show(int now, int best, bool isNewBest)
    {
        reached.UpdateUI(now, best);
        isRecord = isNewBest;
        wing.UpdateUI(isWin: false);
        SetTitle(false);
        btnNext.Object.Hide();
        btnBack.SetText(HudText.Of("leave"));
        btnAgain.SetText(HudText.Of("again"));
        Window.FirstFocus = btnAgain;
    }

    protected override void Play(float at) => ShowDefeat(reached, at, isRecord);
}

/// <summary>Result window of survival mode.</summary>
public sealed class ControlUISurvivalWinLose : ControlUIEndlessWinLose<TimeWinLose>
{
    public TimeWinLose time => reached;

    protected override void Play(float at)
    {
        base.Play(at);
        // Runs after the base method so that this text is the one that stays in the line. It
        // applies when the run ended because of too many enemies.
        if (control is ManagerSurvivalMode { typeGameOver: TypeGameOver.EnemiesOver } night)
            line.Text = HudText.Of("too_many_about", night.enemyOverNumber);
    }

    public override void UpdateUI(DataWinLose data)
    {
        var run = (DataWinLoseSurvival)data;
        Show(run.playTime, run.bestTime, run.IsNewBest);
    }
}

/// <summary>Result window of trick mode. It offers the last wheel.</summary>
public sealed class ControlUITrickModeWinLose : ControlUIEndlessWinLose<RoundWinLose>
{
    Button btnSpin = null!;

    public RoundWinLose round => reached;

    public override void Build()
    {
        base.Build();
        btnSpin = PutButton(Pigment.Vermilion, "ship-wheel", () => control?.OpenSpin());
    }

    public override void UpdateUI(DataWinLose data)
    {
        var run = (DataWinLoseTrickMode)data;
        Show(run.round, run.bestRound, run.IsNewBest);
        btnSpin.SetText(HudText.Of("spin"));
        // False when the spin is claimed and also when there is no mode. The focus then stays on
        // the button that Show chose.
        bool canSpin = control is { isClaimSpin: false };
        btnSpin.Object.Show(canSpin);
        if (canSpin) Window.FirstFocus = btnSpin;
    }
}
