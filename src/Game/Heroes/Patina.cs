/*
 * Describes the hero with the gun and replaces the standard move, skill, attack and jump attack
 * with gunner versions. Those four cast the hero to GunnerController, as Equip does, so they
 * depend on MakeController returning that type. MakeSpine in turn reads the view that has been put
 * on the hero. Equip fills in the projectile templates and adds a component for one animation.
 */
using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Heroes;

/// <summary>The firework maker: her gun keeps a crowd at a distance and has several modes.</summary>
public sealed class Patina : HeroKind
{
    public override string Name => "Patina";
    public override float Height => 1.88f;
    public override float Width => 0.66f;

    public override TypeAttack Weapon => TypeAttack.Shoot;
    /// <summary>
    /// Less than Woad's 9.5, though both heroes use TypeAttack.Shoot and the same auto player
    /// class.
    /// </summary>
    public override float Reach => 8;
    public override float DashCooldown => 2;
    public override float AutoPauseSeconds => 3;
    /// <summary>
    /// The rows are built once for each instance and handed out by reference, so a change made by
    /// one reader is seen by the next.
    /// </summary>
    public override float[][] WeightsInDuels { get; } = [[0.81f, 0.81f, 0.88f, 1.18f, 1.00f], [1.21f, 1.24f, 1.37f, 1.68f, 1.45f],
        [0.76f, 0.74f, 0.78f, 1.01f, 0.89f], [0.78f, 0.72f, 0.72f, 0.80f, 0.82f], [0.76f, 0.70f, 0.68f, 0.81f, 0.83f]];
    public override float[][] WeightsAsRival { get; } = [[1.23f, 1.31f, 1.33f, 1.63f, 1.52f], [1.86f, 1.87f, 2.03f, 2.23f, 1.91f],
        [1.21f, 1.33f, 1.34f, 1.60f, 1.35f], [1.14f, 1.17f, 1.15f, 1.17f, 1.15f], [1.16f, 1.18f, 1.13f, 1.19f, 1.09f]];
    public override Vector2 Plunge => new(-1.6f, 3.4f);    // the recoil lifts her

    public override PlayerController MakeController() => new GunnerController();
    public override PlayerSpineView MakeView() => new GunnerSpineView();
    /// <summary>
    /// The view must already be on the hero, because it is fetched here and not created.
    /// </summary>
    public override PlayerSpineController MakeSpine(PlayerController hero) => new GunnerSpineController(hero, hero.Get<PlayerSpineView>());
    public override SkillController MakeSkills() => new GunnerSkillController();
    public override AutoPlayerController MakeAutoPlayer(PlayerController hero) => new ShooterAutoController(hero);
    /// <summary>
    /// The cast runs when the move is created, so a wrong controller type fails at once and not in
    /// the middle of a fight.
    /// </summary>
    public override NormalMove MakeMove(InputHandler input, PlayerController hero) => new GunnerNormalMove(input, (GunnerController)hero);
    public override SkillMove MakeSkillMove(InputHandler input, PlayerController hero) => new GunnerSkillMove(input, (GunnerController)hero);
    public override Combat.Attack MakeAttack(InputHandler input, PlayerController hero) => new GunnerAttack(input, (GunnerController)hero);
    public override JumpAttack MakeJumpAttack(InputHandler input, PlayerController hero) => new GunnerJumpAttack(input, (GunnerController)hero);

    public override void Equip(PlayerController hero, SceneObject thing)
    {
        var gunner = (GunnerController)hero;
        // The bullet and the effect go in through the gunner's own Equip, while the two special
        // projectiles are set directly as fields.
        gunner.Equip(thing, GunParts.Bullet, GunParts.Effect);
        gunner.jetRocket = GunParts.JetRocket;
        gunner.slowBullet = GunParts.Slow;
        // The callback sets the component up with a single animation name and the event name
        // save_pos. Both must match the names in the hero's animation data.
        thing.Add<CheckOutGateCharacterEndAnim>(c => { c.nameAnim = ["dash_laser"]; c.e_SavePos = "save_pos"; });
    }

    /// <summary>
    /// Each call creates a new controller with its sound names filled in. Two skills share
    /// firework_rise, so replacing that sound changes both.
    /// </summary>
    public override PlayerSoundController MakeSounds() => new GunnerSoundController
    {
        s_attack = "gun_pistol", s_change_gun = "gun_reload", s_skill_combo_shot = "gun_rapid", s_skill_bullet_rain = "firework_rise",
        s_skill_bullet_rain_explode = "firework_pop",
        s_skill_laser = "laser_shot", s_skill_mega_bomb = "rocket_launch", s_skill_mega_bomb_fly = "firework_rise", s_walk = "step_earth",
        s_bullet_shell = "tube_drop",
    };
}
