using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Ai;

/// <summary>Entrance, stats and death of an enemy.</summary>
public partial class EnemyController
{
    /// <summary>Depth in front of the camera: the enemy acts, but isn't visible.</summary>
    const float BehindCamera = -100;
    const float EntranceDelay = 0.2f, BehindDepth = 1;

    /// <summary>Begins a new life. Nothing of the last one may remain, because objects are reused.</summary>
    public void OnSpawn()
    {
        (isBoss, dontCountDie) = initialFlags;
        countHit = countHurt = 0;
        isAttack = isDead = isFall = isStun = isLoopAnim = false;
        bonusSpeed = bonusSpeedAtk = bonusAttack = cumFallRate = 0;
        speedEffect = 1;
        typeMode = initialMode;
        typeMoveChar = TypeMove.Idle;
        MoveDir = default;
        dump_ThrowOut = default;
        targetShoot = default;
        eventAttackFinish = eventAnimFinish = eventShowTimeFinish = null;
        rigitBody.Stop();
        spineController.ClearTracks();
        SetSpeed(SpeedType.DefaultSpeed, 0);
        clipOffset = 0.38f * Battle.Instance.EnemiesEntered++ % 1;
        PlayLoop(a_idle);
        Object.Depth = haveShowTime ? BehindCamera : standsBehind ? BehindDepth : 0;
        skeletonAnimation.Order = DrawLayers.Enemies;
        if (Partner is { } part)
        {
            part.Object.Show();
            part.StopCallFunctions();
            part.OnSpawn();
        }
        DeactivateHitAreas();
        skeletonAnimation.HasAfterimages = false;
        RestoreParts();
        if (isFlyGra) rigitBody.GravityScale = 0;
        soundController?.PlayShow();
        ClearColorObject();
        EndStun();
        CancelTimer(nameof(SetPosInCam));
        After(EntranceDelay, SetPosInCam);
    }

    public void SetPosInCam() => Object.Depth = standsBehind ? BehindDepth : 0;

    /// <summary>Sets its level and stats, targets the hero and starts the entrance.</summary>
    public void UpdateInfoSpawn(int level, bool isSpecial)
    {
        Level.SetLevel(level);
        this.isSpecial = isSpecial;
        UpdateInfo();
        RecoveryFullHP();
        if (!(isBoss && isSpecial) && Battle.Instance.GetPlayer() is { } hero)
        {
            targetTransform = hero.transformPosAnim ?? hero.Object;
            if (Partner is { } part) part.targetTransform = targetTransform;
        }
        Brain?.BeginLife();
        Partner?.Brain?.BeginLife();
        ShowTimeAnim();
        this.PostEvent(EventID.SpawnEnemy, this);
    }

    public void ShowTimeAnim()
    {
        if (HasEntrance) spineController.SetAnimation(4, a_showTime, isLoop: false);
    }

    /// <summary>Whether it plays an entrance before it acts.</summary>
    public bool HasEntrance => haveShowTime && !(dontShowtimeSpecial && isSpecial);

    /// <summary>Called when the entrance is over: from now on it can be hurt.</summary>
    public void StartAIAttack() => After(EntranceDelay, AllowDamage);
    void AllowDamage() => CanHurt = true;

    // ---- stats

    public override void UpdateInfo()
    {
        if (isChild && controlerParent)
        {
            var part = new StatEnemyController(this);
            part.InitStats(controlerParent);
            stat = part;
            coin_drop = controlerParent.coin_drop;
            isSpecial = controlerParent.isSpecial;
            MarkSpecial();
            return;
        }
        if (LevelRow() is not { } row) return;
        var battle = Battle.Instance;
        DataGameDifficult difficulty = battle.GetGameDifficult(), reward = battle.GetGameDifficultReward();
        var set = new StatEnemyController(this);
        stat = set;
        set.InitStats(row, difficulty);
        if (battle.CurrentModePlay is TypeMode.PVEMode or TypeMode.SurvivalMode) set.NeftStats(battle.BuffMultiStatsEnemy);
        float exp = row.NextExp * difficulty.exp;
        var special = isSpecial ? ObjectDataManager.Instance.dataSpecialEnemy : null;
        coin_drop = FightRules.Coins(RandNumber.Random(row.coinDrop.X, row.coinDrop.Y), reward, special);
        if (special != null) exp *= special.specialExp;
        Object.Scale = special == null || isBoss ? rootScale : rootScale * special.specialSize;
        MarkSpecial();
        Partner?.UpdateInfo();
        coin_drop = (int)(coin_drop * battle.RewardMultiEnemy);
        Level.SetCurrentExp(exp * battle.RewardMultiEnemy);
    }

