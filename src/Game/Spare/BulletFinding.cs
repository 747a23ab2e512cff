using Krelo.Skills;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>An area that looks out for Patina. Five times a second, while she is in control, it opens until it has met somebody who can be hurt.</summary>
public sealed class BulletFinding : Component, ITouched
{
    const float Every = 0.2f;

    public GunnerController? shooterController;
    Shape findCollider = null!;

    protected override void OnCreate() => findCollider = Get<Shape>()!;

    protected override void OnEnable()
    {
        CheckEnemy();
        After(Every, CheckEnemy, every: Every);
    }

    protected override void OnDisable() => CancelTimer(nameof(CheckEnemy));

    void CheckEnemy()
    {
        findCollider.Enabled = false;
        findCollider.Enabled = shooterController && shooterController.isControl;
    }

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Enter && touch.Tag == "Enemy" && Bodies.Of(touch.Object) is { CanHurt: true }) findCollider.Enabled = false;
    }
}
