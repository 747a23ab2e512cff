/*
 * Assembles the scene objects of projectiles and weapon effects. Shot joins a trigger box, a body
 * without gravity, a hit area and the movement component T; Effect joins a sound controller and an
 * effect component.
 */
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Builds the templates of projectiles and their effects.</summary>
static class ShotTemplates
{
    /// <summary>Builds a projectile with a drawing, a hit area and a trail.</summary>
    public static SceneObject Shot<T>(string drawing, Vector2 size, float speed, float life, string trail, Action<T> setUp) where T : BulletMovement, new()
    {
        var thing = new SceneObject("shot") { Layer = CollisionLayers.Attacks, Tag = PlayerController.TagPlayerAttack };
        thing.Add<BoxShape>(s => { s.IsTrigger = true; s.Size = size; });
        thing.Add<Body>(b => { b.GravityScale = 0; b.FixedRotation = true; });
        if (drawing != "") thing.Add<Prop>(p =>
        {
            p.Drawing = drawing;
            p.Order = DrawLayers.Effects - 1;
            p.IsCentred = true;
        });
        thing.Add<HitArea>();
        // JetRocketMovement overrides SetController to do nothing, so it can fly with a null
        // damageController.
        var box = typeof(T) == typeof(JetRocketMovement) ? null : thing.Add<ShooterDamageController>();
        thing.Add<T>(shot =>
        {
            shot.damageController = box;
            shot.speed = speed;
            shot.lifeTime = life;
            shot.trail = trail;
            // Runs last, so a caller can replace the speed, lifetime or trail set above.
            setUp(shot);
        });
        return thing;
    }

    public static SceneObject Effect<T>() where T : WeaponEffectController, new()
    {
        var thing = new SceneObject("effect");
        // WeaponEffectController looks this up in OnCreate; without it, PlayAudioFile returns
        // without a sound.
        thing.Add<SoundController>();
        thing.Add<T>();
        return thing;
    }
}
