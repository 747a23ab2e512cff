using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Ai;

/// <summary>How an enemy strikes and shoots.</summary>
public partial class EnemyController
{
    /// <summary>Plays a step as a blow.</summary>
    public void AttackTarget(int index, int istep, bool isLoop)
    {
        if (isAttack) return;
        beginAttack?.Invoke();
        if (!isFall) spineController.ClearTrack(2);        // its warning is seen from the first moment
        SetSpeed(SpeedType.AttackSpeed, bonusSpeedAtk);
        isLoopAnim = isLoop;
        var attack = Attacks[index];
        var step = attack.stepAttack[istep];
        casts = step.isSkillObject ? step : null;
        if (casts != null && !HasMoment(step.nameAnim)) CastObject(step);
        else
        {
            Weaken(attack);
            if (step.useChild && controlerParent) controlerParent.AttackTarget(step.indexSkillChild, 0, false);
            Arm();
            isAttack = true;
        }
        if (Play(step) is { Clip.Blows.Count: > 0 } or { Clip.Events.Count: > 0 } || Rushes(attack, istep + 1))
            Effects.Show("warning", WarningPlace, on: Object);
    }

    /// <summary>A step hurts from its first moment: the one before it is its warning.</summary>
    static bool Rushes(RangeAttackEnemy attack, int istep) =>
        istep < attack.stepAttack.Length && attack.stepAttack[istep].typeStep is TypeStep.RunThrowDamage or TypeStep.AttackToPlayerPosGround;

    /// <summary>Plays a step beside what it does otherwise: it waits, runs or dives.</summary>
    public void StepPlayAnim(int index, int istep, bool attack)
    {
        var whole = Attacks[index];
        var step = whole.stepAttack[istep];
        isLoopAnim = step.loopAnim || skeletonAnimation.Kind?.Find(step.nameAnim) is { Loop: true };        // it goes on until the step is over
        if (attack)
        {
            Weaken(whole);
            Arm();
        }
        if (step.isSkillObject) CastObject(step);
        Play(step);
    }

    /// <summary>The share of its damage that this attack deals.</summary>
    float strength = 1;

    void Weaken(RangeAttackEnemy attack)
    {
        if (attack.isReduceDamge) reduceDamage = attack.reduceDamge;
        strength = attack.isReduceDamge ? attack.reduceDamge : 1;
    }

    TrackEntry? Play(StepAttack step)
    {
        Say(step.words);
        if (step.sheds != "") Shed(step.sheds);
        enemySoundController?.PlayAudioFileSpecial(step.anim_sound, step.loopAudio);
        return spineController.SetAnimation(trackIndexAttack, step.nameAnim, isLoopAnim);
    }

    /// <summary>What its text says that it "sheds": these parts have their drawing "…_torn" for the rest of its life, so one sees how
    /// far it has come down.</summary>
    public List<string> Torn { get; } = [];

    void Shed(string part)
    {
        Torn.Add(part);
        skeletonAnimation.Attach(part, part + "_torn");
        Effects.Show("sheds_" + part, default, flipped: flipChar, on: Object);
    }

    void MendAll()
    {
        foreach (var part in Torn) skeletonAnimation.Attach(part, null);
        Torn.Clear();
    }

    /// <summary>A glint above its head says that it is about to strike, even if others stand before it.</summary>
    Vector2 WarningPlace => (posStun?.Position ?? default) + new Vector2(0, 0.45f);

    /// <summary>What a clip with the event "cast" puts into the world at that moment.</summary>
    StepAttack? casts;

    bool HasMoment(string clip) => skeletonAnimation.Kind?.Find(clip) is { } found && found.Events.Any(static e => e.Name == "cast");

    internal void CastNow()
    {
        if (casts != null) CastObject(casts);
    }

    void CastObject(StepAttack step)
    {
        if (step.indexObjectSkill >= listObjSkill.Length) return;
        var thing = SmartPool.Instance.Spawn(listObjSkill[step.indexObjectSkill], Vector2.One);
        if (thing.Get<SkillObjectController>() is not { } skill) return;
        skill.characterController = this;
        skill.RunEvent();
    }

