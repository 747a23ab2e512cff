using System.Collections;
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Movement, hit stop and stun.</summary>
public abstract partial class BaseCharacterController
{
    protected const float SlowWhileAttacking = 0.25f;

    readonly List<(float Ratio, double End)> speedWindows = [];
    double stunEnd;

    /// <summary>Current speed factor. Of several temporary changes, the one that ends last applies. Setting it replaces them all.</summary>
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

    /// <summary>Moves in a direction: a negative x is ahead, a positive one backwards.</summary>
    public virtual void MoveToPos(float x, float y) => MoveDir = new(x, y);

    public void MoveHorizontal(float x)
    {
        tempMove = x;
        MoveDir = new(x, 0);
    }

    /// <summary>Factor on the walking speed.</summary>
    protected virtual float WalkSpeedFactor => speedEffect;
    /// <summary>Further factor on the walking speed during an attack.</summary>
    protected virtual float AttackWalkFactor => SlowWhileAttacking;

    /// <summary>Walks in the direction of <see cref="MoveDir"/>, or plays the idle clip if that is 0.</summary>
    protected void Move(float deltaTime)
    {
        float step = MoveDir.X * (stat.moveSpeed.GetFinal() + bonusSpeed) * deltaTime;
        if (step == 0)
        {
            spineController.Idle();
            return;
        }
        if (isAttack) step *= AttackWalkFactor;
        if (isInfluencedByEnvironment) step *= Battle.Instance.getRatioSpeed(tempMove);
        Walk(step * WalkSpeedFactor);
        spineController.Run();
    }

    protected virtual void Walk(float step) => MoveForward(step);

    /// <summary>Moves in the direction that the character faces; the sign of <paramref name="step"/> doesn't matter.</summary>
    protected internal void MoveForward(float step)
    {
        if (!IsInHitStop) Object.X += flipChar ? -MathF.Abs(step) : MathF.Abs(step);
    }

    // ---- hit stop

    float hitStopLeft;
    Vector2 velocityAfterHitStop;

    /// <summary>Whether a hit stop is running.</summary>
    public bool IsInHitStop => hitStopLeft > 0;

    /// <summary>Hit stop: freezes clip and body for some hundredths of a second. Afterwards the body keeps its velocity.</summary>
    public void StartHitStop(float seconds)
    {
        if (seconds <= 0) return;
        skeletonAnimation.Freeze(seconds);
        if (!IsInHitStop) velocityAfterHitStop = rigitBody.Velocity;
        hitStopLeft = MathF.Max(hitStopLeft, seconds);
        rigitBody.Velocity = default;
    }

    double lastHitStop = double.MinValue;

    /// <summary>Hit stop for the target of a hit. A hero gets at most one in a quarter of a second, so that a crowd can't lock the hero in place.</summary>
    public void TakeHitStop(float seconds)
    {
        const double minPause = 0.25;
        if (typePlayer == TypeCharacter.Actor && Stage.Clock.Now < lastHitStop + minPause)
            return;
        lastHitStop = Stage.Clock.Now;
        StartHitStop(seconds);
    }

    /// <summary>Velocity of the body. A value that is set during a hit stop applies from its end.</summary>
    public Vector2 Velocity
    {
        get => IsInHitStop ? velocityAfterHitStop : rigitBody.Velocity;
        set
        {
            if (IsInHitStop) velocityAfterHitStop = value; else rigitBody.Velocity = value;
        }
    }

    public void Throw(Vector2 velocity) => Velocity = velocity;

    protected override void OnPhysicsStep()
    {
        if (!IsInHitStop) return;
        hitStopLeft -= Clock.PhysicsTick;
        rigitBody.Velocity = IsInHitStop ? default : velocityAfterHitStop;
    }

    // ---- stun

    /// <summary>The visual effect of a stun, created on first use; null if the character has no place for it.</summary>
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
        if (a_stun != "") spineController.SetAnimation(0, a_stun, isLoop: true);
        double end = Stage.Clock.Now + timeStun;
        if (IsRunning(nameof(EndStunLater)) && end <= stunEnd) return;        // a longer stun is still running
        stunEnd = end;
        Stop(nameof(EndStunLater));
        Run(EndStunLater(timeStun));
    }

    IEnumerator EndStunLater(float timeStun)
    {
        yield return Wait.Seconds(timeStun);
        EndStun();
    }

    public virtual void EndStun()
    {
        Stop(nameof(EndStunLater));
        _effectStun?.Hide();
        isStun = false;
    }
}
