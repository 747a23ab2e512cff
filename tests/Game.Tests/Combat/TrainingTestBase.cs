/*
 * Gives tests a seeded stage with a training ground and steps it by hand at 60 updates per second.
 * Enter or a test's own Build must set the ground before Hero is used; Run then passes a fixed
 * time and Until waits for a condition.
 */
using Krelo.Combat;
using Krelo.Dojo;
using Krelo.Engine;

namespace Krelo.Tests.Combat;

/// <summary>Base of tests that play in the training ground by keyboard.</summary>
public abstract class TrainingTestBase : IDisposable
{
    protected readonly Stage stage = new(new() { Seed = 3 });
    protected TrainingGround ground = null!;

    protected PlayerController Hero => ground.Hero;
    protected Input Input => stage.Service<Input>();
    protected string AttackClip => Hero.skeletonAnimation.Playing(1)?.Name ?? "";

    public void Dispose() => stage.Dispose();

    protected void Enter(int hero = 0, Action? more = null)
    {
        stage.Build(() =>
        {
            // The ground is assigned before the extra setup runs, so that setup can already add
            // opponents to it.
            ground = TrainingGround.Build(hero);
            more?.Invoke();
        });
        Until(() => Hero.isControl);
        Run(0.1f);
    }

    protected void Run(float seconds)
    {
        // Rounds before the cast, as a product just below a whole number would otherwise lose an
        // update; 0.1 s gives 6.
        for (int i = (int)MathF.Round(seconds * 60); i > 0; i--) stage.Update();
    }

    protected void Until(Func<bool> condition, float maxSeconds = 5)
    {
        // Tests the condition before each update, so one that already holds costs no time. The
        // default limit allows 300 updates.
        for (int i = 0; i < maxSeconds * 60; i++)
        {
            if (condition()) return;
            stage.Update();
        }
        Assert.Fail("It never happened.");
    }
}
