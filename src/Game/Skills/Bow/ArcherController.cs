/*
 * Turns clip events and skill calls into the arrows, effects, hit areas and sounds of a bow hero.
 * ArcherSkillController stores a skill's damage and then calls a PlaySkill method, which sets
 * typeShoot and starts a clip. ArcherSpineController passes the events of that clip to ShootEvent
 * and SoundEvent, and ShootNow chooses the shot by typeShoot. The falling arrows of the rain and
 * the seven of the multi-shot don't wait for those events: a coroutine and a spawned
 * MultiShotController time them. The slide runs on track 5 and ends through
 * PlaySkillSlideComboEnd.
 */
using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>What Woad's bow shoots at the moment. Clip events only say when an arrow leaves.</summary>
public enum ArcherSkillType
{
    /// <summary>
    /// The values serve two purposes: typeShoot holds one as the state of the bow, and ShootEffect
    /// takes one to choose an effect, so AttackC or SlideComboEnd can be passed without changing
    /// the state.
    /// </summary>
    None, Normal, AttackA, AttackC, AttackD, ArrowRain, ChargeShot, MultiShot, SlideCombo, TyphoonBlow, GodOfWind, ShootPower, SlideComboEnd,
}

/// <summary>Woad in a match.</summary>
public sealed class ArcherController : ShooterController
{
    public enum ArcherSmokeType { None, Smoke, SmokeJump, SmokeLanding, SmokeSkillShootByFoot, SmokeSkillSlideCombo }

    const string Slide = "eff_skill_slice_combo_start", SlideMiddle = "eff_skill_slice_combo_middle", SlideEnd = "skill_slice_combo_end",
        MultiShotStart = "skill_multi_shot_start";
    const float RainHeight = 10, RainTargetHeight = 4;
    /// <summary>Factor on the damage of each arrow in a fan of arrows, because an enemy nearby is hit by all of them.</summary>
    const float FanDamageFactor = 0.42f;

    // ---- set by the template

    public string chargeShotArrow = "", multiShotController = "";
    /// <summary>Pairs of start and target for arrows that are shot at once.</summary>
    public SceneObject[] listPosShootCombo = [];
    /// <summary>Ends the slide at the first enemy.</summary>
    public SlideCombo slideCombo = null!;

    // ---- current state

    public ArrowEffectController? effectController;
    /// <summary>
    /// The skill methods set it, ShootNow reads it when an arrow leaves, and ArcherSpineController
    /// returns it to Normal when a clip on track 1 that doesn't loop ends.
    /// </summary>
    public ArcherSkillType typeShoot = ArcherSkillType.Normal;

    public ArcherSkillController archerSkills => (ArcherSkillController)skillController;
    public ArcherSoundController? archerSounds => soundController as ArcherSoundController;
    static ObjectDataManager Tables => ObjectDataManager.Instance;

    // ---- clip events

    public void ShootEvent(string animName, string eventName)
    {
        switch (eventName)
        {
            case "shoot_normal": ShootNow(animName); break;
            case "eff_smoke_skill_shoot_by_foot": SmokeEffect(ArcherSmokeType.SmokeSkillShootByFoot); break;
            case "eff_tu_nang_luong": Flash(ArcherSkillType.ChargeShot); break;
            case Slide or SlideMiddle: ShowSlideWave(eventName == Slide); break;
            case "eff_smoke_skill_slice_combo": SmokeEffect(ArcherSmokeType.SmokeSkillSlideCombo); break;
            case "eff_skill_arrow_rain": Flash(ArcherSkillType.ArrowRain); break;
            case "eff_skill_shoot_power":
                Flash(ArcherSkillType.ShootPower);
                // The multi-shot clip also releases a fan of five ordinary arrows here; they roll
                // normal hits and don't use the damage of the skill.
                if (animName == MultiShotStart) ShootAttackCombo(5, ArcherSkillType.Normal);
                break;
            case "eff_skill_slice_combo_end": Flash(ArcherSkillType.SlideComboEnd); break;
            case "eff_smoke_landing": SmokeEffect(ArcherSmokeType.SmokeLanding); break;
            case "eff_smoke_jump": SmokeEffect(ArcherSmokeType.SmokeJump); break;
            case "cast": Effects.Show("typhoon_woad", default, on: Object); break;
            case "eff_skill_transform_weapon_tu_nang_luong": EffectOnBow().PlayEffectTransformWeaponPower(); break;
            case "eff_skill_transform_weapon_expo": EffectOnBow().PlayEffectTransformWeaponExpo(); break;
        }
    }

