
namespace Krelo.Combat;

/// <summary>The damage of a normal hit.</summary>
public class PhysicalDamage(float baseValue, float multiplier) : DependantAttribute(baseValue, multiplier);

/// <summary>Damage of an enemy, reduced by charms of the player's hero.</summary>
public sealed class EnemyPhysicalDamage : PhysicalDamage
{
    public EnemyPhysicalDamage(float baseValue, float multiplier) : base(baseValue, multiplier) => Opponent.Weaken(this, stat => stat.reduceAttackEnemyInit);
}

/// <summary>Damage of a hero. Up to three charms change it whenever it is read.</summary>
public sealed class PlayerPhysicalDamage : PhysicalDamage
{
    readonly PlayerController _pController;
    ComboHit? _comboHit;
    PhilosopherStone? _philosopherStone;
    TheLastBullet? _damageSuper;

    public PlayerPhysicalDamage(PlayerController hero, float baseValue, float multiplier) : base(baseValue, multiplier)
    {
        _pController = hero;
        if (Battle.Instance.IsFightingMode) StatTimers.After(Opponent.Delay, ReduceDamageWhenInit);
    }

    public ComboHit? comboHit { set => _comboHit = value; }
    public PhilosopherStone? philosopherStone { set => _philosopherStone = value; }
    public TheLastBullet? damageSuper { set => _damageSuper = value; }

    public override float GetFinal(float param = 0)
    {
        float damage = _finalValue;
        if (_comboHit) damage = _comboHit.GetFinal(damage);
        if (_damageSuper != null) damage = _damageSuper.GetFinal(damage);
        if (_philosopherStone != null) damage = _philosopherStone.GetFinal(damage);
        return damage;
    }

    void ReduceDamageWhenInit() => Opponent.Weaken(this, _pController, stat => stat.reduceAttackEnemyInit);
}

/// <summary>Damage factor of critical hits.</summary>
public sealed class Critical(float baseValue, float multiplier) : DependantAttribute(baseValue, multiplier);

public sealed class MoveSpeed(float baseValue, float multiplier) : DependantAttribute(baseValue, multiplier);

public sealed class AttackSpeed(float baseValue, float multiplier) : DependantAttribute(baseValue, multiplier);

/// <summary>Probability of critical hits, 0 to 1.</summary>
public sealed class CriticalRate : IndependantAttribute
{
    CountStackBonus? _countDownStack;

    public CriticalRate(float rate) => AddBonus(new(rate, 0));

    /// <summary>Grows with each hit that isn't critical; a critical one resets it.</summary>
    public CountStackBonus? countDownStack
    {
        get => _countDownStack;
        set { _countDownStack = value; _enable = true; }
    }
}
