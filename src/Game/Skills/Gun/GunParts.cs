/*
 * Registers four templates under the names by which GunnerController's shots are spawned: the
 * normal bullet, the rocket, the slowing streamers and the shared effect. Each factory must add
 * the components that the spawning code later asks for.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Registers the templates of Patina's projectiles and their effects.</summary>
public static class GunParts
{
    public const string Bullet = "Shot/Firework", JetRocket = "Shot/JetRocket", Slow = "Shot/Streamer", Effect = "Shot/GunEffect";

    static readonly string[] fireworks = ["props/firework-red", "props/firework-gold", "props/firework-plum"];

    public static void Register(Stage stage)
    {
        // Shared by all calls of the factory below, so that the bullets made take the drawings in
        // turn: red, gold, plum, then red again.
        int made = 0;
        stage.Templates.Register(Bullet, () =>
            ShotTemplates.Shot<NormalBulletMovement>(fireworks[made++ % fireworks.Length], new(0.6f, 0.34f), 17, 0.62f, "fuse_trail",
            shot => shot.effectController = Effect));
        stage.Templates.Register(JetRocket, () =>
            ShotTemplates.Shot<JetRocketMovement>("props/firework-gold", new(0.1f, 0.1f), 15, 0.5f, "rocket_trail", rocket => rocket.Object.Tag = ""));
        stage.Templates.Register(Slow, () =>
        {
            var thing = ShotTemplates.Shot<JetRocketMovement>("", new(0.8f, 1.8f), 13, 0.75f, "streamers", _ => { });
            thing.Tag = "BulletSlow";
            // ShootSlowBullet fetches this component without a null check, so the template can't
            // do without it.
            thing.Add<ShooterSlowController>();
            return thing;
        });
        stage.Templates.Register(Effect, () =>
        {
            var thing = ShotTemplates.Effect<BulletEffectController>();
            var rocket = new SceneObject("rocket", thing).Add<Prop>(p =>
            {
                p.Drawing = "props/rocket";
                p.Order = DrawLayers.Effects - 1;
                p.IsCentred = true;
            });
            // Stays hidden until PlayNormalRocketEffect shows it.
            rocket.Object.Hide();
            // Without this link the effect would still work, but its rocket would never appear, as
            // its uses skip null.
            thing.Get<BulletEffectController>()!.rocket = rocket;
            return thing;
        });
    }
}
