/*
 * Turns clip events into shots, effects and sounds. ShootEvent picks the action by event and clip
 * name, and for the normal event ShootNow goes on by typeShoot. Projectiles carry their own damage
 * box, while laser, flame, rain and bomb do damage through the hit areas of a
 * BulletEffectController. Damage is set before an area opens or a rocket starts. Flames and other
 * held effects are kept in muzzleEffects and follow posToShoot, which OnLateUpdate keeps at the
 * tip of the gun.
 */
using System.Numerics;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Patina in a match. What her gun fires depends on its mode; clip events say when.</summary>
public sealed class GunnerController : ShooterController
{
    /// <summary>Mode of the gun.</summary>
    public enum AttackType { None, Normal, Combo, Rain, Laser, MegaBomb, FlameThrower, SlowBullet }

    /// <summary>
    /// Two kinds of names: Shoot, ShootSkill and Smoke are compared with events, but Rain, MegaBomb
    /// and DashLaser with clips.
    /// </summary>
    const string Shoot = "shoot_normal", ShootSkill = "shoot_skill", Smoke = "smoke", Rain = "skill_bullet_rain", MegaBomb = "skill_mega_bomb",
        DashLaser = "dash_laser";

    // ---- set by the template

    public string jetRocket = "", slowBullet = "";

    // ---- current state

    /// <summary>Whether the mode of the gun is changing.</summary>
    public bool isChangeGun;
    /// <summary>
    /// Read by ShootNow, by the attack actions and by the walk during skills, so a change alters
    /// all of them at once.
    /// </summary>
    public AttackType typeShoot = AttackType.Normal;
    /// <summary>
    /// The effect of the latest ShootEffect only; each shot replaces it.
    /// </summary>
    public BulletEffectController? effectController;

    /// <summary>Effects that follow the muzzle, such as the flame.</summary>
    readonly List<BulletEffectController> muzzleEffects = [];
    BaseCharacterController? _eController;

    /// <summary>
    /// The cast throws for any other skill controller, while a missing or different sound
    /// controller only gives null and silence.
    /// </summary>
    public GunnerSkillController gunnerSkills => (GunnerSkillController)skillController;
    public GunnerSoundController? gunnerSounds => soundController as GunnerSoundController;
    static ObjectDataManager Tables => ObjectDataManager.Instance;

    /// <summary>The first enemy of the match.</summary>
    public BaseCharacterController? eController => _eController = Battle.Instance.listEnemies.Count > 0 ? Battle.Instance.listEnemies[0] : null;

    // ---- clip events

    public void ShootEvent(string animName, string eventName)
    {
        // Other events, and a skill event from any other clip, do nothing.
        switch (eventName)
        {
            case Shoot: ShootNow(animName); break;
            case ShootSkill when animName == Rain:
                // Aim comes before the shots, which read the places of muzzle and target. The same
                // order holds in the other shooting cases.
                Aim();
                ShootEffect(AttackType.Rain);
                ShootSlowBullet();
                ShootBulletRain();
                break;
            case ShootSkill when animName == MegaBomb:
                Aim();
                ShootEffect(AttackType.MegaBomb);
                ShootRocket();
                break;
            case Smoke: SmokeEffect(); break;
        }
    }

    void ShootNow(string animName)
    {
        Aim();
        switch (typeShoot)
        {
            case AttackType.Combo:
                ShootNormal(AttackType.Combo);
                ShootEffect(AttackType.Combo);
                break;
            // No projectile here: the effect itself does the damage.
            case AttackType.Laser or AttackType.FlameThrower: ShootEffect(typeShoot); break;
            default:
                // The rain clip can also send the normal event. Its bullet then gets rain damage
                // but the normal muzzle effect, since ShootEffect with Rain would launch another
                // jet rocket.
                ShootNormal(animName == Rain ? AttackType.Rain : AttackType.Normal);
                ShootEffect(AttackType.Normal);
                break;
        }
    }

    public void SoundEvent(string animName, string eventName)
    {
        if (gunnerSounds is not { } sounds) return;
        switch (eventName)
        {
            // During the laser dash this case is skipped and the same event falls to the next one,
            // which plays the laser sound.
            case "sound_attack_normal" when animName != DashLaser: sounds.PlayAttack(); break;
            case "sound_attack_normal" or "sound_skill_laser": sounds.PlaySkillLaser(); break;
            case "sound_skill_combo_shot": sounds.PlaySkillComboShot(); break;
            case "sound_skill_bullet_rain": sounds.PlaySkillBulletRain(); break;
            case "sound_skill_mega_boom": sounds.PlaySkillMegaBomb(); break;
            case "sound_change_gun": sounds.PlayChangeGun(); break;
        }
    }

    // ---- shots

