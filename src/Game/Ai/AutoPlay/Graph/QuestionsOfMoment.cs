namespace Krelo.Ai;

// Conditions about what has just happened or is about to happen.

/// <summary>Whether an enemy within this distance is about to strike, and the AI has noticed it.</summary>
public sealed class IsWarned : AIDecision
{
    public float distance = 2.7f;

    public override bool Decide(AIStateController controller) => controller.AI.IsWarned(distance);
}

/// <summary>Whether the target is firing a projectile, and the AI has noticed it.</summary>
public sealed class IsAimedAt : AIDecision
{
    public override bool Decide(AIStateController controller) => controller.AI.IsAimedAt();
}

/// <summary>Whether the hero has used this skill within the last seconds.</summary>
public sealed class HasUsedSkill : AIDecision
{
    public int skillId;
    public float time;

    public override bool Decide(AIStateController controller)
    {
        var skills = controller.AI.mController.skillController;
        return skills.GetSkill(skills.GetSkillIndex(skillId)) is { } skill && controller.AI.mController.Stage.Clock.Now < skill.UsedTime + time;
    }
}

/// <summary>Whether the hero has attacked for longer than this, in seconds, without a break. Then another target may be better.</summary>
public sealed class IsBusy : AIDecision
{
    public float time;

    public override bool Decide(AIStateController controller) => controller.AI.AttackingSeconds > time;
}

/// <summary>Whether the hero rests between two combos: for this time in seconds, and longer if the AI plays a less experienced opponent. <see cref="tires"/> is
/// the factor on that addition.</summary>
public sealed class IsResting : AIDecision
{
    public float time, tires = 1;

    public override bool Decide(AIStateController controller) => controller.AI is PlayerAttackPlayerAI ai && ai.IsResting(time, tires);
}

/// <summary>Whether the hero was running in the last update. It lets a retreat take more than one step.</summary>
public sealed class IsRunning : AIDecision
{
    public override bool Decide(AIStateController controller) => controller.AI.countRun > 0;
}
