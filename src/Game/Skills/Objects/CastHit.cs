using Krelo.Combat;

namespace Krelo.Skills;

/// <summary>Sets up the hits of objects that skills create.</summary>
static class CastHit
{
    /// <summary>The hit of a hero is worked out now, however late it lands; for an enemy, each touch rolls a new one.</summary>
    public static void SetHit(DamageController area, BaseCharacterController caster)
    {
        area.typePlayer = caster.typePlayer;
        area.characterController = caster;
        area.Object.Tag = caster is PlayerController ? PlayerController.TagPlayerAttack : PlayerController.TagEnemyAttack;
        var shot = area.damage as ShootDamage;
        if (caster is not PlayerController hero)
        {
            if (shot != null) area.damage = null;
            return;
        }
        area.damage = shot ??= new(area);
        shot.SetHit(hero.attackMagic, reduceDamage: 1, isSkill: true, isCrit: false, crit: 1, hero.isDamageFall);
    }
}
