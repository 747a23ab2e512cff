/*
 * Plays seasons on the Ladder one after another and carries the step and the marks from each to
 * the next. For each season, Climb has GroupOf create the opponents in a stage of its own, then
 * fights them in order through SimulatedDuel. The wins decide whether the player rises, stays or
 * collects a mark. Write prints the results of several heroes as a table.
 */
using System.Globalization;
using Krelo.Boot;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Pvp;

namespace Krelo.Stand;

/// <summary>Simulates a player who fights everyone in a Ladder group, season after season: how far the player climbs, and how many fights are won.</summary>
static class Season
{
    /// <summary>Number of fights at the end of a season whose results are listed separately: opponents become better with the player's wins.</summary>
    const int LateFights = 20;
    /// <summary>
    /// Steps run from 0 to LastStep. The third season in a row with a mark costs a step and clears
    /// the marks.
    /// </summary>
    const int MaxMarks = 3, LastStep = 9;

    public readonly record struct Result(int Step, int Wins, float LateWinShare);

    public static Result[] Climb(Kit kit, int hero, HumanLimits limits, int seasons, int seed)
    {
        var results = new Result[seasons];
        int step = 0, marks = 0;
        for (int season = 0; season < seasons; season++)
        {
            var group = GroupOf(kit, hero, step, season + 1, seed + season);
            int wins = 0, lately = 0;
            for (int i = 0; i < group.Length; i++)
            {
                var rival = group[i].dt;
                var place = group[i].dtl;
                // The AI's practice depends on the wins so far, so the fights of a season cannot
                // be reordered or run in parallel. A draw gives 0.5 and counts as not won.
                if (SimulatedDuel.Fight(kit, hero, rival.h, seed + season * group.Length + i, limits, LadderSteps.PracticeOf(place.rk, wins), rival).Won < 1)
                    continue;
                wins++;
                if (i >= group.Length - LateFights) lately++;
            }
            // Stores the step on which the season was played, before the next lines change it.
            // Enough wins to rise or to keep the step also clear the marks.
            results[season] = new(step, wins, (float)lately / LateFights);
            (step, marks) = wins >= LadderPole.WinsToRise ? (Math.Min(step + 1, LastStep), 0)
                : wins >= LadderPole.WinsToKeep ? (step, 0)
                : marks + 1 < MaxMarks ? (step, marks + 1)
                : (Math.Max(step - 1, 0), 0);
        }
        return results;
    }

    /// <summary>The simulated players of the group, as the game creates them.</summary>
    static DataUser[] GroupOf(Kit kit, int hero, int step, int season, int seed)
    {
        // The stage has to exist and be registered before GameManager is used, and it is disposed
        // on return.
        using var stage = new Stage(new() { Seed = seed });
        GameParts.Register(stage);
        GameManager.Instance.LoadPlayerCreated();
        GameManager.Instance.CreateHero(hero, "stand");
        GameManager.Instance.SelectPlayerStartGame(0);
        var module = new SceneObject("ladder").Add<ServerModuleLadder>();
        var own = new DataUser { dt = kit.CreateFighter(hero), dtl = new() { rk = step } };
        // Builds the whole array at once, because a lazy sequence would create the opponents only
        // after the stage is disposed.
        return [.. Enumerable.Range(0, LadderPole.MaxWins).Select(i => module.GetBotRandom(own, $"{i}", i, season))];
    }

    public static void Write(TextWriter to, IReadOnlyList<(string Hero, Result[] Seasons)> climbs)
    {
        // Needs at least one hero; the first one sets the number of columns for all.
        int seasons = climbs[0].Seasons.Length;
        to.WriteLine($"| season | {string.Join(" | ", Enumerable.Range(1, seasons))} |\n|---{string.Concat(Enumerable.Repeat("|---", seasons))}|");
        foreach (var (hero, results) in climbs)
            to.WriteLine($"| {hero} | {string.Join(" | ", results.Select(one => string.Create(CultureInfo.InvariantCulture, $"step {one.Step}: {one.Wins}, {one.LateWinShare:0%}")))} |");
        to.WriteLine($"\nEach cell: the step, the wins in {LadderPole.MaxWins} fights, and the share of the last {LateFights} fights that were won.");
    }
}
