using System.Collections;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Changes a character for a limited time.</summary>
public abstract class Buff : Component
{
    BaseCharacterController? _control;

    /// <summary>Duration in seconds, and strength as a share: 0.2 is 20 %.</summary>
    protected float time, percent;

    public BaseCharacterController control => _control ??= Get<BaseCharacterController>()!;

    public virtual void Execute(float time, float percent)
    {
        this.time = time;
        this.percent = percent;
    }

    public abstract void Add(float bonus);
    public abstract void Remove();
}

/// <summary>A buff that ends after its duration. Executing it again restarts it.</summary>
public abstract class TimedBuff : Buff
{
    public override void Execute(float time, float percent)
    {
        base.Execute(time, percent);
        Stop(nameof(AddEffect));
        Run(AddEffect());
    }

    /// <summary>Ends the buff now and undoes its changes.</summary>
    public virtual void End()
    {
        StopSequences();
        Remove();
    }

    /// <summary>Removes the visual effect. Some buffs lose their strength with it.</summary>
    public abstract void ClearEffect();
    protected abstract IEnumerator AddEffect();

    protected IEnumerator ApplyUntilEnd(float bonus)
    {
        Add(bonus);
        yield return Wait.Seconds(time);
        Remove();
    }
}

/// <summary>A buff with a visual effect on its character.</summary>
public abstract class ShownBuff : TimedBuff
{
    public AnimatorEffect effect = new();
    public bool isEffecting { get; protected set; }
}

public abstract class BuffAttack : ShownBuff;
public abstract class BuffDefend : ShownBuff;
public abstract class BuffPoison : ShownBuff;
/// <summary>Confusion: swaps left and right.</summary>
public abstract class BuffStuning : ShownBuff;
public abstract class BuffHealth : TimedBuff;
public abstract class BuffSpeed : TimedBuff;
