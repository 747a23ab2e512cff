using Krelo.Engine;

namespace Krelo.Tests;

public class SmokeTests
{
    [Fact]
    public void Engine_runs_without_a_window()
    {
        using var stage = new Stage(new() { Seed = 1 });
        stage.Advance(1 / 60.0);
        Assert.Equal(1, stage.Clock.Frame);
    }
}
