namespace Krelo.Ai;

/// <summary>Runs an AI script, from its first state in every update.</summary>
public sealed class AIStateController(PlayerAI ai, AIState startState)
{
    /// <summary>No script has so many nested states; beyond that it must be running in a circle.</summary>
    const int MaxDepth = 40;

    public AIState currentState = startState;
    /// <summary>The states visited in the last update; null unless a tool wants to show them.</summary>
    public List<AIState>? Trace;
    int depth;
    bool isStopped;

    public PlayerAI AI { get; } = ai;

    public void UpdateAI()
    {
        Trace?.Clear();
        depth = 0;
        isStopped = false;
        currentState.UpdateState(this);
    }

    [PublicApi] public void TransitionToState(AIState nextState)
    {
        if (nextState.name == AIState.End || nextState == currentState) return;
        currentState = nextState;
        UpdateAI();
    }

    [PublicApi] public void OnExitState() { }

    /// <summary>Called by actions and conditions when the object they need doesn't exist. The script stops at that point.</summary>
    public void StopState() => isStopped = true;

    internal bool WasStopped
    {
        get
        {
            bool was = isStopped;
            isStopped = false;
            return was;
        }
    }

    internal bool Enter(AIState state)
    {
        if (depth >= MaxDepth) return false;
        depth++;
        Trace?.Add(state);
        return true;
    }

    internal void Leave() => depth--;
}
