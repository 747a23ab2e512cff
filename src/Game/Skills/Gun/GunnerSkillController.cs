/*
 * Starts the gunner's five skills and runs the gun modes that last for a time. UseSkillIndex ends
 * the mode in progress, works out the damage, stores it in the damage object of the chosen skill,
 * and then either plays a clip through PlaySkill or starts a coroutine. The coroutines write
 * gunner.typeShoot, which GunnerSpineController reads to choose clips, so it is set before a clip
 * is asked for. The flamethrower is finished over there: Flame only starts the change back, and
 * the end of that clip restores the normal shot.
 */
using System.Collections;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Uses Patina's skills. Most of them change the mode of her gun for a while.</summary>
public sealed class GunnerSkillController : ClassSkillController
{
    public readonly SkillDamageMagic damageSkillBigBang = new(), damageSkillComboShoot = new(), damageSkillFlameThrower = new(), damageSkillMegaBomb = new(),
        damageSkillUltraTechnology = new();

    /// <summary>
    /// Set only while the combo fire runs. EndMode takes it as the sign that this fire still has to
    /// be ended.
    /// </summary>
    BulletEffectController? smoke;

    GunnerController gunner => (GunnerController)control;
    GunnerSpineController spine => (GunnerSpineController)control.spineController;
    static ObjectDataManager Tables => ObjectDataManager.Instance;

    /// <summary>
    /// A skill without SkillBase or of an unlisted type is refused. Combo fire needs its start,
    /// loop and finishing clips; the laser and the flamethrower use clips of the gun's own view, so
    /// no clip of the skill is checked for them.
    /// </summary>
    protected override bool CanPerform(SkillDataInGame item) => item.SkillBase is { } skill && item.TypeName switch
    {
        SkillTypeName.BigBang or SkillTypeName.MegaBomb => HasClip(skill.NameAnimChar),
        SkillTypeName.ComboShoot => HasClip(skill.NameAnimChar) && HasClip(skill.NameAnimCharStart) && HasClip(skill.NameAnimCharLoop),
        SkillTypeName.UltraTechnology or SkillTypeName.Flamethrower => true,
        _ => false,
    };

    public override void UseSkillIndex(int index)
    {
        // When Begin refuses, nothing has been touched yet and a running mode goes on.
        if (Begin(index) is not { } item) return;
        EndMode();                                         // modes can't be combined
        // Must come before the damage is worked out, because the formula reads attackMagic back.
        control.attackMagic = GetSkillDamage(item);
        ClearPose();
        // With passive 20, attackMagic 100 and a ratio of 4, the damage is (20 + 100) / 4 = 30.
        float passive = GetPassiveMagicDamage(), damage = (passive + control.attackMagic) / item.DataLevel.RatioDivisionDamage;
        switch (item.TypeName)
        {
            case SkillTypeName.BigBang:
                damageSkillBigBang.MagicDamage = damage;
                PlaySkillBigBang(item);
                break;
            case SkillTypeName.MegaBomb:
                damageSkillMegaBomb.MagicDamage = damage;
                PlaySkillMegaBomb(item);
                break;
            case SkillTypeName.ComboShoot:
                damageSkillComboShoot.MagicDamage = damage;
                PlaySkillShootCombo(item);
                break;
            case SkillTypeName.Flamethrower:
                damageSkillFlameThrower.MagicDamage = damage;
                PlaySkillFlameThrower(item);
                break;
            case SkillTypeName.UltraTechnology:
                // The laser only alters later shots, so the skill state ends at once while the
                // mode runs on in its coroutine.
                control.End(HeroState.Skill);
                // Built on the normal hit instead of the magic value, and not divided by the
                // ratio: passive 20, hit 50 and AttackPer 0.4 give 20 + 50 * 1.4 = 90.
                damageSkillUltraTechnology.MagicDamage = passive + control.GetDamage(0).damage * (1 + item.DataLevel.AttackPer);
                PlaySkillUltraTechnology(item);
                break;
        }
        CountUse(item);
    }

    public void PlaySkillBigBang(SkillDataInGame item) => PlaySkill(item);
    public void PlaySkillMegaBomb(SkillDataInGame item) => PlaySkill(item);
    public void PlaySkillShootCombo(SkillDataInGame item) => Run(ComboShoot(item), Mode);
    public void PlaySkillUltraTechnology(SkillDataInGame item) => Run(Laser(item), Mode);
    public void PlaySkillFlameThrower(SkillDataInGame item) => Run(Flame(), Mode);

    /// <summary>
    /// One key for all three coroutines, so that EndMode can stop whichever is running without
    /// knowing which it is.
    /// </summary>
    const string Mode = "mode";

