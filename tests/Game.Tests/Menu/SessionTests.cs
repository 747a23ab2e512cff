using Krelo.Gallery;

namespace Krelo.Tests.Menu;

[Collection("alone")]
public class SessionTests
{
    const long CacheGrowth = 3 << 20;                            // caches grow when something is shown for the first time

    /// <summary>The command <c>gallery --session 2</c> does the same for two hours.</summary>
    [Fact]
    public void Repeated_rounds_through_the_whole_game_leak_no_memory()
    {
        using var session = new Session();
        long Play()
        {
            session.PlayRound(presses: 40, maxSeconds: 20);
            return session.MeasureMemory();
        }
        Play();
        long before = Play(), after = Play();
        Assert.InRange(after - before, long.MinValue, CacheGrowth);
    }
}
