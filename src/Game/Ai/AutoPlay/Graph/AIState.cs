namespace Krelo.Ai;

/// <summary>A state of an AI script: performs at most one action, then checks its conditions in order.</summary>
public sealed class AIState(string name)
{
    /// <summary>Name of the state in which nothing happens.</summary>
    public const string End = "EndState";

    public readonly string name = name;
    public AIAction? action;
    public AITransition[] transitions = [];

    public void UpdateState(AIStateController controller)
    {
        if (!controller.Enter(this)) return;
        DoActions(controller);
        if (!controller.WasStopped) CheckTransitions(controller);
        controller.Leave();
    }

    public void DoActions(AIStateController controller) => action?.Act(controller);

    /// <summary>Goes to the state for the result of each condition. A condition that can't be checked ends the list.</summary>
    public void CheckTransitions(AIStateController controller)
    {
        foreach (var way in transitions)
        {
            if (way.decision is not { } question) return;
            bool answer = question.Decide(controller);
            if (controller.WasStopped || (answer ? way.trueState : way.falseState) is not { } next)
                return;
            next.UpdateState(controller);
        }
    }
}

/// <summary>A condition, and the states for its two results.</summary>
public sealed class AITransition
{
    public AIDecision? decision;
    public AIState? trueState, falseState;
}

/// <summary>An action that an AI requests from its hero. All AIs share the same instances, so they must not keep any state.</summary>
public abstract class AIAction
{
    public abstract void Act(AIStateController controller);
}

/// <summary>A condition in an AI script. All AIs share the same instances, so they must not keep any state.</summary>
public abstract class AIDecision
{
    /// <summary>Whom the condition is about: the hero of the AI, or its target.</summary>
    public enum Type { Player, Enemy }

    public Type applyFor;

    public abstract bool Decide(AIStateController controller);
}
