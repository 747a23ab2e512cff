using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Makes an area hurt: whoever touches it asks it for its hit.</summary>
public abstract class DamageControllerBase : Component
{
    public TypeCharacter typePlayer;
    public BaseCharacterController? characterController;
    public IDamage? damage;
    /// <summary>Strikes a whole crowd, and that is seen: the splashes on each of them stay small.</summary>
    public virtual bool IsWide => false;

    /// <summary>The hit, or nothing if it carries none.</summary>
    public abstract DamageAttack? GetDamage();
}

/// <summary>Works out the hit of an area.</summary>
public interface IDamage
{
    DamageAttack GetDamage();
    void SetDamage(object[] args);
}

/// <summary>The base of all rules for hits.</summary>
public abstract class Damage(DamageControllerBase controller) : IDamage
{
    protected readonly DamageControllerBase controller = controller;
    protected IGetDamage? _getDamage;
    protected DamageAttack? _damageAttack;

    public abstract DamageAttack GetDamage();
    public abstract void SetDamage(object[] args);
}

/// <summary>Asks the attacker for a fresh hit each time.</summary>
public sealed class NormalDamage(DamageController area) : Damage(area)
{
    public override DamageAttack GetDamage()
    {
        _getDamage = GetDamageFactory.GetDamage(area.typePlayer);
        return _damageAttack = _getDamage.GetDamage(area);
    }

    public override void SetDamage(object[] args) { }
}

/// <summary>Hands out one hit that was worked out when the shot was fired.</summary>
public sealed class ShootDamage(DamageControllerBase area) : Damage(area)
{
    static readonly DamageAttack none = new();

    readonly DamageAttack damageAttack = new();

    /// <param name="args">Damage, share left of it, bullets, is it a skill, is it critical, critical factor, does it knock down.</param>
    public override void SetDamage(object[] args) => Arm((float)args[0], (float)args[1], (bool)args[3], (bool)args[4], (float)args[5], (bool)args[6]);

    /// <summary>Replaces the hit by another one.</summary>
    public void Arm(float damage, float reduceDamage, bool isSkill, bool isCrit, float crit, bool isFall)
    {
        damageAttack.Become(none);
        (damageAttack.damage, damageAttack.reduceDamage, damageAttack.isSkill) = (damage, reduceDamage, isSkill);
        (damageAttack.isCrit, damageAttack.crit, damageAttack.isFall) = (isCrit, crit, isFall);
        if (controller.characterController is not PlayerController hero)
        {
            Log.Error($"{controller.Object.Name} hits for nobody");
            return;
        }
        (damageAttack.characterController, damageAttack.canHurt) = (hero, damage > 0);
    }

    public void PushBack(float distance) => (damageAttack.isPushBack, damageAttack.distancePushBack) = (distance > 0, distance);

    public override DamageAttack GetDamage()
    {
        if (controller.characterController is PlayerController hero) hero.skillController.GetDamageSkillPassive(damageAttack);
        return damageAttack;
    }
}
