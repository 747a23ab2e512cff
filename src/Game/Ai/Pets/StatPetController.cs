/*
 * Fills a companion's combat stats from its level data, multiplying each by the same rate.
 */
using Krelo.Combat;
using Krelo.Data;

namespace Krelo.Ai;

/// <summary>Stats of a companion. Its damage is a share of the hero's.</summary>
public sealed class StatPetController : StatController
{
    readonly PlayerController _pController;

    public StatPetController(PetController pet, PlayerController owner) => _pController = owner;

    public void InitStats(DataLevel dataLevel, float rate)
    {
        moveSpeed = new(dataLevel.Speed * rate, 0);
        // The hero's final damage is multiplied in now, so later changes to it count only after
        // another call: attack 0.5, rate 1 and damage 200 give 100.
        physicalDamage = new(dataLevel.Attack * rate * _pController.stat.physicalDamage.GetFinal(), 0);
        critical = new Critical(dataLevel.Crit * rate, 0);
        criticalRate = new(dataLevel.CritRate * rate);
        attackSpeed = new(dataLevel.SpeedAttack * rate, 0);
    }

    public override void Reset() { }
    public override void Dead() { }
}
