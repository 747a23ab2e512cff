
namespace Krelo.Combat;

/// <summary>Armour. <see cref="GetFinal"/> returns the damage that is left of a hit, which may be below 0.</summary>
public class PhysicalDefense(float baseValue, float multiplier) : DependantAttribute(baseValue, multiplier)
{
    public override float GetFinal(float param = 0) => param - _finalValue;
}

/// <summary>Armour of an enemy, reduced by charms of the player's hero.</summary>
public sealed class EnemyPhysicalDefense : PhysicalDefense
{
    public EnemyPhysicalDefense(float baseValue, float multiplier) : base(baseValue, multiplier) => Opponent.Weaken(this, stat => stat.reduceDefenseEnemyInit);
}

public sealed class PlayerPhysicalDefense : PhysicalDefense
{
    readonly PlayerController _pController;

    public PlayerPhysicalDefense(PlayerController hero, float baseValue, float multiplier) : base(baseValue, multiplier)
    {
        _pController = hero;
        if (Battle.Instance.IsFightingMode) StatTimers.After(Opponent.Delay, ReduceDefenseWhenInit);
    }

    void ReduceDefenseWhenInit() => Opponent.Weaken(this, _pController, stat => stat.reduceDefenseEnemyInit);
}

/// <summary>Subtracts a flat part from a value, and then a share of the rest.</summary>
public abstract class Resistance : IndependantAttribute
{
    public override float GetFinal(float param = 0) => MathF.Max(0, (1 - _bonusMultiplier) * (param - _bonusValue));
}

/// <summary>Reduces the damage of normal hits after armour.</summary>
public class PhysicalResistance : Resistance;

/// <summary>Reduces only the damage of hits by shooters.</summary>
public sealed class RangerResistance : PhysicalResistance
{
    public float GetFinal(DamageAttack hit) => hit.characterController is { typeAttack: TypeAttack.Shoot } ? GetFinal(hit.damage) : hit.damage;
}

/// <summary>A hero's resistance to normal hits, with an additional one against shooters.</summary>
public sealed class PlayerPhysicalResistance : PhysicalResistance
{
    RangerResistance? _rangerResistance;

    public void SetRangerResistance(Bonus bonus) => (_rangerResistance ??= new()).AddBonus(bonus);

    public float GetFinal(DamageAttack hit)
    {
        if (_rangerResistance != null) hit.damage = _rangerResistance.GetFinal(hit);
        return GetFinal(hit.damage);
    }
}

/// <summary>Reduces the damage factor of critical hits.</summary>
public sealed class CritResistance : Resistance;

/// <summary>Share by which the damage of skills is reduced.</summary>
public sealed class MagicResistance : IndependantAttribute
{
    public MagicResistance(float value) => AddBonus(new(value, 0));

    public override float GetFinal(float param = 0) => FightRules.AfterResistance(param, _finalValue);
}
