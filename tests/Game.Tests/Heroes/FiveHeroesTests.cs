/*
 * Plays the land several times with each hero in parallel, then compares the heroes stage by stage
 * and fails if one is more than 25 % away from the average time.
 */
using Krelo.Balance;
using Xunit.Abstractions;

namespace Krelo.Tests.Heroes;

/// <summary>Plays the first land with each hero, controlled by a simple AI.</summary>
[Trait("Takes", "long")]
public class FiveHeroesTests(ITestOutputHelper output)
{
    const int Matches = 9;

    /// <summary>Also fails if a hero gets stuck.</summary>
    [Fact]
    public void All_heroes_take_about_the_same_time_for_a_stage()
    {
        var runs = new LandRun[Matches * Curve.Heroes];
        ParallelRuns.Run(runs.Length, i =>
        {
            // Heroes alternate within a seed: with five heroes, run 7 has seed 2 and hero 2.
            using var run = runs[i] = new(1 + i / Curve.Heroes, map: 0, i % Curve.Heroes);
            run.Play();
        });
        for (int stage = 0; stage < Curve.Stages; stage++)
        {
            // Takes the median, the fifth of nine sorted times, so one unlucky match doesn't
            // decide.
            var times = Enumerable.Range(0, Curve.Heroes).Select(hero =>
                runs.Where((_, i) => i % Curve.Heroes == hero).Select(run => run.Stages[stage].Seconds).Order().ElementAt(Matches / 2)).ToList();
            output.WriteLine($"1-{stage + 1,-2} {string.Join(' ', times.Select(time => $"{time,4:0} ({time / times.Average():0.00})"))}");
            Assert.All(times, time => Assert.InRange(time / times.Average(), 0.75, 1.25));
        }
    }
}
