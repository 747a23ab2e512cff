/*
 * Describes the archer and supplies archer versions of controller, view, spine, skills, moves and
 * sounds. The two move factories and Equip cast the hero to ArcherController, so MakeController
 * must go on returning that type. Equip gives the archer its arrow templates, the points for its
 * combo shots and a hidden object that carries the slide attack.
 */
using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Heroes;

/// <summary>The archer: the longest range of all heroes, best kept away from enemies.</summary>
public sealed class Woad : HeroKind
{
    public override string Name => "Woad";
    public override float Height => 1.84f;
    public override float Width => 0.6f;

    public override TypeAttack Weapon => TypeAttack.Shoot;
    /// <summary>
    /// Between Patina's 8 and Murex's 20.
    /// </summary>
    public override float Reach => 9.5f;
    public override float DashCooldown => 2.5f;
    public override float AutoPauseSeconds => 2.8f;
    public override float[][] WeightsInDuels { get; } = [[0.92f, 0.89f, 0.89f, 0.97f, 0.89f], [1.27f, 1.24f, 1.29f, 1.33f, 1.28f],
        [0.83f, 0.74f, 0.69f, 0.78f, 0.78f], [0.73f, 0.70f, 0.69f, 0.67f, 0.64f], [0.78f, 0.73f, 0.70f, 0.70f, 0.69f]];
    public override float[][] WeightsAsRival { get; } = [[1.10f, 1.10f, 1.10f, 1.26f, 1.17f], [1.67f, 1.57f, 1.59f, 1.59f, 1.44f],
        [1.21f, 1.21f, 1.10f, 1.17f, 1.11f], [0.96f, 0.96f, 0.94f, 0.90f, 0.85f], [0.95f, 0.94f, 0.85f, 0.90f, 0.81f]];
    public override Vector2 Plunge => new(0.6f, 2.6f);
    public override bool UsesFeatherCharm => true;

    public override PlayerController MakeController() => new ArcherController();
    public override PlayerSpineView MakeView() => new ArcherSpineView();
    /// <summary>
    /// Needs the view on the hero beforehand, as it only looks it up.
    /// </summary>
    public override PlayerSpineController MakeSpine(PlayerController hero) => new ArcherSpineController(hero, hero.Get<PlayerSpineView>());
    public override SkillController MakeSkills() => new ArcherSkillController();
    public override AutoPlayerController MakeAutoPlayer(PlayerController hero) => new ShooterAutoController(hero);
    /// <summary>
    /// Attack and jump attack have no override here, unlike Patina's, so they come from HeroKind.
    /// </summary>
    public override NormalMove MakeMove(InputHandler input, PlayerController hero) => new ArcherNormalMove(input, (ArcherController)hero);
    public override SkillMove MakeSkillMove(InputHandler input, PlayerController hero) => new ArcherSkillMove(input, (ArcherController)hero);

    public override void Equip(PlayerController hero, SceneObject thing)
    {
        const int arrows = 5;
        var archer = (ArcherController)hero;
        archer.Equip(thing, BowParts.Arrow, BowParts.Effect);
        archer.chargeShotArrow = BowParts.ChargedArrow;
        archer.multiShotController = BowParts.MultiShot;
        // Creates 2 * 5 = 10 objects, named shoot0 to shoot9, in that order. They get no position
        // here.
        archer.listPosShootCombo = [.. Enumerable.Range(0, 2 * arrows).Select(i => new SceneObject("shoot" + i, thing))];
        var ahead = new SceneObject("slide", thing) { Layer = CollisionLayers.Attacks };
        // Hidden before the shape and the SlideCombo are added, so the slide attack is never shown
        // during this set-up.
        ahead.Hide();
        ahead.Add<BoxShape>(s =>
        {
            // The shape is a trigger on the attack layer, made to notice contact and not to block
            // movement.
            s.IsTrigger = true;
            s.Size = new(0.8f, 1.2f);
            // The positive x moves the box in front of the hero's origin, and the positive y
            // raises it from there.
            s.Offset = new(0.7f, 0.7f);
        });
        // The two refer to each other: the combo gets its archer in the callback, and the archer
        // keeps the combo that Add returns.
        archer.slideCombo = ahead.Add<SlideCombo>(s => s.characterController = archer);
    }

    /// <summary>
    /// The sound bow_many serves three fields, so replacing it changes the fourth attack, the arrow
    /// rain and the jump attack together.
    /// </summary>
    public override PlayerSoundController MakeSounds() => new ArcherSoundController
    {
        s_attack = "bow_release", s_attack_d = "bow_many", s_arrow_rain = "bow_many", s_charge_shot = "bow_strain", s_multi_shot = "string_hum",
        s_slice_combo_start = "grass_slide", s_slice_combo_end = "arrow_burst", s_transform_weapon = "kite_open", s_jump_attack = "bow_many",
    };
}
