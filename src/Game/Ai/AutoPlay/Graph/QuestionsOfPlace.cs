using Krelo.Combat;

namespace Krelo.Ai;

// Where somebody or something is.

public sealed class HasBonusItem : AIDecision
{
    public override bool Decide(AIStateController controller) => PlayerAI.HasBonusItem;
}

/// <summary>There is a cup, and its hero has seen it.</summary>
public sealed class SeesCup : AIDecision
{
    public override bool Decide(AIStateController controller) => controller.AI is PlayerAttackPlayerAI { SeesCup: true };
}

/// <summary>Its hero has seen a cup, and it is near enough for him.</summary>
public sealed class IsCupNear : AIDecision
{
    public float distance = 2;

    public override bool Decide(AIStateController controller) => controller.AI is PlayerAttackPlayerAI ai && ai.IsCupNear(distance);
}

/// <summary>How far away something is: "if InMultipleRangeAttack minValue 3 multipleValue 8".</summary>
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

/// <summary>One of two heroes stands behind the other one's back.</summary>
public sealed class IsBackEnemy : AIDecision
{
    public override bool Decide(AIStateController controller) => controller.AI is PlayerAttackPlayerAI { eController: { } other } ai
        && (applyFor == Type.Player ? ai.IsBackEnemy : PlayerAttackPlayerAI.IsBehind(other, ai.mController));
}

public sealed class IsBonusInGate : AIDecision
{
    public override bool Decide(AIStateController controller)
    {
        if (PlayerAI.itemBonus is { } item) return item.Object.WorldPosition.X is var x && x > AIBase.leftBox && x < AIBase.rightBox;
        controller.LoseWay();
        return false;
    }
}

public sealed class IsEnemyOutOfGate : AIDecision
{
    public override bool Decide(AIStateController controller) => controller.AI.IsEnemyOutOfGate;
}

/// <summary>On which side of the other hero, or of a companion, a hero stands.</summary>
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
            if (eyes == null) controller.LoseWay();
            from = eyes?.petController;
        }
        return from != null && (leftRight == LeftRight.Left ? who.positionX < from.positionX : who.positionX > from.positionX);
    }
}

/// <summary>Somebody is near a place.</summary>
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