    void ShootNow(string animName)
    {
        Aim();
        switch (typeShoot)
        {
            // In state Normal the clip decides: five arrows for attack_d, jump_middle_attack and
            // the end of a slide, three for attack_e, and a single one for other clips. The end of
            // a slide gets here because PlaySkillSlideComboEnd has already reset typeShoot.
            case ArcherSkillType.Normal when animName is "attack_d" or "jump_middle_attack" or SlideEnd: ShootAttackCombo(5, ArcherSkillType.Normal); break;
            case ArcherSkillType.Normal when animName == "attack_e": ShootAttackCombo(3, ArcherSkillType.Normal); break;
            case ArcherSkillType.Normal:
                ShootNormal(posToShotNormal, targetPosition, ArcherSkillType.Normal);
                ShootEffect(posToShoot!, animName == "attack_c" ? ArcherSkillType.AttackC : ArcherSkillType.Normal);
                break;
            case ArcherSkillType.ArrowRain: ShootUp(); break;
            case ArcherSkillType.ChargeShot: ChargeShot(targetPosition); break;
            case ArcherSkillType.SlideCombo: ShootAttackCombo(5, ArcherSkillType.Normal); break;
        }
    }

    /// <summary>Shoots the rising arrows of the arrow rain. Each hits with the full damage of the skill; those that come down are created separately.</summary>
    void ShootUp()
    {
        // The target lies 3 ahead and 9 up, so the middle arrow climbs at about 72 degrees; Side
        // turns the offset to the hero's side.
        targetPosition.WorldPosition = posToShoot!.WorldPosition + new Vector2(Side * 3, 9);
        ShootAttackCombo(5, ArcherSkillType.ArrowRain);
    }

    public void SoundEvent(string animName, string eventName)
    {
        if (archerSounds is not { } sounds) return;
        switch (eventName)
        {
            case "sfx_transform_weapon": sounds.PlayTransformWeapon(); break;
            case "sfx_multi_shot": sounds.PlayMultiShot(); break;
            case "sfx_arrow_rain": sounds.PlayArrowRain(); break;
            case "sfx_slice_combo_end": sounds.PlaySliceComboEnd(); break;
            // The jump clip shares the event sfx_attack_normal, so its guarded case has to come
            // before the general one.
            case "sfx_attack_normal" when animName == "jump_middle_attack": sounds.PlayJumpAttack(); break;
            case "sfx_attack_normal" or "sfx_attack_c": sounds.PlayAttack(); break;
            case "sfx_charge_shot": sounds.PlayChargeShot(); break;
            case "sfx_attack_d": sounds.PlayAttackD(); break;
            case "sfx_slice_combo_start": sounds.PlaySliceComboStart(); break;
        }
    }

    // ---- arrows

    public void ShootNormal(SceneObject start, SceneObject target, ArcherSkillType type)
    {
        var arrow = SpawnShot<NormalBulletMovement>(normalBullet, PointBlank.Start(this, start.WorldPosition), target.WorldPosition);
        bulletController = arrow;
        // ArrowRain and Normal are the accepted types. Another type still spawns an arrow, but
        // logs an error and leaves it without a call of SetDamage.
        switch (type)
        {
            case ArcherSkillType.ArrowRain:
                arrow.damageController!.SetDamage(archerSkills.damageSkillArrowRain.MagicDamage, reduceDamage: 1, numberBullet: 1, isSkillDamage: true,
                    isCanCrit: false, crit: 1, canFall: false);
                break;
            case ArcherSkillType.Normal:
                // Each arrow makes its own roll, so the arrows of one fan can differ in damage and
                // critical hits.
                var hit = RollNormalHit();
                UpdateDamagePassive(hit);
                arrow.damageController!.SetDamage(hit.damage, hit.reduceDamage, 1, isSkillDamage: false, hit.isCrit, hit.crit, hit.isFall);
                break;
            default: Log.Error("Type is not exist"); break;
        }
    }

    /// <summary>Shoots several arrows at once, spread like a fan.</summary>
    public void ShootAttackCombo(int numBullet, ArcherSkillType type)
    {
        // The factor goes through the shared field, because ShootNormal has no parameter for it.
        // Arrows of type ArrowRain pass a fixed 1 and aren't reduced.
        float whole = reduceDamage;
        if (type == ArcherSkillType.Normal) reduceDamage *= FanDamageFactor;
        var from = posToShoot!.WorldPosition;
        var way = targetPosition.WorldPosition - posToShoot.WorldPosition;
        // Each arrow needs two entries, so a list of 6 allows three arrows even if five are asked
        // for, and an empty list allows none.
        for (int k = 0; k < numBullet && 2 * k + 1 < listPosShootCombo.Length; k++)
        {
            const float apart = 6.5f * Angles.ToRadians, between = 0.07f;
            // k = 0 to 4 gives the steps 0, 1, -1, 2, -2, hence angles of 0, 6.5, -6.5, 13 and -13
            // degrees, and starts at most 0.14 above or below the middle.
            int step = k % 2 == 0 ? -k / 2 : (k + 1) / 2;  // starts in the middle, so that three arrows are symmetric, too
            listPosShootCombo[2 * k].WorldPosition = from + new Vector2(0, step * between);
            // Side flips the sense of rotation, so that a positive step tilts the arrow upward
            // whether the hero faces right or left.
            listPosShootCombo[2 * k + 1].WorldPosition = from + Vector2.Transform(way, Matrix3x2.CreateRotation(step * apart * Side));
            ShootNormal(listPosShootCombo[2 * k], listPosShootCombo[2 * k + 1], type);
        }
        // Without this, the reduction would pile up with each fan: 0.42 of the damage, then about
        // 0.18.
        reduceDamage = whole;
        ShootEffect(posToShoot, ArcherSkillType.ArrowRain);
    }

