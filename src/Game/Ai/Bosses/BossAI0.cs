using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>The mind of a boss that walks. A special one only runs past.</summary>
public class BossAI0 : EnemyAIMain
{
    /// <summary>Seconds without a hit, after which the next one begins a new row; and seconds on its feet, after which it thinks of something else.</summary>
    const float Breath = 0.5f, Walks = 1.2f;

    public float speed = 8;
    /// <summary>So many hits in a row end its pause, and nobody leads it about for long. 0 for those who bear everything.</summary>
    public int patience;
    protected float dirTar;
    double hitAt;
    int hits;

    protected override void OnCreate()
    {
        base.OnCreate();
        controller.onGetHurt = Bear;
    }

    void Bear()
    {
        double now = Stage.Clock.Now;
        hits = now < hitAt + Breath ? hits + 1 : 1;
        hitAt = now;
        if (patience == 0 || hits < patience || !lockMoveTo) return;
        hits = 0;
        ClearAndFinish();
    }

    protected override void OnLateUpdate()
    {
        if (!MayDecide) return;
        if (controller.isSpecial) PassBy(speed); else AIEnemyNew();
    }

    protected virtual void AIEnemyNew()
    {
        if (patience > 0 && StepsAside()) return;
        DecideOnGround(ref dirTar);
        if (patience > 0) CheckStateAttackOnTime(Walks);
    }
}

/// <summary>The mind of a horse: it charges from one edge of the picture to the other. There it breathes for a second, and can be struck.</summary>
public sealed class BossAI0Horse : BossAI0
{
    const float TimeDelayTurnEnemy = 1, BeyondGate = 4.35f, BeyondPicture = 0.9f, SignFromGate = 0.5f, SignHeight = 1.7f;

    protected override void AIEnemyNew()
    {
        if (isAttack) return;
        if (isLeftTarget) RunToTheLeft(); else RunToTheRight();
        float side = isLeftTarget ? -1 : 1;
        if (side * Me.X >= MathF.Min(side * Gate(side) + BeyondGate, side * Edge(side) + BeyondPicture)) Turn();
    }

    static float Gate(float side) => side < 0 ? Battle.Instance.posLeftGate : Battle.Instance.posRightGate;

    /// <summary>Of the picture. Half of it stays in sight: nobody wants to wait for it, and a gate may lie far away.</summary>
    float Edge(float side) => Renderer.Of(Stage).Camera is { } camera ? camera.Object.WorldPosition.X + side * camera.HalfWidth : Gate(side);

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
        float side = isLeftTarget ? 1 : -1, place = MathF.Min(side * Gate(side), side * Edge(side)) - SignFromGate;
        Effects.Show("warning", new(side * place, Battle.Instance.groundY + SignHeight), size: 2.2f);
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
