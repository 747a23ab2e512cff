using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>The end of a stage: stars for a win, good advice for a defeat.</summary>
public sealed class ControlUIPVEWinLose : ControlUIWinLose
{
    public const string NEXT = "next", BACK = "back";

    const float WinHeight = 404, LoseHeight = 392, ThingsHeight = 100, MoneyHeight = 72;

    DataWinLosePVE result = new(false, 0, 0, 0);
    AdvicePatch advice = null!;

    public TimeWinLose time = null!;
    public StarWinLose star = null!;

    /// <summary>The button that leads on: to the next stage, or back to the map.</summary>
    public Button lbNextBack => result.isWin ? btnNext : btnBack;

    public override void Build()
    {
        base.Build();
        star = Window.Put<StarWinLose>("stars", new(222, 32, 332, 112), s => s.Build());
        time = Window.Put<TimeWinLose>("times", new(48, 218, 680, 32), t => t.Build());
        advice = Window.Put<AdvicePatch>("advice", new(48, 218, 680, 104), a => a.Build());
    }

    public override void UpdateUI(DataWinLose data)
    {
        result = (DataWinLosePVE)data;
        time.UpdateUI(result.playTime, result.bestTime);
        star.UpdateUI(result.numberStar);
        wing.UpdateUI(result.isWin);
        SetTitle(result.isWin);
        SetNextBack(result.isWin);
    }

    public void SetNextBack(bool isWin)
    {
        btnNext.Object.Show(isWin);
        btnBack.Write(HudText.Of(BACK));
        btnAgain.Write(HudText.Of(isWin ? "again" : "try_again"));
        btnAgain.Colour = isWin ? Pigment.Indigo : Pigment.Vermilion;
        btnAgain.Object.Order = isWin ? 1 : int.MaxValue;  // the one that fights stands on the right
        lbNextBack.Write(HudText.Of(isWin ? NEXT : BACK));
        Window.FirstFocus = isWin ? btnNext : btnAgain;
    }

    protected override void Next() => (control as ManagerPVEMode)?.NextToMap();

    protected override void Play(float at)
    {
        bool won = result.isWin;
        float more = gains.HasThings ? ThingsHeight : gains.HasMoney ? 0 : -MoneyHeight;
        if (won) Arrange(WinHeight + more, 0.38f, 158, 260);
        else Arrange(LoseHeight + more, 0.52f, 48, 146);
        star.Object.Show(won);
        time.Frame = new(48, won ? 218 : 98, 680, 32);
        advice.Object.Show(!won);
        advice.Frame = new(48, 218 + more, 680, 104);
        line.Text = HudText.Of(won ? "stage_clear_line" : wing.Slip == "five-leg-goat" ? "glorious_death_line_goat" : "glorious_death_line");
        if (won) at = star.Play(at);
        else if (control is { } match) advice.Show(Advice.For(match), at + 0.5f);
        time.Play(at, won && result.playTime <= result.bestTime);
    }
}
