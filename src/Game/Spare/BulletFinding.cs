using Krelo.Skills;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Detection area of the gunner. Five times a second it is enabled, until it touches an enemy that can be hurt.</summary>
public sealed class BulletFinding : Component, ITouchListener
{
    const float SearchInterval = 0.2f;

    public GunnerController? shooterController;
    Shape findCollider = null!;

    protected override void OnCreate() => findCollider = Get<Shape>()!;

    protected override void OnEnable()
    {
        CheckEnemy();
        After(SearchInterval, CheckEnemy, every: SearchInterval);
    }

    protected override void OnDisable() => CancelTimer(nameof(CheckEnemy));

    void CheckEnemy()
    {
        findCollider.Enabled = false;
        findCollider.Enabled = shooterController && shooterController.isControl;
    }

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Enter && touch.Tag == "Enemy" && CharacterLookup.Of(touch.Object) is { CanHurt: true })
            findCollider.Enabled = false;
    }
}
