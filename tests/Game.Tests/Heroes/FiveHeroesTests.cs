using Xunit.Abstractions;

namespace Krelo.Tests;

/// <summary>The first land in the hands of each hero, played by somebody simple.</summary>
public class FiveHeroesTests(ITestOutputHelper output)
{
    /// <summary>Whoever goes takes about as long as the others, and nobody ever stands there unable to act.</summary>
    [Fact]
    public void Each_hero_wins_the_first_land_in_about_the_same_time()
    {
        var times = new double[5];
        Parallel.For(0, times.Length, hero =>
        {
            using var run = new LandRun(7, 0, hero);
            run.Play();
            times[hero] = run.Ratios.Average();
            output.WriteLine($"{hero}: {times[hero]:0.00}  {string.Join(' ', run.Ratios.Select(ratio => ratio.ToString("0.00")))}");
        });
        Assert.All(times, time => Assert.InRange(time / times.Average(), 0.75, 1.25));
    }
}
