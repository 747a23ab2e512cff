/*
 * Plays each campaign map from start to end and compares times, defeats and boss fights with the
 * balance plan. Campaign is a class fixture: xUnit builds it once, its constructor does all the
 * playing, and the tests only read the finished runs.
 */
using Krelo.Balance;
using Xunit.Abstractions;

namespace Krelo.Tests.Modes;

/// <summary>Plays all maps of the campaign once, with a simple AI and a hero who is as strong as the balance plans. The tests below check the
/// results.</summary>
/// <remarks>PLAYERS=6 plays with six random seeds and prints how each stage went.</remarks>
public sealed class Campaign
{
    /// <summary>
    /// One run for each map and player; without a readable number in PLAYERS there is one player.
    /// </summary>
    readonly LandRun[] runs = new LandRun[Curve.Maps * (int.TryParse(Environment.GetEnvironmentVariable("PLAYERS"), out int players) ? players : 1)];

    public Campaign() => ParallelRuns.Run(runs.Length, i =>
    {
        // The index holds both seed and map: with 4 maps, i = 5 would be seed 2 on map 1. Each run
        // writes only its own slot, so the parallel runs need no lock. Runs stay in the array
        // after disposal because the tests read their results.
        using var run = runs[i] = new(1 + i / Curve.Maps, i % Curve.Maps);
        run.Play();
    });

    internal IReadOnlyList<LandRun> Runs => runs;
}

[Trait("Takes", "long")]
public class CampaignTests(Campaign campaign, ITestOutputHelper output) : IClassFixture<Campaign>
{
    [Fact]
    public void All_stages_are_won_in_about_the_planned_time()
    {
        for (int map = 0; map < Curve.Maps; map++)
        {
            var here = campaign.Runs.Where((_, i) => i % Curve.Maps == map).ToList();
            var stages = here.SelectMany(run => run.Stages).GroupBy(stage => stage.Number).ToList();
            output.WriteLine($"land {map + 1}   stands its ground {here.SelectMany(run => run.KillSeconds).Average() / here.SelectMany(run => run.PlannedKillSeconds).Average():0.00} of the plan");
            foreach (var stage in stages)
                output.WriteLine($"{map + 1}-{stage.Key,-2} {stage.Average(s => s.Seconds),4:0} s {stage.Average(s => s.Ratio),5:0.00} ({stage.Min(s => s.Ratio):0.00} to {stage.Max(s => s.Ratio):0.00}), "
                    + $"{stage.Average(s => s.Health),4:P0} left, {stage.Sum(s => s.Defeats)} defeats");
            // A single stage may stray further from the plan than the average of the whole map
            // below.
            foreach (var stage in stages) Assert.InRange(stage.Average(s => s.Ratio), 0.65, 1.35);
            Assert.InRange(stages.Average(stage => stage.Average(s => s.Ratio)), 0.8, 1.3);
            // Defeats are added up per run and then averaged, so the limit doesn't depend on the
            // number of players.
            Assert.True(here.Average(run => run.Stages.Sum(s => s.Defeats)) <= 6, $"Land {map + 1} is a wall.");
            if (map == 0) Assert.All(stages.Take(7), stage => Assert.Equal(0, stage.Sum(s => s.Defeats)));         // new players don't lose the first stages
        }
    }

    [Fact]
    public void Final_bosses_are_defeated_in_about_the_planned_time()
    {
        foreach (var land in campaign.Runs.GroupBy(run => run.Map))
        {
            output.WriteLine($"{land.Key + 1}-15: {land.Average(run => run.Stages[^1].BossSeconds):0} s, planned {land.Average(run => run.PlannedBossSeconds):0}");
            // The ratio is taken for each run before averaging, and may lie between half and twice
            // the plan.
            Assert.InRange(land.Average(run => run.Stages[^1].BossSeconds / run.PlannedBossSeconds), 0.5, 2);
        }
    }
}
