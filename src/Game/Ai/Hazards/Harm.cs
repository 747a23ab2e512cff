using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>Hits that are marked as magic: what armour is worth against them is taken off beforehand.</summary>
static class Harm
{
    /// <summary>A share of all the health that a hero can have.</summary>
    public static DamageAttack OfHealth(PlayerController hero, float share) => Spell(share * hero.stat.health.GetFinal());

    /// <summary>A share of what a blow of its owner would cost him.</summary>
    public static DamageAttack OfBlow(BaseCharacterController owner, PlayerController hero, float share) =>
        Spell(share * MathF.Max(0, hero.stat.physicalDefense.GetFinal(owner.stat.physicalDamage.GetFinal())));

    static DamageAttack Spell(float damage) => DamageAttack.Spell(null, damage);
}
