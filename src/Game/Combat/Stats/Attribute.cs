namespace Krelo.Combat;

/// <summary>A flat value and a relative one: a multiplier of 0.2 is 20 % more.</summary>
public class Stat(float baseValue, float multiplier)
{
    protected float _baseValue = baseValue;
    protected float _multiplier = multiplier;

    public virtual float BaseValue { get => _baseValue; set => _baseValue = value; }
    public virtual float Multiplier { get => _multiplier; set => _multiplier = value; }
}

/// <summary>What a fight reads. Some values answer to an input: defence to the damage that comes in.</summary>
public interface FinalValue
{
    float GetFinal(float param = 0);
}

/// <summary>One value of a character, and all that raises or lowers it. It is worked out when something changes, not when it is read.</summary>
public class Attribute : Stat, FinalValue
{
    readonly List<Bonus> _bonuses = [];
    protected float _finalValue, _bonusValue, _bonusMultiplier;
    protected bool _enable;

    public Attribute(float baseValue, float multiplier) : base(baseValue, multiplier) => Calculate();

    public override float BaseValue
    {
        get => _baseValue;
        set
        {
            _baseValue = value;
            Calculate();
        }
    }

    public override float Multiplier
    {
        get => _multiplier;
        set
        {
            _multiplier = value;
            Calculate();
        }
    }

    public float FinalValue => _finalValue;
    /// <summary>Somebody wears it, or has learned it.</summary>
    public bool Enable => _enable;

    public virtual float GetFinal(float param = 0) => _finalValue;

    /// <summary>A bonus counts as often as it was added.</summary>
    public void AddBonus(Bonus bonus)
    {
        _enable = true;
        _bonuses.Add(bonus);
        bonus.AddParent(this);
        Calculate();
    }

    public void RemoveBonus(Bonus bonus)
    {
        if (_bonuses.Remove(bonus)) Calculate();
        else Log.Warning("Bonus is not exist");
    }

    public void DelayRemoveBonus(float time, Bonus bonus)
    {
        if (time > 0) StatTimers.After(time, () => RemoveBonus(bonus));
        else RemoveBonus(bonus);
    }

    public bool IsContain(Bonus bonus) => _bonuses.Contains(bonus);

    public virtual void Calculate() => ApplyBonus();

    protected void ApplyBonus()
    {
        _bonusValue = _bonusMultiplier = 0;
        foreach (var bonus in _bonuses)
        {
            _bonusValue += bonus.BaseValue;
            _bonusMultiplier += bonus.Multiplier;
        }
    }
}

/// <summary>Its multipliers work on everything flat: damage, defence, health, speeds.</summary>
public class DependantAttribute(float baseValue, float multiplier) : Attribute(baseValue, multiplier)
{
    public override void Calculate()
    {
        ApplyBonus();
        _finalValue = (_baseValue + _bonusValue) * (1 + _bonusMultiplier);
    }
}

/// <summary>Everything is simply added up: chances, resistances, charms. It reads as the sums of its bonuses.</summary>
public class IndependantAttribute() : Attribute(0, 0)
{
    public override float BaseValue => _bonusValue;
    public override float Multiplier => _bonusMultiplier;

    public override void Calculate()
    {
        ApplyBonus();
        _finalValue = _baseValue + _bonusValue + _bonusMultiplier;
    }
}
