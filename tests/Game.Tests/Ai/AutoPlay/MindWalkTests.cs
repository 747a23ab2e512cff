/*
 * Walks an AIStateController through small graphs of states and compares the visited states with
 * the expected path. Says notes its word in the list that the test shares with its states, and
 * Answers gives a fixed reply; both can also stop the current state. Walk does a single update
 * from a fresh controller, while the last test calls TransitionToState directly.
 */
using Krelo.Ai;

namespace Krelo.Tests.Ai;

public class MindWalkTests : ArenaTest
{
    sealed class Says(List<string> said, string word, bool isLost = false) : AIAction
    {
        public override void Act(AIStateController controller)
        {
            // Noted before the state is stopped, so the word of a lost state is still part of the
            // path.
            said.Add(word);
            if (isLost) controller.StopState();
        }
    }

    sealed class Answers(bool answer, bool isLost = false) : AIDecision
    {
        public override bool Decide(AIStateController controller)
        {
            // The answer is returned even after the stop, which lets a test show that the
            // controller then ignores it.
            if (isLost) controller.StopState();
            return answer;
        }
    }

    readonly List<string> said = [];

    AIState State(string word, params AITransition[] ways) => new(word) { action = new Says(said, word), transitions = ways };
    /// <summary>
    /// A null state means that there is nowhere to go for that answer, and a null question that
    /// nothing can be asked.
    /// </summary>
    static AITransition If(AIDecision? question, AIState? yes, AIState? no) => new() { decision = question, trueState = yes, falseState = no };

    string Walk(AIState start)
    {
        said.Clear();
        var controller = new AIStateController(new SlashAttackEnemyAI(Hero), start);
        controller.UpdateAI();
        // The states visited on the way don't become the current one, so each update begins at the
        // same place.
        Assert.Same(start, controller.currentState);
        return string.Join(' ', said);
    }

    [Fact]
    public void Conditions_are_checked_until_one_has_no_answer()
    {
        AIState a = State("a"), b = State("b"), c = State("c");
        // Both answers lead somewhere, so both questions are asked: yes leads to a, then no leads
        // to b.
        Assert.Equal("start a b", Walk(State("start", If(new Answers(true), a, c), If(new Answers(false), c, b))));
        // The no of the second question has no state, which ends the walk before c.
        Assert.Equal("start a", Walk(State("start", If(new Answers(true), a, null), If(new Answers(false), b, null), If(new Answers(true), c, null))));
        Assert.Equal("start a", Walk(State("start", If(new Answers(true), a, null), If(null, b, b), If(new Answers(true), c, null))));
        // Only the state that can't go on is left; the one before it continues.
        var lost = State("lost", If(new Answers(true, true), a, a), If(new Answers(true), b, b));
        // The stop in lost cancels its own way to a and its second question, but start still asks
        // its next one and reaches c.
        Assert.Equal("start lost c", Walk(State("start", If(new Answers(true), lost, null), If(new Answers(true), c, null))));
        var stuck = new AIState("stuck") { action = new Says(said, "stuck", true), transitions = [If(new Answers(true), a, null)] };
        // The action stops the state before its ways are looked at, so a is missing from the path.
        Assert.Equal("start stuck c", Walk(State("start", If(new Answers(true), stuck, null), If(new Answers(true), c, null))));
    }

    [Fact]
    public void Script_that_runs_in_a_circle_ends()
    {
        var start = State("again");
        // The state must exist before a way can lead back to it, and both answers do so.
        start.transitions = [If(new Answers(true), start, start)];
        // One word would mean that the circle was never entered, more than 100 that nothing limits
        // it in time.
        Assert.InRange(Walk(start).Split(' ').Length, 2, 100);
    }

    [Fact]
    public void TransitionToState_ignores_the_current_and_the_end_state()
    {
        var start = State("start");
        var controller = new AIStateController(new SlashAttackEnemyAI(Hero), start);
        controller.TransitionToState(new(AIState.End));
        controller.TransitionToState(start);
        // Neither call may run an action: the first leads to a state with the End name, the second
        // to the state that is already current.
        Assert.Empty(said);
        controller.TransitionToState(State("next"));
        Assert.Equal(["next"], said);
    }
}
