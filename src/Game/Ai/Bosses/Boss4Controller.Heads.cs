/*
 * Gives the boss one full health bar per living head: when it is empty, OnDead marks the boss dead
 * and EnemyChildDie removes one head. While heads remain, that method takes the death back,
 * refills the health at the next level and drops a pickup; after the last head, Finish ends the
 * fight and schedules the death clip. Pickup effects set the drop flags when taken, and the last
 * pickup and Finish read them.
 */
using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Death of boss 4, head by head. Each head leaves a pickup.</summary>
public sealed partial class Boss4Controller
{
    public override void OnDead()
    {
        isDead = true;
        stat.Dead();
        EnemyChildDie();
    }

    /// <summary>Text keys of the last words of the heads.</summary>
    static readonly string[] lastWordKeys = ["committee_chair", "committee_treasurer", "committee_questions", "committee_seconder", "committee_minutes"];

    public void EnemyChildDie()
    {
        if (boss4ChildLife.Count == 0) return;
        // The head hit last dies; if it is already dead or none was hit, the first living one
        // does.
        var head = lastHit is { IsAlive: true } ? lastHit : boss4ChildLife[0];
        lastHit = head;
        // A smoke attack gives canAttack back only through FinishAttack, which this head may no
        // longer reach.
        if (head.attacking) canAttack = true;
        head.finishAnim = null;
        BreathOf(head).End();
        head.Die();
        Say(lastWordKeys[(int)head.typeChild], $"head{(int)head.typeChild}");
        soundController?.PlayDie();
        Effects.Show("finish", head.colliderGetHurt.Object.WorldPosition);
        Battle.Instance.ShakeCamera();
        boss4ChildLife.Remove(head);
        posAttacks.Remove(head.colliderGetHurt.Object);
        if (boss4ChildLife.Count == 0)
        {
            Finish();
            return;
        }
        // Undoes OnDead, so it must stay below the check for the last head, whose death is final.
        isDead = isAttack = false;
        PlayQuarrel();
        SetStatEnemy();
        this.PostEvent(EventID.ShowHealthBoss, this);
        DropPickup(head.colliderGetHurt.Object.WorldPosition);
        if (boss4ChildLife.Count == 2) foreach (var left in boss4ChildLife) left.CrazyEffect();
        if (boss4ChildLife.Count == 1) dontCountDie = false;
    }

    public void SetStatEnemy()
    {
        int phase = boss4Child.Length - boss4ChildLife.Count;
        if (boss4ChildLife.Count == 0)
        {
            canAttack = false;
            return;
        }
        // The phase is the number of dead heads: with one of five gone it is 1, so the config
        // needs at least two states, otherwise the phase itself becomes the level.
        if (dataLevelConfig is { } config && config.dataState.Count > phase) dataLevel = config.dataState[phase].dataLevel;
        else Level.SetLevel(phase);
        UpdateInfo();
        RecoveryFullHP();
    }

    /// <summary>Called when the last head is defeated.</summary>
    void Finish()
    {
        canAttack = false;
        quarrelSound?.Stop();
        StopSequences();
        var buffs = player?.buffController;
        // Bonuses from pickups end with the fight; the flags limit this to buffs that a taken
        // pickup has raised.
        if (dropAtk) buffs?.buffAttack?.Remove();
        if (dropAtkSpeed || dropMoveSpeed) buffs?.buffSpeed?.Remove();
        foreach (var head in boss4Child) head.finishAnim = null;
        ShowHands(false);
        DeactivateHitAreas();
        this.PostEvent(EventID.KillEnemy, this);
        After(DeathDelay, PlayDeath);
    }

    void PlayDeath()
    {
        spineController.ClearTracks();
        spineController.SetAnimation(3, a_die, isLoop: false);
        // LeaveSeconds counts from Finish, so the delay already spent is subtracted.
        After(LeaveSeconds - DeathDelay, SetDeactive);
    }

    // ---- pickups

    void DropPickup(Vector2 from)
    {
        if (!Stage.Templates.Has(itemDropOnChildDie)) return;
        // Keeps the pickup 2 to 3.6 to the left of the boss: with the boss at 10, a head at 9
        // drops it at 8.
        var thing = SmartPool.Instance.Spawn(itemDropOnChildDie, new(Math.Clamp(from.X, Object.X - 3.6f, Object.X - 2), from.Y));
        if (thing.Get<IBossPickup>() is not { } pickup) return;
        var (name, effect) = PickupFor(boss4ChildLife.Count);
        pickup.SetEffect(name, effect);
        pickup.SetTimeDeActive(timeLifeItemDrop);
    }

    (string, Action) PickupFor(int left)
    {
        var buffs = player!.buffController;
        var drop = boss4DropConfig;
        void Speed(float bonus) => (buffs.buffSpeed as PlayerBuffSpeed)?.AddBonusItemFromBoss4(bonus);
        void Strength(float bonus) => (buffs.buffAttack as PlayerBuffAttack)?.AddBonusItemFromBoss4(bonus);
        return left switch
        {
            4 => ("hurry", () => { Speed(drop.moveSpeed); dropMoveSpeed = true; }),
            3 => ("quick", () => { Speed(drop.atkSpeed); dropAtkSpeed = true; }),
            2 => ("strong", () => { Strength(drop.damage); dropAtk = true; }),
            1 => ("renewed", () =>
            {
                // Checked when the pickup is taken, not when it drops, so a strength pickup taken
                // in between still counts.
                if (dropAtk) Strength(drop.damage * drop.multiRate);
                if (dropAtkSpeed || dropMoveSpeed) Speed(drop.moveSpeed * drop.multiRate);
            }),
            _ => ("", () => { }),
        };
    }
}

/// <summary>A pickup of boss 4: falls to the ground and helps the hero who takes it.</summary>
public interface IBossPickup
{
    void SetEffect(string name, Action effect);
    void SetTimeDeActive(float time);
}
