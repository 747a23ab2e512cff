using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Base of the heroes with ranged weapons. A shot begins at the tip of the weapon and is aimed at the nearest enemy ahead.</summary>
public abstract class ShooterController : PlayerController
{
    const float AimDistance = 11, MaxSlope = 0.34f, MaxSlopeInAir = 1.3f;

    // ---- set by the template

    /// <summary>Start and target of a shot. Both follow the weapon.</summary>
    public SceneObject posToShotNormal = null!, targetPosition = null!;
    /// <summary>Templates of the projectiles, and of the effects around them.</summary>
    public string normalBullet = "", effectBullet = "";

    // ---- current state

    /// <summary>Whether the hero may walk.</summary>
    public bool isCanMove = true;
    /// <summary>The last projectile that was fired.</summary>
    public NormalBulletMovement? bulletController;

    protected float Side => flipChar ? -1 : 1;

    internal override bool CancelAttack()
    {
        if (!base.CancelAttack()) return false;
        isCanMove = true;
        return true;
    }

    /// <summary>Moves the start of shots to the tip of the weapon, and aims at the nearest enemy ahead.</summary>
    protected void Aim(string mark = "tip")
    {
        var from = skeletonAnimation.PositionOf(mark);
        float steep = grounded ? MaxSlope : MaxSlopeInAir, slope = grounded ? 0 : -0.7f;
        if (Nearest(from) is { } character)
        {
            var way = (character.Get<Shape>()?.Bounds.Centre ?? character.PosTargetAttack.WorldPosition) - from;
            slope = Math.Clamp(way.Y / MathF.Max(0.5f, MathF.Abs(way.X)), -steep, steep);
        }
        posToShoot!.WorldPosition = posToShotNormal.WorldPosition = from;
        targetPosition.WorldPosition = from + new Vector2(Side, slope) * AimDistance;
    }

    BaseCharacterController? Nearest(Vector2 from)
    {
        BaseCharacterController? nearest = null;
        float best = AimDistance;
        foreach (var enemy in isEnemy ? Battle.Instance.listPlayers : Battle.Instance.listEnemies)
        {
            if (!enemy || enemy.isDead || !enemy.CanHurt) continue;
            float away = (enemy.positionX - from.X) * Side;
            if (away > 0 && away < best) { nearest = enemy; best = away; }
        }
        return nearest;
    }

    /// <summary>Takes a projectile from its pool and sends it to a target.</summary>
    protected T SpawnShot<T>(string template, Vector2 from, Vector2 target) where T : BulletMovement
    {
        var shot = SmartPool.Instance.Spawn(template, from, Angles.Of(target - from)).Get<T>()!;
        shot.SetController(this);
        shot.Move(target);
        return shot;
    }

    /// <summary>Takes an effect from its pool. If it <paramref name="points"/>, it is turned like the weapon.</summary>
    protected T SpawnEffect<T>(Vector2 at, bool points) where T : WeaponEffectController
    {
        float angle = points ? Angles.Of((targetPosition.WorldPosition - posToShoot!.WorldPosition) * new Vector2(Side, 1)) * Side : 0;
        var thing = SmartPool.Instance.Spawn(effectBullet, at, angle);
        thing.IsFlipped = flipChar;
        var effect = thing.Get<T>()!;
        effect.SetController(this);
        return effect;
    }

    /// <summary>The effects of passive skills are added when a projectile hits, not when it is fired.</summary>
    public override void UpdateDamagePassive(DamageAttack value) => value.canHurt = !inputHandler.isDash;

    /// <summary>Creates the start and target of shots, and sets the templates.</summary>
    internal void Equip(SceneObject thing, string bullet, string effect)
    {
        posToShotNormal = new("posToShotNormal", thing);
        targetPosition = new("targetPosition", thing);
        (normalBullet, effectBullet) = (bullet, effect);
    }
}
