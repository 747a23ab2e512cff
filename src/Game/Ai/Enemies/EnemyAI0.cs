using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>The AI of normal enemies. Most move about and carry out the steps of their attacks. Some switch to a stationary mode after
/// more than <see cref="maxHit"/> hits: they stand still and attack whatever comes near.</summary>
public class EnemyAI0 : EnemyAIMain
{
    protected const float maxDirTar = 0.5f;

    protected float dirTar, dirTarY;
    public TypeEnemyAI typeAI;
    /// <summary>Whether hits switch it to the stationary mode, and whether it leaves that mode when the hero goes away.</summary>
    public bool canChangeMode2, ModeOverRange;
    /// <summary>False for a part of a joined enemy: its attacks also turn the main body.</summary>
    public bool NotUseChild;
    /// <summary>Whether it returns to normal after one attack.</summary>
    public bool forgives;
    public int maxHit;
    public float timeCoolDownMode = 10;
    double timeChange;
    TypeEnemyAI initialType;
    BoxShape? _boxCollider;

    BoxShape boxCollider => _boxCollider ??= Get<BoxShape>() ?? Object.Add<BoxShape>();

    protected override void OnCreate()
    {
        base.OnCreate();
        initialType = typeAI;
    }

    public override void BeginLife()
    {
        typeAI = initialType;
        timeChange = double.NegativeInfinity;
        base.BeginLife();
    }

    protected override void OnUpdate()
    {
        if (Time.Delta > 0) UpdateAI(Time.Frame);
    }

    public void UpdateAI(long time)
    {
        if (!controller.IsAwake || controller.isDead || controller.isAttack || controller.isStun || playerControler is { isDead: true })
            return;
        if (canChangeMode2 && controller.countHit > maxHit)
        {
            controller.countHit = 0;
            if (Stage.Clock.Now > timeChange + timeCoolDownMode)
            {
                timeChange = Stage.Clock.Now;
                ChangeModeTwo();
            }
        }
        if (IsHelpless) return;
        if (IsStationary && canChangeMode2 && GateSide(OwnPosition.X, margin: -0.5f) != null) ChangeModeOne();       // no hero could reach it there
        if (!IsStationary && EnterField() || !IsAlwaysStationary && StepsAside()) return;
        if (IsStationary) AIEnemyTru(); else AIEnemyNew2();
    }

    bool IsStationary => typeAI == TypeEnemyAI.Tru;
    bool IsAlwaysStationary => IsStationary && !canChangeMode2;

    /// <summary>Whether there is a gate behind it, so that it can't back off.</summary>
    bool IsCornered => GateSide(OwnPosition.X, margin: 0.3f) == MathF.Sign(OwnPosition.X - Target.X);

    public void ChangeModeOne() => ChangeMode(TypeEnemyAI.Normal, TypeModeChar.Mode1);
    public void ChangeModeTwo() => ChangeMode(TypeEnemyAI.Tru, TypeModeChar.Mode2);

    void ChangeMode(TypeEnemyAI how, TypeModeChar list)
    {
        controller.ClearStepAnim();                        // cancels the current step
        typeAI = how;
        indexAttack = 0;
        controller.typeMode = list;
        ClearAttack();
    }

    protected override void CheckFinishRandomStep()
    {
        base.CheckFinishRandomStep();
        if (forgives && canChangeMode2 && IsStationary && attackAnimE is { indexStep: 0 } && !controller.isDead)
            ChangeModeOne();
    }

    void AIEnemyTru()
    {
        if (EnemyState == EnemyState.Attack) return;
        dirTar = Distance;
        if (dirTar < rangeSee)
        {
            if (NotUseChild) AttackPlayer(); else ChildAttackPlayer();
        }
        else if (canChangeMode2 && ModeOverRange) ChangeModeOne();
    }

    void AIEnemyNew2()
    {
        switch (EnemyState)
        {
            case EnemyState.Attack: break;
            case EnemyState.Pause: GoOnWaiting(); break;
            case EnemyState.Charge: GoOnCharging(); break;
            default: Approach(); break;
        }
    }

