using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Health bar above a normal enemy, shown for some seconds after each hit. Bosses have one on the screen instead.</summary>
public sealed class EnemyHealthBar : VisibleComponent
{
    const float Width = 66, Thickness = 10, ShownFor = 2.5f, TrailSpeed = 0.7f;

    EnemyController enemy = null!;
    PaperBar? bar, lost;
    float share = 1, trail = 1, left;

    /// <summary>Height above the feet, in units.</summary>
    public float Height { get; set; }

    public EnemyHealthBar() => Order = DrawLayers.Effects + 1;

    protected override void OnCreate() => enemy = Get<EnemyController>()!;

    protected override void OnEnable()
    {
        base.OnEnable();
        share = 1;
        trail = 1;
        left = 0;
    }

    protected override void OnUpdate()
    {
        if (enemy.isBoss || enemy.isChild || enemy.stat?.health is not { } health) return;      // of two joined bodies, only one shows the bar
        float now = enemy.isDead ? 0 : Math.Clamp(health.Hp / health.GetFinal(), 0, 1);
        if (now < share) left = ShownFor;
        share = now;
        trail = MathF.Max(share, trail - TrailSpeed * Time.Delta);
        left -= Time.Delta;
        if (enemy.isDead) left = MathF.Min(left, 0.3f);
    }

    public override void Draw(Painter painter, in Matrix3x2 transform)
    {
        if (left <= 0) return;
        bar ??= Paper.Bar(Width, Thickness, Pigment.Vermilion);
        lost ??= Paper.Bar(Width, Thickness, Pigment.White);
        var tint = Colour.White.Fade(MathF.Min(1, left / 0.3f));
        var turn = Matrix3x2.CreateScale(transform.M11 < 0 ? -1 : 1, 1);              // the bar starts at the left, even if the enemy is mirrored
        var at = Matrix3x2.CreateTranslation(-Width / 2, -Height * Camera.PixelsPerUnit) * turn * transform;
        lost.Draw(painter, at, trail, tint);
        bar.DrawFill(painter, at, share, tint);
    }
}
