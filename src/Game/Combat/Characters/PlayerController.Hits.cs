/*
 * Hits arrive through OnTouch, which asks TakeDamageValue whether the touching area counts, then
 * applies the hit with TakeDamageCharacter. Outgoing hits start in GetDamage, which rolls a normal
 * or a skill hit depending on the hero's state and then lets passive skills change it. OnDead
 * cancels whatever the hero is doing and ends the game for his side, unless a stone revives him.
 * Both revivals go through ResetChar and then EnterAgain, which replays the entrance.
 */
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Taking and dealing hits, death and revival of a hero.</summary>
public partial class PlayerController
{
    /// <summary>Upward speed of a knockback. Without it, the ground would stop the hero at once.</summary>
    const float KnockbackLift = 3.5f;
    static readonly TextStyle messageStyle = new(24, Face.Display, Pigment.White, Pigment.Ink, OutlineWidth: 3.4f, Align.Centre);

    // ---- taking hits

    public override bool CanHurt
    {
        // A running skill protects the hero except in a loop for which IsOpen holds. Channelling
        // and the entrance need no term of their own, because isControl is false in both.
        get => isControl && !isDead && (!isSkill || IsOpen) && !inputHandler.isDash && !IsInvincialTime && !HasWon;
        set => throw new InvalidOperationException("What a hero is doing decides it.");
    }

    public void OnTouch(in Touch touch)
    {
        // The order matters: TryHit is asked only for a touch that has just begun, and a missing
        // HitArea lets the touch pass. Skill loops go on even without control, so that
        // TakeDamageValue can still show the message while channelling.
        if (touch.Phase != TouchPhase.Enter
            || !isControl && !isSkillLoop
            || touch.Object.Get<HitArea>()?.TryHit(this) == false
            || TakeDamageValue(touch.Other) is not { } value)
            return;
        TakeDamageCharacter(value);
        Impact.Show(touch, this, value);
    }

    /// <summary>Returns the hit of the area that has touched the hero, or null if it doesn't affect the hero.</summary>
    public DamageAttack? TakeDamageValue(Shape other)
    {
        if (other.Object.Get<DamageControllerBase>() is not { } box || box.characterController == this)
            return null;
        // Owners are compared by object name, so an attack or pet whose owner has the same name as
        // this hero doesn't hurt him.
        if (other.Object.Tag == TagPlayerAttack && box.characterController?.Object.Name == Object.Name)
            return null;
        if (other.Object.Tag == TagPetAttack && box.characterController?.Master?.Object.Name == Object.Name)
            return null;
        // The hit is rolled before CanHurt is checked, so the message below appears only for hits
        // that could have hurt.
        if (box.GetDamage() is not { canHurt: true } value || inputHandler.isLastAttack) return null;
        if (!CanHurt)
        {
            if (isSkill && (isControl || isSkillLoop)) ShowInvulnerableMessage();
            return null;
        }
        // Skill hits can't be dodged: the check stops at isSkill, and CanDodge isn't even called
        // for them.
        return value.isSkill || !statPlayer.dodgeAttack.CanDodge() ? value : null;
    }

    double lastInvulnerableMessage = double.MinValue;

    /// <summary>In duels, shows the attacker that a hero is invulnerable during a skill.</summary>
    void ShowInvulnerableMessage()
    {
        const double Pause = 0.8;
        // After a message at 10.0 s, a hit at 10.5 s shows nothing, but one at 11 s shows the
        // next. The initial MinValue lets the first one through.
        if (!Battle.Instance.IsFightingMode || Stage.Clock.Now < lastInvulnerableMessage + Pause || !posShowLostHp)
            return;
        lastInvulnerableMessage = Stage.Clock.Now;
        FloatingNumbers.Show(posShowLostHp.WorldPosition, Localize.GetLocalizedString("skill_guards"), messageStyle);
        Stage.Service<Sound>().PlayOnce("shutter_hit", Object.WorldPosition);
    }

    /// <summary>Whether the last hit came from behind.</summary>
    public bool isHitFromBehind;
    /// <summary>The character that has hit the hero last.</summary>
    public BaseCharacterController? lastAttacker;

    public override void TakeDamageCharacter(DamageAttack value)
    {
        // Checked here as well as in CanHurt, since damage that doesn't come from a touch skips
        // that property.
        if (HasWon) return;
        lastAttacker = value.characterController ?? lastAttacker;
        // Reads as (attacker is to the left) != (hero faces left). With the attacker at 3 and the
        // hero at 5 facing right, true != false gives a hit from behind; facing left, it gives
        // false. A hit without an attacker never counts as one.
        isHitFromBehind = value.characterController is { } attacker && attacker.positionX < positionX != flipChar;
        base.TakeDamageCharacter(value);
        if (isDead) return;
        if (value.isCrit) playerSoundController?.PlayGetHurtCrit(); else playerSoundController?.PlayGetHurt();
    }

    public void OnPlayerBeAttacked(BaseCharacterController? attacker)
    {
        // Without an attacker there is nobody to strike back at, so no effect runs. The last two
        // steps apply only when the attacker is a hero.
        if (!attacker) return;
        if (statPlayer.spikeArmor.Enable) skillController.SetPassiveSpikeArmor(attacker);
        if (skillController.isSK_SkillActiveSpikeArmor) skillController.SetActiveSpikeArmor(attacker);
        statPlayer.snowFlower.Run(attacker);
        attacker.stat.OnAttackToPlayerController(this);
        if (attacker.typePlayer == TypeCharacter.Enemy) PostSawEnemy(attacker);
        if (attacker is not PlayerController hero) return;
        if (posShowLostHp) Battle.Instance.DropGoldAccessory(hero, posShowLostHp.WorldPosition);
        statPlayer.OnPlayerBeAttacked(hero);
    }

