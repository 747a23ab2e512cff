using System.Numerics;

namespace Krelo.Engine.Tests;

/// <summary>An exception in one component or listener must be logged and have no other effect.</summary>
public sealed class ErrorGuardTests : IDisposable
{
    readonly Stage stage = new();
    readonly List<string> errors = [];
    readonly int thread = Environment.CurrentManagedThreadId;

    public ErrorGuardTests() => Journal.Written += CollectError;

    public void Dispose()
    {
        Journal.Written -= CollectError;
        stage.Dispose();
    }

    void CollectError(LogLevel logLevel, string text)
    {
        if (logLevel == LogLevel.Error && Environment.CurrentManagedThreadId == thread) errors.Add(text);
    }

    static void Fail() => throw new InvalidOperationException("a slip");
    static bool FailToAnswer() => throw new InvalidOperationException("a slip");

    public static TheoryData<string> Moments => ["beginning", "end", "bodies", "scene", "size", "quitting"];

    [Theory, MemberData(nameof(Moments))]
    public void Failing_listener_is_logged_once_and_the_others_are_still_called(string moment)
    {
        int heard = 0;
        stage.Scenes.Register("inn", () => { });
        void Listen(Action deed)
        {
            switch (moment)
            {
                case "beginning": stage.FrameBeginning += deed; break;
                case "end": stage.FrameEnding += deed; break;
                case "bodies": stage.PhysicsStepping += _ => deed(); break;
                case "scene": stage.Scenes.Opened += _ => deed(); break;
                case "size": stage.Service<Screen>().Resized += deed; break;
                case "quitting": stage.Quitting += deed; break;
            }
        }
        Listen(Fail);
        Listen(() => heard++);
        for (int i = 1; i <= 3; i++)
        {
            stage.Scenes.Load("inn");
            stage.Service<Screen>().Resize(1000 + i, 700);
            for (int frame = 0; frame < 2; frame++) stage.Update();
        }
        stage.Quit();
        Assert.True(heard > 0);
        Assert.Single(errors);
    }

    sealed class Waiter : Component
    {
        public System.Collections.IEnumerator Ask() { yield return Wait.Until(FailToAnswer); }
    }

    [Fact]
    public void Failing_wait_condition_ends_only_its_own_sequence()
    {
        var waiter = new SceneObject().Add<Waiter>();
        var work = waiter.Run(waiter.Ask());
        for (int i = 0; i < 3; i++) stage.Update();
        Assert.True(work.IsDone);
        Assert.Single(errors);
    }

    sealed class HiddenOnCreate : Component
    {
        public readonly List<string> Calls = [];
        protected internal override void OnCreate()
        {
            Object.Hide();
            Object.Show();
            Calls.Add("created");
        }
        protected internal override void OnEnable() => Calls.Add("enabled");
    }

    [Fact]
    public void Component_is_not_enabled_before_it_is_created()
    {
        Assert.Equal(["created", "enabled"], new SceneObject().Add<HiddenOnCreate>().Calls);
    }

    [Fact]
    public void Number_at_an_invalid_position_is_not_shown()
    {
        for (int i = 0; i < 3; i++) FloatingNumbers.Show(new(float.NaN, 1), 5);
        FloatingNumbers.Show(Vector2.One, 5);
        Assert.Equal(1, NumberLayer.Of(stage).Count);
    }

    sealed class FullDisk : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("No space left on device");
    }

    [Fact]
    public void Log_works_even_if_the_console_cannot_be_written()
    {
        var before = Console.Error;
        Console.SetError(new FullDisk());
        try { Journal.Error("heard all the same"); }
        finally { Console.SetError(before); }
        Assert.Equal(["heard all the same"], errors);
    }
}
