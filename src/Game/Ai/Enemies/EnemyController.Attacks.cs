using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Ai;

/// <summary>Attacks and projectiles of an enemy.</summary>
public partial class EnemyController
{
    /// <summary>Plays a step as an attack.</summary>
    public void AttackTarget(int index, int istep, bool isLoop)
    {
        if (isAttack) return;
        beginAttack?.Invoke();
        if (!isFall) spineController.ClearTrack(2);        // so that players see the attack coming
        SetSpeed(SpeedType.AttackSpeed, bonusSpeedAtk);
        isLoopAnim = isLoop;
        var attack = Attacks[index];
        var step = attack.stepAttack[istep];
        castStep = step.isSkillObject ? step : null;
        Weaken(attack);
        if (castStep != null && !HasCastEvent(step.nameAnim)) CastObject(step);
        else
        {
            if (step.useChild && controlerParent) controlerParent.AttackTarget(step.indexSkillChild, 0, isLoop: false);
            ActivateHitAreas();
            isAttack = true;
        }
        if (Play(step) is { Clip.HitWindows.Count: > 0 } or { Clip.Events.Count: > 0 } || HurtsAtOnce(attack, istep + 1))
            Effects.Show("warning", WarningPlace, on: Object);
    }

    /// <summary>Whether this step hurts from its first moment. The one before it must then show the warning.</summary>
    static bool HurtsAtOnce(RangeAttackEnemy attack, int istep) =>
        istep < attack.stepAttack.Length && attack.stepAttack[istep].typeStep is TypeStep.RunThrowDamage or TypeStep.AttackToPlayerPosGround;

    /// <summary>Plays a step while the enemy waits, runs or dives.</summary>
    public void StepPlayAnim(int index, int istep, bool attack)
    {
        var whole = Attacks[index];
        var step = whole.stepAttack[istep];
        isLoopAnim = step.loopAnim || skeletonAnimation.Kind?.Find(step.nameAnim) is { Loop: true };        // loops until the step is over
        if (attack)
        {
            Weaken(whole);
            ActivateHitAreas();
        }
        if (step.isSkillObject) CastObject(step);
        Play(step);
    }

    void Weaken(RangeAttackEnemy attack) => reduceDamage = attack.isReduceDamge ? attack.reduceDamge : 1;

    TrackEntry? Play(StepAttack step)
    {
        Say(step.words);
        if (step.sheds != "") TearOff(step.sheds);
        enemySoundController?.PlayAudioFileSpecial(step.anim_sound, step.loopAudio);
        return spineController.SetAnimation(trackIndexAttack, step.nameAnim, isLoopAnim);
    }

    /// <summary>Parts that were torn off by steps with "sheds". They keep their drawing "…_torn" for the rest of its life, so that players see how weak it
    /// is.</summary>
    public List<string> TornParts { get; } = [];

    void TearOff(string part)
    {
        TornParts.Add(part);
        skeletonAnimation.Attach(part, part + "_torn");
        Effects.Show("sheds_" + part, default, flipped: flipChar, on: Object);
    }

    void RestoreParts()
    {
        foreach (var part in TornParts) skeletonAnimation.Attach(part, drawing: null);
        TornParts.Clear();
    }

    /// <summary>Position of the warning above its head, where others don't hide it.</summary>
    Vector2 WarningPlace => (posStun?.Position ?? default) + new Vector2(0, 0.45f);

    /// <summary>The step whose object is created at the clip event "cast"; null for none.</summary>
    StepAttack? castStep;

    bool HasCastEvent(string clip) => skeletonAnimation.Kind?.Find(clip) is { } found && found.Events.Any(static e => e.Name == "cast");

    internal void CastNow()
    {
        if (castStep != null) CastObject(castStep);
    }

    void CastObject(StepAttack step)
    {
        if (step.indexObjectSkill >= listObjSkill.Length) return;
        var thing = SmartPool.Instance.Spawn(listObjSkill[step.indexObjectSkill], Vector2.One);
        if (thing.Get<SkillObjectController>() is not { } skill) return;
        skill.characterController = this;
        skill.RunEvent();
    }

