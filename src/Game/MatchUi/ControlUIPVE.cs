using Krelo.Ai;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.MatchUi;

/// <summary>The screen of a campaign stage, a raid or a trial: with the road of the stage, and who waits at its end.</summary>
public sealed class ControlUIPVE : ControlUIModeBase
{
    public ControlUICheckPoint controlCheckPoint = null!;
    public ControlUIBossHP processBossHp = null!;
    public ArrivalWarning warningBoss = null!;
    public Label txtStage = null!;
    float wind;

    public Portrait iconSpawnPointChar => controlCheckPoint.iconSpawnPointChar;

    protected override void BuildMode()
    {
        controlCheckPoint = PutTop<ControlUICheckPoint>("road", new(480, 74, 320, 14), c => c.Build());
        txtStage = PutTop<Label>("stage", new(460, 96, 360, 22), l => l.Style = HudText.Tag(16));
        processBossHp = PutTop<ControlUIBossHP>("boss", new(410, 50, 458, 80), b =>
        {
            b.Pivot = new(0.5f, 0);
            b.Build();
        });
        processBossHp.Object.Hide();
        processBossHp.Beaten += () => ShowRoad(true);
        warningBoss = PutWarning(1);
    }

    protected override ControlUIWinLose BuildWinLose(SceneObject place) => place.Add<ControlUIPVEWinLose>(panel => panel.Build());

    protected override void OnStart()
    {
        base.OnStart();
        controls = this;
        foreach (var told in (EventID[])[EventID.SpawnEnemy, EventID.ChangeHero, EventID.ShowHealthBoss])
            this.RegisterListener(told, (_, enemy) => ShowProcessHp((EnemyController)enemy!));
    }

    public override void UpdateUI()
    {
        base.UpdateUI();
        if (Match is not { } match) return;
        controlCheckPoint.Init(match.lengthSpawnPoint - 1);
        SetTimeOverState(match.timeToFinish / 60, match.timeToFinish % 60);
        txtTime.Object.Parent!.Show(match.timeToFinish > 0);           // trials have no clock
        if (match is ManagerPVEMode stage)
            txtStage.Text = $"{HudText.Of("map_name_" + stage.mapId)} {stage.mapId + 1}-{stage.stageId + 1}, {HudText.Of($"stage_name_{stage.mapId}_{stage.stageId}")}";
    }

    public override void LoadIconPlayerInGame()
    {
        base.LoadIconPlayerInGame();
        iconSpawnPointChar.Hero = IconFaceChar.Hero;
    }

    public override void SetCheckPoint(int index) => controlCheckPoint.SetPoint(index);

    // ---- who waits

    public override void ShowWarning(EnemyController e)
    {
        if (!e.isBoss || e.isSpecial)
        {
            base.ShowWarning(e);
            return;
        }
        int land = ObjectDataManager.Instance.listBossCollection.IndexOf(e.id);
        if (land >= 0) warningBoss.Show(HudText.Of("warning_boss"), HudText.Of($"boss_{land + 1}_warning"));
        else warningBoss.Show(HudText.Of("warning_botch"), HudText.Of("warning_botch_line", ObjectDataManager.Instance.GetEnemyNameById(e.id)));
    }

    void ShowProcessHp(EnemyController e)
    {
        if (e.isBoss == e.isSpecial) return;
        ShowRoad(false);
        processBossHp.Object.Show();
        processBossHp.Init(e);
    }

    void ShowRoad(bool show)
    {
        controlCheckPoint.Object.Show(show);
        txtStage.Object.Show(show);
    }

    // ---- the wind

    protected override void OnUpdate()
    {
        float now = ManagerMapBase.IsNull ? 0 : ManagerMapBase.Instance.mapSpeed;
        if (now == wind) return;
        wind = now;
        if (now == 0) imgWind.Object.Hide();
        else ChangeWind(now < 0);
    }
}
