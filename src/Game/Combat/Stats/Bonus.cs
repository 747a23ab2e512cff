namespace Krelo.Combat;

/// <summary>A change to one or more stats that lasts until it is removed.</summary>
public class Bonus(float baseValue, float multiplier) : Stat(baseValue, multiplier)
{
    protected readonly List<Attribute> _parents = [];

    public void AddParent(Attribute parent) => _parents.Add(parent);

    /// <summary>Removes the bonus from a stat after some seconds.</summary>
    public void StartTimer(Attribute parent, float time) => parent.DelayRemoveBonus(time, this);

    protected void CalculateParents()
    {
        foreach (var parent in _parents) parent.Calculate();
    }
}

/// <summary>A bonus that is multiplied by its number of stacks, which begins at 0.</summary>
public class StackBonus(int stack, float baseValue, float multiplier) : Bonus(baseValue, multiplier)
{
    public Action? OnIncreaseStack;
    protected bool _enable;
    protected int _maxStack = stack, _currentStack;

    public bool Enable { get => _enable; set => _enable = value; }
    public int CurrentStack => _currentStack;

    public override float BaseValue { get => _baseValue * _currentStack; set => _baseValue = value; }
    public override float Multiplier { get => _multiplier * _currentStack; set => _multiplier = value; }

    public virtual void IncreaseStack() => OnIncreaseStack?.Invoke();
    public virtual void ResetStack() { }

    protected void Grow()
    {
        if (_currentStack >= _maxStack) return;
        _currentStack++;
        CalculateParents();
    }
}

/// <summary>A stacking bonus that grows with each call.</summary>
public sealed class CountStackBonus : StackBonus
{
    public CountStackBonus(int stack, float baseValue, float multiplier) : base(stack, baseValue, multiplier) => _enable = true;

    public override void IncreaseStack() => Grow();

    public override void ResetStack()
    {
        _currentStack = 0;
        CalculateParents();
    }
}

/// <summary>A stacking bonus that grows with each hit of the hero on an enemy.</summary>
public sealed class StackBonusPlayerEnemy : StackBonus
{
    public StackBonusPlayerEnemy(int stack, float baseValue, float multiplier) : base(stack, baseValue, multiplier)
    {
        _enable = true;
        EventDispatcher.Instance.RegisterListener(EventID.PlayerAttackNormalEnemy, (_, _) => IncreaseStack());
    }

    public override void IncreaseStack() => Grow();
}

/// <summary>A stacking bonus that grows with time. The listener of <see cref="StackBonus.OnIncreaseStack"/> must recalculate the stats.</summary>
public sealed class TimeStackBonus : StackBonus
{
    readonly float _time;

    public TimeStackBonus(float time, int stack, float baseValue, float multiplier) : base(stack, baseValue, multiplier)
    {
        _time = time;
        _enable = true;
    }

    public void Run() => StatTimers.After(_time, IncreaseStack);

    public override void IncreaseStack()
    {
        if (_currentStack >= _maxStack) return;
        _currentStack++;
        Run();
        OnIncreaseStack?.Invoke();
    }
}

/// <summary>Tells which stat has changed, and to what.</summary>
public sealed class StatChangeEventArgs(Data.StatType type, float value) : EventArgs
{
    public Data.StatType Type { get; } = type;
    public float Value { get; } = value;
}
