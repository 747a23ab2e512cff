using System.Collections;
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>How a body gets about, and what holds it up.</summary>
public abstract partial class BaseCharacterController
{
    protected const float SlowWhileAttacking = 0.25f;

    readonly List<(float Ratio, double End)> speedWindows = [];
    double stunEnd;

    /// <summary>How much slower or faster it walks for a while. Setting it ends all running changes.</summary>
    public float speedEffect
    {
        get
        {
            if (speedWindows.Count == 0) return 1;
            speedWindows.RemoveAll(static w => w.End <= Stage.Current.Clock.Now);
            (float Ratio, double End) latest = (1, 0);
            foreach (var window in speedWindows)
                if (window.End >= latest.End) latest = window;
            return latest.Ratio;
        }
        set
        {
            speedWindows.Clear();
            if (value != 1) speedWindows.Add((value, double.PositiveInfinity));
        }
    }

    public virtual void ChangeSpeedInDuration(float ratioSpeed, float time) => speedWindows.Add((MathF.Max(0, ratioSpeed), Stage.Clock.Now + time));

    public virtual void MoveToPos(float x, float y) => MoveDir = new(x, y);

    public void MoveHorizontal(float x) => (tempMove, MoveDir) = (x, new(x, 0));

    /// <summary>The share of its usual step that it takes just now.</summary>
    protected virtual float Pace => speedEffect;
    protected virtual float PaceInAttack => SlowWhileAttacking;

    /// <summary>Walks a step ahead, or stands.</summary>
    protected void Move(float deltaTime)
    {
        float step = MoveDir.X * (stat.moveSpeed.GetFinal() + bonusSpeed) * deltaTime;
        if (step == 0)
        {
            spineController.Idle();
            return;
        }
        if (isAttack) step *= PaceInAttack;
        if (isInfluencedByEnvironment) step *= Battle.Instance.getRatioSpeed(tempMove);
        GoAhead(step * Pace);
        spineController.Run();
    }

    /// <summary>Where it looks, whatever the sign: who turns decides the way.</summary>
    protected internal void GoAhead(float step)
    {
        if (!IsHeld) Object.X += flipChar ? -MathF.Abs(step) : MathF.Abs(step);
    }

    // ---- the stop of a blow

    float held;
    Vector2 heldVelocity;

    /// <summary>It stands still for the moment of a blow.</summary>
    public bool IsHeld => held > 0;

    /// <summary>Stops clip and body for some hundredths of a second, so that a blow can be felt; then it flies on.</summary>
    public void Hold(float seconds)
    {
        if (seconds <= 0) return;
        skeletonAnimation.Freeze(seconds);
        if (!IsHeld) heldVelocity = rigitBody.Velocity;
        held = MathF.Max(held, seconds);
        rigitBody.Velocity = default;
    }

    double flinched = double.MinValue;

    /// <summary>The stop of a blow that it takes. A hero in a crowd is spared most of them: nobody may nail him down.</summary>
    public void Flinch(float seconds)
    {
        const double breath = 0.25;
        if (typePlayer == TypeCharacter.Actor && Stage.Clock.Now < flinched + breath) return;
        flinched = Stage.Clock.Now;
        Hold(seconds);
    }

    /// <summary>How it flies. What is set during a stop waits for its end.</summary>
    public Vector2 Flight
    {
        get => IsHeld ? heldVelocity : rigitBody.Velocity;
        set
        {
            if (IsHeld) heldVelocity = value; else rigitBody.Velocity = value;
        }
    }

    public void Throw(Vector2 velocity) => Flight = velocity;

    protected override void OnPhysicsStep()
    {
        if (!IsHeld) return;
        held -= Clock.PhysicsTick;
        rigitBody.Velocity = IsHeld ? default : heldVelocity;
    }

    // ---- stunned

    /// <summary>Created when it is first needed; nothing without a place for it.</summary>
    public SceneObject? effectStun
    {
        get
        {
            if (_effectStun || !posStun) return _effectStun;
            _effectStun = Stage.Templates.Make("Effect/Stun", posStun.Parent);
            if (_effectStun) _effectStun.Position = posStun.Position;
            return _effectStun;
        }
    }

    public virtual void Stun(float timeStun)
    {
        if (!CanHurt || isDead) return;
        BeginStun(timeStun);
    }

    protected virtual void BeginStun(float timeStun)
    {
        isStun = true;
        effectStun?.Show();
        if (a_stun != "") spineController.SetAnimation(0, a_stun, true);
        double end = Stage.Clock.Now + timeStun;
        if (IsRunning(nameof(WakeUp)) && end <= stunEnd) return;        // a longer one still runs
        stunEnd = end;
        Stop(nameof(WakeUp));
        Run(WakeUp(timeStun));
    }

    IEnumerator WakeUp(float timeStun)
    {
        yield return Wait.Seconds(timeStun);
        EndStun();
    }

    public virtual void EndStun()
    {
        Stop(nameof(WakeUp));
        _effectStun?.Hide();
        isStun = false;
    }
}