    public void CheckPushBack(DamageAttack value)
    {
        if (!value.isPushBack) return;
        // Pushes away from the attacker: a hero at 2 hit from 5 with distance 4 is thrown with
        // (-4, 3.5). Without an attacker, or at the same position, he goes right.
        float side = value.characterController is { } attacker && positionX < attacker.positionX ? -1 : 1;
        Throw(new(value.distancePushBack * side, KnockbackLift));
    }

    public void SetAnimatorGetHurt()
    {
        if (!animGetHurt) return;
        animGetHurt.Hide();
        animGetHurt.Show();
    }

    // ---- dealing hits

    public void PostSawEnemy(BaseCharacterController enemy)
    {
        if (!Battle.Instance.isTryingHero) this.PostEvent(EventID.SawEnemy, enemy);
    }

    void OnPlayerAttackNormalEnemy(Component sender, object? param)
    {
        if (param is not BaseCharacterController enemy || isEnemy) return;
        PostSawEnemy(enemy);
        statPlayer.OnPlayerAttackNormalEnemy(enemy);
    }

    void OnKillEnemy(Component sender, object? param) => statPlayer.playerHealth.AddWhenKillEnemy();

    public override DamageAttack GetDamage(float bonusDamage)
    {
        var value = GetDamageIgnorLifeSteal(bonusDamage);
        UpdateDamagePassive(value);
        return value;
    }

    /// <summary>Rolls a hit without the effects of passive skills.</summary>
    public DamageAttack GetDamageIgnorLifeSteal(float bonusDamage)
    {
        if (!isSkill) return RollNormalHit();
        var skill = NewHit();
        skill.isSkill = true;
        skill.damage = attackMagic;
        // Begin clears isDamageFall as soon as the state is no longer a skill, so it can't leak
        // into later hits.
        skill.isFall = isDamageFall;
        return skill;
    }

    /// <summary>Rolls a normal hit, even during a skill.</summary>
    protected DamageAttack RollNormalHit()
    {
        var value = base.GetDamage(bonusAttack);
        // Both factors are clamped in place, so the fields keep the limited values. Then 0.5 and
        // 0.8 give 0.4. StandOnGround sets reduceDamage back to 1 on landing.
        reduceDamage = Math.Clamp(reduceDamage, 0, 1);
        redureAttack = Math.Clamp(redureAttack, 0, 1);
        value.reduceDamage = redureAttack * reduceDamage;
        return value;
    }

    public virtual void UpdateDamagePassive(DamageAttack value)
    {
        // A hit rolled while dashing is marked harmless; TakeDamageValue of a struck hero then
        // drops it, and passives are skipped.
        value.canHurt = !inputHandler.isDash;
        if (value.canHurt) skillController.GetDamageSkillPassive(value);
    }

    public override void SetCritDamage(DamageAttack attackValue)
    {
        // Must come first, because the stack below depends on isCrit: a critical hit resets it,
        // any other raises it.
        SetIsCrit(attackValue);
        if (stat.criticalRate.countDownStack is not { } stack) return;
        if (attackValue.isCrit) stack.ResetStack(); else stack.IncreaseStack();
    }

    // ---- death and revival

    public override void OnDead()
    {
        if (Battle.Instance.isWinGame) return;
        if (statPlayer.philosopherStone is { Enable: true } stone && stone.Reborn())
        {
            isDead = false;
            return;
        }
        base.OnDead();
        statusEffects.Clear();
        if (isFreeze) EndFreeze();                         // so that the dead hero falls
        ClearDash();
        skillController.CancelSkill();
        CancelAction();
        playerSoundController?.PlayDie();
        Battle.Instance.GameOver(isEnemy);
        // Tracks are cleared before the death clip starts; the other way round, the clip would be
        // cleared too.
        spineController.ClearTracks();
        playerSpineController.PlayAnimDie();
        stat.Dead();
    }

    /// <summary>Revives a defeated hero with a part of the health.</summary>
    public bool ReviveGameOver()
    {
        RecoveryFullHP();
        ResetChar();
        // Must follow RecoveryFullHP, so that the percentage and not full health is what remains.
        // ReviveTimeOver adds to the current health instead.
        stat.health.SetPercent(Data.ObjectDataManager.Instance.dataReviveValue.gameOverPercentHpRevive);
        return EnterAgain();
    }

    /// <summary>Lets the hero go on with some more health after the time has run out.</summary>
    public bool ReviveTimeOver()
    {
        ResetChar();
        stat.health.AddPercent(Data.ObjectDataManager.Instance.dataReviveValue.timeOverPercentHpRevive);
        return EnterAgain();
    }

    bool EnterAgain()
    {
        skeletonAnimation.HasAfterimages = false;
        ActivateHitAreas();
        // Keeps the hero's X but returns him to the starting height, in case he was in the air.
        Object.WorldPosition = new(positionX, Battle.Instance.posStartPlayer.Y);
        ShowPlayer();
        return true;
    }

    /// <summary>Resets the hero's state before another entrance.</summary>
    public void ResetChar()
    {
        skillController.CancelSkill();
        isPlaying = isJumpLanded = true;
        // Must be reset before ShowPlayer, because Begin turns any state of a dead hero into
        // Nothing and the entrance would not begin.
        isDead = false;
        DeactivateHitAreas();
        Velocity = default;
        inputHandler.Reset();
        EndStun();
    }
}
