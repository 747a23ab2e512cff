using Krelo.Combat;

namespace Krelo.Spare;

/// <summary>Rolls a hit of an area's owner. In a match, <see cref="NormalDamage"/> does this.</summary>
public interface IGetDamage
{
    DamageAttack GetDamage(DamageController? control);
}

/// <summary>Finds the class that rolls the hits of one side.</summary>
public static class GetDamageFactory
{
    public static IGetDamage GetDamage(TypeCharacter kind)
    {
        if (kind == TypeCharacter.Actor) return new ActorGetDamage();
        if (kind == TypeCharacter.Enemy) return new EnemyGetDamage();
        if (kind != TypeCharacter.Pet) Log.Error("Type move is not exist: " + kind);
        return new PetGetDamage();
    }
}

public sealed class ActorGetDamage : IGetDamage
{
    public DamageAttack GetDamage(DamageController? control) => NormalDamage.Roll(control, TypeCharacter.Actor);
}

public sealed class EnemyGetDamage : IGetDamage
{
    public DamageAttack GetDamage(DamageController? control) => NormalDamage.Roll(control, TypeCharacter.Enemy);
}

public sealed class PetGetDamage : IGetDamage
{
    public DamageAttack GetDamage(DamageController? control) => NormalDamage.Roll(control, TypeCharacter.Pet);
}
