using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>The mind of an enemy: it picks an attack, and takes it step by step. Who decides from update to update builds on it.</summary>
public abstract partial class EnemyAIMain : Component
{
    const float StuckAfter = 10;

    public int indexAttack;
    public bool isBoss, isSpec;
    public SceneObject? target;
    public EnemyController controller = null!;
    public float rangeAttack, rangeSee;
    /// <summary>How near and how far the attack begins.</summary>
    public Vector2 rangeAIAttack;
    public bool isLeftTarget;
    public RangeAttackEnemy? attackAnimE;
    public StepAttack stepAttack = new();
    public Vector2 posToMove;
    public bool isFly;
    public float flyHeight;
    /// <summary>When the waiting began.</summary>
    public float timeWait;
    public Vector2 savePos;
    /// <summary>Larger bodies reach further.</summary>
    public float rangeSpecial;
    /// <summary>It enters at its flying height.</summary>
    public bool setPosFly;

    /// <summary>It takes an attack that reaches the hero from where it stands, or needs the fewest steps.</summary>
    public bool isChoosy;

    readonly Action finishStep;
    bool begun;
    float flown;

    protected EnemyAIMain() => finishStep = CheckFinishRandomStep;

    /// <summary>The hero of the match.</summary>
    protected static PlayerController? playerControler => Battle.Instance.GetPlayer();
    protected Vector2 Me => Object.WorldPosition;
    protected Vector2 Target => target?.WorldPosition ?? Me;
    protected internal float Distance => MathF.Abs(Target.X - Me.X);

    protected override void OnCreate() => controller = Get<EnemyController>()!;

    protected override void OnStart()
    {
        if (!begun) BeginLife();
    }

    /// <summary>The body is ready, and knows whom it is after. Nothing of its last life is left.</summary>
    public virtual void BeginLife()
    {
        begun = true;
        (target, isBoss, isSpec, isFly, flyHeight) = (controller.targetTransform, controller.isBoss, controller.isSpecial, controller.isFly,
            controller.flyHeight);
        rangeAttack = controller.initRangeAttack;
        rangeSee = controller.initRangeSee * (isSpec ? 1.5f : 1);
        (rangeSpecial, savePos, flown, timeWait) = (0, default, 0, 0);
        (isLeftTarget, passing, hasAsked, turn, steppedAside) = (false, 0, false, default, 0);
        Think(About.Place);
        foreach (var attack in controller.Attacks) attack.isSpent = false;
        if (setPosFly) Object.Y = Battle.Instance.groundY + flyHeight;
        InitTimeShow();
    }

    /// <summary>Prepares its first attack; an entrance comes before it.</summary>
    protected virtual void InitTimeShow()
    {
        if (controller.HasEntrance)
        {
            controller.CanHurt = false;
            controller.eventShowTimeFinish = RandomAttack;
            return;
        }
        RandomAttack();
        controller.CanHurt = !(isBoss && isSpec);          // such a one only passes by
    }

    public virtual bool GetThrowTarget() => throwTarget;

    // ---- which attack

    public virtual void RandomAttack()
    {
        ClearAttack();
        if (target && attackAnimE != null) CheckStep();
    }

    public virtual void ClearAttack()
    {
        var all = controller.Attacks;
        Think(About.Place);
        if (all.Length == 0) return;
        Take(Draw(all));
    }

    /// <summary>Chooses an attack, from its first step on.</summary>
    protected void Take(int attack)
    {
        indexAttack = attack;
        attackAnimE = controller.Attacks[attack];
        attackAnimE.indexStep = 0;
        rangeAIAttack = attackAnimE.rangeAttack;
    }

    int Draw(RangeAttackEnemy[] all)
    {
        if (Turning(all) is { } turn) return turn;
        int drawn = RandNumber.Random(0, all.Length), fit = 0;
        float best = float.MaxValue;
        // whoever still stands beyond a gate doesn't dawdle there
        bool Suits(RangeAttackEnemy attack) => attack.Suits(Health) && (attack.stepAttack[0].typeStep != TypeStep.Wait || AtGate(Me.X, 0) == null);
        for (int i = 1; i < all.Length && !Suits(all[drawn]); i++) drawn = (drawn + 1) % all.Length;
        for (int i = 0; isChoosy && i < all.Length; i++)
        {
            float way = StepsTo(all[i].rangeAttack);
            if (!Suits(all[i]) || way > best) continue;
            if (way < best) (best, fit) = (way, 0);
            if (RandNumber.Random(0, ++fit) == 0) drawn = i;
        }
        return drawn;
    }

    float StepsTo(Vector2 band) => MathF.Max(0, MathF.Max(band.X - Distance, Distance - band.Y));

    /// <summary>The share that is left of it.</summary>
    protected float Health => controller.stat?.health.GetPercent() ?? 1;

    /// <summary>What it has waited for with the rest of its health: nothing is as it was afterwards.</summary>
    int? Turning(RangeAttackEnemy[] all)
    {
        for (int i = 0; i < all.Length; i++)
            if (all[i] is { isTurn: true, isSpent: false } turn && Health <= turn.below)
            {
                turn.isSpent = true;
                return i;
            }
        return null;
    }

    /// <summary>A step is over: the next one, or another attack.</summary>
    protected virtual void CheckFinishRandomStep()
    {
        if (controller.isDead || About == About.Nothing) return;
        if (attackAnimE != null && !attackAnimE.FinishStep()) CheckStep(); else RandomAttack();
    }