    void GoOnWaiting()
    {
        switch (stepAttack.typeStep)
        {
            case TypeStep.Wait: EWait(); break;
            case TypeStep.SetPosZ: EPosZ(); break;
            case TypeStep.MoveBackPlayer: EMoveBackPlayer(); break;
            case TypeStep.MoveFar: EMoveFarEnemy(); break;
            case TypeStep.MoveToPoint: EFetch(); break;
        }
    }

    void GoOnCharging()
    {
        switch (stepAttack.typeStep)
        {
            case TypeStep.RunThrowPlayer: ErunThrowPlayer(); break;
            case TypeStep.RunThrowDamage: ErunThrowDamge(); break;
            case TypeStep.AttackToPlayerPosGround: EAttackToPlayPosGround(); break;
        }
    }

    void Approach()
    {
        dirTar = Distance - rangeSpecial;
        if (isSpec && dirTar > rangeAIAttack.X && IsAtScreenEdge)
        {
            ComeNearer();
            return;
        }
        if (IsStillWaitingForTurn()) return;
        if (dirTar < rangeAIAttack.X && !IsCornered) KeepAway();
        else if (dirTar <= rangeAIAttack.Y) Act();
        else if (dirTar > rangeSee) RunToPlayer();
        else ComeNearer();
    }

    /// <summary>Whether a part of the enemy is off the screen. Special enemies are announced, so players look for them.</summary>
    bool IsAtScreenEdge => Renderer.Of(Stage).Camera is { } camera && MathF.Abs(camera.Object.WorldPosition.X - OwnPosition.X) > camera.HalfWidth - 0.8f;

    void Act()
    {
        switch (stepAttack.typeStep)
        {
            case TypeStep.Attack: EAttack(); break;
            case TypeStep.Wait: EWait(); break;
            case TypeStep.SetPosZ: EPosZ(); break;
            case TypeStep.RunThrowPlayer or TypeStep.RunThrowDamage: RunThrowPlayer(); break;
            case TypeStep.AttackToPlayerPosGround when isFly: EAttackPlayPosGround(); break;
        }
    }

    // ---- taking turns

    /// <summary>Stationary enemies don't wait for their turn.</summary>
    protected override bool TakesTurns => base.TakesTurns && !IsStationary;

    /// <summary>While it waits for its turn, it backs off from time to time. So players notice an enemy that steps forward to attack.</summary>
    protected override void WaitForTurn()
    {
        const float round = 2.2f, back = 0.7f, behind = 0.4f, room = 0.6f;
        float reach = MathF.Min(stepAttack.rangeAttack.Y, rangeAIAttack.Y), place = turn.IsRangedAttack ? reach - room : reach + behind;
        FaceTarget();
        if (dirTar > place + room) ComeNearer();
        else if (dirTar < place && (Time.Now - turn.WaitingSince) % round < back && !IsCornered) BackOff();
    }

    void BackOff() => controller.MoveToPos(WalkValue, 0);

    /// <summary>If it has already asked for its turn, asks again from its place. Returns true while it has to wait.</summary>
    bool IsStillWaitingForTurn()
    {
        if (!turn.IsWaiting || stepAttack.typeStep != TypeStep.Attack || !CanStrike || StrikeTurns.RequestTurn(this, TakesTurns))
            return false;
        WaitForTurn();
        return true;
    }

    void KeepAway() { if (isFly) MoveFarPlayerXY(); else MoveFarPlayer(); }
    void ComeNearer() { if (isFly) MoveToPlayerXYFly(); else MoveToPlayer(); }

    // ---- steps of an attack

    void EWait()
    {
        if (Time.Now > timeWait + stepAttack.Wait) FinishAnim();
    }

    void EPosZ() => EWait();

    void FinishAnim()
    {
        controller.ClearStepAnim();
        CheckFinishRandomStep();
    }

