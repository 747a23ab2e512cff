using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Attacks the enemy on whom the player clicks, as the attack button does. Lies behind the action buttons.</summary>
public sealed class EnemyClickArea : Widget
{
    /// <summary>Distance from an enemy's body up to which a click counts, in world units.</summary>
    const float Margin = 0.3f;

    HeldKey attack = null!;

    public EnemyClickArea() => TakesInput = true;

    protected override void OnCreate() => attack = new(Stage.Service<Input>(), InputHandler.AttackActionName);

    BaseCharacterController? EnemyAt(Vector2 screenPoint)
    {
        if (Renderer.Of(Stage).Camera is not { } camera) return null;
        var at = camera.ToWorld(screenPoint);
        BaseCharacterController? nearest = null;
        foreach (var enemy in Battle.Instance.listEnemies)
            if (!enemy.isDead && enemy.Object.Get<Shape>() is { } body && body.Bounds.Inflate(Margin).Contains(at)
                && (nearest == null || MathF.Abs(enemy.positionX - at.X) < MathF.Abs(nearest.positionX - at.X)))
                nearest = enemy;
        return nearest;
    }

    public override bool Contains(Vector2 point) => EnemyAt(Object.ToWorld(point)) != null;

    protected override void OnPress(Vector2 at)
    {
        if (Battle.Instance.GetPlayer() is { } hero && EnemyAt(at) is { } enemy) hero.inputHandler.Face(enemy.positionX < hero.positionX ? -1 : 1);
        attack.Hold(true);
    }

    protected override void OnRelease(bool inside) => attack.Hold(false);
    protected override void OnCancel() => attack.Hold(false);

    protected override void OnDisable()
    {
        base.OnDisable();
        attack?.Hold(false);
    }
}
