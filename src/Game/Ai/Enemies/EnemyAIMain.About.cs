namespace Krelo.Ai;

/// <summary>State of an enemy's AI; there is always exactly one.</summary>
public enum EnemyState
{
    /// <summary>Moves to where its next step can begin.</summary>
    Approach,
    /// <summary>Waits or retreats, as its step says.</summary>
    Pause,
    /// <summary>Runs through the hero, or dives.</summary>
    Charge,
    /// <summary>Has begun an attack, and waits for its end.</summary>
    Attack,
    /// <summary>Was knocked down or stunned, which cancels the attack. Afterwards a new attack begins, with its own warning.</summary>
    Interrupted,
}

/// <summary>The state machine of an enemy's AI; only this file changes the state.</summary>
public abstract partial class EnemyAIMain
{
    public EnemyState EnemyState { get; private set; }

    public bool isAttack => EnemyState == EnemyState.Attack;
    /// <summary>Whether it is charging.</summary>
    public bool throwTarget => EnemyState == EnemyState.Charge;
    /// <summary>Whether it is pausing.</summary>
    public bool lockMoveTo => EnemyState == EnemyState.Pause;

    /// <summary>The attack that it has begun or waits to begin.</summary>
    internal StrikeTurn turn;

    protected void SetState(EnemyState state)
    {
        EnemyState = state;
        if (state == EnemyState.Interrupted) turn = default;
    }

    public void CancelAttack()
    {
        controller.ClearStepAnim();
        controller.EndStrike();
        SetState(EnemyState.Interrupted);
    }

    /// <summary>Whether it is knocked down or stunned. After that it chooses a new attack.</summary>
    protected bool IsHelpless
    {
        get
        {
            if (controller.isFall || controller.isStun) return true;
            if (EnemyState == EnemyState.Interrupted) RandomAttack();
            return false;
        }
    }
}
