namespace Krelo.Combat;

/// <summary>Finds the buffs that a hero carries.</summary>
public class PlayerBuffController(PlayerController control)
{
    BuffStuning? _buffStuning;
    PlayerBuffAttack? _buffAttack;
    BuffDefend? _buffDefend;
    PlayerBuffSpeed? _buffSpeed;
    BuffHealth? _buffHealth;
    BuffPoison? _buffPoison;
    BuffSpikeArmor? _buffSpikeArmor;

    public static PlayerBuffController GetInstance(PlayerController control) => new(control);

    public BuffStuning? buffStuning => _buffStuning ??= control.Get<BuffStuning>();
    public PlayerBuffAttack? buffAttack => _buffAttack ??= control.Get<PlayerBuffAttack>();
    public BuffDefend? buffDefend => _buffDefend ??= control.Get<PlayerBuffDefend>();
    public PlayerBuffSpeed? buffSpeed => _buffSpeed ??= control.Get<PlayerBuffSpeed>();
    public BuffHealth? buffHealth => _buffHealth ??= control.Get<PlayerBuffHealth>();
    public BuffPoison? buffPoison => _buffPoison ??= control.Get<PlayerBuffPoison>();
    public BuffSpikeArmor? buffSpikeArmor => _buffSpikeArmor ??= control.Get<BuffSpikeArmor>();

    /// <summary>He takes right for left.</summary>
    public bool IsConfused => buffStuning is { isEffecting: true };

    /// <summary>Takes away what is seen of them. Confusion stays.</summary>
    public virtual void ClearEffect()
    {
        buffAttack?.ClearEffect();
        buffDefend?.ClearEffect();
        buffPoison?.ClearEffect();
        buffSpeed?.ClearEffect();
        buffHealth?.ClearEffect();
        buffSpikeArmor?.ClearEffect();
    }

    /// <summary>Ends them all, so that none of them reaches into the next match: also one that was cut short when its hero was hidden.</summary>
    public void End()
    {
        foreach (TimedBuff? buff in (TimedBuff?[])[buffAttack, buffDefend, buffPoison, buffSpeed, buffSpikeArmor, buffStuning])
        {
            if (!buff) continue;
            buff.StopSequences();
            if (buff is BuffPoison) buff.ClearEffect(); else buff.Remove();
        }
    }
}
