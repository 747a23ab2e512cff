/*
 * Picks a movement, strike or wait for this update from the state, the kind of step and the
 * distances. The ground and air variants look at the state first: an attack is left alone, a pause
 * goes to Retreat, a charge to RunThrough or Dive, and only otherwise does the distance to the
 * hero count. They rely on stepAttack, timeWait, posToMove and isLeftTarget, set when the step or
 * charge began. A finished step goes to CheckFinishRandomStep, which can begin the next one at
 * once and replace these values.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Decisions that bosses share. Each method carries on with the current step, and is called once per update.</summary>
public abstract partial class EnemyAIMain
{
    const float Near = 0.1f, NearInAir = 0.2f;

    /// <summary>Whether a boss can decide something now: it lives, isn't attacking, and there is a living hero.</summary>
    protected bool MayDecide => Time.Delta > 0 && !controller.isDead && !controller.isAttack && playerControler is not { isDead: true } && !IsHelpless;

    /// <summary>
    /// With timeWait 12 and Wait 1.5 this turns true just after 13.5, not at it.
    /// </summary>
    bool HasWaited => Time.Now > timeWait + stepAttack.Wait;

    protected void ClearAndFinish()
    {
        // Must come first: the next step may start its own animation, which clearing afterwards
        // would remove.
        controller.ClearStepAnim();
        CheckFinishRandomStep();
    }

    void WaitOut()
    {
        if (HasWaited) ClearAndFinish();
    }

    /// <summary>Heroes can't reach an enemy beyond a gate, so it comes in before anything else. Returns true while it does.</summary>
    protected bool EnterField()
    {
        if (isAttack || lockMoveTo || throwTarget || GateSide(OwnPosition.X, margin: 0) is not { } side)
            return false;
        if (side > 0) RunToTheLeft(); else RunToTheRight();
        return true;
    }

    /// <summary>1 at the right gate, -1 at the left one, null elsewhere. The margin widens the area that counts as at the gate.</summary>
    internal static float? GateSide(float x, float margin)
    {
        // With the right gate at 10, x above 9.4 counts as at the gate; a margin of 1 lowers that
        // to 8.4.
        const float inside = 0.6f;
        var battle = Battle.Instance;
        return x > battle.posRightGate - inside - margin ? 1 : x < battle.posLeftGate + inside + margin ? -1 : null;
    }

    /// <summary>For bosses that walk.</summary>
    protected void DecideOnGround(ref float dirTar)
    {
        if (isAttack || EnterField()) return;
        var step = stepAttack;
        if (lockMoveTo)
        {
            // During a pause the caller gets the distance to posToMove, not to the hero.
            dirTar = MathF.Abs(posToMove.X - OwnPosition.X);
            Retreat(dirTar < Near, inAir: false);
            return;
        }
        dirTar = Distance;
        if (throwTarget)
        {
            if (step.typeStep == TypeStep.AttackToPlayerPosGround) Dive(); else RunThrough(dirTar);
            return;
        }
        if (dirTar < rangeAIAttack.X) MoveFarPlayer();
        else if (dirTar > rangeSee && dirTar > rangeAIAttack.Y) RunToPlayer();
        else if (dirTar > rangeAIAttack.Y) MoveToPlayer();
        else if (step.typeStep != TypeStep.Attack) Begin();
        else if (dirTar >= step.rangeAttack.X && dirTar <= step.rangeAttack.Y) AttackPlayer();
        else MoveToPlayer();
    }

    /// <summary>For bosses that can both fly and walk.</summary>
    protected void DecideInAir(ref float dirTar, ref float dirTarY)
    {
        if (isAttack) return;
        var step = stepAttack;
        if (lockMoveTo)
        {
            dirTar = MathF.Abs(posToMove.X - OwnPosition.X) - (isFly ? rangeSpecial : 0);
            // In flight it must also be higher than posToMove.Y; on the ground only the horizontal
            // distance counts.
            Retreat(dirTar < NearInAir && (!isFly || posToMove.Y < OwnPosition.Y), isFly);
            return;
        }
        // Can be negative: a hero 0.4 away with a rangeSpecial of 1 gives -0.6.
        dirTar = Distance - rangeSpecial;
        if (throwTarget)
        {
            // A dive needs flight, so a boss that no longer flies ends the step instead.
            if (step.typeStep != TypeStep.AttackToPlayerPosGround) RunThrough(dirTar);
            else if (isFly) Dive();
            else CheckFinishRandomStep();
            return;
        }
        if (dirTar < rangeAIAttack.X) GoAway();
        else if (dirTar > rangeAIAttack.Y)
        {
            if (dirTar > rangeSee) RunToPlayer(); else if (isFly) MoveToPlayerXYFly(); else MoveToPlayer();
        }
        else if (step.typeStep == TypeStep.Attack) StrikeFromAir(dirTar, ref dirTarY);
        else if (step.typeStep != TypeStep.AttackToPlayerPosGround) Begin();
        else if (isFly && step.isFlyAttack)
        {
            if (dirTar < step.rangeAttack.X) MoveFarPlayerXY(); else if (dirTar > step.rangeAttack.Y) MoveToPlayerXYFly(); else AttackPlayerGround();
        }
    }

    void StrikeFromAir(float d, ref float dirTarY)
    {
        var band = stepAttack.rangeAttack;
        bool inBand = d >= band.X && d <= band.Y;
        if (!isFly)
        {
            if (inBand) AttackPlayer(); else if (d < band.X) MoveFarPlayer(); else MoveToPlayer();
            return;
        }
        dirTarY = MathF.Abs(Target.Y - OwnPosition.Y);
        // A fly attack strikes from any height, others only within 1 of the hero's. Those descend
        // first, and stop closing in near the inner edge: with a band of 2 to 4, at 2.3 it only
        // sinks, at 3 it also flies closer.
        if (inBand && (stepAttack.isFlyAttack || dirTarY <= 1)) AttackPlayer();
        else if (d < band.X) MoveFarPlayerXY();
        else if (stepAttack.isFlyAttack) MoveToPlayerXYFly();
        else MoveToPlayerXY(d < band.X + 0.5f);
    }

    /// <summary>For bosses that stand still.</summary>
    protected void DecideStanding()
    {
        if (isAttack) return;
        if (stepAttack.typeStep == TypeStep.Attack) AttackPlayer();
        else if (stepAttack.typeStep is TypeStep.Wait or TypeStep.SetPosZ) WaitOut();
    }

    void GoAway() { if (isFly) MoveFarPlayerXY(); else MoveFarPlayer(); }

    void Begin()
    {
        // CheckStep has already tried to begin a run, but that does nothing while CanStrike is
        // false, so it is tried again here in each update.
        if (stepAttack.typeStep is TypeStep.Wait or TypeStep.SetPosZ) WaitOut();
        else if (stepAttack.typeStep is TypeStep.RunThrowPlayer or TypeStep.RunThrowDamage) RunThrowPlayer();
    }

    void Retreat(bool isThere, bool inAir)
    {
        switch (stepAttack.typeStep)
        {
            case TypeStep.Wait or TypeStep.SetPosZ: WaitOut(); break;
            // The guard covers both kinds, so the cases below only handle a goal that isn't
            // reached yet.
            case TypeStep.MoveBackPlayer or TypeStep.MoveFar when isThere: CheckFinishRandomStep(); break;
            case TypeStep.MoveBackPlayer: if (inAir) MoveToPosBackXY(); else MoveToPosBack(); break;
            case TypeStep.MoveFar: if (inAir) MoveToPosXY(); else MoveToPos(); break;
        }
    }

    void RunThrough(float d)
    {
        if (stepAttack.typeStep is not (TypeStep.RunThrowPlayer or TypeStep.RunThrowDamage))
            return;
        if (d > rangeSee)
        {
            RunToPlayer();
            return;
        }
        if (isLeftTarget) RunToTheLeft(); else RunToTheRight();
        // The direction stays as chosen at the start, so passing the hero doesn't turn it. Running
        // left at a hero at 5 with rangeAttack.X 2, it goes on until x is 3 or less.
        if (isLeftTarget ? OwnPosition.X > Target.X - stepAttack.rangeAttack.X : OwnPosition.X < Target.X + stepAttack.rangeAttack.X)
            return;
        if (stepAttack.typeStep == TypeStep.RunThrowDamage) ClearAndFinish(); else CheckFinishRandomStep();
    }

    void Dive()
    {
        // Here posToMove is a direction from AttackPlayerGround, not a place; its Y is at least
        // 0.8, so the dive always leads down.
        if (OwnPosition.Y < 0) ClearAndFinish(); else MoveToPosNorm();
    }

    /// <summary>Lets a special boss run past: it says something, runs to its target and disappears.</summary>
    protected void PassBy(float speed)
    {
        controller.CanHurt = false;
        if (!hasSpoken && GateSide(OwnPosition.X, margin: 1) == null)
        {
            hasSpoken = true;
            controller.Say(controller.passingWords);
        }
        // Ends when it is close or the target's side has changed: a jump from 0.5 left of it to
        // 0.5 right turns the sign from 1 to -1. A passingSide of 0 means that the run hasn't
        // begun.
        if (Distance > Near && (passingSide == 0 || passingSide == MathF.Sign(Target.X - OwnPosition.X)))
        {
            passingSide = MathF.Sign(Target.X - OwnPosition.X);
            RunToPlayer(speed);
        }
        else controller.BossDie();
    }

    bool hasSpoken;
    int passingSide;                                           // side of the target when it started: fast ones run past it within one update
}
