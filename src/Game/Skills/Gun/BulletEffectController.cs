/*
 * Plays the effects of the gun by name and owns the five hit areas that deal the damage of rain,
 * laser, flame and bomb. GunnerController spawns an effect, calls one of the Play methods, sets
 * the damage of an area and opens it with SetEnableBox. The bomb differs: its damage is set at
 * launch, and PlayMegaBombEffect opens the area when the rocket bursts.
 */
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Effects of Patina's gun, with their hit areas.</summary>
public sealed class BulletEffectController : WeaponEffectController
{
    // ---- names of the effects in content/effects

    public string bullet_normal_effect = "muzzle_patina", bullet_explode_effect = "pop_patina", bullet_rain_effect = "confetti_patina",
    mega_bomb_effect = "big_pop_patina",
        shoot_skill_effect = "muzzle_big_patina", skill_laser_effect = "beam_patina", skill_fire_start_effect = "spout_patina", skill_fire_end_effect = "smoke",
        smoke_forever = "smoke_on", smoke = "smoke", jet_rocket_effect = "fizz_patina", jet_rocket_normal = "rocket_trail", jet_rocket_speedy = "rocket_trail",
        jet_rocket_on_ground = "fuse";

    public string s_megaBomb = "explosion_large", s_rocket_fly = "firework_rise", s_flame_thrower = "flame_loop";

    const float MinHeight = -0.4f, MaxHeight = 0.2f;

    /// <summary>Visible only while the effect is a flying rocket.</summary>
    public Prop? rocket;

    /// <summary>
    /// Null until MakeHitAreas has run; the fields and the returned list hold the same objects.
    /// </summary>
    public EffectHitArea bulletRainController = null!, rainExplodeController = null!, laserController = null!, flameThrowerController = null!,
        megaBombController = null!;

    /// <summary>
    /// The laser and the flame are shifted by half their length, so that they begin at the effect's
    /// origin: a laser of length 10 with its centre at 5 covers 0 to 10.
    /// </summary>
    protected override IEnumerable<EffectHitArea> MakeHitAreas() =>
    [
        bulletRainController = new(Object, "rain", new(1.6f, 2.2f), new(0, 1.1f)) { Push = 0.8f },
        rainExplodeController = new(Object, "explosion", new(2.4f, 1.2f), new(0, 0.6f)) { Push = 0.5f },
        laserController = new(Object, "laser", new(LaserLength, 0.7f), new(LaserLength / 2, 0)) { Push = 0.5f, Freeze = 0.05f },
        flameThrowerController = new(Object, "flame", new(FlameLength, 1.5f), new(FlameLength / 2, -0.1f)) { Interval = 0.28f, Delay = 0.24f, Push = 0.7f, Freeze = 0 },
        megaBombController = new(Object, "bomb", new(5, 3.4f), new(0, 1.6f)) { Push = 1.6f, Freeze = 0.06f },
    ];

    /// <summary>Length of the laser and of the flame, in units.</summary>
    public const float LaserLength = 10, FlameLength = 3.9f;

    protected override void OnCreate()
    {
        // Must come first: the areas used below exist only after it.
        base.OnCreate();
        megaBombController.Damage.isWide = true;
        bulletRainController.Damage.isWide = true;
        rainExplodeController.Damage.isWide = true;
        (flameThrowerController.Damage.isWide, laserController.Damage.isWide) = (true, true);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // An effect reused from the pool may have been a flying rocket before. The rocket can be
        // null, since GunParts assigns it only after this component exists.
        rocket?.Object.Hide();
    }

    /// <summary>Opens the hit areas of this kind of shot, and closes all others.</summary>
    public void SetEnableBox(GunnerController.AttackType shootType)
    {
        CloseHitAreas();
        // Normal, Combo, SlowBullet and None have no area, so for them the call only closes what
        // was open.
        switch (shootType)
        {
            case GunnerController.AttackType.Rain:
                // Rain opens two areas, a tall narrow one for the falling shells and a low wide
                // one for their explosion.
                bulletRainController.Open();
                rainExplodeController.Open();
                break;
            case GunnerController.AttackType.Laser: laserController.Open(); break;
            case GunnerController.AttackType.MegaBomb: megaBombController.Open(); break;
            case GunnerController.AttackType.FlameThrower: flameThrowerController.Open(); break;
        }
    }

    public override void PlayExplodeBullet() => Play(bullet_explode_effect);

    public override void PlayExplodeBulletLanding()
    {
        // Moved before the clip starts, so that it plays at the landing point. The random height
        // keeps landings from lying on one line.
        PlaceOnGround(RandNumber.Random(MinHeight, MaxHeight));
        Play(bullet_explode_effect);
    }

    public void PlayerShootNormal() => Play(bullet_normal_effect);
    public void PlayBulletRain() => Play(bullet_rain_effect);
    public void PlayShootSkillEffect() => Play(shoot_skill_effect);
    public void PlayLaserEffect() => Play(skill_laser_effect);
    public void PlaySmokeForeverEffect() => Play(smoke_forever);
    public void PlaySmokeEffect() => Play(smoke);
    public void PlayEffectShootCombo() => Play(jet_rocket_effect);

    public void PlayMegaBombEffect()
    {
        // The rocket is gone once it bursts; only the explosion stays visible.
        rocket?.Object.Hide();
        Play(mega_bomb_effect);
        SetEnableBox(GunnerController.AttackType.MegaBomb);
        PlayAudioFile(s_megaBomb, loop: false);
    }

    /// <summary>
    /// Doesn't open the flame's area: ShootEffect does that once it has set the damage. The sound
    /// loops until it is stopped.
    /// </summary>
    public void PlayFlameThrowerEffect()
    {
        Play(skill_fire_start_effect);
        PlayAudioFile(s_flame_thrower, loop: true);
    }

    [PublicApi] public void StopFlameThrowerEffect()
    {
        // Ends the looping sound and the damage at once, while the smoke may still play out.
        FinishAllSound();
        CloseHitAreas();
        Play(skill_fire_end_effect);
    }

    public void PlayNormalRocketEffect()
    {
        rocket?.Object.Show();
        Play(jet_rocket_normal);
    }

    /// <summary>
    /// Doesn't show the rocket itself, so it is visible only if PlayNormalRocketEffect ran before.
    /// </summary>
    public void PlaySpeedyRocketEffect()
    {
        Play(jet_rocket_speedy);
        PlayAudioFile(s_rocket_fly, loop: false);
    }

    public void PlayRocketOnGround() => Play(jet_rocket_on_ground);
}
