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
        (damage, damageMagic, isCrit, crit) = (other.damage, other.damageMagic, other.isCrit, other.crit);
        (isFall, canHurt, isSkill, isPushBack, distancePushBack) = (other.isFall, other.canHurt, other.isSkill, other.isPushBack, other.distancePushBack);
        (characterController, desolatorValue, isMagicArmorResist, reduceDamage) =
            (other.characterController, other.desolatorValue, other.isMagicArmorResist, other.reduceDamage);
    }
}
