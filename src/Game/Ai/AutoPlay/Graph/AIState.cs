namespace Krelo.Ai;

/// <summary>A place in a mind's text: it does at most one thing, then asks its questions one after the other.</summary>
public sealed class AIState(string name)
{
    /// <summary>Nothing happens there.</summary>
    public const string End = "EndState";

    public readonly string name = name;
    public AIAction? action;
    public AITransition[] transitions = [];

    public void UpdateState(AIStateController controller)
    {
        if (!controller.Enter(this)) return;
        DoActions(controller);
        if (!controller.WasLost) CheckTransitions(controller);
        controller.Leave();
    }

    public void DoActions(AIStateController controller) => action?.Act(controller);

    /// <summary>Goes where each answer leads. A question that can't be answered is the last one.</summary>
    public void CheckTransitions(AIStateController controller)
    {
        foreach (var way in transitions)
        {
            if (way.decision is not { } question) return;
            bool answer = question.Decide(controller);
            if (controller.WasLost || (answer ? way.trueState : way.falseState) is not { } next) return;
            next.UpdateState(controller);
        }
    }
}

/// <summary>A question, and where its answers lead.</summary>
public sealed class AITransition
{
    public AIDecision? decision;
    public AIState? trueState, falseState;
}

/// <summary>Something that a mind asks its hero for. All minds share it: it remembers nothing.</summary>
public abstract class AIAction
{
    public abstract void Act(AIStateController controller);
}

/// <summary>A question that a mind asks itself. All minds share it: it remembers nothing.</summary>
public abstract class AIDecision
{
    /// <summary>Its own hero, or whoever he is after.</summary>
    public enum Type { Player, Enemy }

    public Type applyFor;

    public abstract bool Decide(AIStateController controller);
}
