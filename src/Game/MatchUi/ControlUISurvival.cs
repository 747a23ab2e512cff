using Krelo.Data;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>The screen of a run through the waves: when too many enemies are about, it is over.</summary>
public sealed class ControlUISurvival : ControlUIModeBase
{
    const float CountAfter = 0.5f;

    public Bar SliderCountEnemies = null!;
    public Label txtCountEnemies = null!;
    public int enemyOverNumber = 75;

    protected override void BuildMode()
    {
        SliderCountEnemies = PutTop<Bar>("enemies", new(480, 74, 320, 14), b => b.Colour = Pigment.Plum);
        txtCountEnemies = PutTop<Label>("count", new(460, 96, 360, 22), l => l.Style = HudText.Tag(16));
    }

    protected override ControlUIWinLose BuildWinLose(SceneObject place) => place.Add<ControlUISurvivalWinLose>(panel => panel.Build());

    protected override void OnStart()
    {
        if (ObjectDataManager.Instance.dataSurvivalMechanic is { enemyOverNumber: > 0 } rules) enemyOverNumber = rules.enemyOverNumber;
        base.OnStart();
        this.RegisterListener(EventID.SpawnEnemy, (_, _) => SetCountEnemies());
        this.RegisterListener(EventID.KillEnemy, (_, _) => SetCountEnemies());
        SetCountEnemies();
    }

    public override void UpdateUI()
    {
        base.UpdateUI();
        if (Hub.IsActiveAutoMode) EnableAutoMode();
    }

    /// <summary>Counts a moment later, when everybody who comes with them is there.</summary>
    public void SetCountEnemies() => After(CountAfter, ShowCount);

    void ShowCount()
    {
        int count = Match?.CountEnemiesInMap ?? 0;
        SliderCountEnemies.Value = count / (float)enemyOverNumber;
        txtCountEnemies.Text = $"{count} {HudText.Of(count >= 2 ? "string_monsters" : "string_monster")}";
    }
}
