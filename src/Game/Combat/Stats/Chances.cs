
namespace Krelo.Combat;

/// <summary>Works only now and then. Whoever gives it a rate switches it on.</summary>
public abstract class ChanceAttribute : IndependantAttribute
{
    protected float _rate;
    public CharmVoice? voice;

    /// <summary>0 never, 1 always.</summary>
    public virtual float Rate
    {
        get => _rate;
        set => (_rate, _enable) = (value, true);
    }

    protected bool Happens
    {
        get
        {
            if (_rate <= RandNumber.Random01()) return false;
            voice?.Speak();
            return true;
        }
    }

    /// <summary>A flat part, and a share of the input; nothing if luck is against it.</summary>
    protected float Roll(float input) => Happens ? MathF.Max(0, _bonusValue + _bonusMultiplier * input) : 0;
}

/// <summary>A part of a hit goes past all armour.</summary>
public sealed class Desolator : ChanceAttribute
{
    public float GetFinalDamage(float damage) => Roll(damage);
}

/// <summary>A hit feeds who deals it.</summary>
public sealed class LifeSteal : ChanceAttribute
{
    public float GetFinalHealth(float damage) => Roll(damage);
}

/// <summary>Soaks up a part of a hit as health.</summary>
public sealed class MagicArmor : ChanceAttribute
{
    public float GetGainHealth(float damage) => Roll(damage);
}

/// <summary>Skills hit harder.</summary>
public sealed class MagicDamage : ChanceAttribute
{
    public float GetFinalDamage(float damage) => Roll(damage);
}

/// <summary>Who hits its owner hurts himself.</summary>
public sealed class SpikeArmor : ChanceAttribute
{
    float _damage;

    /// <summary>What it has thrown back last; 0 if nothing.</summary>
    public float Damage => _damage;

    public float GetFinalDamage(float damage) => _damage = Roll(damage);
}

/// <summary>A slice of the target's whole health.</summary>
public sealed class OneTimeHealthToDamage : ChanceAttribute
{
    public void HealthToDamagePure(BaseCharacterController target)
    {
        if (!Happens) return;
        target.ReduceHealth(MathF.Truncate(MathF.Max(1, target.stat.health.GetFinal() * _bonusMultiplier)), false);
        Engine.Effects.Show("cut", target.Object.WorldPosition);
    }
}

/// <summary>A skill hits several times as hard.</summary>
public sealed class RateMultiMagicDamage : ChanceAttribute
{
    float _multi = 1;

    public new float Multiplier
    {
        get => _multi;
        set => (_multi, _enable) = (value, true);
    }

    [Offered] public float GetFinalMagicDamage(float damage) => Happens ? _multi * damage : damage;
}

/// <summary>Hits make the archer's bow faster for a moment. A hit in that time doesn't make it longer.</summary>
public sealed class AttackSpeedTime(PlayerController hero) : ChanceAttribute
{
    const float Lasts = 2;

    readonly PlayerController _pController = hero;
    Bonus? _rawBonus;

    public void Run()
    {
        if (!Happens) return;
        _rawBonus ??= new(0, 0);
        (_rawBonus.BaseValue, _rawBonus.Multiplier) = (_bonusValue, _bonusMultiplier);
        var speed = _pController.stat.attackSpeed;
        if (speed.IsContain(_rawBonus)) return;
        speed.AddBonus(_rawBonus);
        speed.DelayRemoveBonus(Lasts, _rawBonus);
    }
}
