using Krelo.Ai;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Health bar of a boss, in place of the progress bar of the stage. That of a special enemy is smaller.</summary>
public sealed class ControlUIBossHP : Widget
{
    const float scaleHealthBoss = 1, scaleHealthEnemy = 0.8f;

    EnemyController? enemy;
    Health? watchedHealth;

    /// <summary>Raised when the enemy has no health left.</summary>
    public event Action? Defeated;

    public Bar sldBossHp = null!;
    public Label txtBosName = null!;
    public FaceSign iconBoss = null!, iconEnemy = null!;

    public void Build()
    {
        // the face must not cover the end of the bar, where the last hits count
        sldBossHp = this.Put<Bar>("health", new(54, 18, 404, 26));
        iconBoss = PutFace(Pigment.Plum);
        iconEnemy = PutFace(Pigment.Slate);
        // on the bar, because tall enemies reach up to the space below it
        txtBosName = this.Put<Label>("name", new(62, 17, 388, 26), l => l.Style = HudText.OutlinedStyle(18, outlineWidth: 3));
    }

    FaceSign PutFace(Colour ground) => this.Put<FaceSign>("face", new(0, 0, 60, 60), f =>
    {
        f.Ground = ground;
        f.Build();
    });

    void animaEffect() => Tween.Shake(sldBossHp.Object, new(4, 0), 0.12f);

    /// <summary>Shows the health of an enemy in place of the last one. Ordinary enemies, and special bosses, which only pass through, are ignored.</summary>
    public void Init(EnemyController e)
    {
        if (e.isBoss == e.isSpecial) return;
        StopListening();
        enemy = e;
        sldBossHp.Jump(1);
        ShowKind(e);
        var figure = e.Object.GetAllInDescendants<Figure>()[^1];   // the rider, not the mount
        (e.isBoss ? iconBoss : iconEnemy).Show(figure.Name, figure.Skin);
        if ((watchedHealth = e.stat?.health) != null) watchedHealth.OnChange += OnHealth;
    }

    void ShowKind(EnemyController e)
    {
        Object.Scale = new(e.isBoss ? scaleHealthBoss : scaleHealthEnemy);
        iconBoss.Object.Show(e.isBoss);
        iconEnemy.Object.Show(!e.isBoss);
        txtBosName.Text = ObjectDataManager.Instance.GetEnemyNameById(e.id);
    }

    void OnHealth(float percent)
    {
        Object.Show(percent > 0);
        if (percent != 1) animaEffect();
        sldBossHp.Value = percent;
        if (enemy is { } e && e.isBoss != e.isSpecial) ShowKind(e);
        if (percent <= 0) Defeated?.Invoke();
    }

    /// <summary>Stops listening to the enemy: its pooled object will be used for another one.</summary>
    void StopListening()
    {
        if (watchedHealth != null) watchedHealth.OnChange -= OnHealth;
        enemy = null;
        watchedHealth = null;
    }

    protected override void OnDestroy() => StopListening();
}
