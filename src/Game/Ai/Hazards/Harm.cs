using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>What poison, ink, fire and their like do. They are marked as magic, so armour counts only where it is taken off here.</summary>
static class Harm
{
    /// <summary>A share of all the health that a hero can have: armour is worth nothing against it.</summary>
    public static DamageAttack OfHealth(PlayerController hero, float share) => Spell(share * hero.stat.health.GetFinal());

    /// <summary>A share of what a blow of its owner would cost him: all that his armour takes off a blow is taken off here, too.</summary>
    public static DamageAttack OfBlow(BaseCharacterController owner, PlayerController hero, float share) =>
        Spell(share * MathF.Max(0, hero.stat.physicalDefense.GetFinal(owner.stat.physicalDamage.GetFinal())));

    static DamageAttack Spell(float damage) => DamageAttack.Spell(null, damage);
}