    /// <summary>Plays a clip once, on a track above that of the attacks.</summary>
    public void PlayNameAnim(string nameAnim, bool attack, string? audioP, bool loopAudio)
    {
        isLoopAnim = false;
        if (attack) ActivateHitAreas();
        spineController.SetAnimation(5, nameAnim, isLoop: false);
        enemySoundController?.PlayAudioFileSpecial(audioP, loopAudio);
    }

    /// <summary>Called when the clip of an attack has ended.</summary>
    public void CheckLoopSpine()
    {
        if (isLoopAnim) return;
        EndStrike();
        eventAttackFinish?.Invoke();
    }

    internal void EndStrike()
    {
        SetSpeed(SpeedType.DefaultSpeed, 0);
        isAttack = false;
    }

    public void ClearStepAnim()
    {
        if (isLoopAnim) DeactivateHitAreas();
        spineController.ClearTrack(1);
    }

    public void ControlFinishAllSound() => soundController?.FinishAllSound();

    /// <summary>Plays only the main clip of a random attack, without its steps.</summary>
    public void AttackTarget()
    {
        if (isAttack) return;
        PlayMainClip(RandNumber.Random(0, Attacks.Length));
        SetSpeed(SpeedType.AttackSpeed, bonusSpeed);
    }

    public void AttackTarget(int index)
    {
        if (isAttack) return;
        SetSpeed(SpeedType.AttackSpeed, bonusSpeedAtk);
        PlayMainClip(index);
    }

    void PlayMainClip(int index)
    {
        ActivateHitAreas();
        isAttack = true;
        isLoopAnim = false;
        spineController.SetAnimation(1, Attacks[index].nameAnim, isLoop: false);
        enemySoundController?.PlayAudioFileSpecial(Attacks[index].anim_sound, loop: false);
    }

    [PublicApi] public void PlayAudioAttackIndex(int index) => enemySoundController?.PlayAudioFileGeneral(Attacks[index].anim_sound, loop: false);

    /// <summary>Called when an attack hits the ground.</summary>
    public void ShakeGround()
    {
        Battle.Instance.ShakeCamera();
        Effects.Show("landing", Object.WorldPosition);
        enemySoundController?.PlayLand();
    }

    /// <summary>Called when it falls to the ground.</summary>
    public void ShowLanding()
    {
        Effects.Show("dust", Object.WorldPosition);
        enemySoundController?.PlayLand();
    }

    // ---- projectiles

    public void ShootAction()
    {
        if (!targetTransform) return;
        targetShoot = targetTransform.WorldPosition;
        if (!isChild)
            if (positionX < targetShoot.X) FlipEnemy(); else FlipCharacterAsDefault();
        ShootAttackEleva(targetShoot);
    }

    /// <summary>Throws a projectile in an arc. The higher it stands above its target, the steeper the throw.</summary>
    public override void ShootAttackEleva(Vector2 target)
    {
        if (typeAttack != TypeAttack.Shoot || bullet == "") return;
        var shot = SmartPool.Instance.Spawn(bullet, Muzzle);
        lastShot = shot;
        if (shot.Get<DamageControllerBase>() is { } damage) { damage.typePlayer = typePlayer; damage.characterController = this; }
        shot.Get<IArrow>()?.ShootRange(target, Math.Clamp(ElevationAngle(target) + lob, 15, 85));
    }

    /// <summary>The last projectile, which some enemies pick up again.</summary>
    internal SceneObject? lastShot;

    Vector2 Muzzle => posToShoot?.WorldPosition ?? skeletonAnimation.PositionOf("tip");

    /// <summary>Angle in degrees of the line from the target up to where the projectile starts.</summary>
    public float ElevationAngle(Vector2 target)
    {
        var way = Muzzle - target;
        return Angles.Of(new(MathF.Abs(way.X), way.Y));
    }

    // ---- damage

    public override DamageAttack GetDamage(float bonusDamage)
    {
        if (isUseDamageParent && controlerParent) return controlerParent.GetDamage(0);
        var value = base.GetDamage(bonusAttack);
        value.reduceDamage = reduceDamage;
        value.characterController = this;
        return value;
    }
}
