/*
 * Answers the yes-or-no questions of a script from the present state of a hero or its AI.
 * Conditions derived from HeroDecision get their hero through applyFor and only implement
 * IsTrueFor. The others derive from AIDecision directly and treat applyFor in their own way: some
 * are simply true for the enemy, some ignore it. Asking changes nothing, except that the skill
 * conditions store the slot they checked in SkillIndexCanUse, where UsePossibleSkill finds it.
 */
using Krelo.Combat;

namespace Krelo.Ai;

// Conditions about a hero: "if IsSkill" is about the hero of the AI, "if enemy IsSkill" about its target. If the target is no hero, most of them are false.

/// <summary>A condition about one hero.</summary>
public abstract class HeroDecision : AIDecision
{
    /// <summary>
    /// Sealed, so that the null check can't be bypassed: IsTrueFor gets a hero in every case, and a
    /// missing target or one that is no hero gives false.
    /// </summary>
    public sealed override bool Decide(AIStateController controller) => HeroOf(controller) is { } hero && IsTrueFor(hero);

    protected PlayerController? HeroOf(AIStateController controller) =>
        applyFor == Type.Player ? controller.AI.mController : controller.AI.eController as PlayerController;

    protected abstract bool IsTrueFor(PlayerController hero);
}

public sealed class IsAttack : HeroDecision
{
    protected override bool IsTrueFor(PlayerController hero) => hero.isAttack;
}

public sealed class IsFlying : HeroDecision
{
    /// <summary>
    /// True for anything off the ground, so also during an ordinary jump.
    /// </summary>
    protected override bool IsTrueFor(PlayerController hero) => !hero.grounded;
}

public sealed class IsHeroClass : HeroDecision
{
    public int heroClass;

    protected override bool IsTrueFor(PlayerController hero) => hero.id == heroClass;
}

public sealed class IsMeleeAttack : HeroDecision
{
    /// <summary>
    /// Asks for the kind of attack, not whether one is going on; every type but Shoot counts.
    /// </summary>
    protected override bool IsTrueFor(PlayerController hero) => hero.typeAttack != TypeAttack.Shoot;
}

public sealed class IsSkill : HeroDecision
{
    protected override bool IsTrueFor(PlayerController hero) => hero.isSkill;
}

public sealed class IsSkillLoop : HeroDecision
{
    protected override bool IsTrueFor(PlayerController hero) => hero.isSkillLoop;
}

public sealed class IsUsingSkillId : HeroDecision
{
    public int skillId;

    /// <summary>
    /// An empty slot gives null, which equals no id, so the answer is then false.
    /// </summary>
    protected override bool IsTrueFor(PlayerController hero) => hero.isSkill && hero.skillController.GetSkill(hero.skillIndexUsed)?.SkillId == skillId;
}

/// <summary>Whether the hero wears a charm for attack, or one for defence.</summary>
public sealed class IsUseAccessory : HeroDecision
{
    public enum AttackDefend { Attack, Defend }

    public AttackDefend type;
    public int[] listAttack = [26, 53, 64, 67, 69, 71, 80], listDef = [51, 57, 61, 70, 73, 77];

    protected override bool IsTrueFor(PlayerController hero)
    {
        var list = type == AttackDefend.Defend ? listDef : listAttack;
        var worn = hero.ListAccessories;                   // pairs of a charm and its level
        // Steps by two to skip the levels, which could equal an id: with 30, 26 worn, the 26 is
        // the level of charm 30 and must not count as charm 26.
        for (int i = 0; i < worn.Count; i += 2)
            if (Array.IndexOf(list, worn[i]) >= 0) return true;
        return false;
    }
}

public sealed class CanDash : AIDecision
{
    /// <summary>
    /// For its own hero the AI also requires that no attack or skill is running; for the target
    /// only the input handler is asked.
    /// </summary>
    public override bool Decide(AIStateController controller) =>
        applyFor == Type.Player ? controller.AI.CanDash : controller.AI.eController is PlayerController hero && hero.inputHandler.CanDash;
}

public sealed class CanJump : AIDecision
{
    public override bool Decide(AIStateController controller) => applyFor == Type.Enemy || controller.AI.CanJump;
}

public sealed class CanMove : AIDecision
{
    public override bool Decide(AIStateController controller) => applyFor == Type.Enemy || IsFree(controller.AI);

    /// <summary>
    /// IsMute covers a hero that isn't playing, isn't controllable, is dead, is dashing or is out
    /// of the gate.
    /// </summary>
    internal static bool IsFree(PlayerAI ai) => !ai.IsMute && !ai.IsAttack && !ai.IsSkill;
}

public sealed class CanUseSkill : AIDecision
{
    /// <summary>
    /// The search runs from the highest slot down and stores the first usable one. For the enemy
    /// there is no search, so the stored slot stays as it was.
    /// </summary>
    public override bool Decide(AIStateController controller) => applyFor == Type.Enemy || controller.AI.CanUseSkill();
}

public sealed class CanUseSkillId : AIDecision
{
    public int skillId;

    public override bool Decide(AIStateController controller)
    {
        if (applyFor == Type.Enemy) return true;
        var ai = controller.AI;
        // The order matters: CanUseSkill(slot) comes last because it overwrites SkillIndexCanUse,
        // and it must not get a negative slot. If an earlier test fails, the stored slot is
        // unchanged.
        return CanMove.IsFree(ai) && ai.mController.skillController.GetSkillIndex(skillId) is >= 0 and var slot && ai.CanUseSkill(slot);
    }
}

public sealed class IsAutoAttack : AIDecision
{
    public override bool Decide(AIStateController controller) => controller.AI.IsAutoAttack;
}

public sealed class IsAutoSkill : AIDecision
{
    public override bool Decide(AIStateController controller) => controller.AI.IsAutoSkill;
}

public sealed class IsIdling : AIDecision
{
    /// <summary>
    /// False for an AI of any other type, which matches Idle having no effect there.
    /// </summary>
    public override bool Decide(AIStateController controller) => controller.AI is PlayerAttackPlayerAI { IsIdling: true };
}
