using Krelo.Combat;
using Krelo.Data;

namespace Krelo.Ai;

// Conditions that compare two heroes. If the target is no hero, they are false.

public abstract class DuelDecision : AIDecision
{
    public sealed override bool Decide(AIStateController controller)
    {
        if (controller.AI.eController is not PlayerController other) return false;
        var hero = controller.AI.mController;
        return applyFor == Type.Player ? Decide(hero, other) : Decide(other, hero);
    }

    protected abstract bool Decide(PlayerController who, PlayerController other);
}

/// <summary>Whether a hero survives more than this number of normal hits by the other.</summary>
public sealed class IsNumberAttackKill : DuelDecision
{
    public float times;

    protected override bool Decide(PlayerController who, PlayerController other) =>
        who.stat.physicalDefense.GetFinal(other.stat.physicalDamage.GetFinal()) is > 0 and var blow && who.stat.health.GetFinal() / blow > times;
}

/// <summary>Whether a hero's power exceeds that of the other by more than this.</summary>
public sealed class IsPowerGreater : DuelDecision
{
    public int deltaPower;

    protected override bool Decide(PlayerController who, PlayerController other) => PowerOf(who.stat) - PowerOf(other.stat) > deltaPower;

    static float PowerOf(StatController stat) => Power.Of(stat.physicalDamage.GetFinal(), -stat.physicalDefense.GetFinal(), stat.health.GetFinal());
}
