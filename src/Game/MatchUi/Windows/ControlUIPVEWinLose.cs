using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.MatchUi;

/// <summary>The end of a stage: stars for a win, good advice for a defeat.</summary>
public sealed class ControlUIPVEWinLose : ControlUIWinLose
{
    public const string NEXT = "next", BACK = "back";

    const float WinHeight = 404;

    DataWinLosePVE result = new(false, 0, 0, 0);

    public TimeWinLose time = null!;
    public StarWinLose star = null!;

    /// <summary>The button that leads on: to the next stage, or back to the map.</summary>
    [Offered] public Button lbNextBack => result.isWin ? btnNext : btnBack;

    public override void Build()
    {
        base.Build();
        star = Window.Put<StarWinLose>("stars", new(222, 32, 332, 112), s => s.Build());
        time = Window.Put<TimeWinLose>("times", new(48, 218, 680, 32), t => t.Build());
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
        btnAgain.Object.Show(!isWin || !IsRaid);           // from a raid both lead to its list
        WriteAgain(HudText.Of(isWin ? "again" : "try_again"));
        btnAgain.Colour = isWin ? Pigment.Indigo : Pigment.Vermilion;
        btnAgain.Object.Order = isWin ? 1 : int.MaxValue;  // the one that fights stands on the right
        btnNext.Write(HudText.Of(NEXT));
        btnBack.Write(HudText.Of(IsRaid ? "leave" : BACK));
        Window.FirstFocus = isWin ? btnNext : btnAgain;
    }

    /// <summary>The next try begins at once: it says what it costs.</summary>
    void WriteAgain(string words)
    {
        if (!IsRaid && control is ManagerPVEMode stage)
        {
            int tea = MapLevelManager.Instance.GetDataStageRaw(stage.mapId, stage.stageId).stamina;
            btnAgain.Word = words;
            btnAgain.Costs(TypeResourcesValue.Stamina, tea, ResourcesUtil.Instance.GetResourceStamina() >= tea);
            btnAgain.Icon = "again";
        }
        btnAgain.Write(words);
    }

    /// <summary>A raid lies on no map: one leaves it.</summary>
    static bool IsRaid => control is ManagerRaidMode;

    /// <summary>First the stars have landed: whoever presses at once would never see them.</summary>
    protected override float ButtonsAfter => result.isWin ? 0.85f : base.ButtonsAfter;

    protected override void Next() => (control as ManagerPVEMode)?.NextToMap();

    protected override void Play(float at)
    {
        bool won = result.isWin;
        star.Object.Show(won);
        advice.Object.Show(!won);
        if (!won)
        {
            TellDefeat(time, at, isRecord: false);
            return;
        }
        Arrange(WinHeight + More, 0.38f, 158, 260);
        time.Frame = new(48, 218, 680, 32);
        bool isStoryOver = !IsRaid
            && control is ManagerPVEMode last
            && last.mapId == MapLevelManager.Instance.NumberMap - 1
            && last.stageId == UtilityGame.MAX_STAGE_ID;
        line.Style = line.Style with { Wrap = isStoryOver };
        if (isStoryOver) line.Frame = new(48, 150, 680, 64);
        line.Text = isStoryOver ? HudText.Of("victory_story") : result.numberStar < 3 && control is ManagerPVEMode { timeTo3Star: > 0 } stage
            ? HudText.Of("three_stars_under", HudText.Time(stage.timeToFinish - stage.timeTo3Star - 1))
            : ControlUIWinLosePVP.WordsForWin();
        time.Play(star.Play(at), result.playTime <= result.bestTime);
    }
}
