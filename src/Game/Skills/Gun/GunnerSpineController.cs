/*
 * Chooses the clips that fit the current mode of the gun and reports their ends and events back to
 * the gunner. GunnerSpineView reads the clip names from the figure; GunnerSpineController picks
 * among them by gunner.typeShoot at the moment of each call. The laser has a full set of clips,
 * while the flamethrower has only idle and walk, so jumps, dashes and hurts play nothing in that
 * mode. In the other direction, EndAnimation unlocks movement and completes a change to or from
 * the flamethrower, and HandleEvent passes shots and sounds on.
 */
using Krelo.Combat;
using Krelo.Engine;
using AttackType = Krelo.Skills.GunnerController.AttackType;

namespace Krelo.Skills;

/// <summary>The names of Patina's clips. Each mode of her gun has its own set.</summary>
public sealed class GunnerSpineView : PlayerSpineView
{
    public string a_change_gun_normal_to_laser = "", a_change_gun_laser_to_normal = "", a_dash_laser = "", a_getHurt_laser = "", a_jump_start_laser = "",
        a_jump_middle_laser = "", a_jump_landing_laser = "", a_die_laser = "", a_idle_laser = "", a_run_laser = "", a_change_gun_normal_to_fire = "",
        a_change_gun_fire_to_normal = "", a_idle_fire = "", a_walk_fire = "";
    public AnimAttacks[] animAttackLasers = [];
    public AnimJumpAttack animJumpAttackLaser = new();

    public override void Read(FigureKind kind, string[] attackSounds, string[] heavyAttackSounds)
    {
        base.Read(kind, attackSounds, heavyAttackSounds);
        // Each role is looked up by the name of its field, so renaming a field here also needs the
        // new name in the figure's data.
        a_change_gun_normal_to_laser = kind.Role(nameof(a_change_gun_normal_to_laser));
        a_change_gun_laser_to_normal = kind.Role(nameof(a_change_gun_laser_to_normal));
        a_change_gun_normal_to_fire = kind.Role(nameof(a_change_gun_normal_to_fire));
        a_change_gun_fire_to_normal = kind.Role(nameof(a_change_gun_fire_to_normal));
        a_idle_laser = kind.Role(nameof(a_idle_laser));
        a_run_laser = kind.Role(nameof(a_run_laser));
        a_dash_laser = kind.Role(nameof(a_dash_laser));
        a_getHurt_laser = kind.Role(nameof(a_getHurt_laser));
        a_die_laser = kind.Role(nameof(a_die_laser));
        (a_jump_start_laser, a_jump_middle_laser) = (kind.Role(nameof(a_jump_start_laser)), kind.Role(nameof(a_jump_middle_laser)));
        a_jump_landing_laser = kind.Role(nameof(a_jump_landing_laser));
        (a_idle_fire, a_walk_fire) = (kind.Role(nameof(a_idle_fire)), kind.Role(nameof(a_walk_fire)));
        animAttackLasers = ReadCombos(kind, nameof(animAttackLasers), attackSounds, heavyAttackSounds);
        // Unlike the combos above, the jump attack is given only the heavy attack sounds.
        animJumpAttackLaser = ReadJumpAttack(kind, nameof(animJumpAttackLaser), heavyAttackSounds);
    }
}

/// <summary>Plays the clips for the current mode of Patina's gun.</summary>
public sealed class GunnerSpineController(PlayerController hero, SpineView? view) : PlayerSpineController(hero, view)
{
    public GunnerController gunner => (GunnerController)control;
    /// <summary>
    /// Needs a view of exactly this kind: another type fails in the cast, and a null view fails as
    /// soon as a clip name is read from it.
    /// </summary>
    public GunnerSpineView gunnerView => (GunnerSpineView)view!;

    /// <summary>
    /// Read afresh each time, so a clip requested right after a change of typeShoot already follows
    /// the new mode. Combo fire is neither laser nor fire and uses the normal clips.
    /// </summary>
    bool IsLaser => gunner.typeShoot == AttackType.Laser;
    bool IsFire => gunner.typeShoot == AttackType.FlameThrower;

    public AnimAttacks[] GetAnimAttacksLaser => gunnerView.animAttackLasers;
    public AnimJumpAttack GetAnimJumpAttackLaser => gunnerView.animJumpAttackLaser;

    // ---- changing the mode of the gun

    public void SetAnimChangeGunNormalToFire() => SetAnimation(5, gunnerView.a_change_gun_normal_to_fire, isLoop: false);
    /// <summary>
    /// Both flamethrower changes run on track 5, which EndAnimation watches in order to call
    /// EndChange. On another track, movement would stay locked.
    /// </summary>
    public void SetAnimChangeGunFireToNormal() => SetAnimation(5, gunnerView.a_change_gun_fire_to_normal, isLoop: false);
    /// <summary>
    /// The laser changes use track 1, and nothing in this class waits for their end.
    /// </summary>
    public void SetAnimChangeGunNormalToLaser() => SetAnimation(1, gunnerView.a_change_gun_normal_to_laser, isLoop: false);
    public void SetAnimChangeGunLaserToNormal() => SetAnimation(1, gunnerView.a_change_gun_laser_to_normal, isLoop: false);

    // ---- standing and walking

