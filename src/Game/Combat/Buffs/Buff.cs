using System.Collections;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Changes a character for a while.</summary>
public abstract class Buff : Component
{
    BaseCharacterController? _control;

    /// <summary>Seconds, and how strong it is.</summary>
    protected float time, percent;

    public BaseCharacterController control => _control ??= Get<BaseCharacterController>()!;

    public virtual void Execute(float time, float percent) => (this.time, this.percent) = (time, percent);
    public abstract void Add(float bonus);
    public abstract void Remove();
}

/// <summary>Begins, waits and ends. Begun again, it starts anew.</summary>
public abstract class TimedBuff : Buff
{
    public override void Execute(float time, float percent)
    {
        base.Execute(time, percent);
        Stop(nameof(AddEffect));
        Run(AddEffect());
    }

    /// <summary>It is running.</summary>
    public bool IsOn => IsRunning(nameof(AddEffect));

    /// <summary>It is over now, and leaves nothing behind.</summary>
    public virtual void End()
    {
        StopSequences();
        Remove();
    }

    /// <summary>Takes away what is seen of it.</summary>
    public abstract void ClearEffect();
    protected abstract IEnumerator AddEffect();

    protected IEnumerator For(float bonus)
    {
        Add(bonus);
        yield return Wait.Seconds(time);
        Remove();
    }
}

/// <summary>A buff that shows on its character.</summary>
public abstract class ShownBuff : TimedBuff
{
    public AnimatorEffect effect = new();
    public bool isEffecting { get; protected set; }
}

public abstract class BuffAttack : ShownBuff;
public abstract class BuffDefend : ShownBuff;
public abstract class BuffPoison : ShownBuff;
/// <summary>Turns right and left round.</summary>
public abstract class BuffStuning : ShownBuff;
public abstract class BuffHealth : TimedBuff;
public abstract class BuffSpeed : TimedBuff;
