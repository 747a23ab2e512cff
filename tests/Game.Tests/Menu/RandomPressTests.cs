/*
 * Presses random controls in a running game and checks that no error is logged and that memory
 * does not keep growing. RandomInput advances the stage through its callback, while Hear collects
 * errors from the journal together with the inputs that led to them. Seeds and calendar are fixed,
 * so a failure can be repeated.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Profile;

namespace Krelo.Tests.Menu;

[Collection("alone")]
public sealed class RandomPressTests : IDisposable
{
    readonly DateTime today = new(2026, 5, 1, 12, 0, 0);
    readonly Stage stage;
    readonly RandomInput hand;
    readonly List<string> errors = [];

    public RandomPressTests()
    {
        stage = new(new() { Seed = 1, Calendar = () => today });
        hand = new(stage, seed: 5, stage.Update);
        // The event is static: without the matching removal in Dispose, it would keep this object
        // and its stage alive.
        Journal.Written += Hear;
    }

    public void Dispose()
    {
        Journal.Written -= Hear;
        stage.Dispose();
    }

    void Hear(LogLevel logLevel, string text)
    {
        if (logLevel == LogLevel.Error && Stage.Exists && Stage.Current == stage) errors.Add($"{text} after {string.Join(", ", hand.RecentInputs.TakeLast(4))}");
    }

    void Pass(int updates)
    {
        for (int i = 0; i < updates; i++) stage.Update();
    }

    /// <summary>
    /// Returns to the main menu before collecting garbage, so that both measurements see the same
    /// scene.
    /// </summary>
    long Play(int presses)
    {
        hand.Press(presses);
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        Pass(60);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        return GC.GetTotalMemory(true);
    }

    [Fact]
    public void Random_input_causes_no_errors_and_no_memory_leak()
    {
        Menus.Open(52);
        foreach (var coin in new[] { TypeResourcesValue.Gold, TypeResourcesValue.Soul, TypeResourcesValue.Skip })
            ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)coin, 10_000, save: false);
        Pass(90);
        // The longer first run fills the caches, and only growth during the second counts, up to 6
        // MiB.
        long before = Play(600), after = Play(400);
        Assert.Equal([], errors.Distinct());
        Assert.InRange(hand.RecentInputs.Select(deed => deed.Split('/')[0]).Distinct().Count(), 30, int.MaxValue);          // many different things were pressed
        Assert.InRange(after - before, long.MinValue, 6 << 20);
    }
}

/// <summary>For tests that measure the whole process: no other test runs at the same time.</summary>
[CollectionDefinition("alone", DisableParallelization = true)]
public sealed class Alone;