    /// <summary>Shoots an arrow that goes through all targets and knocks them back.</summary>
    public void ChargeShot(SceneObject target)
    {
        var arrow = SpawnShot<ChargeShotMovement>(chargeShotArrow, PointBlank.Start(this, posToShoot!.WorldPosition), target.WorldPosition);
        arrow.damageController!.SetDamage(archerSkills.damageSkillChargeShot.MagicDamage, reduceDamage: 1, numberBullet: 1, isSkillDamage: true,
            isCanCrit: false, crit: 1, isDamageFall);
        arrow.damageController.PushBack(Tables.statsSkillChargeShot.DistancePushBack);
    }

    public void MultiShot()
    {
        // The spawned object shoots on its own clock and keeps the damage passed here, so a later
        // change of damageSkillMultiShot doesn't reach it.
        var thing = SmartPool.Instance.Spawn(multiShotController, transformPosAnim!.WorldPosition);
        thing.IsFlipped = flipChar;
        thing.Get<MultiShotController>()!.PlayMultiShot(this, archerSkills.damageSkillMultiShot.MagicDamage, flipChar);
    }

    public void ShootArrowRain() => Run(ArrowRain());

    /// <summary>
    /// Drops NumberBullet arrows, one per frame, then waits TimeStepShoot, and repeats this
    /// NumberTurn times; 3 turns of 5 arrows make 15.
    /// </summary>
    IEnumerator ArrowRain()
    {
        var rain = Tables.statsSkillArrowRain;
        // Side, place and ground are taken once, when the coroutine starts, so the rain stays
        // where it was cast even if the hero turns or walks on.
        float side = Side, first = transformPosAnim!.WorldPosition.X, ground = Battle.Instance.groundY;
        yield return Wait.Seconds(rain.TimeFirstShoot);
        for (int turn = 0; turn < rain.NumberTurn; turn++)
        {
            for (int i = 0; i < rain.NumberBullet; i++)
            {
                // For example, with DistanceHero 2, StepDistance 0.5, a random 4 and side -1, the
                // arrow falls at first - 4.
                float x = first + (rain.DistanceHero + rain.StepDistance * RandNumber.Random(0, rain.SkillArea)) * side;
                var arrow = SpawnShot<NormalBulletMovement>(normalBullet, new(x, ground + RainHeight), new(x, ground + RainTargetHeight));
                arrow.damageController!.SetDamage(archerSkills.damageSkillArrowRain.MagicDamage, reduceDamage: 1, numberBullet: 1, isSkillDamage: true,
                    isCanCrit: false, crit: 1, canFall: false);
                arrow.typeNormalBullet = TypeNormalBullet.ArrowRain;
                yield return null;
            }
            yield return Wait.Seconds(rain.TimeStepShoot);
        }
    }

    // ---- effects

    void Flash(ArcherSkillType type)
    {
        Aim();
        ShootEffect(posToShoot!, type);
    }

    public void ShootEffect(SceneObject start, ArcherSkillType type)
    {
        var effect = effectController = SpawnEffect<ArrowEffectController>(start.WorldPosition, points: true);
        switch (type)
        {
            case ArcherSkillType.AttackC: effect.PlayerShootNormalAttackC(); break;
            case ArcherSkillType.ArrowRain: effect.PlayEffectArrowRain(); break;
            case ArcherSkillType.ChargeShot: effect.PlayKeepPower(); break;
            case ArcherSkillType.SlideCombo: break;
            case ArcherSkillType.ShootPower:
                effect.PlayShootPower();
                if (typeShoot is not (ArcherSkillType.ChargeShot or ArcherSkillType.MultiShot))
                    Log.Error("typeShoot: " + typeShoot);
                break;
            case ArcherSkillType.SlideComboEnd:
                effect.PlaySlideComboEnd();
                // The damage is set before the box opens, so that the first contact already
                // carries it.
                SetSlideDamage(effect.arrowDamage.Damage);
                effect.SetEnableBox(nameof(effect.arrowDamage));
                break;
            default: effect.PlayerShootNormalAttackA(); break;
        }
    }

