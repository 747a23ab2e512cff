using Krelo.Ai;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>What is left of a big one, in place of the road. A Double-Coat's is smaller.</summary>
public sealed class ControlUIBossHP : Widget
{
    const float scaleHealthBoss = 1, scaleHealthEnemy = 0.8f;

    EnemyController? enemy;
    Health? watched;

    /// <summary>Nothing is left of who was shown.</summary>
    public event Action? Beaten;

    public Bar sldBossHp = null!;
    public Label txtBosName = null!;
    public FaceSign iconBoss = null!, iconEnemy = null!;

    public void Build()
    {
        // The face hides none of it: the last blows are the ones to count.
        sldBossHp = this.Put<Bar>("health", new(54, 18, 404, 26));
        iconBoss = PutFace(Pigment.Plum);
        iconEnemy = PutFace(Pigment.Slate);
        // On the bar, not below it: there are the faces of the tallest.
        txtBosName = this.Put<Label>("name", new(62, 17, 388, 26), l => l.Style = HudText.Word(18, 3));
    }

    FaceSign PutFace(Colour ground) => this.Put<FaceSign>("face", new(0, 0, 60, 60), f =>
    {
        f.Ground = ground;
        f.Build();
    });

    void animaEffect() => Tween.Shake(sldBossHp.Object, new(4, 0), 0.12f);

    /// <summary>Watches one enemy at a time. One that is both a boss and painted over, or neither, is not shown.</summary>
    public void Init(EnemyController e)
    {
        if (e.isBoss == e.isSpecial) return;
        Forget();
        enemy = e;
        sldBossHp.Jump(1);
        ShowKind(e);
        var figure = e.Object.GetAllBelow<Figure>()[^1];   // who rides is the one to fear
        (e.isBoss ? iconBoss : iconEnemy).Show(figure.Name, figure.Skin);
        if ((watched = e.stat?.health) != null) watched.OnChange += OnHealth;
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
        if (percent <= 0) Beaten?.Invoke();
    }

    /// <summary>Bodies live more than once: the next life of this one is none of our business.</summary>
    void Forget()
    {
        if (watched != null) watched.OnChange -= OnHealth;
        (enemy, watched) = (null, null);
    }

    protected override void OnDestroy() => Forget();
}
