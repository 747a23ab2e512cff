/*
 * Checks in which order AIStateController walks through a graph of states, and what cuts the walk
 * short. States are built by hand from actions that write their word into a shared log and
 * decisions with a fixed answer. Walk runs one update and returns the log as a sentence, so an
 * expected text such as "start a b" is the path itself.
 */
using Krelo.Ai;

namespace Krelo.Tests.Ai;

public class AIStateControllerTests : FieldTest
{
    sealed class RecordingAction(List<string> log, string word, bool isStopped = false) : AIAction
    {
        public override void Act(AIStateController controller)
        {
            // The word is written before the stop, so a state that stops itself still shows up in
            // the log.
            log.Add(word);
            if (isStopped) controller.StopState();
        }
    }

    sealed class FixedDecision(bool answer, bool isStopped = false) : AIDecision
    {
        public override bool Decide(AIStateController controller)
        {
            if (isStopped) controller.StopState();
            return answer;
        }
    }

    readonly List<string> log = [];

    AIState State(string word, params AITransition[] ways) => new(word) { action = new RecordingAction(log, word), transitions = ways };
    static AITransition If(AIDecision? question, AIState? yes, AIState? no) => new() { decision = question, trueState = yes, falseState = no };

    string Walk(AIState start)
    {
        // Tests walk several times with the same log, so it must be emptied before each walk.
        log.Clear();
        var controller = new AIStateController(new SlashAttackEnemyAI(Hero), start);
        controller.UpdateAI();
        // An update visits other states but must end with the start as current state, so that the
        // next one begins there again.
        Assert.Same(start, controller.currentState);
        return string.Join(' ', log);
    }

    [Fact]
    public void Conditions_are_checked_until_one_has_no_answer()
    {
        AIState a = State("a"), b = State("b"), c = State("c");
        // After the visit to a, which has no ways of its own, the walk returns to start and asks
        // the next question; its answer is no, which leads to b.
        Assert.Equal("start a b", Walk(State("start", If(new FixedDecision(answer: true), a, c), If(new FixedDecision(answer: false), c, b))));
        // The second answer is no and has no state, so the third question is never reached.
        Assert.Equal("start a", Walk(State("start", If(new FixedDecision(answer: true), a, no: null), If(new FixedDecision(answer: false), b, no: null),
            If(new FixedDecision(answer: true), c, no: null))));
        // A missing question ends the checks too, even though both of its ways lead to b.
        Assert.Equal("start a", Walk(State("start", If(new FixedDecision(answer: true), a, no: null), If(question: null, b, b),
            If(new FixedDecision(answer: true), c, no: null))));
        // Only the state that can't go on is left; the one before it continues.
        var lost = State("lost", If(new FixedDecision(answer: true, isStopped: true), a, a), If(new FixedDecision(answer: true), b, b));
        // The first decision in lost stops the state, so its answer no longer leads to a and the
        // second question isn't asked. Then start goes on to c.
        Assert.Equal("start lost c",
            Walk(State("start", If(new FixedDecision(answer: true), lost, no: null), If(new FixedDecision(answer: true), c, no: null))));
        var stuck = new AIState("stuck") { action = new RecordingAction(log, "stuck", isStopped: true),
            transitions = [If(new FixedDecision(answer: true), a, no: null)] };
        // Here the action itself stops the state, so the way to a isn't tried.
        Assert.Equal("start stuck c",
            Walk(State("start", If(new FixedDecision(answer: true), stuck, no: null), If(new FixedDecision(answer: true), c, no: null))));
    }

    [Fact]
    public void Script_that_runs_in_a_circle_ends()
    {
        var start = State("again");
        // The ways are set afterwards because they refer to the state itself.
        start.transitions = [If(new FixedDecision(answer: true), start, start)];
        // At least 2 words prove that the state was entered again, and at most 100 that the
        // controller gave up.
        Assert.InRange(Walk(start).Split(' ').Length, 2, 100);
    }

    [Fact]
    public void TransitionToState_ignores_the_current_and_the_end_state()
    {
        var start = State("start");
        var controller = new AIStateController(new SlashAttackEnemyAI(Hero), start);
        controller.TransitionToState(new(AIState.End));
        controller.TransitionToState(start);
        Assert.Empty(log);
        // A real change of state runs the action of the new state at once, without an update.
        controller.TransitionToState(State("next"));
        Assert.Equal(["next"], log);
    }
}
