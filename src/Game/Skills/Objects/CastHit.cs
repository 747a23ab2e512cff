using Krelo.Combat;

namespace Krelo.Skills;

/// <summary>The hits of what a skill puts into the world.</summary>
static class CastHit
{
    /// <summary>A hero's are worked out now, however late they land; an enemy's are fresh each time.</summary>
    public static void Arm(DamageController area, BaseCharacterController caster)
    {
        (area.typePlayer, area.characterController) = (caster.typePlayer, caster);
        area.Object.Tag = caster is PlayerController ? PlayerController.TagPlayerAttack : PlayerController.TagEnemyAttack;
        var shot = area.damage as ShootDamage;
        if (caster is not PlayerController hero)
        {
            if (shot != null) area.damage = null;
            return;
        }
        area.damage = shot ??= new(area);
        shot.Arm(hero.attackMagic, 1, true, false, 1, hero.isDamageFall);
    }
}
