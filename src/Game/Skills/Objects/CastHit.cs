using Krelo.Combat;

namespace Krelo.Skills;

/// <summary>The hits of what a skill puts into the world.</summary>
static class CastHit
{
    /// <summary>A hero's are worked out now, however late they land; an enemy's are fresh each time.</summary>
    public static void Arm(DamageController area, BaseCharacterController caster)
    {
        (area.typePlayer, area.characterController, area.damage) = (caster.typePlayer, caster, null);
        area.Object.Tag = caster is PlayerController ? PlayerController.TagPlayerAttack : PlayerController.TagEnemyAttack;
        if (caster is not PlayerController hero) return;
        area.damage = new ShootDamage(area);
        area.damage.SetDamage([hero.attackMagic, 1f, 1, true, false, 1f, hero.isDamageFall]);
    }
}
