/*
 * Describes the hero who fights with ink, and supplies the mage versions of controller, view,
 * spine, skills and sounds. These belong together: MakeSpine needs the view on the hero, and Equip
 * needs the controller that MakeController creates. Equip then hands that controller its
 * projectile templates, position markers, effect names and animation event names.
 */
using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Heroes;

/// <summary>The fortune teller: her ink follows its targets, and her skills leave areas that go on doing damage.</summary>
public sealed class Murex : HeroKind
{
    public override string Name => "Murex";
    public override float Height => 1.5f;
    public override float Width => 0.8f;

    public override float Reach => 20;
    public override float DashCooldown => 3;
    public override float AutoPauseSeconds => 2.6f;
    public override float[][] WeightsInDuels { get; } = [[0.97f, 0.89f, 0.92f, 1.05f, 0.93f], [1.16f, 1.10f, 1.17f, 1.25f, 1.17f],
        [0.80f, 0.74f, 0.72f, 0.79f, 0.76f], [0.72f, 0.64f, 0.62f, 0.63f, 0.58f], [0.74f, 0.66f, 0.64f, 0.72f, 0.66f]];
    public override float[][] WeightsAsRival { get; } = [[1.24f, 1.26f, 1.30f, 1.30f, 1.26f], [1.69f, 1.62f, 1.73f, 1.77f, 1.58f],
        [1.23f, 1.24f, 1.16f, 1.27f, 1.13f], [1.05f, 1.06f, 1.03f, 1.03f, 0.90f], [1.04f, 1.07f, 1.00f, 1.02f, 0.95f]];
    /// <summary>
    /// A positive y lifts her a little, where Madder and Gamboge are driven down.
    /// </summary>
    public override Vector2 Plunge => new(0.4f, 1.6f);

    public override PlayerController MakeController() => new MageController();
    public override PlayerSpineView MakeView() => new MageSpineView();
    /// <summary>
    /// Takes the view from the hero, so the result of MakeView must be attached before this is
    /// called.
    /// </summary>
    public override PlayerSpineController MakeSpine(PlayerController hero) => new MageSpineController(hero, hero.Get<PlayerSpineView>());
    public override SkillController MakeSkills() => new MageSkillController();
    /// <summary>
    /// The same auto player as for the close-range heroes, here combined with a Reach of 20.
    /// </summary>
    public override AutoPlayerController MakeAutoPlayer(PlayerController hero) => new AutoSlashController(hero);

    public override void Equip(PlayerController hero, SceneObject thing)
    {
        // Creates a named marker on the hero's object, at an offset in that object's space.
        SceneObject Mark(string name, float x, float y) => new(name, thing) { Position = new(x, y) };
        // The cast throws for a controller that isn't a MageController, so MakeController and
        // Equip have to change together.
        var mage = (MageController)hero;
        mage.mageBullet = InkParts.Bolt;
        mage.mageBulletGod = InkParts.GodlyBolt;
        mage.skillFireSpiritPrefab = InkParts.Candle;
        mage.skillEarthSpiritPrefab = InkParts.Sit;
        mage.skillWindPrefab = InkParts.Draught;
        mage.skillBlackHolePrefab = InkParts.Inkwell;
        mage.skillChaosPrefab = InkParts.Spill;
        mage.animationStartFire = "candle_light";
        mage.posTargetSkill = Mark("posTargetSkill", 0, 0);
        mage.posTargetSkillFireSpirit = Mark("posTargetSkillFireSpirit", 1.2f, 2.3f);
        mage.posTargetSkillBlackHole = Mark("posTargetSkillBlackHole", 4, 0);
        // The same offset as posTargetSkillFireSpirit but a separate object. Change both if the
        // effect and the target are to stay together.
        mage.posEffectStartFire = Mark("posEffectStartFire", 1.2f, 2.3f);
        mage.effectAttackA = "flick_murex";
        mage.effectAttackB = "flick_murex";
        mage.effectAttackC = "flick_murex";
        mage.effectAttackD = "flick_big_murex";
        // Without a figure or its kind the method ends here, and the event names below keep their
        // previous values. Assignments that don't depend on the figure therefore belong above this
        // line.
        if (thing.Get<Figure>()?.Kind is not { } kind) return;
        // Each event name is looked up under the name of the field that receives it, so a renamed
        // role in the figure has to be renamed here too.
        mage.e_AttackA = kind.Role("e_AttackA");
        mage.e_AttackB = kind.Role("e_AttackB");
        mage.e_AttackC = kind.Role("e_AttackC");
        mage.e_AttackD = kind.Role("e_AttackD");
        mage.e_SpawnFireSpirit = kind.Role("e_SpawnFireSpirit");
        mage.e_SpawnBlackHole = kind.Role("e_SpawnBlackHole");
        mage.e_SpawnEarth = kind.Role("e_SpawnEarth");
        (mage.e_SpawnChaos, mage.e_SpawnWind) = (kind.Role("e_SpawnChaos"), kind.Role("e_SpawnWind"));
        // One entry for each moment listed under this role. Two moments give two markers with
        // different names, both at (0.8, 1).
        mage.dataPosEventShots = [.. kind.Roles("dataPosEventShots").Select(moment => new DataPosEventShot(Mark(moment, 0.8f, 1), moment))];
    }

    public override string Swing => "ladle_flick";
    public override string HeavySwing => "ladle_flick";
    public override PlayerSoundController MakeSounds() => new MageSoundController();
}
