/*
 * Runs three repeating jobs on one ticker and checks their order, their removal and that a
 * throwing job does not stop the others.
 */
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Tests.Core;

public class OnlineTimeTests
{
    [Fact]
    public void Jobs_repeat_until_removed_and_fail_independently()
    {
        using var stage = new Stage(new() { Seed = 1 });
        using var log = new LogLines();
        var ticker = new SceneObject("ticker").Add<CountTimeOnlineGame>();
        var done = new List<string>();
        ticker.RegisterListener(0, new(2, () => throw new("broken")));
        ticker.RegisterListener(1, new(1, () => done.Add("each")));
        ticker.RegisterListener(2, new(3, () => { done.Add("third"); ticker.RemoveListener(2); }));
        ticker.Init();
        // The first tick comes at once, and a second Init must not add another.
        ticker.Init();
        Assert.Equal(["each"], done);

        UtilityGame.PauseGame();
        for (int i = 0; i < 300; i++) stage.Update();
        Assert.Equal(["each"], done);

        UtilityGame.UnPauseGame();
        // Five more seconds make six ticks: the first job throws on 2, 4 and 6, and "third" runs
        // on 3, then removes itself.
        for (int i = 0; i < 5 * 60 + 5; i++) stage.Update();
        Assert.Equal(["each", "each", "each", "third", "each", "each", "each"], done);
        Assert.Equal(3, log.Errors.Count);                 // one for each run of the first job
    }
}
