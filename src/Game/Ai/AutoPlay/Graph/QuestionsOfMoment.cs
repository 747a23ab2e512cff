namespace Krelo.Ai;

// What has just happened, or is about to.

/// <summary>Somebody so near is about to strike, and its hero has seen it.</summary>
public sealed class IsWarned : AIDecision
{
    public float distance = 2.7f;

    public override bool Decide(AIStateController controller) => controller.AI.IsWarned(distance);
}

/// <summary>Whoever its hero is after lets a shot fly, and he has seen it.</summary>
public sealed class IsAimedAt : AIDecision
{
    public override bool Decide(AIStateController controller) => controller.AI.IsAimedAt();
}

/// <summary>Its hero has used a skill, so few seconds ago.</summary>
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

/// <summary>Its hero has struck for so many seconds without a break: time to look round.</summary>
public sealed class IsBusy : AIDecision
{
    public float time;

    public override bool Decide(AIStateController controller) => controller.AI.Busy > time;
}

/// <summary>Its hero takes a breath between two chains of blows: so many seconds, and more if he has practised little. How much more
/// can be said, too.</summary>
public sealed class IsResting : AIDecision
{
    public float time, tires = 1;

    public override bool Decide(AIStateController controller) => controller.AI is PlayerAttackPlayerAI ai && ai.IsResting(time, tires);
}

/// <summary>Its hero was on the way a moment ago: whoever backs away goes a few steps, not one.</summary>
public sealed class IsRunning : AIDecision
{
    public override bool Decide(AIStateController controller) => controller.AI.countRun > 0;
}
