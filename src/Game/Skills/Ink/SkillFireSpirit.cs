/*
 * Keeps a candle burning that picks targets and shoots at them in volleys. OnTouch records who is
 * inside the circle; ShootVolley chooses targets from that list and queues a delayed shot for
 * each; OnUpdate counts the delays down and lets Shoot fire the bolts. Init has to run after each
 * spawn, because the lists and the age would otherwise carry over from the last use. Damage and
 * the number of targets are read from the skill controller while the candle burns, not stored at
 * the start.
 */
using System.Numerics;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>A candle that stays where it was lit and fires bolts of ink at several enemies.</summary>
public sealed class SkillFireSpirit : Component, ITouchListener
{
    const float FadeSeconds = 0.5f, FloatHeight = 0.12f;

    public CircleShape circleCollider2D = null!;
    /// <summary>Its visible part.</summary>
    public Prop look = null!;
    public string mageBullet = "", mageBulletGod = "", effectShoot = "";
    public float timeLife = 5, timeStep = 1, timeCoolDown;
    public int targetAttack = 3;
    public bool canShot;

    /// <summary>
    /// The first list holds those inside the circle, the second those chosen as targets. Leaving
    /// the circle removes a character from the first only, so a chosen target is shot at until it
    /// is gone.
    /// </summary>
    public readonly List<BaseCharacterController> enemyOnTrigger = [], enemyTargeted = [];
    /// <summary>
    /// Shots that wait, each with the seconds left until it is fired.
    /// </summary>
    readonly List<(BaseCharacterController Target, float In)> pendingShots = [];
    MageController mageController = null!;
    EffectPlay flame;
    float age;

    public void Init(MageController mageController, int targetAttack)
    {
        var table = ObjectDataManager.Instance.statsSkillFireSpirit;
        this.mageController = mageController;
        timeLife = table.duration;
        timeStep = table.timeStep;
        this.targetAttack = targetAttack;
        circleCollider2D.Radius = table.distance;
        // With no wait set, the first update already runs a volley.
        timeCoolDown = 0;
        canShot = true;
        age = 0;
        enemyOnTrigger.Clear();
        enemyTargeted.Clear();
        pendingShots.Clear();
        look.Object.Position = default;
        look.Object.Scale = default;
        look.Alpha = 1;
        look.Order = Battle.Instance.IsFightingMode ? DrawLayers.Heroes - 1 : DrawLayers.Effects - 1;        // doesn't cover the opponent in a duel
        flame = Effects.Show(mageController.EffectForCostume("candle_flame"), new(0, 0.62f), on: Object);
        Stage.Service<Sound>().Play("match", at: Object.WorldPosition);
    }

    protected override void OnDisable() => flame.Stop();

    public void OnTouch(in Touch touch)
    {
        // Entering and leaving are enough to keep the list, so Stay is ignored. Heroes count as
        // well as enemies, for duels, but never Murex herself.
        if (touch.Phase == TouchPhase.Stay
            || touch.Tag is not ("Enemy" or "Player")
            || CharacterLookup.Of(touch.Object) is not { } character
            || character == mageController)
            return;
        // Removal comes before the check for dead or untargetable characters, so that these are
        // taken off the list too.
        if (touch.Phase == TouchPhase.Exit) enemyOnTrigger.Remove(character);
        else if (character is { isDead: false, IsTargetable: true } && !enemyOnTrigger.Contains(character)) enemyOnTrigger.Add(character);
    }

    protected override void OnUpdate()
    {
        age += Time.Delta;
        look.Object.Position = new(0, FloatHeight * MathF.Sin(age * 3.2f));
        look.Object.Scale = new(Ease.OutBack.At(MathF.Min(1, age / 0.25f)));
        // From here on no new volley starts, but shots already queued are still fired during the
        // fade. With a timeLife of 5, the candle is half transparent at 5.25 and goes back to the
        // pool at 5.5.
        if (age >= timeLife && canShot)
        {
            canShot = false;
            flame.Stop();
        }
        look.Alpha = Math.Clamp((timeLife + FadeSeconds - age) / FadeSeconds, 0, 1);
        if (age >= timeLife + FadeSeconds) SmartPool.Instance.Despawn(Object);
        for (int i = 0; i < pendingShots.Count; i++)
        {
            pendingShots[i] = (pendingShots[i].Target, pendingShots[i].In - Time.Delta);
            if (pendingShots[i].In > 0) continue;
            Shoot(pendingShots[i].Target);
            // Stepping back keeps the loop from skipping the shot that has just moved into this
            // place.
            pendingShots.RemoveAt(i--);
        }
        if (canShot) ShootVolley();
    }

    void ShootVolley()
    {
        // The wait runs down here, and the volley comes in the first update that finds it at 0 or
        // below. A volley that finds no target uses up the wait as well.
        if (timeCoolDown > 0 || mageController.isDead)
        {
            timeCoolDown -= Time.Delta;
            return;
        }
        timeCoolDown = timeStep;
        enemyOnTrigger.RemoveAll(static character => IsGone(character));
        enemyTargeted.RemoveAll(static character => IsGone(character));
        // Targets kept from earlier volleys count towards the limit: with a limit of 3 and two
        // still alive, one more is added.
        int most = Math.Max(1, mageController.mageSkillController.damageSkillFireSpirit.targetAttack);
        foreach (var character in enemyOnTrigger)
            if (enemyTargeted.Count < most && !enemyTargeted.Contains(character) && MageController.CanAttackEnemy(character))
                enemyTargeted.Add(character);
        // The first shot has no delay and the pauses add up: with pauses of 0.1 to 0.2 seconds,
        // the third waits 0.2 to 0.4. The queue was already worked through in this update, so even
        // the first is fired in the next one.
        float delay = 0;
        var pause = ObjectDataManager.Instance.statsSkillFireSpirit.deltaTime;
        foreach (var character in enemyTargeted)
        {
            DelayShotTarget(delay, character);
            delay += RandNumber.Random(pause.X, pause.Y);
        }
    }

    /// <summary>Whether a target no longer counts. A defeated enemy may be reused from its pool as a new one, so all of them are forgotten.</summary>
    static bool IsGone(BaseCharacterController character) => !character || character.isDead || !character.Object.IsShownInScene;

    public void DelayShotTarget(float time, BaseCharacterController target) => pendingShots.Add((target, time));

    void Shoot(BaseCharacterController target)
    {
        // The target may have been defeated or gone into the ground during the delay. The shot is
        // then dropped, not given to another.
        if (IsGone(target) || !MageController.CanAttackEnemy(target)) return;
        var from = Object.WorldPosition + new Vector2(0, 0.6f);
        Effects.Show(mageController.EffectForCostume(effectShoot), from);
        Stage.Service<Sound>().PlayOnce("candle_spit", from);
        var bolt = SmartPool.Instance.Spawn(mageController.IsSkinGod ? mageBulletGod : mageBullet, from).Get<MageBulletController>()!;
        bolt.damageController.characterController = mageController;
        // The factor for luck is already in this damage, and the bolt can't be critical on top of
        // it.
        bolt.damageController.SetDamage(mageController.mageSkillController.damageSkillFireSpirit.MagicDamage, reduceDamage: 1, numberBullet: 1,
            isSkillDamage: true, isCanCrit: false, crit: 1, canFall: false);
        bolt.SetTarget(mageController, target, onDeSpawn: null, TypeBulletMage.Curve);
    }
}
