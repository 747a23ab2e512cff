using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Base of the AIs of enemies: chooses an attack and carries out its steps. Subclasses decide what to do in each update.</summary>
public abstract partial class EnemyAIMain : Component
{
    const float StuckAfter = 10;

    public int indexAttack;
    public bool isBoss, isSpec;
    public SceneObject? target;
    public EnemyController controller = null!;
    public float rangeAttack, rangeSee;
    /// <summary>Nearest and farthest distance at which the attack begins.</summary>
    public Vector2 rangeAIAttack;
    public bool isLeftTarget;
    public RangeAttackEnemy? attackAnimE;
    public StepAttack stepAttack = new();
    public Vector2 posToMove;
    public bool isFly;
    public float flyHeight;
    /// <summary>Time at which the current wait began.</summary>
    public float timeWait;
    public Vector2 savePos;
    /// <summary>Additional reach of a large body.</summary>
    public float rangeSpecial;
    /// <summary>Whether it enters at its flying height.</summary>
    public bool setPosFly;

    /// <summary>Whether it prefers the attacks for which it has to walk least.</summary>
    public bool isChoosy;

    readonly Action finishStep;
    bool begun;
    float secondsMoving;

    protected EnemyAIMain() => finishStep = CheckFinishRandomStep;

    /// <summary>The hero of the match.</summary>
    protected static PlayerController? playerControler => Battle.Instance.GetPlayer();
    protected Vector2 OwnPosition => Object.WorldPosition;
    protected Vector2 Target => target?.WorldPosition ?? OwnPosition;
    protected internal float Distance => MathF.Abs(Target.X - OwnPosition.X);

    protected override void OnCreate() => controller = Get<EnemyController>()!;

    protected override void OnStart()
    {
        if (!begun) BeginLife();
    }

    /// <summary>Resets the AI for a new life. The body must be ready and have its target.</summary>
    public virtual void BeginLife()
    {
        begun = true;
        target = controller.targetTransform;
        isBoss = controller.isBoss;
        isSpec = controller.isSpecial;
        isFly = controller.isFly;
        flyHeight = controller.flyHeight;
        rangeAttack = controller.initRangeAttack;
        rangeSee = controller.initRangeSee * (isSpec ? 1.5f : 1);
        rangeSpecial = 0;
        savePos = default;
        secondsMoving = 0;
        timeWait = 0;
        isLeftTarget = false;
        passingSide = 0;
        hasSpoken = false;
        turn = default;
        stepAsideEnd = 0;
        SetState(EnemyState.Approach);
        foreach (var attack in controller.Attacks) attack.isSpent = false;
        if (setPosFly) Object.Y = Battle.Instance.groundY + flyHeight;
        InitTimeShow();
    }

    /// <summary>Prepares the first attack; it begins after the entrance, if there is one.</summary>
    protected virtual void InitTimeShow()
    {
        if (controller.HasEntrance)
        {
            controller.CanHurt = false;
            controller.eventShowTimeFinish = RandomAttack;
            return;
        }
        RandomAttack();
        controller.CanHurt = !(isBoss && isSpec);          // a special boss only passes by
    }

    /// <summary>Whether it is charging.</summary>
    [PublicApi] public virtual bool GetThrowTarget() => throwTarget;

    // ---- choice of the attack

    public virtual void RandomAttack()
    {
        ClearAttack();
        if (target && attackAnimE != null) CheckStep();
    }

    public virtual void ClearAttack()
    {
        var all = controller.Attacks;
        SetState(EnemyState.Approach);
        if (all.Length == 0) return;
        StartAttack(ChooseAttack(all));
    }

    /// <summary>Chooses an attack, and begins with its first step.</summary>
    protected void StartAttack(int attack)
    {
        indexAttack = attack;
        attackAnimE = controller.Attacks[attack];
        attackAnimE.indexStep = 0;
        rangeAIAttack = attackAnimE.rangeAttack;
    }

