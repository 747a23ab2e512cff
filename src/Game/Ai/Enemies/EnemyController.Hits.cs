using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>What happens to an enemy when something touches it: hits, knockback, falls and auras.</summary>
public partial class EnemyController
{
    public void OnTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Exit) LeaveBuff(touch.Other);
        if (touch.Phase != TouchPhase.Enter) return;
        CheckBuff(touch.Other);
        if (!(haveColliderChild && useColliderChild)) AttackTrigger(touch);
    }

    /// <summary>Applies the hit or the slowness of what has touched it.</summary>
    public void AttackTrigger(in Touch touch)
    {
        if (isDead || !CanHurt) return;
        var other = touch.Object;
        if (other.Tag == tagPlayerAttack || other.Tag == tagPetAttack)
        {
            if (other.Get<HitArea>()?.TryHit(this) == false) return;
            CheckPushBack(touch.Other);
            if (other.Get<DamageControllerBase>()?.GetDamage() is not { } value) return;
            takeDamage!.Execute(value);
            Impact.Show(touch, this, value);
        }
        else if (other.Tag == tagBulletSlow && other.Get<ShooterSlowController>() is { } slow)
        {
            speedEffect = 1;                               // a new slowness replaces the old one
            ChangeSpeedInDuration(slow.RatioSpeed, slow.DurationSlow);
        }
    }

    /// <summary>Rolls how far this hit throws it, away from the source.</summary>
    public void CheckPushBack(Shape other)
    {
        if (!useVelocityPushBack)
        {
            dump_ThrowOut = default;
            return;
        }
        float x = RandNumber.Random(throwOut.X * 0.5f, throwOut.X), force = other.Object.Get<HitArea>()?.Push ?? 1;
        dump_ThrowOut = new Vector2(SourceX(other) > positionX ? -x : x, RandNumber.Random(throwOut.Y * 0.5f, throwOut.Y)) * force;
    }

    /// <summary>X position of a hit's source. For an attack that is the attacker, even if the hit area reaches behind the enemy.</summary>
    static float SourceX(Shape other) =>
        other.Object.Get<HitArea>() && other.Object.Get<DamageControllerBase>()?.characterController is { } owner ? owner.positionX : other.Bounds.Centre.X;

    bool CanBeThrown => !isFly && !isBoss && throwOut != default;

    /// <summary>Whether it is at a moment of a step at which any hit knocks it down.</summary>
    bool IsShaky => isAttack && Brain?.stepAttack is { isShaky: true, shakyUntil: var end } && skeletonAnimation.Playing(1) is { } strike && strike.Time < end;

    /// <summary>Response to a normal hit, which may knock it down.</summary>
    public void SetFall()
    {
        cumFallRate = IsShaky ? 1 : MathF.Max(cumFallRate, fallRate);
        if (isCanFall && isFall)
        {
            if (!isFly) Throw(dump_ThrowOut);
            return;
        }
        if (isCanFall && cumFallRate > RandNumber.Random01())
        {
            cumFallRate = 0;
            CheckFall();
            if (CanBeThrown && useVelocityPushBack) Throw(dump_ThrowOut * 2);
            return;
        }
        if (isCanFall) cumFallRate += stat.criticalRate.GetFinal();
        PlayHurtClip();
        if (CanBeThrown) Throw(dump_ThrowOut);
    }

    /// <summary>Response to a hit that always knocks it down.</summary>
    public void SetFallAndPushBack(DamageAttack value)
    {
        float side = dump_ThrowOut.X > 0 ? 1 : -1;
        if (isCanFall && !isFall)
        {
            CheckFall();
            if (CanBeThrown && useVelocityPushBack) Throw(new(2 * side, 0));
            return;
        }
        PlayHurtClip();
        if (CanBeThrown) Throw(value.isPushBack ? new(value.distancePushBack * side, 1) : dump_ThrowOut);
    }

    const float MaxPainSeconds = 0.6f;

    double painSince;

    bool IsPlayingHurtClip => skeletonAnimation.Playing(2) is { IsOver: false };

    /// <summary>Whether it lies on the ground, or plays its hurt clip: the start of an attack wouldn't be visible. Under continuous hits the latter counts only
    /// for a while.</summary>
    public bool IsInPain => isFall || IsPlayingHurtClip && Stage.Clock.Now < painSince + MaxPainSeconds;

    /// <summary>Plays the hurt clip. An attack isn't interrupted, so that its warning stays visible.</summary>
    void PlayHurtClip()
    {
        if (isBoss || isAttack) return;
        if (!IsPlayingHurtClip) painSince = Stage.Clock.Now;
        spineController.SetAnimation(2, a_getHurt, isLoop: false);
    }

    /// <summary>Knocks it down, facing the hero.</summary>
    public void CheckFall()
    {
        if (isFall || isStun) return;
        if (Battle.Instance.GetPlayer() is { } hero)
            if (positionX < (hero.transformPosAnim ?? hero.Object).WorldPosition.X) FlipEnemy(); else FlipCharacterAsDefault();
        isFall = true;
        Brain?.CancelAttack();
        if (!useVelocityPushBack) rigitBody.Velocity = default;
        if (spineController.SetAnimation(2, a_fall, isLoop: false) is not { IsOver: false })
            CheckFallSpine();
    }

    public override void Stun(float timeStun)
    {
        base.Stun(timeStun);
        if (isStun) Brain?.CancelAttack();
    }

    public override void EndStun()
    {
        base.EndStun();
        typeMoveChar = TypeMove.Idle;                      // so that the next movement starts its clip
    }

    /// <summary>Called when the fall clip has ended: the enemy gets up again.</summary>
    public void CheckFallSpine()
    {
        if (!isFall) return;
        isFall = false;
        if (isFallWithX) Object.WorldPosition = skeletonAnimation.PositionOf("ground");
        if (isEventAfterFall) eventAfterFall?.Invoke();
    }

    public void SetAnimatorGetHurt()
    {
        if (isParent) controlerParent?.GetHurtColor();
        if (animGetHurt && !useColliderChild && !notUseEffect)
        {
            animGetHurt.Hide();
            animGetHurt.Show();
        }
        speech?.CutShort();
        onGetHurt?.Invoke();
    }

    // ---- objects that hits knock out of it, and the small enemies inside

    public void DropItemBoss3()
    {
        if (++countHurt < maxHurtToSpawn) return;
        countHurt = 0;
        if (!useVatRoiRa) return;
        var item = SmartPool.Instance.Spawn(droppedItem, Object.WorldPosition);
        if (item.Get<IDroppedItem>() is { } dropped) dropped.enemyControler = this;
    }

    public EnemyController SpawnChildEnemy(Vector2 posSpawn)
    {
        var child = childSpawn.GetObjectWithTarget(targetTransform, posSpawn).Get<EnemyController>()!;
        this.PostEvent(EventID.SpawnEnemy, child);
        return child;
    }

    /// <summary>Called on a small enemy that has just appeared.</summary>
    public void OnSpawned()
    {
        Say(passingWords);
        spineController.SetAnimation(1, a_showTime, isLoop: false);
    }

    // ---- auras of other enemies

    public void CheckBuff(Shape other)
    {
        if (other.Object.Tag != tagBuff || other.Object.Get<IAura>() is not { typeBuff: not TypeEnemyBuff.None } aura)
            return;
        if (isUseGhost) skeletonAnimation.AfterimageColour = aura.colorGhost;
        if (aura.typeBuff == TypeEnemyBuff.Attack) GetAddBonusAttack(aura.timeEffect); else GetAddBonusSpeed(aura.timeEffect);
    }

    void LeaveBuff(Shape other)
    {
        if (other.Object.Tag != tagBuff || other.Object.Get<IAura>() is not { } aura) return;
        if (aura.typeBuff == TypeEnemyBuff.Attack) EndBonusAttack();
        else if (aura.typeBuff == TypeEnemyBuff.Speed) EndBonusSpeed();
    }

    public void GetAddBonusSpeed(float time)
    {
        timeBonusSpeed = time;
        bonusSpeedAtk = stat.attackSpeed.GetFinal() * 0.25f;
        bonusSpeed = tempMove * 0.5f;
        skeletonAnimation.HasAfterimages = isUseGhost;
        CancelTimer(nameof(EndBonusSpeed));
        After(time, EndBonusSpeed);
    }

    public void GetAddBonusAttack(float time)
    {
        timeBonusAttack = time;
        bonusAttack = stat.physicalDamage.GetFinal() * 0.3f;
        skeletonAnimation.HasAfterimages = isUseGhost;
        CancelTimer(nameof(EndBonusAttack));
        After(time, EndBonusAttack);
    }

    void EndBonusSpeed()
    {
        CancelTimer(nameof(EndBonusSpeed));
        bonusSpeedAtk = bonusSpeed = 0;
        skeletonAnimation.HasAfterimages = false;
    }

    void EndBonusAttack()
    {
        CancelTimer(nameof(EndBonusAttack));
        bonusAttack = 0;
        skeletonAnimation.HasAfterimages = false;
    }
}

/// <summary>An aura that strengthens the enemies inside it.</summary>
public interface IAura
{
    TypeEnemyBuff typeBuff { get; }
    Colour colorGhost { get; }
    float timeEffect { get; }
}

/// <summary>An object that hits have knocked out of an enemy.</summary>
public interface IDroppedItem
{
    EnemyController? enemyControler { get; set; }
}
