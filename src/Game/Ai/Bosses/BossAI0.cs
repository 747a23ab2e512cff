using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>The AI of a boss that walks. A special one only runs across the screen.</summary>
public class BossAI0 : EnemyAIMain
{
    /// <summary>Longest pause in seconds between two hits of a series, and seconds of walking after which it chooses another attack.</summary>
    const float SeriesPause = 0.5f, WalkSeconds = 1.2f;

    public float speed = 8;
    /// <summary>Number of hits in a series that end its pause, so that it can't be led about for long. 0 for bosses that never cut a pause short.</summary>
    public int patience;
    protected float dirTar;
    double hitAt;
    int hits;

    protected override void OnCreate()
    {
        base.OnCreate();
        controller.onGetHurt = CountHit;
    }

    void CountHit()
    {
        double now = Stage.Clock.Now;
        hits = now < hitAt + SeriesPause ? hits + 1 : 1;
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
        if (patience > 0) CheckStateAttackOnTime(WalkSeconds);
    }
}

/// <summary>The AI of a horse: it charges from one edge of the screen to the other, where it pauses for a second and can be hit.</summary>
public sealed class BossAI0Horse : BossAI0
{
    const float TimeDelayTurnEnemy = 1, BeyondGate = 4.35f, BeyondScreen = 0.9f, SignGateDistance = 0.5f, SignHeight = 1.7f;

    protected override void AIEnemyNew()
    {
        if (isAttack) return;
        if (isLeftTarget) RunToTheLeft(); else RunToTheRight();
        float side = isLeftTarget ? -1 : 1;
        if (side * OwnPosition.X >= MathF.Min(side * Gate(side) + BeyondGate, side * Edge(side) + BeyondScreen))
            Turn();
    }

    static float Gate(float side) => side < 0 ? Battle.Instance.posLeftGate : Battle.Instance.posRightGate;

    /// <summary>The edge of the screen. The horse turns there and stays half visible, because the gate may be far away.</summary>
    float Edge(float side) => Renderer.Of(Stage).Camera is { } camera ? camera.Object.WorldPosition.X + side * camera.HalfWidth : Gate(side);

    void Turn()
    {
        SetState(EnemyState.Attack);
        isLeftTarget = !isLeftTarget;
        After(TimeDelayTurnEnemy, StartNextCharge);
    }

    /// <summary>Starts the next charge, with a warning at the edge from which it comes.</summary>
    void StartNextCharge()
    {
        if (isAttack) SetState(EnemyState.Approach);
        float side = isLeftTarget ? 1 : -1, place = MathF.Min(side * Gate(side), side * Edge(side)) - SignGateDistance;
        Effects.Show("warning", new(side * place, Battle.Instance.groundY + SignHeight), size: 2.2f);
        controller.enemySoundController?.PlaySwing();
    }
}

/// <summary>The AI of a boss that stands still. A special one appears, and leaves again.</summary>
public class BossAI1 : EnemyAIMain
{
    public float speed = 8;

    protected override void OnLateUpdate()
    {
        if (!MayDecide) return;
        if (controller.isSpecial) Linger(); else DecideStanding();
    }

    /// <summary>What a special one does until it leaves.</summary>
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
        SetState(EnemyState.Attack);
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
        else controller.PlayNameAnim(controller.a_other, attack: false, audioP: null, loopAudio: false);
    }
}

/// <summary>The AI of a boss that stands still and can't turn.</summary>
public sealed class BossAI4 : BossAI1
{
    protected override void Linger() { }
}

/// <summary>The AI of a boss that flies. A special one only passes by.</summary>
public class BossAI2 : EnemyAIMain
{
    public float speed = 2;
    /// <summary>Height in units at which a special one passes by; 0 for its usual height.</summary>
    public float passesAt;
    /// <summary>Distance from the middle of the screen within which a special one moves slowly, so that players can see it.</summary>
    public float showsWithin;
    protected float dirTar, dirTarY;

    public override void BeginLife()
    {
        base.BeginLife();
        if (isSpec && passesAt > 0) Object.Y = Battle.Instance.groundY + passesAt;
    }

    bool IsInTheMiddle => showsWithin > 0 && Renderer.Of(Stage).Camera is { } camera && MathF.Abs(OwnPosition.X - camera.Object.WorldPosition.X) < showsWithin;

    protected override void OnLateUpdate()
    {
        if (!MayDecide) return;
        if (controller.isSpecial) PassBy(IsInTheMiddle ? WalkValue : speed); else DecideInAir(ref dirTar, ref dirTarY);
    }
}
