using System.Collections;
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>How a body hurts others, and is hurt.</summary>
public abstract partial class BaseCharacterController
{
    const float FlashTime = 0.15f;

    // ---- its hits

    /// <summary>A normal hit. It is the same record every time: whoever keeps it clones it.</summary>
    public virtual DamageAttack GetDamage(float bonusDamage)
    {
        var value = NewHit();
        value.damage = FightRules.Blow(stat.physicalDamage.GetFinal(), RandNumber.Random(-2, 2), bonusDamage);
        SetCritDamage(value);
        return value;
    }

    protected DamageAttack NewHit()
    {
        roll.Become(empty);
        return roll;
    }

    static readonly DamageAttack empty = new();

    /// <summary>Rolls whether a hit is critical. It can be heard.</summary>
    public void SetIsCrit(DamageAttack attackValue)
    {
        attackValue.isCrit = stat.criticalRate.GetFinal() > RandNumber.Random01();
        if (attackValue.isCrit) attackValue.crit = stat.critical.GetFinal();
        if (!soundController) return;
        if (attackValue.isCrit) soundController.PlayCritDamage(); else soundController.PlayDamage();
    }

    /// <summary>A lobbed shot at a target.</summary>
    public virtual void ShootAttackEleva(Vector2 target)
    {
        if (typeAttack != TypeAttack.Shoot || bullet == "" || !posToShoot) return;
        SmartPool.Instance.Spawn(bullet, posToShoot.WorldPosition).Get<IArrow>()?.ShootRange(target + new Vector2(0, 10), 10);
    }

    public virtual void TakeDamageCharacter(DamageAttack value) => takeDamage?.Execute(value);

    // ---- its health

    public void RecoveryFullHP()
    {
        isDead = false;
        stat.SetFullHp();
    }

    public void AddHealth(float healthValue) => stat.AddHealth(healthValue, posShowLostHp);

    public void ReduceHealth(float healthValue, bool isCrit)
    {
        if (CanHurt) stat.ReduceHealth(healthValue, posShowLostHp, isCrit);
    }

    [Offered] public void AddHealthLoop(float value, float loop, float timeDelayStart, float timeLoop) =>
        changeHealth = Run(HealthLoop(value, loop, timeDelayStart, timeLoop));
    public void ReduceHealthLoop(float value, float loop, float timeDelayStart, float timeLoop) =>
        changeHealth = Run(HealthLoop(-value, loop, timeDelayStart, timeLoop));

    IEnumerator HealthLoop(float value, float loop, float timeDelayStart, float timeLoop)
    {
        yield return Wait.Seconds(timeDelayStart);
        for (int i = 0; i < loop && !isDead; i++)
        {
            if (value < 0) ReduceHealth(-value, false); else AddHealth(value);
            yield return Wait.Seconds(timeLoop);
        }
    }

    public virtual void OnDead()
    {
        isDead = true;
        EndStun();
        changeHealth?.Stop();
    }

    // ---- how it looks when it is hurt

    public void GetHurtColor() => skeletonAnimation.Flash(getHurtColor, Colour.White, FlashTime, hurtAmount);

    public void ClearColorObject()
    {
        skeletonAnimation.FillAmount = 0;
        skeletonAnimation.Tint = defaultColor;
    }
}

/// <summary>A shot that flies to a place by itself.</summary>
public interface IArrow
{
    void ShootRange(Vector2 target, float angle);
}
