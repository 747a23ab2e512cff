/*
 * Adds the sounds of the bow hero and the gun hero, with one fixed clip for each occasion instead
 * of a random pick from several. The gun's laser is the exception to playing on every call: its
 * sound closes a flag, and a timer of one second opens it again. Enabling the object resets both
 * the flag and the timer.
 */
namespace Krelo.Combat;

/// <summary>The sounds of the bow hero.</summary>
public sealed class ArcherSoundController : PlayerSoundController
{
    public string? s_attack, s_attack_d, s_arrow_rain, s_charge_shot, s_multi_shot, s_slice_combo_start, s_slice_combo_end, s_transform_weapon, s_jump_attack;

    public void PlayAttack() => PlayAudioOneShotFile(s_attack);
    public void PlayAttackD() => PlayAudioOneShotFile(s_attack_d);
    public void PlayArrowRain() => PlayAudioOneShotFile(s_arrow_rain);
    public void PlayChargeShot() => PlayAudioOneShotFile(s_charge_shot);
    public void PlayMultiShot() => PlayAudioOneShotFile(s_multi_shot);
    public void PlaySliceComboStart() => PlayAudioOneShotFile(s_slice_combo_start);
    public void PlaySliceComboEnd() => PlayAudioOneShotFile(s_slice_combo_end);
    public void PlayTransformWeapon() => PlayAudioOneShotFile(s_transform_weapon);
    public void PlayJumpAttack() => PlayAudioOneShotFile(s_jump_attack);
}

/// <summary>The sounds of the gun hero.</summary>
public sealed class GunnerSoundController : PlayerSoundController
{
    const float LaserPause = 1;

    public string? s_attack, s_attack_crit, s_bullet_shell, s_change_gun, s_skill_bullet_rain, s_skill_bullet_rain_explode, s_skill_combo_shot,
        s_skill_laser, s_skill_mega_bomb, s_skill_mega_bomb_fly, s_walk;
    /// <summary>
    /// Starts open, so the first laser call plays its sound. It stays closed from then until
    /// SetPlayLaser runs or the object is enabled again.
    /// </summary>
    public bool canPlayLaser = true;

    public void PlayAttack() => PlayAudioOneShotFile(s_attack);
    [PublicApi] public void PlayAttackCrit() => PlayAudioOneShotFile(s_attack_crit);
    [PublicApi] public void PlayBulletShell() => PlayAudioOneShotFile(s_bullet_shell);
    public void PlayChangeGun() => PlayAudioOneShotFile(s_change_gun);
    public void PlaySkillBulletRain() => PlayAudioOneShotFile(s_skill_bullet_rain);
    public void PlaySkillBulletRainExplode() => PlayAudioOneShotFile(s_skill_bullet_rain_explode);
    public void PlaySkillComboShot() => PlayAudioOneShotFile(s_skill_combo_shot);
    public void PlaySkillMegaBomb() => PlayAudioOneShotFile(s_skill_mega_bomb);
    [PublicApi] public void PlaySkillMegaBombFly() => PlayAudioOneShotFile(s_skill_mega_bomb_fly);
    [PublicApi] public void PlayWalk() => PlayAudioOneShotFile(s_walk);

    /// <summary>Plays at most once per second, however often the laser asks for it.</summary>
    public void PlaySkillLaser()
    {
        // Calls during the pause are dropped, not queued: of calls at 0, 0.4 and 1.1 seconds, the
        // first and the last play.
        if (!canPlayLaser) return;
        PlayAudioOneShotFile(s_skill_laser);
        canPlayLaser = false;
        After(LaserPause, SetPlayLaser);
    }

    void SetPlayLaser() => canPlayLaser = true;

    /// <summary>Allows the laser's sound again, in case the timer for it was cut short when the object was hidden.</summary>
    protected override void OnEnable()
    {
        // Cancelled so that an old timer can't end a later pause early. With a laser at 0 s,
        // enabling at 0.6 s and a laser at 0.7 s, it would open the flag at 1 s, after only 0.3 s.
        CancelTimer(nameof(SetPlayLaser));
        canPlayLaser = true;
    }
}
