using Krelo.Combat;

namespace Krelo.Ai;

// Conditions about positions.

public sealed class HasBonusItem : AIDecision
{
    public override bool Decide(AIStateController controller) => PlayerAI.HasBonusItem;
}

/// <summary>Whether there is a potion, and the AI has noticed it.</summary>
public sealed class SeesCup : AIDecision
{
    public override bool Decide(AIStateController controller) => controller.AI is PlayerAttackPlayerAI { SeesCup: true };
}

/// <summary>Whether the AI has noticed a potion, and it is within this distance.</summary>
public sealed class IsCupNear : AIDecision
{
    public float distance = 2;

    public override bool Decide(AIStateController controller) => controller.AI is PlayerAttackPlayerAI ai && ai.IsCupNear(distance);
}

/// <summary>Whether the distance to something is between two values: "if InMultipleRangeAttack minValue 3 multipleValue 8".</summary>
public sealed class InMultipleRangeAttack : AIDecision
{
    public enum Axis { Vertical, Horizontal }
    public enum Target { Enemy, Item, Pet }

    public Axis axis = Axis.Horizontal;
    public Target target;
    public float multipleValue = 1, minValue;

    public override bool Decide(AIStateController controller) => axis == Axis.Horizontal
        ? controller.AI.InMultipleRangeAttack(multipleValue, minValue, (int)target)
        : controller.AI.InMultipleRangeAttackVertical((int)target, multipleValue, minValue);
}

/// <summary>Whether one of the two heroes of a duel stands behind the other.</summary>
public sealed class IsBackEnemy : AIDecision
{
    public override bool Decide(AIStateController controller) => controller.AI is PlayerAttackPlayerAI { eController: { } other } ai
        && (applyFor == Type.Player ? ai.IsBackEnemy : PlayerAttackPlayerAI.IsBehind(other, ai.mController));
}

public sealed class IsBonusInGate : AIDecision
{
    public override bool Decide(AIStateController controller)
    {
        if (PlayerAI.itemBonus is not { } item)
        {
            controller.StopState();
            return false;
        }
        float x = item.Object.WorldPosition.X;
        return x > AIBase.leftBox && x < AIBase.rightBox;
    }
}

public sealed class IsEnemyOutOfGate : AIDecision
{
    public override bool Decide(AIStateController controller) => controller.AI.IsEnemyOutOfGate;
}

/// <summary>Whether a hero is on the left or on the right of the other hero, or of a companion.</summary>
public sealed class IsLeftRight : AIDecision
{
    public enum LeftRight { Left, Right }
    public enum Target { Enemy, Pet }

    public LeftRight leftRight;
    public Target target;

    public override bool Decide(AIStateController controller)
    {
        if (controller.AI is not PlayerAttackPlayerAI { eController: { } other } ai) return false;
        BaseCharacterController who = applyFor == Type.Player ? ai.mController : other;
        BaseCharacterController? from = applyFor == Type.Player ? other : ai.mController;
        if (target == Target.Pet)
        {
            var eyes = applyFor == Type.Enemy ? ai : PlayerAI.Of(other as PlayerController);
            if (eyes == null) controller.StopState();
            from = eyes?.petController;
        }
        return from != null && (leftRight == LeftRight.Left ? who.positionX < from.positionX : who.positionX > from.positionX);
    }
}

/// <summary>Whether a character is near a position.</summary>
public sealed class IsPosition : AIDecision
{
    public enum Position { Left, Right, Mid, Item, Enemy }

    public Position position;
    public float distance;

    public override bool Decide(AIStateController controller)
    {
        var ai = controller.AI;
        var who = applyFor == Type.Player ? ai.mController : ai.eController;
        if (who == null) return false;
        float? place = position switch
        {
            Position.Left => AIBase.leftBox, Position.Right => AIBase.rightBox, Position.Mid => AIBase.MiddleBox,
            Position.Item => PlayerAI.HasBonusItem ? PlayerAI.itemBonus!.Object.WorldPosition.X : null,
            _ => ai.eController?.positionX,
        };
        return (place is { } x ? MathF.Abs(who.positionX - x) : float.MaxValue) <= distance;
    }
}
