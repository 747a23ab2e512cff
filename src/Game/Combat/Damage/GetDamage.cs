
/*
 * Turns a hit area's touch into a hit suited to the attacker's side. GetDamageFactory picks a
 * stateless, shared roller by side; the roller takes a hit from the area's owner, changes that
 * record in place and returns it. Without an area or owner it returns an empty record, whose
 * canHurt is false.
 */
namespace Krelo.Combat;

/// <summary>Rolls the hit of an area's owner.</summary>
public interface IGetDamage
{
    DamageAttack GetDamage(DamageController? control);
}

/// <summary>Chooses how to roll a hit by the side of the attacker.</summary>
public static class GetDamageFactory
{
    static readonly ActorGetDamage actor = new();
    static readonly EnemyGetDamage enemy = new();
    static readonly PetGetDamage pet = new();

    public static IGetDamage GetDamage(TypeCharacter kind)
    {
        switch (kind)
        {
            case TypeCharacter.Actor: return actor;
            case TypeCharacter.Enemy: return enemy;
            case TypeCharacter.Pet: return pet;
            default:
                // An unknown side is logged and rolled as a pet's, so the caller still gets a
                // roller.
                Log.Error("Type move is not exist: " + kind);
                return pet;
        }
    }
}

/// <summary>Rolls the hits of heroes.</summary>
public sealed class ActorGetDamage : IGetDamage
{
    public DamageAttack GetDamage(DamageController? control)
    {
        if (!control || control.characterController is not { } owner) return new();
        var value = owner.GetDamage(0);
        value.characterController = owner;
        // A fall the owner rolled stays; otherwise a non-skill hit needs a BlowArea on the same
        // object, with Push of at least 2 and no shot.
        value.isFall |= !value.isSkill && control.Get<BlowArea>() is { Fells: true };
        if (control.usedReduce) value.damage *= control.reduceDamge;
        return value;
    }
}

/// <summary>Rolls the hits of enemies.</summary>
public sealed class EnemyGetDamage : IGetDamage
{
    public DamageAttack GetDamage(DamageController? control)
    {
        if (!control || control.characterController is not { } owner) return new();
        var value = owner.GetDamage(0);
        value.canHurt = true;
        value.reduceDamage *= control.share;
        // Damage 30 with reduceDamge 3 gives 10 per area; reduceDamge must not be zero here.
        if (control.isChilds) (value.damage, value.isSkill) = (value.damage / control.reduceDamge, control.isSkill);
        return value;
    }
}

/// <summary>Rolls the hits of companions.</summary>
public sealed class PetGetDamage : IGetDamage
{
    public DamageAttack GetDamage(DamageController? control)
    {
        if (!control || control.characterController is not { } owner) return new();
        var value = owner.GetDamage(0);
        (value.canHurt, value.isSkill) = (true, false);
        return value;
    }
}
