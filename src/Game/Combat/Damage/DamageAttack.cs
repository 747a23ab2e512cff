namespace Krelo.Combat;

/// <summary>One hit on its way from the attacker to the target.</summary>
public class DamageAttack
{
    public float damage;
    /// <summary>Additional damage from the attacker's passive magic.</summary>
    public float damageMagic;
    public bool isCrit;
    /// <summary>Damage factor of a critical hit.</summary>
    public float crit;
    /// <summary>Whether it knocks an enemy down.</summary>
    public bool isFall;
    /// <summary>Whether the hit counts at all.</summary>
    public bool canHurt;
    /// <summary>Whether magic resistance reduces it, instead of armour.</summary>
    public bool isSkill;
    public bool isPushBack;
    public float distancePushBack;
    public BaseCharacterController? characterController;
    /// <summary>Damage that ignores armour.</summary>
    public float desolatorValue;
    /// <summary>Whether the target's magic armour ignores it.</summary>
    public bool isMagicArmorResist;
    /// <summary>Factor on the damage that armour leaves of a normal hit; 1 is all of it. Skill damage ignores it.</summary>
    public float reduceDamage;

    /// <summary>Creates a normal hit, which armour reduces. Records created by the constructor do no damage until they are filled in.</summary>
    public static DamageAttack NormalHit(BaseCharacterController? owner, float damage) =>
        new() { characterController = owner, damage = damage, canHurt = true, reduceDamage = 1, crit = 1 };

    /// <summary>Creates a hit that only magic resistance reduces.</summary>
    public static DamageAttack MagicHit(BaseCharacterController? owner, float damage)
    {
        var hit = NormalHit(owner, damage);
        hit.isSkill = true;
        return hit;
    }

    public virtual DamageAttack Clone() => (DamageAttack)MemberwiseClone();

    /// <summary>Copies another hit into this record, without allocating.</summary>
    public void CopyFrom(DamageAttack other)
    {
        damage = other.damage;
        damageMagic = other.damageMagic;
        isCrit = other.isCrit;
        crit = other.crit;
        isFall = other.isFall;
        canHurt = other.canHurt;
        isSkill = other.isSkill;
        isPushBack = other.isPushBack;
        distancePushBack = other.distancePushBack;
        characterController = other.characterController;
        desolatorValue = other.desolatorValue;
        isMagicArmorResist = other.isMagicArmorResist;
        reduceDamage = other.reduceDamage;
    }
}
