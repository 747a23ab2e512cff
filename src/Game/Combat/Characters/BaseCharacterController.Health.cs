/*
 * Rolls the hits that a character deals and applies damage and healing to it. An attacker's hit is
 * built by GetDamage in the single record roll, which NewHit resets, and a hit on this character
 * goes through TakeDamageCharacter to its TakeDamage part. Changes of health reach stat either at
 * once or step by step through HealthLoop. The sequence of the latest loop is kept in
 * changeHealth, so that OnDead can stop it.
 */
using System.Collections;
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Dealing and taking damage.</summary>
public abstract partial class BaseCharacterController
{
    const float FlashTime = 0.15f;

    // ---- dealing hits

    /// <summary>Rolls a normal hit. The next call reuses the same record: clone it to keep it.</summary>
    public virtual DamageAttack GetDamage(float bonusDamage)
    {
        var value = NewHit();
        value.damage = FightRules.HitDamage(stat.physicalDamage.GetFinal(), RandNumber.Random(-2, 2), bonusDamage);
        SetCritDamage(value);
        return value;
    }

    /// <summary>
    /// Resets the shared record, so that a critical flag or factor from the previous hit can't leak
    /// into this one.
    /// </summary>
    protected DamageAttack NewHit()
    {
        roll.CopyFrom(empty);
        return roll;
    }

    static readonly DamageAttack empty = new();

    /// <summary>Rolls whether the hit is critical, and plays its sound.</summary>
    public void SetIsCrit(DamageAttack attackValue)
    {
        // The comparison is strict, so a rate of 0 gives no critical hits. The roll comes before
        // the sound check, so a character without sounds can still land one.
        attackValue.isCrit = stat.criticalRate.GetFinal() > RandNumber.Random01();
        if (attackValue.isCrit) attackValue.crit = stat.critical.GetFinal();
        if (!soundController) return;
        if (attackValue.isCrit) soundController.PlayCritDamage(); else soundController.PlayDamage();
    }

    /// <summary>Fires a projectile in a high arc at the target, if the character is a shooter.</summary>
    public virtual void ShootAttackEleva(Vector2 target)
    {
        if (typeAttack != TypeAttack.Shoot || bullet == "" || !posToShoot) return;
        SmartPool.Instance.Spawn(bullet, posToShoot.WorldPosition).Get<IArrow>()?.ShootRange(target + new Vector2(0, 10), 10);
    }

    public virtual void TakeDamageCharacter(DamageAttack value) => takeDamage?.Execute(value);

    // ---- health

    public void RecoveryFullHP()
    {
        isDead = false;
        stat.SetFullHp();
    }

    public void AddHealth(float healthValue) => stat.AddHealth(healthValue, posShowLostHp);

    public void ReduceHealth(float healthValue, bool isCrit)
    {
        // Damage is dropped while CanHurt is false, also each step of a damage loop; healing has
        // no such check.
        if (CanHurt) stat.ReduceHealth(healthValue, posShowLostHp, isCrit);
    }

    [PublicApi] public void AddHealthLoop(float value, float loop, float timeDelayStart, float timeLoop) =>
        changeHealth = Run(HealthLoop(value, loop, timeDelayStart, timeLoop));
    public void ReduceHealthLoop(float value, float loop, float timeDelayStart, float timeLoop) =>
        changeHealth = Run(HealthLoop(-value, loop, timeDelayStart, timeLoop));

    IEnumerator HealthLoop(float value, float loop, float timeDelayStart, float timeLoop)
    {
        yield return Wait.Seconds(timeDelayStart);
        // A fractional count rounds up: 2.5 gives three steps, for i = 0, 1 and 2. Checking isDead
        // after each wait also ends a loop that changeHealth no longer refers to because a newer
        // one replaced it.
        for (int i = 0; i < loop && !isDead; i++)
        {
            if (value < 0) ReduceHealth(-value, isCrit: false); else AddHealth(value);
            yield return Wait.Seconds(timeLoop);
        }
    }

    public virtual void OnDead()
    {
        isDead = true;
        EndStun();
        changeHealth?.Stop();
    }

    // ---- colours when hurt

    public void GetHurtColor() => skeletonAnimation.Flash(getHurtColor, Colour.White, FlashTime, hurtAmount);

    public void ClearColorObject()
    {
        skeletonAnimation.FillAmount = 0;
        skeletonAnimation.Tint = defaultColor;
    }
}

/// <summary>A projectile that flies to a given position.</summary>
public interface IArrow
{
    void ShootRange(Vector2 target, float angle);
}