    /// <summary>
    /// Both waves and the closing effect share damageSkillSlideCombo, which UseSkillIndex has
    /// already multiplied by RateLastShot.
    /// </summary>
    void SetSlideDamage(ShooterDamageController box) => box.SetDamage(archerSkills.damageSkillSlideCombo.MagicDamage, reduceDamage: 1, numberBullet: 1,
        isSkillDamage: true, isCanCrit: false, crit: 1, canFall: false);

    ArrowEffectController EffectOnBow()
    {
        Aim();
        var effect = SpawnEffect<ArrowEffectController>(posToShoot!.WorldPosition, points: false);
        effect.FollowPlace(posToShoot);
        return effect;
    }

    /// <summary>Shows the wave that a slide pushes ahead, and activates its hit area.</summary>
    void ShowSlideWave(bool begins)
    {
        var effect = SpawnEffect<ArrowEffectController>(transformPosAnim!.WorldPosition, points: false);
        effect.FollowPlace(transformPosAnim);
        if (begins) effect.PlayEffectSlideComboStart(); else effect.PlayEffectSlideComboMidle();
        SetSlideDamage((begins ? effect.slideComboStartDamage : effect.slideComboMiddleDamage).Damage);
        effect.SetEnableBox(begins ? nameof(effect.slideComboStartDamage) : nameof(effect.slideComboMiddleDamage));
    }

    public void SmokeEffect(ArcherSmokeType type)
    {
        var effect = effectController = SpawnEffect<ArrowEffectController>(transformPosAnim!.WorldPosition, points: false);
        switch (type)
        {
            case ArcherSmokeType.Smoke: effect.PlaySmoke(); break;
            case ArcherSmokeType.SmokeJump: effect.PlaySmokeJump(); break;
            case ArcherSmokeType.SmokeLanding: effect.PlaySmokeLanding(); break;
            case ArcherSmokeType.SmokeSkillShootByFoot: effect.PlaySmokeShootByFoot(); break;
            case ArcherSmokeType.SmokeSkillSlideCombo: effect.PlaySmokeSkillSliceCombo(); break;
            default:
                Log.Error("Type is not exist: " + type);
                effect.FinishedMove();
                break;
        }
    }

    // ---- skills

    public void PlaySkillArrowRain(SkillDataInGame item)
    {
        // The clip's shoot_normal releases the rising arrows through ShootUp, while the coroutine
        // started next drops the falling ones on its own schedule.
        Play(item, ArcherSkillType.ArrowRain);
        ShootArrowRain();
    }

    /// <summary>
    /// The arrow leaves later, when the clip sends shoot_normal and ShootNow finds ChargeShot in
    /// typeShoot.
    /// </summary>
    public void PlaySkillChargeShot(SkillDataInGame item) => Play(item, ArcherSkillType.ChargeShot);

    public void PlaySkillMultiShot(SkillDataInGame item)
    {
        Play(item, ArcherSkillType.MultiShot);
        MultiShot();
    }

    public void PlaySkillTyphoonBlow(SkillDataInGame item) => Play(item, ArcherSkillType.TyphoonBlow);

    void Play(SkillDataInGame item, ArcherSkillType type)
    {
        // The state is set before the clip starts, so that an event at its very beginning already
        // finds it. The track matters as well: EndAnimation resets typeShoot for track 1.
        typeShoot = type;
        spineController.SetAnimation(1, item.SkillBase!.NameAnimChar, isLoop: false);
    }

    public void PlaySkillSlideComboStart(SkillDataInGame item)
    {
        typeShoot = ArcherSkillType.SlideCombo;
        // The slide uses track 5, and its clip has to be archerView.a_slide_land, because
        // EndAnimation recognises the end of the slide by that name.
        spineController.ClearTrack(5);
        spineController.SetAnimation(5, item.SkillBase!.NameAnimChar, isLoop: false);
        // Showing the area also marks the slide as running: PlaySkillSlideComboEnd returns at once
        // while it is hidden.
        slideCombo.Object.Show();
    }

    /// <summary>Ends the slide with a jump and a shot, because it has met an enemy or its clip is over. Further calls are ignored.</summary>
    public void PlaySkillSlideComboEnd()
    {
        if (!slideCombo.Object.IsShown) return;
        // Hiding comes first, so that a second call, such as the end of the clip after a touch,
        // stops at the check above and doesn't restart the closing clip.
        slideCombo.Object.Hide();
        DeactivateHitAreas();
        typeShoot = ArcherSkillType.Normal;
        ((ArcherSpineController)spineController).PlaySkillSlideComboEnd();
    }
}
