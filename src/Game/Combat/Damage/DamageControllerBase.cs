using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>A hit area. The character that touches it asks it for the hit.</summary>
public abstract class DamageControllerBase : Component
{
    public TypeCharacter typePlayer;
    public BaseCharacterController? characterController;
    public IDamage? damage;
    /// <summary>Whether it hits a whole crowd at once. The splash effects on the targets stay small then.</summary>
    public virtual bool IsWide => false;

    /// <summary>Returns the hit, or null if the area does no damage.</summary>
    public abstract DamageAttack? GetDamage();
}

/// <summary>Works out the hit of an area.</summary>
public interface IDamage
{
    DamageAttack GetDamage();
    void SetDamage(object[] args);
}

/// <summary>Base of the ways to work out a hit.</summary>
public abstract class Damage(DamageControllerBase controller) : IDamage
{
    protected readonly DamageControllerBase controller = controller;

    public abstract DamageAttack GetDamage();
    public abstract void SetDamage(object[] args);
}

/// <summary>Rolls a new hit of the attacker for each touch.</summary>
public sealed class NormalDamage(DamageController area) : Damage(area)
{
    public override DamageAttack GetDamage() => Roll(area, area.typePlayer);
    public override void SetDamage(object[] args) { }

    /// <summary>Rolls a hit of the area's owner, and adapts it to the area and to the owner's side. Without an owner it can't hurt.</summary>
    public static DamageAttack Roll(DamageController? area, TypeCharacter side)
    {
        if (!area || area.characterController is not { } owner) return new();
        var hit = owner.GetDamage(0);
        switch (side)
        {
            case TypeCharacter.Actor:
                hit.characterController = owner;
                hit.isFall |= !hit.isSkill && area.Get<HitArea>() is { KnocksDown: true };
                if (area.usedReduce) hit.damage *= area.reduceDamge;
                break;
            case TypeCharacter.Enemy:
                hit.canHurt = true;
                hit.reduceDamage *= area.share;
                if (area.isChilds) { hit.damage /= area.reduceDamge; hit.isSkill = area.isSkill; }
                break;
            default:
                hit.canHurt = true;
                hit.isSkill = false;
                break;
        }
        return hit;
    }
}

/// <summary>Returns the hit that was set when the projectile was fired.</summary>
public sealed class ShootDamage(DamageControllerBase area) : Damage(area)
{
    static readonly DamageAttack none = new();

    readonly DamageAttack damageAttack = new();

    /// <param name="args">Damage, factor on it, number of bullets, is skill, is critical, critical factor, knocks down.</param>
    public override void SetDamage(object[] args) => SetHit((float)args[0], (float)args[1], (bool)args[3], (bool)args[4], (float)args[5], (bool)args[6]);

    /// <summary>Sets the hit.</summary>
    public void SetHit(float damage, float reduceDamage, bool isSkill, bool isCrit, float crit, bool isFall)
    {
        damageAttack.CopyFrom(none);
        damageAttack.damage = damage;
        damageAttack.reduceDamage = reduceDamage;
        damageAttack.isSkill = isSkill;
        damageAttack.isCrit = isCrit;
        damageAttack.crit = crit;
        damageAttack.isFall = isFall;
        if (controller.characterController is not PlayerController hero)
        {
            Log.Error($"{controller.Object.Name} hits for nobody");
            return;
        }
        damageAttack.characterController = hero;
        damageAttack.canHurt = damage > 0;
    }

    public void PushBack(float distance)
    {
        damageAttack.isPushBack = distance > 0;
        damageAttack.distancePushBack = distance;
    }

    public override DamageAttack GetDamage()
    {
        if (controller.characterController is PlayerController hero) hero.skillController.GetDamageSkillPassive(damageAttack);
        return damageAttack;
    }
}
