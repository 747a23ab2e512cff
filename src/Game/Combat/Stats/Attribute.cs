namespace Krelo.Combat;

/// <summary>A flat value and a relative one: a multiplier of 0.2 is 20 % more.</summary>
public class Stat(float baseValue, float multiplier)
{
    protected float _baseValue = baseValue;
    protected float _multiplier = multiplier;

    public virtual float BaseValue { get => _baseValue; set => _baseValue = value; }
    public virtual float Multiplier { get => _multiplier; set => _multiplier = value; }
}

/// <summary>A value that is read during a fight. Some depend on an input, as defence depends on the incoming damage.</summary>
public interface FinalValue
{
    float GetFinal(float param = 0);
}

/// <summary>One stat of a character, with its bonuses. The result is worked out when something changes, not when it is read.</summary>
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
    /// <summary>Whether a charm or a skill uses this stat.</summary>
    public bool Enable => _enable;

    public virtual float GetFinal(float param = 0) => _finalValue;

    /// <summary>Adds a bonus. A bonus that is added twice counts twice.</summary>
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

/// <summary>A stat whose multipliers apply to the sum of its flat values: damage, defence, health and speeds.</summary>
public class DependantAttribute(float baseValue, float multiplier) : Attribute(baseValue, multiplier)
{
    public override void Calculate()
    {
        ApplyBonus();
        _finalValue = (_baseValue + _bonusValue) * (1 + _bonusMultiplier);
    }
}

/// <summary>A stat that simply adds up all its bonuses: chances, resistances and charms. <see cref="BaseValue"/> and <see cref="Multiplier"/> return the sums
/// of the bonuses.</summary>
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