    /// <summary>The stats for its level. Above its last level, it keeps those of the last one.</summary>
    DataLevel? LevelRow()
    {
        var rows = dataLevel;
        if (isBoss && !isSpecial && Battle.Instance.TutorialBoss is { } tutorial) rows = tutorial.dataState[0].dataLevel;
        if (rows.Count == 0)
        {
            Log.Error($"{Object.Name} has no levels");
            return null;
        }
        if (Level.Lv >= rows.Count) Log.Warning($"{Object.Name} has no level {Level.Lv}, its last one is {rows.Count - 1}");
        return rows[Math.Min(Level.Lv, rows.Count - 1)];
    }

    void MarkSpecial()
    {
        bool marked = isSpecial && !isBoss && effectSpec != "";
        if (marked && !animSpec) animSpec = Stage.Templates.Make(effectSpec, transRoot ?? Object);
        animSpec?.Show(marked);
    }

    /// <summary>Adds the growth in a survival match; three times as much for special enemies.</summary>
    public void UpdateSurvivalInfo(float atkIncrease, float defIncrease, float hpIncrease, int gold, int exp)
    {
        int times = isSpecial ? 3 : 1;
        coin_drop += times * gold;
        Level.SetCurrentExp(Level.ExpCurrent + times * exp);
        statEnemy.UpdateSurvivalInfo(atkIncrease, defIncrease, hpIncrease, times);
    }

    /// <summary>Fewest and most pieces into which its coins are divided.</summary>
    public Vector2 GetRangeDropCoin() => isBoss ? new(10, 20) : isSpecial ? new(5, 10) : new(3, 5);

    public int GetScore() => Battle.Instance.GetScoreEnemy(ObjectDataManager.Instance.listEnemiesScore[id]) * (isBoss ? 3 : 1);

    int ICountedEnemy.Kind => id;
    bool ICountedEnemy.IsBoss => isBoss;
    bool ICountedEnemy.IsUncounted => dontCountDie;

    // ---- death

    public override void OnDead()
    {
        base.OnDead();
        Partner?.DieWithPartner();
        ControlFinishAllSound();
        if (isFlyGra)
        {
            rigitBody.GravityScale = gravityScale;
            Throw(new(flipChar ? 3 : -3, 0));
        }
        else if (CanBeThrown) Throw(dump_ThrowOut * 1.5f);
        DeactivateHitAreas();
        soundController?.PlayDie();
        this.PostEvent(EventID.KillEnemy, this);
        if (useVatRoiRa) KillChildren();
        stat.Dead();
        spineController.ClearTracks();
        SetSpeed(SpeedType.DefaultSpeed, 0);
        spineController.SetAnimation(3, a_die, isLoop: false);
        if (!standsBehind) skeletonAnimation.Order = DrawLayers.Heroes - 1;             // behind the hero, in front of other enemies
    }

    /// <summary>Kills the small enemies that have come out of it.</summary>
    void KillChildren()
    {
        var all = Battle.Instance.listEnemies;
        for (int i = all.Count - 1; i >= 0; i--)
            if (all[i] is EnemyController { isDead: false, dontCountDie: true } child && child != this && child.id == childSpawn.idChild)
                child.stat.ReduceHealth(child.stat.health.Hp, posToShow: null, isCrit: false);
    }

    /// <summary>Called when its other body has died. Only one of the two counts.</summary>
    void DieWithPartner()
    {
        base.OnDead();
        ControlFinishAllSound();
        DeactivateHitAreas();
        spineController.ClearTracks();
        spineController.SetAnimation(3, a_die, isLoop: false);
    }

    /// <summary>Plays the end of a defeated enemy: it blinks and disappears.</summary>
    public void GetDieColor()
    {
        Effects.Show("finish", skeletonAnimation.PositionOf("centre"));
        Stop(nameof(AnimDieColor));
        Run(AnimDieColor());
    }

    IEnumerator AnimDieColor()
    {
        const float blink = 0.1f;
        for (int i = 0; i < 3; i++)
        {
            skeletonAnimation.Tint = Colour.Clear;
            yield return Wait.Seconds(blink);
            skeletonAnimation.Tint = defaultColor;
            yield return Wait.Seconds(blink);
        }
        SetDeactive();
    }

    public void SetDeactive()
    {
        ClearColorObject();
        StopCallFunctions();
        SmartPool.Instance.Despawn(Object);
    }

    /// <summary>Lets a boss leave the map undefeated, without a reward.</summary>
    public void BossDie()
    {
        if (isDead) return;
        isDead = true;
        ControlFinishAllSound();
        Battle.Instance.listEnemies.Remove(this);
        Battle.Instance.BossRunThroughMap(this);
        SetDeactive();
    }
}
