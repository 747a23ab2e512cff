using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>What it does about the other one's blows and skills. It has eyes and hands, as he has: nothing is answered that has just begun. And since nothing
/// hurts a hero in the middle of a skill, one is an answer that it gives now and then, and not whenever one is ready.</summary>
public partial class PlayerAttackPlayerAI
{
    /// <summary>Seconds until somebody can have seen what has begun, and of a pause after which it is still the same row of blows.</summary>
    const float Blink = 0.25f, Pause = 0.5f;
    /// <summary>Seconds for which it sticks to a decision; and in which it can be struck after a skill of its own.</summary>
    const float Decided = 2, Open = 1.5f;

    double begun, struckLast = double.MinValue, decides, usesNext;
    bool answers;

    bool HasSeen => mController.Stage.Clock.Now >= begun + Blink;

    public override bool IsWarned(float distance) => base.IsWarned(distance) && (threat != eController || HasSeen);
    public override bool IsAimedAt() => HasSeen && base.IsAimedAt();

    public override bool CanUseSkill(int index)
    {
        double now = mController.Stage.Clock.Now;
        bool isFree = now >= usesNext && (now > struckLast + Pause || answers && HasSeen);
        return base.CanUseSkill(isFree ? index : -1);
    }

    /// <summary>Looks whether the other one strikes at it, or uses a skill.</summary>
    void Watch()
    {
        double now = mController.Stage.Clock.Now;
        if (mController.isSkill) usesNext = now + Open;
        if (eController is not PlayerController other || !other.isSkill && (!other.isAttack || GetDistance(other.positionX) > other.rangeAttack)) return;
        if (now > struckLast + Pause) begun = decides = now;
        if (now >= decides) (answers, decides) = (RandNumber.Random01() < (ability ?? Ability.Master).Answers, now + Decided);
        struckLast = now;
    }
}