    /// <summary>Runs to its last projectile and picks it up.</summary>
    void EFetch()
    {
        const float near = 0.45f, gives = 3.5f, fast = 1.9f;
        if (controller.lastShot is { IsShown: true } shot)
        {
            if (MathF.Abs(shot.WorldPosition.X - OwnPosition.X) > near && Time.Now < timeWait + gives)
            {
                controller.LookAt(shot.WorldPosition.X);
                controller.MoveHorizontal(-fast);
                return;
            }
            SmartPool.Instance.Despawn(shot);
        }
        FinishAnim();
    }

    void EMoveBackPlayer()
    {
        if (Arrived(0.5f)) CheckFinishRandomStep(); else if (isFly) MoveToPosBackXY(); else MoveToPosBack();
    }

    void EMoveFarEnemy()
    {
        if (Arrived(maxDirTar)) CheckFinishRandomStep(); else if (isFly) MoveToPosXY(); else MoveToPos();
    }

    bool Arrived(float near)
    {
        dirTar = MathF.Abs(posToMove.X - OwnPosition.X) - (isFly ? rangeSpecial : 0);
        dirTarY = MathF.Abs(posToMove.Y - OwnPosition.Y);
        return dirTar < near && (!isFly || OwnPosition.Y > posToMove.Y);
    }

    void ErunThrowPlayer()
    {
        if (!RunPast()) return;
        if (stepAttack == attackAnimE?.stepAttack[^1]) controller.ClearStepAnim();                // otherwise the next step's clip takes over
        CheckFinishRandomStep();
    }

    void ErunThrowDamge()
    {
        if (RunPast()) FinishAnim();
    }

    /// <summary>Keeps running in the same direction, wherever the hero goes. Returns true when it is far enough behind the hero.</summary>
    bool RunPast()
    {
        dirTar = Distance - rangeSpecial;
        if (dirTar > rangeSee)
        {
            RunToPlayer();
            return false;
        }
        if (isLeftTarget) RunToTheLeft(); else RunToTheRight();
        return isLeftTarget ? OwnPosition.X <= Target.X - stepAttack.rangeAttack.X : OwnPosition.X >= Target.X + stepAttack.rangeAttack.X;
    }

    void EAttack()
    {
        var band = stepAttack.rangeAttack;
        float d = dirTar = Distance - rangeSpecial;
        bool inBand = (d >= band.X || IsCornered) && d <= band.Y;
        if (!isFly)
        {
            if (inBand) AttackPlayer(); else if (d < band.X) MoveFarPlayer(); else MoveToPlayer();
        }
        else if (stepAttack.isFlyAttack)
        {
            if (inBand) AttackPlayer(); else if (d < band.X) MoveFarPlayerXY(); else MoveToPlayerXYFly();
        }
        else
        {
            dirTarY = MathF.Abs(Target.Y - OwnPosition.Y);
            if (inBand && dirTarY <= 1) AttackPlayer();
            else if (d < band.X && !IsCornered) MoveFarPlayer();
            else MoveToPlayerXY(isInRange: d < band.X + maxDirTar);       // with a gate behind it, it comes down where it is
        }
    }

    /// <summary>Moves a flying enemy to the right distance for a dive.</summary>
    void EAttackPlayPosGround()
    {
        if (!stepAttack.isFlyAttack) return;
        var band = stepAttack.rangeAttack;
        if (dirTar < band.X && !IsCornered) MoveFarPlayerXY(); else if (dirTar > band.Y) MoveToPlayerXYFly(); else AttackPlayerGround();
    }

    /// <summary>Dives until there is ground below.</summary>
    void EAttackToPlayPosGround()
    {
        if (isFly && !IsOverGround()) MoveToPosNorm(); else if (isFly) FinishAnim(); else CheckFinishRandomStep();
    }

    bool IsOverGround()
    {
        var scale = Object.Scale;
        var middle = OwnPosition + boxCollider.Offset * new Vector2(Object.IsFlipped ? -scale.X : scale.X, scale.Y);
        return Physics.Ray(middle, -Vector2.UnitY, boxCollider.Size.Y * scale.Y * 0.5f + 0.1f, 1 << CollisionLayers.Ground) != null;
    }
}
