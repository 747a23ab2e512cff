using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>A hero who fights from afar. Where his weapon points at the moment of a shot, there it leaves; if somebody stands ahead it
/// is meant for him.</summary>
public abstract class ShooterController : PlayerController
{
    const float Sight = 11, Steep = 0.34f, SteepInAir = 1.3f;

    // ---- what his template sets

    /// <summary>Where a shot begins, and what it flies at: both follow the weapon.</summary>
    public SceneObject posToShotNormal = null!, targetPosition = null!;
    /// <summary>Templates of his shots, and of what is seen around them.</summary>
    public string normalBullet = "", effectBullet = "";

    // ---- how he is now

    /// <summary>He may walk.</summary>
    public bool isCanMove = true;
    /// <summary>The last shot, whatever it was.</summary>
    public NormalBulletMovement? bulletController;

    protected float Side => flipChar ? -1 : 1;

    internal override bool BreakOffBlow()
    {
        if (!base.BreakOffBlow()) return false;
        isCanMove = true;
        return true;
    }

    /// <summary>Takes his marks to the end of his weapon, and turns them to whoever is nearest ahead.</summary>
    protected void Aim(string mark = "tip")
    {
        var from = skeletonAnimation.Mark(mark);
        float steep = grounded ? Steep : SteepInAir, slope = grounded ? 0 : -0.7f;
        if (Nearest(from) is { } somebody)
        {
            var way = (somebody.Get<Shape>()?.Bounds.Centre ?? somebody.PosTargetAttack.WorldPosition) - from;
            slope = Math.Clamp(way.Y / MathF.Max(0.5f, MathF.Abs(way.X)), -steep, steep);
        }
        posToShoot!.WorldPosition = posToShotNormal.WorldPosition = from;
        targetPosition.WorldPosition = from + new Vector2(Side, slope) * Sight;
    }

    BaseCharacterController? Nearest(Vector2 from)
    {
        BaseCharacterController? nearest = null;
        float best = Sight;
        foreach (var enemy in isEnemy ? Battle.Instance.listPlayers : Battle.Instance.listEnemies)
        {
            if (!enemy || enemy.isDead || !enemy.CanHurt) continue;
            float away = (enemy.positionX - from.X) * Side;
            if (away > 0 && away < best) (nearest, best) = (enemy, away);
        }
        return nearest;
    }

    protected static float AngleOf(Vector2 way) => MathF.Atan2(way.Y, way.X) * (180 / MathF.PI);

    /// <summary>Takes a shot from its pool, turned to where it will fly.</summary>
    protected T Take<T>(string template, Vector2 from, Vector2 target) where T : BulletMovement
    {
        var shot = SmartPool.Instance.Spawn(template, from, AngleOf(target - from)).Get<T>()!;
        shot.SetController(this);
        shot.Move(target);
        return shot;
    }

    /// <summary>Takes an effect from its pool. One that points somewhere points where the weapon does.</summary>
    protected T TakeEffect<T>(Vector2 at, bool points) where T : WeaponEffectController
    {
        float angle = points ? AngleOf((targetPosition.WorldPosition - posToShoot!.WorldPosition) * new Vector2(Side, 1)) * Side : 0;
        var thing = SmartPool.Instance.Spawn(effectBullet, at, angle);
        thing.IsFlipped = flipChar;
        var effect = thing.Get<T>()!;
        effect.SetController(this);
        return effect;
    }

    /// <summary>Shots keep nothing of what makes blows hurt: they roll for themselves.</summary>
    public override void UpdateDamagePassive(DamageAttack value) => value.canHurt = !inputHandler.isDash;

    /// <summary>His marks, his shots and his effects.</summary>
    internal void Equip(SceneObject thing, string bullet, string effect)
    {
        (posToShotNormal, targetPosition) = (new("posToShotNormal", thing), new("targetPosition", thing));
        (normalBullet, effectBullet) = (bullet, effect);
    }
}
