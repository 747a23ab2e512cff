using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>All stats of a character in a match. They are created anew each time it enters.</summary>
public abstract class StatController
{
    public PhysicalDamage physicalDamage = null!;
    public PhysicalDefense physicalDefense = null!;
    public AttackSpeed attackSpeed = null!;
    public MoveSpeed moveSpeed = null!;
    public Attribute critical = null!;
    public CriticalRate criticalRate = null!;
    /// <summary>Null for companions, which can't be hurt.</summary>
    public Health health = null!;
    public CritResistance critResistance = null!;
    public MagicResistance magicResistance = null!;
    public DodgeAttack dodgeAttack = null!;
    public BlockDamage blockDamage = null!;
    public HpToDamageLoop? hpToDamageLoop;
    public Gungnir? gungnir;

    public virtual void Reset() => gungnir?.Reset();
    public virtual void Dead() => gungnir?.Dead();

    public void SetFullHp() => health.Hp = health.GetFinal();

    public void ReduceHealth(float value, SceneObject? posToShow, bool isCrit)
    {
        health.Minus(value);
        if (posToShow) Battle.Instance.SetHpLostInMap(posToShow.WorldPosition, -value, isCrit, this);
    }

    /// <summary>Whether the character is dead and can't be healed any more.</summary>
    bool IsOwnerDead => health.Controller is { isDead: true };

    public void AddHealth(float value, SceneObject? posToShow)
    {
        if (IsOwnerDead) return;
        health.Add(value);
        if (posToShow) Battle.Instance.SetHpGainInMap(posToShow.WorldPosition, value);
    }

    public void AddPercentHealth(float percent, SceneObject? posToShow)
    {
        if (IsOwnerDead) return;
        float value = health.GetFinal() * percent;
        health.AddPercent(percent);
        Log.Info($"Healed by {percent:P0}, {value}: now {health.FinalValue}");
        if (posToShow) Battle.Instance.SetHpGainInMap(posToShow.WorldPosition, value);
    }

    [PublicApi] public void ReducePercentHealth(float percent, SceneObject? posToShow)
    {
        float value = health.GetFinal() * percent;
        health.MinusPercent(percent);
        Log.Info($"Lost {percent:P0} of his health, {value}: now {health.FinalValue}");
        if (posToShow) Battle.Instance.SetHpLostInMap(posToShow.WorldPosition, -value, isCrit: false);
    }

    /// <summary>Called when this character has hit a hero: a crown charm of the hero may lower its stats.</summary>
    public void OnAttackToPlayerController(PlayerController hero)
    {
        if (hero.statPlayer.ancientCrown is not { Enable: true } crown) return;
        crown.AddTo(physicalDamage);
        crown.AddTo(physicalDefense);
        crown.AddTo(health);
        crown.IncreaseStack();
    }
}