    /// <summary>Fires one projectile along the barrel.</summary>
    public void ShootNormal(AttackType type)
    {
        var shot = SpawnShot<NormalBulletMovement>(normalBullet, PointBlank.Start(this, posToShotNormal.WorldPosition), targetPosition.WorldPosition);
        bulletController = shot;
        var box = shot.damageController!;
        switch (type)
        {
            // Must stand before the plain Normal case. A shot during a dash does no damage and
            // isn't counted by theLastBullet.
            case AttackType.Normal when inputHandler.isDash:
                box.SetDamage(damageAttack: 0, reduceDamage: 0, numberBullet: 1, isSkillDamage: false, isCanCrit: false, crit: 0, canFall: false);
                break;
            case AttackType.Normal:
                statPlayer.theLastBullet.IncreaseBullet();
                var hit = GetDamage(0);
                box.SetDamage(hit.damage, hit.reduceDamage, numberBullet: 1, isSkillDamage: false, hit.isCrit, hit.crit, canFall: false);
                break;
            case AttackType.Combo:
                box.SetDamage(gunnerSkills.damageSkillComboShoot.MagicDamage, reduceDamage: 1, Tables.statsSkillComboShoot.NumberBullet, isSkillDamage: true,
                    isCanCrit: false, crit: 1, canFall: false);
                shot.typeNormalBullet = TypeNormalBullet.Combo;
                break;
            case AttackType.Rain:
                // The whole skill's damage goes into one bullet: 20 magic damage with NumberBullet
                // 5 makes 100. That is why numberBullet is 1 here, unlike in the combo.
                box.SetDamage(gunnerSkills.damageSkillBigBang.MagicDamage * Tables.statsSkillBigBang.NumberBullet, reduceDamage: 1, numberBullet: 1,
                    isSkillDamage: true, isCanCrit: false, crit: 0, canFall: true);
                break;
        }
    }

    /// <summary>Shows the muzzle effect of a shot. The laser and the flame consist of nothing else, so here it also does the damage.</summary>
    public void ShootEffect(AttackType type)
    {
        var effect = effectController = SpawnEffect<BulletEffectController>(posToShoot!.WorldPosition, points: type != AttackType.FlameThrower);
        switch (type)
        {
            case AttackType.Normal or AttackType.Combo: effect.PlayerShootNormal(); break;
            case AttackType.Rain:
                // The muzzle effect of the rain also launches the harmless rocket, so callers
                // needn't do it.
                ShootJetRocket();
                effect.PlayShootSkillEffect();
                break;
            case AttackType.MegaBomb: effect.PlayShootSkillEffect(); break;
            case AttackType.Laser:
                effect.PlayLaserEffect();
                // Set before the area opens, so that a reused effect can't hit with the values of
                // an earlier shot. In a dash the area still opens, but with damage 0.
                effect.laserController.Damage.SetDamage(inputHandler.isDash ? 0 : gunnerSkills.damageSkillUltraTechnology.MagicDamage, reduceDamage: 1,
                    numberBullet: 1, isSkillDamage: false, isCanCrit: false, crit: 1, canFall: false);
                effect.SetEnableBox(type);
                break;
            case AttackType.FlameThrower:
                // Enters the flame in muzzleEffects, where RemoveFlameThrower finds it when she
                // turns.
                HoldAtMuzzle(effect);
                effect.PlayFlameThrowerEffect();
                effect.flameThrowerController.Damage.SetDamage(gunnerSkills.damageSkillFlameThrower.MagicDamage, reduceDamage: 1, numberBullet: 1,
                    isSkillDamage: true, isCanCrit: false, crit: 1, canFall: false);
                effect.SetEnableBox(type);
                break;
        }
    }

    /// <summary>Height from which the shells of the bullet rain fall, in units.</summary>
    const float ShellHeight = 7;

    public void ShootBulletRain() => Run(BulletRain());

    System.Collections.IEnumerator BulletRain()
    {
        var rain = Tables.statsSkillBigBang;
        // Read once, so the rain keeps its place and direction even if she walks on or turns
        // round.
        float side = Side, first = transformPosAnim!.WorldPosition.X;
        yield return Wait.Seconds(rain.TimeFirstShoot);
        for (int i = 0; i < rain.NumberBullet; i++)
        {
            // With the hero at 10, DistanceHero 2, StepDistance 1 and a draw of 3, the shell lands
            // at 15 if side is 1, and at 5 if it is -1. Each drop runs by itself, so the next one
            // doesn't wait for the fall.
            Run(DropShells(first + (rain.DistanceHero + rain.StepDistance * RandNumber.Random(0, rain.SkillArea)) * side, rain.NumberBullet));
            yield return Wait.Seconds(rain.TimeStepShoot);
        }
    }

    System.Collections.IEnumerator DropShells(float x, int shells)
    {
        var ground = new Vector2(x, Battle.Instance.groundY);
        var shell = SpawnShot<JetRocketMovement>(jetRocket, ground + new Vector2(0, ShellHeight), ground);
        // The time of the fall, so that the burst comes as the shell lands: at speed 14, 7 units
        // take half a second. The speed must be above 0.
        yield return Wait.Seconds(ShellHeight / shell.speed);
        var burst = SpawnEffect<BulletEffectController>(ground, points: false);
        burst.PlayBulletRain();
        gunnerSounds?.PlaySkillBulletRainExplode();
        // Read at the landing, so a change of the skill's damage during the fall still counts.
        attackMagic = gunnerSkills.damageSkillBigBang.MagicDamage;
        burst.bulletRainController.Damage.SetDamage(attackMagic, reduceDamage: 1, shells, isSkillDamage: true, isCanCrit: false, crit: 1, canFall: false);
        burst.rainExplodeController.Damage.SetDamage(attackMagic, reduceDamage: 1, shells, isSkillDamage: true, isCanCrit: false, crit: 1, canFall: false);
        // Opens both areas, so both need their damage first.
        burst.SetEnableBox(AttackType.Rain);
    }

