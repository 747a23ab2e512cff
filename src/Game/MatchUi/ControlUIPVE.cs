/*
 * Adds a progress bar and a title of the stage to the boss HUD. BuildMode creates both and has to
 * run before UpdateUI, which fills them from the current match. ShowProcessHp hides them for a
 * boss or special enemy, and the Defeated event of processBossHp brings them back.
 */
using Krelo.Ai;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>The HUD of campaign stages, raids and trials, with a progress bar of the stage.</summary>
public sealed class ControlUIPVE : ControlUIBossMode
{
    public ControlUICheckPoint controlCheckPoint = null!;
    public Label txtStage = null!;

    public Portrait iconSpawnPointChar => controlCheckPoint.iconSpawnPointChar;

    protected override void BuildMode()
    {
        base.BuildMode();
        controlCheckPoint = PutTop<ControlUICheckPoint>("road", new(480, 74, 320, 14), c => c.Build());
        txtStage = PutTop<Label>("stage", new(460, 96, 360, 22), l => l.Style = MenuText.Tag(16));
        processBossHp.Defeated += () => ShowProgress(true);
    }

    protected override ControlUIWinLose BuildWinLose(SceneObject place) => place.Add<ControlUIPVEWinLose>(panel => panel.Build());

    public override void UpdateUI()
    {
        base.UpdateUI();
        if (Match is not { } match) return;
        controlCheckPoint.Init(match.lengthSpawnPoint - 1);
        // A limit of 125 seconds gives 2 and 5; with a limit of 0 the base doesn't colour the
        // clock as in the last seconds.
        SetTimeOverState(match.timeToFinish / 60, match.timeToFinish % 60);
        txtTime.Object.Parent!.Show(match.timeToFinish > 0);           // trials have no time limit
        if (match is ManagerRaidMode raid) txtStage.Text = $"{HudText.Of("raid_name_" + raid.mapId)} {raid.stageId + 1}";
        else if (match is ManagerPVEMode stage)
            txtStage.Text = $"{HudText.Of("map_name_" + stage.mapId)} {stage.mapId + 1}-{stage.stageId + 1}, {HudText.Of($"stage_name_{stage.mapId}_{stage.stageId}")}";
    }

    public override void LoadIconPlayerInGame()
    {
        base.LoadIconPlayerInGame();
        // The base call has to come first, because it sets the clamped hero index that is copied
        // here.
        iconSpawnPointChar.Hero = IconFaceChar.Hero;
    }

    public override void SetCheckPoint(int index) => controlCheckPoint.SetPoint(index);

    // ---- boss

    protected override void ShowProcessHp(EnemyController e)
    {
        // True if exactly one flag is set; with both or neither, the progress stays as it is.
        if (e.isBoss != e.isSpecial) ShowProgress(false);
        base.ShowProcessHp(e);
    }

    void ShowProgress(bool show)
    {
        controlCheckPoint.Object.Show(show);
        txtStage.Object.Show(show);
    }
}
