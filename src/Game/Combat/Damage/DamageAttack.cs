namespace Krelo.Combat;

/// <summary>One hit on its way from an attacker to whom it meets.</summary>
public class DamageAttack
{
    public float damage;
    /// <summary>The part that the attacker's passive magic adds.</summary>
    public float damageMagic;
    public bool isCrit;
    /// <summary>What a critical hit is multiplied by.</summary>
    public float crit;
    /// <summary>Knocks an enemy down.</summary>
    public bool isFall;
    public bool canHurt;
    /// <summary>Only magic resistance helps against it.</summary>
    public bool isSkill;
    public bool isPushBack;
    public float distancePushBack;
    public BaseCharacterController? characterController;
    public float desolatorValue;
    /// <summary>The victim's magic armour doesn't answer it.</summary>
    public bool isMagicArmorResist;
    /// <summary>Share of the damage that is left of a physical hit.</summary>
    public float reduceDamage;

    /// <summary>A normal hit that armour answers. A record made by hand hurts nobody until it is told to.</summary>
    public static DamageAttack Blow(BaseCharacterController? owner, float damage) =>
        new() { characterController = owner, damage = damage, canHurt = true, reduceDamage = 1, crit = 1 };

    /// <summary>A hit that only magic resistance answers.</summary>
    public static DamageAttack Spell(BaseCharacterController? owner, float damage)
    {
        var hit = Blow(owner, damage);
        hit.isSkill = true;
        return hit;
    }

    public virtual DamageAttack Clone() => (DamageAttack)MemberwiseClone();

    /// <summary>Becomes the same hit as another one, without a new record.</summary>
    public void Become(DamageAttack other)
    {
        (damage, damageMagic, isCrit, crit) = (other.damage, other.damageMagic, other.isCrit, other.crit);
        (isFall, canHurt, isSkill, isPushBack, distancePushBack) = (other.isFall, other.canHurt, other.isSkill, other.isPushBack, other.distancePushBack);
        (characterController, desolatorValue, isMagicArmorResist, reduceDamage) =
            (other.characterController, other.desolatorValue, other.isMagicArmorResist, other.reduceDamage);
    }
}
