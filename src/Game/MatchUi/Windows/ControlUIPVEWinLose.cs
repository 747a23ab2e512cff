using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.MatchUi;

/// <summary>Result window of a stage or a raid: stars for a win, advice after a defeat.</summary>
public sealed class ControlUIPVEWinLose : ControlUIWinLose
{
    public const string NEXT = "next", BACK = "back";

    const float WinHeight = 404;

    DataWinLosePVE result = new(isWin: false, 0, 0, 0);

    public TimeWinLose time = null!;
    public StarWinLose star = null!;

    /// <summary>The main button: to the next stage after a win, else back to the map.</summary>
    [PublicApi] public Button lbNextBack => result.isWin ? btnNext : btnBack;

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
        btnAgain.Object.Show(!isWin || !IsRaid);           // after a won raid it would do the same as the next button
        UpdateAgainButton(HudText.Of(isWin ? "again" : "try_again"));
        btnAgain.Colour = isWin ? Pigment.Indigo : Pigment.Vermilion;
        btnAgain.Object.Order = isWin ? 1 : int.MaxValue;  // after a defeat it is the main button, on the right
        btnNext.SetText(HudText.Of(NEXT));
        btnBack.SetText(HudText.Of(IsRaid ? "leave" : BACK));
        Window.FirstFocus = isWin ? btnNext : btnAgain;
    }

    /// <summary>The button starts the stage at once, so it shows the price.</summary>
    void UpdateAgainButton(string words)
    {
        if (!IsRaid && control is ManagerPVEMode stage)
        {
            int tea = MapLevelManager.Instance.GetDataStageRaw(stage.mapId, stage.stageId).stamina;
            btnAgain.Caption = words;
            btnAgain.SetPrice(TypeResourcesValue.Stamina, tea, ResourcesUtil.Instance.GetResourceStamina() >= tea);
            btnAgain.Icon = "again";
        }
        btnAgain.SetText(words);
    }

    /// <summary>Raids don't belong to a map, so some buttons differ.</summary>
    static bool IsRaid => control is ManagerRaidMode;

    protected override void Next() => (control as ManagerPVEMode)?.NextToMap();

    protected override void Play(float at)
    {
        bool won = result.isWin;
        star.Object.Show(won);
        advice.Object.Show(!won);
        if (!won)
        {
            ShowDefeat(time, at, isRecord: false);
            return;
        }
        Arrange(WinHeight + RewardsHeight, 0.38f, 158, 260);
        time.Frame = new(48, 218, 680, 32);
        bool isStoryOver = !IsRaid
            && control is ManagerPVEMode last
            && last.mapId == MapLevelManager.Instance.NumberMap - 1
            && last.stageId == UtilityGame.MAX_STAGE_ID;
        line.Style = line.Style with { Wrap = isStoryOver };
        if (isStoryOver) line.Frame = new(48, 150, 680, 64);
        line.Text = isStoryOver ? HudText.Of("victory_story") : result.numberStar < 3 && control is ManagerPVEMode { timeTo3Star: > 0 } stage
            ? HudText.Of("three_stars_under", HudText.Time(stage.timeToFinish - stage.timeTo3Star - 1))
            : ControlUIWinLosePVP.WinMessage();
        time.Play(star.Play(at), result.IsNewBest);
    }
}
