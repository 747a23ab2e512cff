/*
 * Turns each step of a script into a call on the hero's AI. Such a call mostly records a request,
 * such as skillInput or moveInput, so if two actions in one update write the same input, the later
 * one wins. The public fields are the settings of an action; nothing else is kept between updates.
 * An action that can't be carried out mostly does nothing and lets the script go on, but EatBonus
 * stops it.
 */
namespace Krelo.Ai;

// Actions for AI scripts, written as "do Attack" or "do Move method Far".

public sealed class Attack : AIAction
{
    public override void Act(AIStateController controller) => controller.AI.Attack();
}

/// <summary>
/// Shares skillInput with the skills, so a dash and a skill requested in the same update replace
/// each other. CanDash isn't tested here.
/// </summary>
public sealed class Dash : AIAction
{
    public override void Act(AIStateController controller) => controller.AI.Dash();
}

/// <summary>Evades an attacker; with <see cref="past"/>, by a dash that ends behind it.</summary>
public sealed class Dodge : AIAction
{
    public bool past;

    /// <summary>
    /// Needs the threat that IsWarned stores; without one, nothing happens. The field matters only
    /// while a dash is ready.
    /// </summary>
    public override void Act(AIStateController controller) => controller.AI.Dodge(past);
}

public sealed class EatBonus : AIAction
{
    public override void Act(AIStateController controller)
    {
        if (!controller.AI.EatBonus()) controller.StopState();
    }
}

/// <summary>Pauses for some seconds. Works only in duels.</summary>
public sealed class Idle : AIAction
{
    public float time;

    public override void Act(AIStateController controller) => (controller.AI as PlayerAttackPlayerAI)?.SetIdle(time);
}

public sealed class Jump : AIAction
{
    public override void Act(AIStateController controller) => controller.AI.Jump();
}

/// <summary>
/// Must be chosen in update after update: the jump comes only when countRun exceeds 15, so after 16
/// running updates in a row, and a single one without running starts the count again.
/// </summary>
public sealed class JumpMoveAttack : AIAction
{
    public enum Move { Near, Far }

    public Move move;

    public override void Act(AIStateController controller) => controller.AI.JumpMoveAttack(move == Move.Near);
}

public sealed class LookEnemy : AIAction
{
    public enum Method { Far, Near }

    public Method method;

    public override void Act(AIStateController controller)
    {
        if (method == Method.Near) controller.AI.LookToEnemy(); else controller.AI.LookFarEnemy();
    }
}

/// <summary>Switches the target if another enemy has come much nearer.</summary>
public sealed class LookRound : AIAction
{
    public override void Act(AIStateController controller) => controller.AI.LookRound();
}

/// <summary>Moves the hero: Run only runs, Move dashes if a dash is ready.</summary>
public sealed class Move : AIAction
{
    public enum Transform { Run, Move }
    public enum Method { Far, Near }
    public enum Target { Left, Right, Mid, Enemy, BonusItem }

    /// <summary>
    /// Unset fields have the first value of their enum: Run, Far, Left. With Far the target is
    /// ignored, so setting only the target to Enemy still makes the hero run away from it; method
    /// Near is needed too.
    /// </summary>
    public Transform transform;
    public Method method;
    public Target target;

    public override void Act(AIStateController controller)
    {
        var ai = controller.AI;
        bool runs = transform == Transform.Run;
        switch (method, target)
        {
            case (Method.Far, _) when runs: ai.RunFarEnemy(); break;
            case (Method.Far, _): ai.MoveFarEnemy(); break;
            case (_, Target.Left) when runs: ai.RunToLeftGate(); break;
            case (_, Target.Left): ai.MoveToLeftGate(); break;
            case (_, Target.Right) when runs: ai.RunToRightGate(); break;
            case (_, Target.Right): ai.MoveToRightGate(); break;
            // Runs even if the transform is Move; there is no dash to the middle.
            case (_, Target.Mid): ai.RunToMiddle(); break;
            case (_, Target.Enemy) when runs: ai.RunToEnemy(); break;
            case (_, Target.Enemy): ai.MoveToEnemy(); break;
            // Without a potion, neither of these two does anything, and the script isn't stopped.
            case (_, Target.BonusItem) when runs: ai.RunToBonusItem(); break;
            case (_, Target.BonusItem): ai.MoveToBonusItem(); break;
        }
    }
}

public sealed class MoveAttack : AIAction
{
    public override void Act(AIStateController controller) => (controller.AI as PlayerAttackEnemyAI)?.MoveAttack();
}

public sealed class MoveFarEnemy : AIAction
{
    public override void Act(AIStateController controller) => controller.AI.MoveFarEnemy();
}

public sealed class RunToEnemy : AIAction
{
    public override void Act(AIStateController controller) => controller.AI.RunToEnemy();
}

/// <summary>Uses the skill that the last condition about skills has found.</summary>
public sealed class UsePossibleSkill : AIAction
{
    /// <summary>
    /// Takes the slot from SkillIndexCanUse, which each check of a slot overwrites; -1 does
    /// nothing. Some skills only move the hero closer in this update if the target is too far away.
    /// </summary>
    public override void Act(AIStateController controller) => controller.AI.UseSkill();
}

public sealed class UseSkillId : AIAction
{
    public int id;

    public override void Act(AIStateController controller)
    {
        int slot = controller.AI.mController.skillController.GetSkillIndex(id);
        // Requests the slot at once, without the checks of readiness, distance or direction that
        // UsePossibleSkill relies on.
        if (slot >= 0) controller.AI.Skill(slot);
    }
}
