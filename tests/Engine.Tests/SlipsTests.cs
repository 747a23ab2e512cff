/*
 * Lets listeners, components, sequences and the console fail on purpose and checks that the rest
 * goes on. The constructor subscribes Take to the journal, which collects the errors in `errors`,
 * and most tests then count them after some updates of the stage. Dispose must unsubscribe,
 * because the event is static and would otherwise keep calling finished tests.
 */
using System.Numerics;

namespace Krelo.Engine.Tests;

/// <summary>An exception in one component or listener must be logged and have no other effect.</summary>
public sealed class SlipsTests : IDisposable
{
    readonly Stage stage = new();
    readonly List<string> errors = [];
    /// <summary>
    /// The constructor and the test run on this thread; Take compares against it.
    /// </summary>
    readonly int thread = Environment.CurrentManagedThreadId;

    public SlipsTests() => Journal.Written += Take;

    public void Dispose()
    {
        Journal.Written -= Take;
        stage.Dispose();
    }

    void Take(Weight weight, string text)
    {
        // The journal is shared by the whole process, so errors from tests on other threads arrive
        // here too and must not be counted.
        if (weight == Weight.Error && Environment.CurrentManagedThreadId == thread) errors.Add(text);
    }

    static void Fail() => throw new InvalidOperationException("a slip");
    static bool FailToAnswer() => throw new InvalidOperationException("a slip");

    /// <summary>
    /// Each name needs a case in Listen. Without one nothing would be attached, and `heard` would
    /// stay 0.
    /// </summary>
    public static TheoryData<string> Moments => ["beginning", "end", "bodies", "scene", "size", "quitting"];

    [Theory, MemberData(nameof(Moments))]
    public void A_listener_that_fails_keeps_nobody_from_hearing_and_is_told_once(string moment)
    {
        int heard = 0;
        stage.Scenes.Register("inn", () => { });
        void Listen(Action deed)
        {
            switch (moment)
            {
                case "beginning": stage.Beginning += deed; break;
                case "end": stage.Ending += deed; break;
                case "bodies": stage.PhysicsStepping += _ => deed(); break;
                case "scene": stage.Scenes.Opened += _ => deed(); break;
                case "size": stage.Service<Screen>().Resized += deed; break;
                case "quitting": stage.Quitting += deed; break;
            }
        }
        // The failing listener is attached first, so the second one is heard only if the exception
        // doesn't break off the round.
        Listen(Fail);
        Listen(() => heard++);
        for (int i = 1; i <= 3; i++)
        {
            stage.Scenes.Load("inn");
            // Another size in each round, because an unchanged one would give no reason to raise
            // Resized.
            stage.Service<Screen>().Resize(1000 + i, 700);
            for (int frame = 0; frame < 2; frame++) stage.Update();
        }
        stage.Quit();
        Assert.True(heard > 0);
        // Up to three rounds of failures, or more with two updates in each, lead to a single
        // message.
        Assert.Single(errors);
    }

    sealed class Waiter : Component
    {
        public System.Collections.IEnumerator Ask() { yield return Wait.Until(FailToAnswer); }
    }

    [Fact]
    public void A_question_that_fails_ends_only_the_sequence_that_waits_for_its_answer()
    {
        var waiter = new SceneObject().Add<Waiter>();
        var work = waiter.Run(waiter.Ask());
        for (int i = 0; i < 3; i++) stage.Update();
        // The sequence is ended by the exception and not left waiting, or it would ask and fail
        // again in each update.
        Assert.True(work.IsDone);
        Assert.Single(errors);
    }

    sealed class Blinker : Component
    {
        /// <summary>
        /// Records the order of the calls. Hide and Show inside OnCreate would be the chance for
        /// OnEnable to come too early.
        /// </summary>
        public readonly List<string> Told = [];
        protected internal override void OnCreate()
        {
            Object.Hide();
            Object.Show();
            Told.Add("created");
        }
        protected internal override void OnEnable() => Told.Add("enabled");
    }

    [Fact]
    public void Nobody_acts_before_he_is_created()
    {
        // "enabled" may come once, and only after OnCreate has returned.
        Assert.Equal(["created", "enabled"], new SceneObject().Add<Blinker>().Told);
    }

    [Fact]
    public void A_number_for_somebody_who_stands_nowhere_is_not_shown()
    {
        // NaN makes each comparison with it false, so such a number could slip through a test of
        // bounds. Of four calls just the last one counts.
        for (int i = 0; i < 3; i++) Numbers.Show(new(float.NaN, 1), 5);
        Numbers.Show(Vector2.One, 5);
        Assert.Equal(1, NumberLayer.Of(stage).Count);
    }

    /// <summary>
    /// Stands for an error stream that can't be written to, such as one redirected to a full disk.
    /// </summary>
    sealed class FullDisk : StringWriter
    {
        public override void WriteLine(string? text) => throw new IOException("No space left on device");
    }

    [Fact]
    public void A_console_that_takes_nothing_stops_nobody()
    {
        var before = Console.Error;
        Console.SetError(new FullDisk());
        try { Journal.Error("heard all the same"); }
        finally { Console.SetError(before); }
        Assert.Equal(["heard all the same"], errors);
    }
}
