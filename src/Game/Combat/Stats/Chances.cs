
namespace Krelo.Combat;

/// <summary>An effect with a certain probability. Setting the rate enables it.</summary>
public abstract class ChanceAttribute : IndependantAttribute
{
    protected float _rate;
    public CharmIndicator? indicator;

    /// <summary>Probability, 0 to 1.</summary>
    public virtual float Rate
    {
        get => _rate;
        set { _rate = value; _enable = true; }
    }

    protected bool Succeeds
    {
        get
        {
            if (_rate <= RandNumber.Random01()) return false;
            indicator?.Show();
            return true;
        }
    }

    /// <summary>Returns a flat part plus a share of the input, or 0 if the random roll fails.</summary>
    protected float Roll(float input) => Succeeds ? MathF.Max(0, _bonusValue + _bonusMultiplier * input) : 0;
}

/// <summary>Lets a part of a hit ignore armour.</summary>
public sealed class Desolator : ChanceAttribute
{
    public float GetFinalDamage(float damage) => Roll(damage);
}

/// <summary>Heals the attacker by a part of a hit.</summary>
public sealed class LifeSteal : ChanceAttribute
{
    public float GetFinalHealth(float damage) => Roll(damage);
}

/// <summary>Heals the target by a part of a hit.</summary>
public sealed class MagicArmor : ChanceAttribute
{
    public float GetGainHealth(float damage) => Roll(damage);
}

/// <summary>Adds damage to skills.</summary>
public sealed class MagicDamage : ChanceAttribute
{
    public float GetFinalDamage(float damage) => Roll(damage);
}

/// <summary>Hurts attackers when they hit its owner.</summary>
public sealed class SpikeArmor : ChanceAttribute
{
    float _damage;

    /// <summary>The last reflected damage; 0 for none.</summary>
    public float Damage => _damage;

    public float GetFinalDamage(float damage) => _damage = Roll(damage);
}

/// <summary>Takes a share of the target's maximum health.</summary>
public sealed class OneTimeHealthToDamage : ChanceAttribute
{
    public void HealthToDamagePure(BaseCharacterController target)
    {
        if (!Succeeds) return;
        target.ReduceHealth(MathF.Truncate(MathF.Max(1, target.stat.health.GetFinal() * _bonusMultiplier)), isCrit: false);
        Engine.Effects.Show("cut", target.Object.WorldPosition);
    }
}

/// <summary>Multiplies the damage of a skill.</summary>
public sealed class RateMultiMagicDamage : ChanceAttribute
{
    float _multi = 1;

    public new float Multiplier
    {
        get => _multi;
        set { _multi = value; _enable = true; }
    }

    [PublicApi] public float GetFinalMagicDamage(float damage) => Succeeds ? _multi * damage : damage;
}

/// <summary>Hits raise the hero's attack speed for two seconds. A hit in that time doesn't prolong it.</summary>
public sealed class AttackSpeedTime(PlayerController hero) : ChanceAttribute
{
    const float BonusSeconds = 2;

    readonly PlayerController _pController = hero;
    Bonus? _rawBonus;

    public void Run()
    {
        if (!Succeeds) return;
        _rawBonus ??= new(0, 0);
        _rawBonus.BaseValue = _bonusValue;
        _rawBonus.Multiplier = _bonusMultiplier;
        var speed = _pController.stat.attackSpeed;
        if (speed.IsContain(_rawBonus)) return;
        speed.AddBonus(_rawBonus);
        speed.DelayRemoveBonus(BonusSeconds, _rawBonus);
    }
}
