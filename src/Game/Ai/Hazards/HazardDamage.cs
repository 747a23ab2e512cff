using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>Damage of poison, ink, fire and the like. These hits count as magic, so armour must be taken into account here if it should count.</summary>
static class HazardDamage
{
    /// <summary>Damage of a share of the hero's maximum health. Armour doesn't count.</summary>
    public static DamageAttack OfHealth(PlayerController hero, float share) => Spell(share * hero.stat.health.GetFinal());

    /// <summary>Damage of a share of the owner's normal hit, after the hero's armour.</summary>
    public static DamageAttack OfHit(BaseCharacterController owner, PlayerController hero, float share) =>
        Spell(share * MathF.Max(0, hero.stat.physicalDefense.GetFinal(owner.stat.physicalDamage.GetFinal())));

    static DamageAttack Spell(float damage) => DamageAttack.MagicHit(owner: null, damage);
}
