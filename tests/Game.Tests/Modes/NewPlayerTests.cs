using Krelo.Balance;
using Krelo.Data;
using Krelo.Gallery;
using Xunit.Abstractions;

namespace Krelo.Tests.Modes;

/// <summary>The first campaign of a new player. He earns, buys and waits as in the balance simulation, but each new stage is a real match.</summary>
sealed class FirstCampaign : CampaignTestBase
{
    /// <summary>Number of attempts by stage.</summary>
    public readonly int[] Tries;
    public readonly Player Player;

    public FirstCampaign(int seed, int stages) : base(seed)
    {
        Tries = new int[stages];
        Player = new Player(ObjectDataManager.Instance, seed, PlayerSkill.Clumsy, (goal, kit) =>
        {
            Tries[goal.Place]++;
            Enter(goal.Place, kit);
            bool isWon = Fight(FighterSkill.None);
            return new(isWon, Match.timeToFinish - Match.TotalTimePlay, Match.TotalTimePlay / 60.0, Match.expEndGame, Match.goldEndGame,
                StagePlan.Spawns(goal.Place).Sum(line => line.Count), 0, 0, 0);
        }).Until(new(0, stages - 1));
    }
}

/// <summary>How hard the campaign is for new players, and for experienced ones.</summary>
/// <remarks>PLAYERS=8 plays all six maps with eight new players.</remarks>
[Trait("Takes", "long")]
public class NewPlayerTests(ITestOutputHelper output)
{
    static readonly int campaignCount = int.TryParse(Environment.GetEnvironmentVariable("PLAYERS"), out int count) ? count : 0;
    static readonly int players = Math.Max(campaignCount, 8), lands = campaignCount > 0 ? Curve.Maps : 2;

    [Fact]
    public void New_player_loses_some_stages_but_never_gets_stuck()
    {
        var runs = new FirstCampaign[players];
        ParallelRuns.Run(players, i =>
        {
            using var run = runs[i] = new(1 + i, lands * Curve.Stages);
        });
        for (int place = 0; place < lands * Curve.Stages; place++)
            output.WriteLine($"{place / Curve.Stages + 1}-{place % Curve.Stages + 1,-2} {runs.Average(run => run.Player.First[new(0, place)].Match.Minutes * 60),4:0} s, tries {string.Join(' ', runs.Select(run => run.Tries[place]))}");
        output.WriteLine($"hours: {string.Join(' ', runs.Select(run => $"{run.Player.Minutes / 60:0.0}"))}");

        Assert.All(runs, run => Assert.All(run.Tries[..5], tries => Assert.Equal(1, tries)));
        Assert.All(runs, run => Assert.InRange(run.Tries.Max(), 1, 4));
        Assert.InRange(runs.Select(run => Array.FindIndex(run.Tries, tries => tries > 1) + 1).Order().ElementAt(players / 2), 8, 12);
        Assert.InRange(runs.Average(run => run.Tries.Count(tries => tries > 1)) / lands, 0.8, 3);
        if (lands == Curve.Maps) Assert.InRange(runs.Average(run => run.Player.Minutes) / 60, 13, 15);
    }

    sealed class AutoPlayRun(int seed) : CampaignTestBase(seed)
    {
        /// <summary>Returns the number of stages of a map that the hero wins on auto-play at the first attempt.</summary>
        public int Wins(int map, int hero, int seed)
        {
            var plan = new Player(ObjectDataManager.Instance, seed, PlayerSkill.Typical).Until(new(0, (map + 1) * Curve.Stages - 1));
            return Enumerable.Range(map * Curve.Stages, Curve.Stages).Count(place =>
            {
                Enter(place, plan.KitsByStage[new(0, place)].First, hero);
                return Fight(skill: null);
            });
        }
    }

    [Fact]
    public void Experienced_player_wins_most_stages_at_the_first_attempt()
    {
        const int heroes = Curve.Heroes;                   // some heroes are weaker in some maps
        var wins = new int[Curve.Maps * heroes];
        ParallelRuns.Run(wins.Length, i =>
        {
            using var room = new AutoPlayRun(1 + i % heroes);
            wins[i] = room.Wins(i / heroes, (i / heroes + i % heroes) % Curve.Heroes, 1 + i % heroes);
        });
        output.WriteLine(string.Join(' ', wins));
        Assert.All(wins.Chunk(heroes), land => Assert.InRange(land.Average(), 12, Curve.Stages));
    }
}