    /// <summary>Fires one of the rockets of the mega bomb.</summary>
    public void ShootRocket()
    {
        var bomb = Tables.statsSkillMegaBomb;
        // This effect is the flying body itself: RocketController moves it, and it carries the hit
        // area of the bomb.
        var effect = SpawnEffect<BulletEffectController>(posToShoot!.WorldPosition, points: false);
        effect.Object.IsFlipped = false;
        // A reused effect may already have this component from an earlier flight, and must not get
        // a second one.
        var rocket = effect.Object.GetOrAdd<RocketController>();
        rocket.SetController(this);
        rocket.CreatePath(posToShoot.WorldPosition, targetPosition.WorldPosition, bomb, effect);
        rocket.SetCanShoot(bomb.TimeDelayToFindEnemy);
        attackMagic = gunnerSkills.damageSkillMegaBomb.MagicDamage;
        // Only prepares the damage. The area opens when PlayMegaBombEffect runs.
        effect.megaBombController.Damage.SetDamage(attackMagic, reduceDamage: 1, bomb.NumberBullet, isSkillDamage: true, isCanCrit: false, crit: 1,
            canFall: false);
        // Comes last, when path, owner, search delay and damage are all set.
        rocket.StartMove();
    }

    /// <summary>Fires the harmless rocket that goes up at the beginning of the bullet rain.</summary>
    public void ShootJetRocket()
    {
        var from = posToShoot!.WorldPosition;
        // Rises steeply, 2 units up for 0.7 forward. No damage is set on it.
        SpawnShot<JetRocketMovement>(jetRocket, from, from + new Vector2(Side * 0.7f, 2));
    }

    /// <summary>Fires streamers ahead of the bullet rain, which slow down the enemies that they touch.</summary>
    public void ShootSlowBullet()
    {
        var from = posToShoot!.WorldPosition;
        var shot = SpawnShot<JetRocketMovement>(slowBullet, from, from + new Vector2(Side, 0));
        // The slowing values are set on each shot. The template named by slowBullet must have a
        // ShooterSlowController, as the one in GunParts does.
        shot.Get<ShooterSlowController>()!.SetSlow(Tables.statsSkillBigBang.RatioSpeed, Tables.statsSkillBigBang.DurationSlow);
    }

    // ---- smoke, and effects at the muzzle

    public void SmokeEffect() => SpawnEffect<BulletEffectController>(transformPosAnim!.WorldPosition, points: false).PlaySmokeEffect();

    /// <summary>
    /// Returned because the caller has to end it: it isn't in muzzleEffects, so RemoveFlameThrower
    /// leaves it alone.
    /// </summary>
    public BulletEffectController CreateSmokeForever()
    {
        var effect = SpawnEffect<BulletEffectController>(transformPosAnim!.WorldPosition, points: false);
        effect.PlaySmokeForeverEffect();
        return effect;
    }

    public BulletEffectController CreateEffectComboShoot()
    {
        Aim();
        var effect = SpawnEffect<BulletEffectController>(posToShoot!.WorldPosition, points: false);
        // Held like a flame, so RemoveFlameThrower removes this effect too, whatever the mode.
        HoldAtMuzzle(effect);
        effect.PlayEffectShootCombo();
        return effect;
    }

    void HoldAtMuzzle(BulletEffectController effect)
    {
        effect.FollowPlace(posToShoot!);
        muzzleEffects.Add(effect);
    }

    /// <summary>Removes all effects that follow the muzzle, and returns their number.</summary>
    public int RemoveFlameThrower()
    {
        // Counted before the list is cleared; 0 tells FlameThrowerFlip that nothing was burning.
        int all = muzzleEffects.Count;
        foreach (var effect in muzzleEffects) effect.FinishedMove();
        muzzleEffects.Clear();
        return all;
    }

    public void OnFlipPlayer(bool flag)
    {
        if (typeShoot == AttackType.FlameThrower) FlameThrowerFlip();
        else Log.Info("Only flames can be turned while he shoots");
    }

    void FlameThrowerFlip()
    {
        // A burning flame is replaced by a new one for the new direction. The clip name doesn't
        // matter, because in this mode ShootNow goes by typeShoot. While the gun changes, the
        // flame is only removed.
        if (RemoveFlameThrower() > 0 && !isChangeGun) ShootEvent("", Shoot);
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        // Runs after the base update and only while something is held, so that flames stay at the
        // tip as the clip moves the gun.
        if (muzzleEffects.Count > 0) posToShoot!.WorldPosition = skeletonAnimation.PositionOf("tip");
    }
}
