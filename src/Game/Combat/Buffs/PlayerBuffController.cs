namespace Krelo.Combat;

/// <summary>Gives access to all buffs on a hero's object.</summary>
public class PlayerBuffController(PlayerController control)
{
    readonly List<TimedBuff> all = control.Object.GetAllInDescendants<TimedBuff>(hidden: true);

    public static PlayerBuffController GetInstance(PlayerController control) => new(control);

    public BuffStuning? buffStuning => Find<BuffStuning>();
    public PlayerBuffAttack? buffAttack => Find<PlayerBuffAttack>();
    [PublicApi] public BuffDefend? buffDefend => Find<BuffDefend>();
    public PlayerBuffSpeed? buffSpeed => Find<PlayerBuffSpeed>();
    [PublicApi] public BuffHealth? buffHealth => Find<BuffHealth>();
    [PublicApi] public BuffPoison? buffPoison => Find<BuffPoison>();
    public BuffSpikeArmor? buffSpikeArmor => Find<BuffSpikeArmor>();

    /// <summary>Whether left and right are swapped for the hero.</summary>
    public bool IsConfused => buffStuning is { isEffecting: true };

    T? Find<T>() where T : TimedBuff
    {
        foreach (var buff in all)
            if (buff is T found) return found;
        return null;
    }

    /// <summary>Removes the visual effects of all buffs except confusion.</summary>
    public virtual void ClearEffect()
    {
        foreach (var buff in all)
            if (buff is not BuffStuning) buff.ClearEffect();
    }

    /// <summary>Ends all buffs, so that none reaches into the next match. This includes buffs whose timer stopped when the hero was hidden.</summary>
    public void End()
    {
        foreach (var buff in all) buff.End();
    }
}
