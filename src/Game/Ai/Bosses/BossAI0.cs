using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>The mind of a boss that walks. A special one only runs past.</summary>
public class BossAI0 : EnemyAIMain
{
    public float speed = 8;
    protected float dirTar;

    protected override void OnLateUpdate()
    {
        if (!MayDecide) return;
        if (controller.isSpecial) PassBy(speed); else AIEnemyNew();
    }

    protected virtual void AIEnemyNew() => DecideOnGround(ref dirTar);
}

/// <summary>The mind of a horse: it charges from one edge of the picture past the other, and breathes for a second.</summary>
public sealed class BossAI0Horse : BossAI0
{
    const float TimeDelayTurnEnemy = 1, BeyondGate = 4.35f, SignFromGate = 0.5f, SignHeight = 1.7f, Hurry = 4;

    protected override void AIEnemyNew()
    {
        if (isAttack) return;
        if (isLeftTarget)
        {
            RunToTheLeft();
            HurryOut();
            if (Me.X <= Battle.Instance.posLeftGate - BeyondGate) Turn();
        }
        else
        {
            RunToTheRight();
            HurryOut();
            if (Me.X >= Battle.Instance.posRightGate + BeyondGate) Turn();
        }
    }

    /// <summary>Once it has left the picture nobody wants to wait for it. It comes back at its usual pace.</summary>
    void HurryOut()
    {
        bool hasPassed = isLeftTarget ? Target.X > Me.X : Target.X < Me.X;
        if (hasPassed && !controller.CanHurt) controller.MoveHorizontal(-Hurry);
    }

    void Turn()
    {
        Think(About.Blow);
        isLeftTarget = !isLeftTarget;
        After(TimeDelayTurnEnemy, GoOn);
    }

    /// <summary>A glint at the edge of the picture says from where it comes.</summary>
    void GoOn()
    {
        if (isAttack) Think(About.Place);
        // a gate may lie beyond the picture
        float side = isLeftTarget ? 1 : -1, gate = isLeftTarget ? Battle.Instance.posRightGate : Battle.Instance.posLeftGate;
        float edge = Renderer.Of(Stage).Camera is { } camera ? camera.Object.WorldPosition.X + side * camera.HalfWidth : gate;
        Effects.Show("warning", new(side * MathF.Min(side * gate, side * edge) - side * SignFromGate, Battle.Instance.groundY + SignHeight), size: 2.2f);
        controller.enemySoundController?.PlaySwing();
    }
}

/// <summary>The mind of a boss that stands. A special one shows itself, and leaves.</summary>
public class BossAI1 : EnemyAIMain
{
    public float speed = 8;

    protected override void OnLateUpdate()
    {
        if (!MayDecide) return;
        if (controller.isSpecial) Linger(); else DecideStanding();
    }

    /// <summary>What a special one does as long as it is there.</summary>
    protected virtual void Linger() => LookToPlayer();

    protected override void InitTimeShow()
    {
        if (!controller.HasEntrance)
        {
            RandomAttack();
            controller.CanHurt = true;
            return;
        }
        controller.CanHurt = false;
        RandomAttack();
        Think(About.Blow);
        controller.eventShowTimeFinish = EndEntrance;
    }

    void EndEntrance()
    {
        controller.CanHurt = false;
        if (!controller.isSpecial)
        {
            RandomAttack();
            return;
        }
        controller.eventAnimFinish = controller.BossDie;
        if (controller.a_other == "") controller.BossDie();
        else controller.PlayNameAnim(controller.a_other, false, null, false);
    }
}

/// <summary>The mind of a boss that stands, and can't turn round. A special one doesn't even look.</summary>
public sealed class BossAI4 : BossAI1
{
    protected override void Linger() { }
}

/// <summary>The mind of a boss that flies. A special one only passes by.</summary>
public class BossAI2 : EnemyAIMain
{
    public float speed = 2;
    /// <summary>How high it flies when it only passes by; 0 for its usual height.</summary>
    public float passesAt;
    /// <summary>So near to the middle of the picture one that only passes by takes its time, and is seen as it is.</summary>
    public float showsWithin;
    protected float dirTar, dirTarY;

    public override void BeginLife()
    {
        base.BeginLife();
        if (isSpec && passesAt > 0) Object.Y = Battle.Instance.groundY + passesAt;
    }

    bool IsInTheMiddle => showsWithin > 0 && Renderer.Of(Stage).Camera is { } camera && MathF.Abs(Me.X - camera.Object.WorldPosition.X) < showsWithin;

    protected override void OnLateUpdate()
    {
        if (!MayDecide) return;
        if (controller.isSpecial) PassBy(IsInTheMiddle ? WalkValue : speed); else DecideInAir(ref dirTar, ref dirTarY);
    }
}
