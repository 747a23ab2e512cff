using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>Responses to the opponent's attacks and skills, with a human reaction time. A hero is invulnerable during a skill, so it responds with a skill only
/// sometimes, not whenever one is ready.</summary>
public partial class PlayerAttackPlayerAI
{
    /// <summary>Seconds until an attack can have been seen, and the longest pause in seconds within one series of attacks.</summary>
    const float ReactionTime = 0.25f, SeriesPause = 0.5f;
    /// <summary>Seconds for which a decision stands; and seconds after a skill in which the hero uses no other one and can be hit.</summary>
    const float DecisionSeconds = 2, VulnerableSeconds = 1.5f;

    double seriesStart, lastAttack = double.MinValue, nextDecision, nextSkill;
    bool respondsWithSkill;

    bool HasSeenAttack => mController.Stage.Clock.Now >= seriesStart + ReactionTime;

    public override bool IsWarned(float distance) => base.IsWarned(distance) && (threat != eController || HasSeenAttack);
    public override bool IsAimedAt() => HasSeenAttack && base.IsAimedAt();

    public override bool CanUseSkill(int index)
    {
        double now = mController.Stage.Clock.Now;
        bool isFree = now >= nextSkill && (now > lastAttack + SeriesPause || respondsWithSkill && HasSeenAttack);
        return base.CanUseSkill(isFree ? index : -1);
    }

    /// <summary>Notes attacks and skills of the opponent, and decides whether to respond to them with a skill.</summary>
    void ObserveOpponent()
    {
        double now = mController.Stage.Clock.Now;
        if (mController.isSkill) nextSkill = now + VulnerableSeconds;
        if (eController is not PlayerController other || !other.isSkill && (!other.isAttack || GetDistance(other.positionX) > other.rangeAttack))
            return;
        if (now > lastAttack + SeriesPause) seriesStart = nextDecision = now;
        if (now >= nextDecision)
        {
            respondsWithSkill = RandNumber.Random01() < (ability ?? Ability.Master).ResponseChance;
            nextDecision = now + DecisionSeconds;
        }
        lastAttack = now;
    }
}
