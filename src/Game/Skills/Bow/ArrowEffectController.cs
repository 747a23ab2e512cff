/*
 * Plays the effects and sounds of arrows and skills by name, and holds three hit areas.
 * MakeHitAreas creates the areas; ArcherController sets the damage of one and then opens it with
 * SetEnableBox. A landing takes two steps: PlayExplodeBulletLanding shows the effect and raises a
 * flag, and the next OnUpdate plays the sound if IsPlaySoundLanding is set.
 */
namespace Krelo.Skills;

/// <summary>Effects of Woad's arrows and skills, with their hit areas.</summary>
public sealed class ArrowEffectController : WeaponEffectController
{
    // ---- names of the effects in content/effects

    public string eff_arrow_expo = "arrow_hit_woad", eff_arrow_landing = "arrow_land", eff_attack_a = "twang_woad", eff_attack_c = "twang_big_woad",
        eff_skill_arrow_rain = "twang_many_woad", eff_skill_shoot_power = "power_woad", eff_smoke = "dust", eff_smoke_jump = "jump",
        eff_smoke_landing = "landing",
        eff_smoke_skill_shoot_by_foot = "skid", eff_smoke_skill_slice_combo = "grass", eff_tu_nang_luong = "gather_woad",
        eff_skill_slide_combo_start = "slide_woad",
        eff_skill_slide_combo_middle = "slide_woad", eff_skill_slice_combo_end = "slide_end_woad", eff_skill_transform_weapon_expo = "power_woad",
        eff_skill_transform_weapon_tu_nang_luong = "gather_woad";

    public string s_arrow_expo = "arrow_hit", s_arrow_landing = "arrow_land";

    public EffectHitArea arrowDamage = null!, slideComboStartDamage = null!, slideComboMiddleDamage = null!;

    /// <summary>Whether a landing arrow makes a sound, as in the arrow rain.</summary>
    public bool IsPlaySoundLanding { get; set; }

    /// <summary>
    /// The fields and the returned collection hold the same objects, so an area set up through its
    /// field is the one that the base class receives. The collection is built at once, not lazily,
    /// so the fields are filled when the method returns.
    /// </summary>
    protected override IEnumerable<EffectHitArea> MakeHitAreas() =>
    [
        arrowDamage = new(Object, nameof(arrowDamage), new(2.6f, 1.6f), new(1.3f, 0.2f)) { Push = 1.2f },
        slideComboStartDamage = new(Object, nameof(slideComboStartDamage), new(1.5f, 1.1f), new(0.5f, 0.5f)) { StrikeSeconds = 0.1f, Push = 0.3f },
        slideComboMiddleDamage = new(Object, nameof(slideComboMiddleDamage), new(1.7f, 1.1f), new(0.5f, 0.5f)) { StrikeSeconds = 0.2f, Push = 0.3f },
    ];

    protected override void OnEnable()
    {
        base.OnEnable();
        // An effect that is enabled again must not keep the sound setting of its previous use.
        IsPlaySoundLanding = false;
    }

    /// <summary>Opens the hit area of this name, and closes all others.</summary>
    public void SetEnableBox(string effectType)
    {
        // Closing comes first, so that areas don't overlap in time; a name that isn't known leaves
        // them closed.
        CloseHitAreas();
        (effectType switch
        {
            nameof(arrowDamage) => arrowDamage, nameof(slideComboStartDamage) => slideComboStartDamage,
            nameof(slideComboMiddleDamage) => slideComboMiddleDamage, _ => null,
        })?.Open();
    }

    public override void PlayExplodeBullet()
    {
        Play(eff_arrow_expo);
        PlayAudioFile(s_arrow_expo, loop: false);
    }

    public override void PlayExplodeBulletLanding()
    {
        PlaceOnGround(0);
        Play(eff_arrow_landing);
        // The sound waits for OnUpdate, so that the caller can still set IsPlaySoundLanding after
        // this call.
        landing = true;
    }

    bool landing;

    protected override void OnUpdate()
    {
        if (landing && IsPlaySoundLanding) PlayAudioFile(s_arrow_landing, loop: false);
        // Cleared even if no sound was played, so that setting IsPlaySoundLanding later doesn't
        // trigger an old landing.
        landing = false;
        base.OnUpdate();
    }

    public void PlayKeepPower() => Play(eff_tu_nang_luong);
    public void PlaySlideComboEnd() => Play(eff_skill_slice_combo_end);
    public void PlayerShootNormalAttackA() => Play(eff_attack_a);
    public void PlayerShootNormalAttackC() => Play(eff_attack_c);
    public void PlaySmoke() => Play(eff_smoke);
    public void PlaySmokeJump() => Play(eff_smoke_jump);
    public void PlaySmokeLanding() => Play(eff_smoke_landing);
    public void PlaySmokeShootByFoot() => Play(eff_smoke_skill_shoot_by_foot);
    public void PlaySmokeSkillSliceCombo() => Play(eff_smoke_skill_slice_combo);
    public void PlayShootPower() => Play(eff_skill_shoot_power);
    public void PlayEffectArrowRain() => Play(eff_skill_arrow_rain);
    /// <summary>
    /// Start and middle of the slide name the same effect by default; what differs is the hit area
    /// that ShowSlideWave opens.
    /// </summary>
    public void PlayEffectSlideComboStart() => Play(eff_skill_slide_combo_start);
    public void PlayEffectSlideComboMidle() => Play(eff_skill_slide_combo_middle);
    public void PlayEffectTransformWeaponExpo() => Play(eff_skill_transform_weapon_expo);
    public void PlayEffectTransformWeaponPower() => Play(eff_skill_transform_weapon_tu_nang_luong);
}
