using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>The HUD of survival mode. It counts the enemies, because too many of them end the match.</summary>
public sealed class ControlUISurvival : ControlUIModeBase, IMatchHud
{
    const float CountDelay = 0.5f, CrowdedShare = 0.7f;
    /// <summary>Seconds until a new player is told this rule, and seconds for which it is shown.</summary>
    const float HintDelay = 3, Read = 6;

    public Bar SliderCountEnemies = null!;
    public Label txtCountEnemies = null!, txtMostEnemies = null!;
    public int enemyOverNumber = 75;
    /// <summary>The first three places of the leaderboard.</summary>
    public RankSigns rankSigns = null!;
    public RankingSurvivalIn rankingSurvival = null!;

    protected override void BuildMode()
    {
        SliderCountEnemies = PutTop<Bar>("enemies", new(480, 68, 320, 24), b => b.Colour = Pigment.Plum);
        PutTop<Group>("crowd", new(458, 58, 44, 44)).PutBadge(new(0, 0, 44, 44), "three-friends", Pigment.Plum);
        txtCountEnemies = PutTop<Label>("count", new(490, 68, 310, 24), l => l.Style = MenuText.Tag(16));
        txtMostEnemies = PutTop<Label>("most", new(740, 68, 54, 24), l => l.Style = MenuText.Tag(14, Align.Right));
        rankSigns = Put<RankSigns>("ranking", new(100, 178, 250, 98), Edges.UpperLeft, r => r.Build());
        rankingSurvival = new(rankSigns);
    }

    protected override ControlUIWinLose BuildWinLose(SceneObject place) => place.Add<ControlUISurvivalWinLose>(panel => panel.Build());

    protected override void OnStart()
    {
        if (ObjectDataManager.Instance.dataSurvivalMechanic is { enemyOverNumber: > 0 } rules)
            enemyOverNumber = rules.enemyOverNumber;
        base.OnStart();
        this.RegisterListener(EventID.SpawnEnemy, (_, _) => SetCountEnemies());
        this.RegisterListener(EventID.KillEnemy, (_, _) => SetCountEnemies());
        SetCountEnemies();
        if (Hub.currentDataPlayer is { timeBestSurvival: { X: 0, Y: 0 } })
            After(HintDelay, () => Stage.Service<WidgetInput>().ShowTooltip(SliderCountEnemies, HudText.Of("too_many_about", enemyOverNumber), Read));
        if (Match != null) rankingSurvival.GetRankSurvival();
    }

    public override void SetTimeOverState(int minutes, int seconds)
    {
        base.SetTimeOverState(minutes, seconds);
        rankingSurvival.UpdatePositionPanelRank(minutes * 60 + seconds);
    }

    public override void UpdateUI()
    {
        base.UpdateUI();
        if (Hub.IsActiveAutoMode) EnableAutoMode();
    }

    /// <summary>Updates the count a moment later, because enemies spawn in groups.</summary>
    public void SetCountEnemies() => After(CountDelay, ShowCount);

    /// <summary>Shows the number of enemies. The bar turns red before there are too many.</summary>
    public void ShowCount(int count, string words)
    {
        float share = count / (float)enemyOverNumber;
        SliderCountEnemies.Value = share;
        SliderCountEnemies.Colour = share < CrowdedShare ? Pigment.Plum : Pigment.Vermilion;
        (txtCountEnemies.Text, txtMostEnemies.Text) = (words, enemyOverNumber.ToString());
    }

    void ShowCount()
    {
        int count = Match?.CountEnemiesInMap ?? 0;
        ShowCount(count, Numerals.Plural("slips_count", count));
    }
}