    /// <summary>Plays a clip once, above its attacks.</summary>
    public void PlayNameAnim(string nameAnim, bool attack, string? audioP, bool loopAudio)
    {
        isLoopAnim = false;
        if (attack)
        {
            reduceDamage = 1;
            Arm();
        }
        spineController.SetAnimation(5, nameAnim, false);
        enemySoundController?.PlayAudioFileSpecial(audioP, loopAudio);
    }

    /// <summary>The clip of a strike is over.</summary>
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
        if (isLoopAnim)
        {
            reduceDamage = 1;
            Disarm();
        }
        spineController.ClearTrack(1);
    }

    public void ControlFinishAllSound() => soundController?.FinishAllSound();

    /// <summary>Any of its attacks, as a whole.</summary>
    public void AttackTarget()
    {
        if (isAttack) return;
        AttackAsWhole(RandNumber.Random(0, Attacks.Length));
        SetSpeed(SpeedType.AttackSpeed, bonusSpeed);
    }

    public void AttackTarget(int index)
    {
        if (isAttack) return;
        SetSpeed(SpeedType.AttackSpeed, bonusSpeedAtk);
        AttackAsWhole(index);
    }

    void AttackAsWhole(int index)
    {
        Arm();
        isAttack = true;
        isLoopAnim = false;
        spineController.SetAnimation(1, Attacks[index].nameAnim, false);
        enemySoundController?.PlayAudioFileSpecial(Attacks[index].anim_sound, false);
    }

    [Offered] public void PlayAudioAttackIndex(int index) => enemySoundController?.PlayAudioFileGeneral(Attacks[index].anim_sound, false);

    /// <summary>Its blow meets the ground, which answers.</summary>
    public void ShakeGround()
    {
        Battle.Instance.EarthQuake();
        Effects.Show("landing", Object.WorldPosition);
        enemySoundController?.PlayLand();
    }

    /// <summary>It falls over.</summary>
    public void Drop()
    {
        Effects.Show("dust", Object.WorldPosition);
        enemySoundController?.PlayLand();
    }

    // ---- shots

    public void ShootAction()
    {
        if (!targetTransform) return;
        targetShoot = targetTransform.WorldPosition;
        if (!isChild)
            if (positionX < targetShoot.X) FlipEnemy(); else FlipCharacterAsDefault();
        ShootAttackEleva(targetShoot);
    }

    /// <summary>A lobbed shot: the higher it stands above its target, the steeper.</summary>
    public override void ShootAttackEleva(Vector2 target)
    {
        if (typeAttack != TypeAttack.Shoot || bullet == "") return;
        var shot = SmartPool.Instance.Spawn(bullet, Muzzle);
        lastShot = shot;
        if (shot.Get<DamageControllerBase>() is { } damage) (damage.typePlayer, damage.characterController) = (typePlayer, this);
        shot.Get<IArrow>()?.ShootRange(target, Math.Clamp(ElevationAngle(target) + lob, 15, 85));
    }

    /// <summary>What it has thrown last, and may want back.</summary>
    internal SceneObject? lastShot;

    Vector2 Muzzle => posToShoot?.WorldPosition ?? skeletonAnimation.Mark("tip");

    /// <summary>Degrees of the line from its target up to where its shots leave.</summary>
    public float ElevationAngle(Vector2 target)
    {
        var way = Muzzle - target;
        return MathF.Atan2(way.Y, MathF.Abs(way.X)) * (180 / MathF.PI);
    }

    // ---- its hits

    public override DamageAttack GetDamage(float bonusDamage)
    {
        if (isUseDamageParent && controlerParent) return controlerParent.GetDamage(0);
        var value = base.GetDamage(bonusAttack);
        (value.reduceDamage, value.characterController) = (strength, this);
        reduceDamage = 0;
        return value;
    }
}
