namespace Krelo.Combat;

/// <summary>All buffs that a hero can be under: whatever lies on his object.</summary>
public class PlayerBuffController(PlayerController control)
{
    readonly List<TimedBuff> all = control.Object.GetAllBelow<TimedBuff>(hidden: true);

    public static PlayerBuffController GetInstance(PlayerController control) => new(control);

    public BuffStuning? buffStuning => Find<BuffStuning>();
    public PlayerBuffAttack? buffAttack => Find<PlayerBuffAttack>();
    [Offered] public BuffDefend? buffDefend => Find<BuffDefend>();
    public PlayerBuffSpeed? buffSpeed => Find<PlayerBuffSpeed>();
    [Offered] public BuffHealth? buffHealth => Find<BuffHealth>();
    [Offered] public BuffPoison? buffPoison => Find<BuffPoison>();
    public BuffSpikeArmor? buffSpikeArmor => Find<BuffSpikeArmor>();

    /// <summary>He takes right for left.</summary>
    public bool IsConfused => buffStuning is { isEffecting: true };

    T? Find<T>() where T : TimedBuff
    {
        foreach (var buff in all)
            if (buff is T found) return found;
        return null;
    }

    /// <summary>Takes away what is seen of them. Confusion stays.</summary>
    public virtual void ClearEffect()
    {
        foreach (var buff in all)
            if (buff is not BuffStuning) buff.ClearEffect();
    }

    /// <summary>Ends them all, so that none of them reaches into the next match: also one that was cut short when its hero was hidden.</summary>
    public void End()
    {
        foreach (var buff in all) buff.End();
    }
}
