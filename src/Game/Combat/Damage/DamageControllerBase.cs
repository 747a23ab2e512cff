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
    DamageAttack damageAttack = new();

    /// <param name="args">Damage, share left of it, bullets, is it a skill, is it critical, critical factor, does it knock down.</param>
    public override void SetDamage(object[] args)
    {
        damageAttack = new()
        {
            damage = (float)args[0], reduceDamage = (float)args[1], isSkill = (bool)args[3], isCrit = (bool)args[4], crit = (float)args[5], isFall = (bool)args[6],
        };
        if (controller.characterController is not PlayerController hero)
        {
            Log.Error("Non player in damage");
            return;
        }
        damageAttack.characterController = hero;
        damageAttack.canHurt = damageAttack.damage > 0;
    }

    public override DamageAttack GetDamage()
    {
        if (controller.characterController is PlayerController hero) hero.skillController.GetDamageSkillPassive(damageAttack);
        return damageAttack;
    }
}