    /// <summary>Begins the step whose turn it is.</summary>
    public void CheckStep()
    {
        Think(About.Place);
        var step = stepAttack = attackAnimE!.GetStep();
        if (isSpec) rangeSpecial = 1;
        controller.ControlFinishAllSound();
        switch (step.typeStep)
        {
            case TypeStep.Wait:
                timeWait = Time.Now;
                if (step.lookPlayer) LookToPlayer();
                controller.StepPlayAnim(indexAttack, attackAnimE.indexStep, step.waitDamage);
                Think(About.Pause);
                break;
            case TypeStep.MoveBackPlayer:
                posToMove = new(Me.X + (Target.X < Me.X ? step.MoveAway.X : -step.MoveAway.X), step.MoveAway.Y);
                Think(About.Pause);
                break;
            case TypeStep.MoveFar:
                posToMove = new(Target.X + step.MoveAway.X, step.MoveAway.Y);
                Think(About.Pause);
                break;
            case TypeStep.RunThrowPlayer or TypeStep.RunThrowDamage:
                RunThrowPlayer();
                break;
            case TypeStep.TelepostToTarget:
                if (step.isSavePos) savePos = Me;
                Object.WorldPosition = new(BehindHim(step.MoveAway.X), Me.Y);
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
                controller.StepPlayAnim(indexAttack, attackAnimE.indexStep, false);
                timeWait = Time.Now;
                Think(About.Pause);
                break;
        }
    }

    /// <summary>So far behind the hero's back, or on the other side of him if there is no room.</summary>
    float BehindHim(float far)
    {
        if (far == 0) return Target.X;
        float side = playerControler is { flipChar: true } ? far : -far;
        return AtGate(Target.X + side, 0) == null ? Target.X + side : Target.X - side;
    }

    void ChangeDepth(StepAttack step)
    {
        Object.Depth = step.PosZ;
        if (step.isAnimFinish)
        {
            Think(About.Blow);
            controller.eventAnimFinish = finishStep;
            controller.PlayNameAnim(step.nameAnim, step.isHaveDamge, step.anim_sound, step.loopAudio);
            return;
        }
        timeWait = Time.Now;
        Think(About.Pause);
    }

    // ---- strikes

    protected bool CanStrike => !controller.isDead && !controller.isAttack && !controller.IsInPain && playerControler is not { isDead: true } && !Battle.Instance.IsTruce;

    protected virtual void AttackPlayer()
    {
        if (!CanStrike) return;
        FaceTarget();
        if (attackAnimE == null) RandomAttack();
        if (!StrikeTurns.Begins(this, TakesTurns))
        {
            Bide();
            return;
        }
        controller.eventAttackFinish = finishStep;
        controller.AttackTarget(indexAttack, attackAnimE!.indexStep, false);
        Think(About.Blow);
    }

    /// <summary>It lets others strike first.</summary>
    protected virtual bool TakesTurns => !isBoss;
    /// <summary>What it does until it is its turn.</summary>
    protected virtual void Bide() { }

    /// <summary>The strike of a part that turns the body it belongs to.</summary>
    protected virtual void ChildAttackPlayer()
    {
        if (!CanStrike) return;
        if (controller.controlerParent is { } body && Target.X != Me.X)
            if (Target.X < Me.X == !controller.flipChar) body.FlipEnemy(); else body.FlipCharacterAsDefault();
        if (attackAnimE == null) RandomAttack();
        controller.eventAttackFinish = finishStep;
        controller.AttackTarget(indexAttack, attackAnimE!.indexStep, false);
    }

    /// <summary>A flyer drops at the hero's feet: inside him, nobody could tell on which side to strike.</summary>
    protected virtual void AttackPlayerGround()
    {
        if (!CanStrike) return;
        Think(About.Charge);
        controller.StepPlayAnim(indexAttack, attackAnimE!.indexStep, true);
        const float beside = 0.6f;
        var way = new Vector2(MathF.CopySign(MathF.Max(0, Distance - beside), Target.X - Me.X), Target.Y - Me.Y);
        if (way != default) way = Vector2.Normalize(way);
        posToMove = new(way.X == 0 ? 0 : -MathF.Abs(5 * way.X), MathF.Max(MathF.Abs(5 * way.Y), 0.8f));
        FaceTarget();
    }

    /// <summary>Runs through the hero and out behind him.</summary>
    protected virtual void RunThrowPlayer()
    {
        if (!CanStrike) return;
        if (stepAttack.typeStep is not (TypeStep.RunThrowPlayer or TypeStep.RunThrowDamage)) return;
        Think(About.Charge);
        bool hurts = stepAttack.typeStep == TypeStep.RunThrowDamage;
        if (hurts || stepAttack.nameAnim != "") controller.StepPlayAnim(indexAttack, attackAnimE!.indexStep, hurts);
        isLeftTarget = Target.X < Me.X;
    }

    // ---- flyers

    /// <summary>Who has been on his way for so long, all in all, thinks of something else.</summary>
    protected void CheckStateAttackOnTime(float timeLimit)
    {
        if (isSpec || isAttack || controller.isDead || controller.typeMoveChar is not (TypeMove.Walk or TypeMove.Run)) return;
        flown += Time.Delta;
        if (flown <= timeLimit) return;
        flown = 0;
        RandomAttack();
    }

    protected override void OnLateUpdate()
    {
        if (isFly && !isBoss) CheckStateAttackOnTime(StuckAfter);
    }
}