    /// <summary>Continuous fire, during which the player can't control Patina.</summary>
    IEnumerator ComboShoot(SkillDataInGame item)
    {
        var box = Tables.statsSkillComboShoot;
        var skill = item.SkillBase!;
        timeSkillMoveTo = box.Duration;
        timeCountSkill = Stage.Clock.Now;
        nameSkillFinish = skill.NameAnimChar;
        control.Begin(HeroState.Channelling);
        gunner.typeShoot = GunnerController.AttackType.Combo;
        spine.SetAnimation(1, skill.NameAnimCharStart, isLoop: false);
        // Queued behind the start clip, so the loop takes over when that one ends.
        spine.AddAnimation(1, skill.NameAnimCharLoop, loop: true, 0);
        control.SetSpeed(SpeedType.NormalSpeed, box.Speed);
        smoke = gunner.CreateSmokeForever();
        gunner.CreateEffectComboShoot();
        yield return Wait.Seconds(box.Duration);
        EndComboShoot();
        control.End(HeroState.Channelling, HeroState.Skill);
        spine.SetAnimation(1, nameSkillFinish, isLoop: false);
        nameSkillFinish = "";
    }

    /// <summary>
    /// Shared by the normal end of the fire and by EndMode. Clearing smoke keeps a later EndMode
    /// from doing this again.
    /// </summary>
    void EndComboShoot()
    {
        gunner.typeShoot = GunnerController.AttackType.Normal;
        gunner.RemoveFlameThrower();
        smoke?.FinishedMove();
        smoke = null;
    }

    /// <summary>For a while, all normal shots are laser beams.</summary>
    IEnumerator Laser(SkillDataInGame item)
    {
        gunner.typeShoot = GunnerController.AttackType.Laser;
        // The laser has its own array of attack clips, so an index counted on the normal ones is
        // not carried over.
        control.inputHandler.indexAnimAttack = 0;
        control.DeactivateHitAreas();
        spine.SetAnimIdle();
        spine.SetAnimChangeGunNormalToLaser();
        yield return Wait.Seconds(item.SkillBase!.Time);
        // Leaves the gun alone if its mode was changed during the wait.
        if (gunner.typeShoot != GunnerController.AttackType.Laser) yield break;
        gunner.isCanMove = true;
        gunner.typeShoot = GunnerController.AttackType.Normal;
        // The mode is already normal here. Only the clip is left out, so that it doesn't cut into
        // death, a stun, a freeze or an attack.
        if (control is { isDead: false, isStun: false, isFreeze: false, isAttack: false })
            spine.SetAnimChangeGunLaserToNormal();
    }

    /// <summary>The flamethrower, during which Patina can walk.</summary>
    IEnumerator Flame()
    {
        var spout = Tables.statsSkillFlameThrower;
        timeSkillMoveTo = spout.Duration;
        timeCountSkill = Stage.Clock.Now;
        nameSkillFinish = "";
        control.Begin(HeroState.SkillLoop);
        // Movement stays locked until GunnerSpineController.EndChange sees the end of the changing
        // clip.
        gunner.isCanMove = false;
        gunner.isChangeGun = true;
        gunner.typeShoot = GunnerController.AttackType.FlameThrower;
        control.inputHandler.indexAnimAttack = 0;
        spine.SetAnimIdle();
        // Removing the handler first keeps it registered once, however often the mode starts.
        control.onFlipPlayer -= gunner.OnFlipPlayer;
        control.onFlipPlayer += gunner.OnFlipPlayer;
        spine.SetAnimChangeGunNormalToFire();
        control.SetSpeed(SpeedType.NormalSpeed, spout.Speed);
        yield return Wait.Seconds(spout.Duration);
        control.SetSpeed(SpeedType.DefaultSpeed, 0);
        control.onFlipPlayer -= gunner.OnFlipPlayer;
        // Locks movement again for the change back. typeShoot stays FlameThrower until EndChange
        // resets it and ends the skill state.
        gunner.isChangeGun = true;
        gunner.isCanMove = false;
        gunner.RemoveFlameThrower();
        spine.SetAnimChangeGunFireToNormal();
    }

    /// <summary>Ends the current mode of the gun at once, because another skill begins or the hero was stopped.</summary>
    void EndMode()
    {
        // Stopped first, so that the coroutine can't wake up later and write over the values reset
        // below.
        Stop(Mode);
        if (smoke) EndComboShoot();
        control.onFlipPlayer -= gunner.OnFlipPlayer;
        gunner.RemoveFlameThrower();
        gunner.typeShoot = GunnerController.AttackType.Normal;
        // Unlocked by hand, because the changing clip that would do it may never reach its end.
        gunner.isCanMove = true;
        gunner.isChangeGun = false;
        nameSkillFinish = "";
    }

    public override void CancelSkill() => EndMode();
}