    int ChooseAttack(RangeAttackEnemy[] all)
    {
        if (HealthTriggeredAttack(all) is { } turn) return turn;
        int drawn = RandNumber.Random(0, all.Length), fit = 0;
        float best = float.MaxValue;
        // an enemy beyond a gate mustn't wait there
        bool Suits(RangeAttackEnemy attack) =>
            attack.Suits(Health) && (attack.stepAttack[0].typeStep != TypeStep.Wait || GateSide(OwnPosition.X, margin: 0) == null);
        for (int i = 1; i < all.Length && !Suits(all[drawn]); i++) drawn = (drawn + 1) % all.Length;
        for (int i = 0; isChoosy && i < all.Length; i++)
        {
            float way = DistanceToRange(all[i].rangeAttack);
            if (!Suits(all[i]) || way > best) continue;
            if (way < best) { best = way; fit = 0; }
            if (RandNumber.Random(0, ++fit) == 0) drawn = i;
        }
        return drawn;
    }

    float DistanceToRange(Vector2 range) => MathF.Max(0, MathF.Max(range.X - Distance, Distance - range.Y));

    /// <summary>Share of health that is left.</summary>
    protected float Health => controller.stat?.health.GetPercent() ?? 1;

    /// <summary>Index of an attack that must come now, because it comes once at a certain health; otherwise null.</summary>
    int? HealthTriggeredAttack(RangeAttackEnemy[] all)
    {
        for (int i = 0; i < all.Length; i++)
            if (all[i] is { isTurn: true, isSpent: false } turn && Health <= turn.below)
            {
                turn.isSpent = true;
                return i;
            }
        return null;
    }

    /// <summary>Called when a step is over: begins the next one, or another attack.</summary>
    protected virtual void CheckFinishRandomStep()
    {
        if (controller.isDead || EnemyState == EnemyState.Interrupted) return;
        if (attackAnimE != null && !attackAnimE.FinishStep()) CheckStep(); else RandomAttack();
    }

    /// <summary>Begins the current step of the attack.</summary>
    public void CheckStep()
    {
        SetState(EnemyState.Approach);
        var step = stepAttack = attackAnimE!.GetStep();
        if (isSpec) rangeSpecial = 1;
        controller.ControlFinishAllSound();
        switch (step.typeStep)
        {
            case TypeStep.Wait:
                timeWait = Time.Now;
                if (step.lookPlayer) LookToPlayer();
                controller.StepPlayAnim(indexAttack, attackAnimE.indexStep, step.waitDamage);
                SetState(EnemyState.Pause);
                break;
            case TypeStep.MoveBackPlayer:
                posToMove = new(OwnPosition.X + (Target.X < OwnPosition.X ? step.MoveAway.X : -step.MoveAway.X), step.MoveAway.Y);
                SetState(EnemyState.Pause);
                break;
            case TypeStep.MoveFar:
                posToMove = new(Target.X + step.MoveAway.X, step.MoveAway.Y);
                SetState(EnemyState.Pause);
                break;
            case TypeStep.RunThrowPlayer or TypeStep.RunThrowDamage:
                RunThrowPlayer();
                break;
            case TypeStep.TelepostToTarget:
                if (step.isSavePos) savePos = OwnPosition;
                Object.WorldPosition = new(BehindHero(step.MoveAway.X), OwnPosition.Y);
                FaceTarget();
                CheckFinishRandomStep();
                break;
            case TypeStep.TelepostBack:
                Object.WorldPosition = savePos;
                CheckFinishRandomStep();
                break;
            case TypeStep.SetPosZ:
                ChangeDepth(step);
                break;
            case TypeStep.MoveToPoint:
                controller.StepPlayAnim(indexAttack, attackAnimE.indexStep, attack: false);
                timeWait = Time.Now;
                SetState(EnemyState.Pause);
                break;
        }
    }

    /// <summary>X position at this distance behind the hero, or on the other side if there is no room.</summary>
    float BehindHero(float far)
    {
        if (far == 0) return Target.X;
        float side = playerControler is { flipChar: true } ? far : -far;
        return GateSide(Target.X + side, margin: 0) == null ? Target.X + side : Target.X - side;
    }

