namespace Krelo.Ai;

/// <summary>Walks through a mind's text, from its beginning in every update.</summary>
public sealed class AIStateController(PlayerAI ai, AIState startState)
{
    /// <summary>No text is so deep: this one runs in a circle.</summary>
    const int Deepest = 40;

    public AIState currentState = startState;
    /// <summary>Where it came by in the last update, for whoever wants to watch.</summary>
    public List<AIState>? Trace;
    int depth;
    bool isLost;

    public PlayerAI AI { get; } = ai;

    public void UpdateAI()
    {
        Trace?.Clear();
        (depth, isLost) = (0, false);
        currentState.UpdateState(this);
    }

    [Offered] public void TransitionToState(AIState nextState)
    {
        if (nextState.name == AIState.End || nextState == currentState) return;
        currentState = nextState;
        UpdateAI();
    }

    [Offered] public void OnExitState() { }

    /// <summary>What a question or a deed needs is not there.</summary>
    public void LoseWay() => isLost = true;

    internal bool WasLost
    {
        get
        {
            bool was = isLost;
            isLost = false;
            return was;
        }
    }

    internal bool Enter(AIState state)
    {
        if (depth >= Deepest) return false;
        depth++;
        Trace?.Add(state);
        return true;
    }

    internal void Leave() => depth--;
}