    string IdleClip => IsLaser ? gunnerView.a_idle_laser : IsFire ? gunnerView.a_idle_fire : gunner.a_idle;
    string RunClip => IsLaser ? gunnerView.a_run_laser : IsFire ? gunnerView.a_walk_fire : gunner.a_run;

    public override void SetAnimIdle()
    {
        gunner.typeMoveChar = TypeMove.Idle;
        SetAnimation(0, IdleClip, isLoop: true);
    }

    public override void SetAnimRun()
    {
        gunner.typeMoveChar = TypeMove.Run;
        SetAnimation(0, RunClip, isLoop: true);
    }

    /// <summary>
    /// Compares with the clip of the current mode, so an idle clip left over from another mode
    /// doesn't count.
    /// </summary>
    public override bool IsAnimIdle() => CheckAnimation(IdleClip);
    public override bool IsAnimRun() => CheckAnimation(RunClip);

    // ---- jumping, dashing and being hurt, for which the flamethrower has no clips

    public override void EndJumpLand(string nameAnim)
    {
        // With the laser, only the end of its landing clip ends the jump; other names are ignored.
        if (!IsLaser) base.EndJumpLand(nameAnim);
        else if (nameAnim == gunnerView.a_jump_landing_laser) gunner.EndJumpLand();
    }

    public override void EndDash(string nameAnim)
    {
        // Decided by the clip and not by the mode, so a laser dash that outlasts the laser mode is
        // still ended properly.
        if (nameAnim != gunnerView.a_dash_laser) base.EndDash(nameAnim);
        else gunner.EndDash();                             // without CheckOutOfGate: an event of this clip has already moved the hero
    }

    public override void PlayAnimDie()
    {
        // Death is the one case here in which the flamethrower falls back on the base clip instead
        // of playing nothing. The laser clip is queued behind the current one.
        if (IsLaser) AddAnimation(0, gunnerView.a_die_laser, loop: false, 0);
        else base.PlayAnimDie();
    }

    public override void StartAnimJump()
    {
        if (IsLaser) SetAnimation(0, gunnerView.a_jump_start_laser, isLoop: false);
        else if (!IsFire) base.StartAnimJump();
    }

    public override void MiddleAnimJump()
    {
        if (IsLaser)
        {
            // Repeated calls would otherwise pile up copies: the clip is queued only if it isn't
            // playing yet and nothing waits on track 0.
            if (GetCurrentAnimation != gunnerView.a_jump_middle_laser && skeletonAnimation.Playing(0)?.Next == null)
                AddAnimation(0, gunnerView.a_jump_middle_laser, loop: false, 0);
        }
        else if (!IsFire) base.MiddleAnimJump();
    }

    public override void Fall()
    {
        // Replaces the current clip at once, since a fall has no start clip to wait for.
        if (IsLaser) SetAnimation(0, gunnerView.a_jump_middle_laser, isLoop: false);
        else if (!IsFire) base.Fall();
    }

    public override void EndAnimJump()
    {
        if (IsLaser) SetAnimation(0, gunnerView.a_jump_landing_laser, isLoop: false);
        else if (!IsFire) base.EndAnimJump();
    }

    public override void GetHurt()
    {
        // Played on track 2, so the clip on track 0 keeps running beneath it. The dash does the
        // same on track 3.
        if (IsLaser) SetAnimation(2, gunnerView.a_getHurt_laser, isLoop: false);
        else if (!IsFire) base.GetHurt();
    }

    public override void Dash()
    {
        if (IsLaser) SetAnimation(3, gunnerView.a_dash_laser, isLoop: false);
        else if (!IsFire) base.Dash();
    }

    protected override void EndAnimation(TrackEntry entry)
    {
        // The end of the first shot of the first laser combo frees movement. The pattern simply
        // fails when there are no laser attacks. This comes before the base call, because
        // unlocking afterwards would override whatever a shot started there has set.
        if (entry.Track == 1 && GetAnimAttacksLaser is [{ anim: [var shot, ..] }, ..] && entry.Name == shot.name_anim)
            gunner.isCanMove = true;
        base.EndAnimation(entry);                          // a held key may start the next shot here
        if (entry.Track == 5) EndChange(entry.Name);
    }

    void EndChange(string name)
    {
        bool toFire = name == gunnerView.a_change_gun_normal_to_fire;
        // Clips on track 5 other than the two flamethrower changes have no effect here.
        if (!toFire && name != gunnerView.a_change_gun_fire_to_normal) return;
        gunner.isCanMove = true;
        gunner.isChangeGun = false;
        // Sends the shot event by hand once the gun is ready. IsFire is tested again, because
        // EndMode may have ended the mode while the clip was still playing.
        if (toFire && IsFire) gunner.ShootEvent("", "shoot_normal");
        if (toFire) return;
        // The second half of Flame's ending. The mode is reset only now, so idle and walk keep
        // their fire clips while the gun changes back.
        gunner.End(HeroState.Skill);
        gunner.typeShoot = AttackType.Normal;
        gunner.UpdateAnimJumpAfterFixedUpdate();
    }

    protected override void HandleEvent(TrackEntry entry, string name)
    {
        base.HandleEvent(entry, name);
        // A clip covered by another may still send events. Without this check it would fire and
        // sound along with the clip that covers it.
        if (skeletonAnimation.IsCovered(entry)) return;
        gunner.ShootEvent(entry.Name, name);
        gunner.SoundEvent(entry.Name, name);
    }
}