    void ChangeDepth(StepAttack step)
    {
        Object.Depth = step.PosZ;
        if (step.isAnimFinish)
        {
            SetState(EnemyState.Attack);
            controller.eventAnimFinish = finishStep;
            controller.PlayNameAnim(step.nameAnim, step.isHaveDamge, step.anim_sound, step.loopAudio);
            return;
        }
        timeWait = Time.Now;
        SetState(EnemyState.Pause);
    }

    // ---- attacks

    protected bool CanStrike => !controller.isDead && !controller.isAttack && !controller.IsInPain
        && playerControler is not { isDead: true } && !Battle.Instance.IsTruce;

    protected virtual void AttackPlayer()
    {
        if (!CanStrike) return;
        FaceTarget();
        if (attackAnimE == null) RandomAttack();
        if (!StrikeTurns.RequestTurn(this, TakesTurns))
        {
            WaitForTurn();
            return;
        }
        controller.eventAttackFinish = finishStep;
        controller.AttackTarget(indexAttack, attackAnimE!.indexStep, isLoop: false);
        SetState(EnemyState.Attack);
    }

    /// <summary>Whether it waits until others have finished their attacks.</summary>
    protected virtual bool TakesTurns => !isBoss;
    /// <summary>Called in each update while it waits for its turn.</summary>
    protected virtual void WaitForTurn() { }

    /// <summary>Attack of a part, which also turns the main body to the hero.</summary>
    protected virtual void ChildAttackPlayer()
    {
        if (!CanStrike) return;
        if (controller.controlerParent is { } body && Target.X != OwnPosition.X)
            if (Target.X < OwnPosition.X == !controller.flipChar) body.FlipEnemy(); else body.FlipCharacterAsDefault();
        if (attackAnimE == null) RandomAttack();
        controller.eventAttackFinish = finishStep;
        controller.AttackTarget(indexAttack, attackAnimE!.indexStep, isLoop: false);
    }

    /// <summary>Begins a dive of a flying enemy. It ends beside the hero: from inside, players couldn't tell in which direction to attack.</summary>
    protected virtual void AttackPlayerGround()
    {
        if (!CanStrike) return;
        SetState(EnemyState.Charge);
        controller.StepPlayAnim(indexAttack, attackAnimE!.indexStep, attack: true);
        const float beside = 0.6f;
        var way = new Vector2(MathF.CopySign(MathF.Max(0, Distance - beside), Target.X - OwnPosition.X), Target.Y - OwnPosition.Y);
        if (way != default) way = Vector2.Normalize(way);
        posToMove = new(way.X == 0 ? 0 : -MathF.Abs(5 * way.X), MathF.Max(MathF.Abs(5 * way.Y), 0.8f));
        FaceTarget();
    }

    /// <summary>Begins a run through the hero.</summary>
    protected virtual void RunThrowPlayer()
    {
        if (!CanStrike) return;
        if (stepAttack.typeStep is not (TypeStep.RunThrowPlayer or TypeStep.RunThrowDamage))
            return;
        SetState(EnemyState.Charge);
        bool hurts = stepAttack.typeStep == TypeStep.RunThrowDamage;
        if (hurts || stepAttack.nameAnim != "") controller.StepPlayAnim(indexAttack, attackAnimE!.indexStep, hurts);
        isLeftTarget = Target.X < OwnPosition.X;
    }

    // ---- flying enemies

    /// <summary>Chooses another attack after this total time of movement, in seconds.</summary>
    protected void CheckStateAttackOnTime(float timeLimit)
    {
        if (isSpec || isAttack || controller.isDead || controller.typeMoveChar is not (TypeMove.Walk or TypeMove.Run))
            return;
        secondsMoving += Time.Delta;
        if (secondsMoving <= timeLimit) return;
        secondsMoving = 0;
        RandomAttack();
    }

    protected override void OnLateUpdate()
    {
        if (isFly && !isBoss) CheckStateAttackOnTime(StuckAfter);
    }
}
