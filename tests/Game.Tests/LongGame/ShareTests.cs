/*
 * Plays boss fights and Long Night matches for a number of simulated players and checks averages,
 * shares and extremes against limits. Each test takes the same path: it ends at once when there
 * are no players, plays its matches through ParallelRuns.Run, condenses the results into a table,
 * hands that to Write and only then asserts, so the table is kept even if a limit is missed. One
 * flat index stands for one match and is split by division and remainder into its conditions. Each
 * callback writes only the slot of its own index, so filling the arrays needs no lock.
 */
using System.Text;
using Krelo.Balance;
using Krelo.Core;
using Krelo.Modes;

namespace Krelo.Tests.LongGame;

/// <summary>Statistical tests of the balance, which need many matches. They run only with the environment variable SHARES=12, the number of simulated players;
/// SHARES_TABLE names a file for the results.</summary>
/// <remarks>The limits allow for random deviations of ten per cent.</remarks>
public class ShareTests
{
    /// <summary>
    /// A missing or unreadable SHARES gives 0, and then the tests pass without playing anything.
    /// </summary>
    static readonly int players = int.TryParse(Environment.GetEnvironmentVariable("SHARES"), out int count) ? count : 0;

    static void Write(StringBuilder table)
    {
        if (Environment.GetEnvironmentVariable("SHARES_TABLE") is not { Length: > 0 } file)
            return;
        // Appends, so the tables of all tests and of earlier runs gather in one file; the lock
        // keeps two threads of this process from writing at once.
        lock (typeof(ShareTests)) File.AppendAllText(file, $"{table}\n");
    }

    /// <summary>Most players must defeat a boss at the first attempt, and nobody may need too many.</summary>
    [Fact]
    public void Most_players_defeat_each_boss_at_the_first_attempt()
    {
        if (players == 0) return;
        var fights = new FinalBossRun[players * Curve.Maps];
        ParallelRuns.Run(fights.Length, i =>
        {
            // Disposed when the callback ends but kept in the array: Map, Defeats and Health are
            // read afterwards and must survive Dispose.
            using var fight = fights[i] = new(1 + i / Curve.Maps, i % Curve.Maps);
            fight.Play();
        });
        var table = new StringBuilder("| Blunder | won at once | most defeats | health left |\n|---|--:|--:|--:|\n");
        // Averaging 1 for a fight without defeat and 0 for the others gives the share of players
        // who won at once: 9 of 12 is 0.75.
        var lands = fights.GroupBy(fight => fight.Map)
            .Select(land => (Map: land.Key, Won: land.Average(f => f.Defeats == 0 ? 1.0 : 0),
                Most: land.Max(f => f.Defeats), Health: land.Average(f => f.Health))).ToArray();
        foreach (var (map, won, most, health) in lands) table.Append($"| {map + 1}-15 | {won:0%} | {most} | {health:0%} |\n");
        Write(table);
        Assert.All(lands, land => Assert.True(land.Won >= 0.5 && land.Most <= 4, table.ToString()));
    }

    /// <summary>
    /// For each pair of hero and level, at least 70 % of the matches must last from 6 to 12
    /// minutes, both ends included.
    /// </summary>
    [Fact]
    public void Survival_matches_last_as_long_as_planned_for_most_players()
    {
        if (players == 0) return;
        // Lies well above the 720 s of the upper limit, so that a match that goes on too long can
        // still be told from one that fits.
        const float maxSeconds = 1200;
        const int least = 6 * 60, most = 12 * 60;
        string[] heroes = ["Madder", "Gamboge", "Patina", "Woad", "Murex"];
        int[] levels = [11, 69, 197, 442];
        var seconds = new int[heroes.Length, levels.Length, players];
        ParallelRuns.Run(seconds.Length, i =>
        {
            // With 12 players, i = 100 gives hero 100 / 12 / 4 = 2, level 8 % 4 = 0 and luck 100 %
            // 12 = 4, thus Patina at level 11.
            var hero = i / players / levels.Length;
            var level = i / players % levels.Length;
            var luck = i % players;
            using var run = new SideRun(1 + luck);
            var match = run.Night(hero, levels[level]);
            run.Play(match, maxSeconds);
            seconds[hero, level, luck] = match.TotalTimePlay;
        });
        var table = new StringBuilder($"| Long Night | {string.Join(" | ", levels.Select(level => $"level {level}"))} |\n|---|{string.Concat(levels.Select(_ => "---|"))}\n");
        // Starts at the highest possible share and only sinks, so one bad cell fails the test
        // however good the others are. With 12 players, 9 fitting matches pass (0.75) and 8 don't
        // (0.67).
        double worst = 1;
        for (int hero = 0; hero < heroes.Length; hero++)
        {
            table.Append($"| {heroes[hero]} |");
            for (int level = 0; level < levels.Length; level++)
            {
                int[] all = [.. Enumerable.Range(0, players).Select(luck => seconds[hero, level, luck])];
                double fits = all.Average(time => time is >= least and <= most ? 1.0 : 0);
                worst = Math.Min(worst, fits);
                table.Append($" {fits:0%}, {all.Average():0} s |");
            }
            table.Append('\n');
        }
        Write(table);
        Assert.True(worst >= 0.7, table.ToString());
    }

    /// <summary>Average result of a Long Night, including the final bonus.</summary>
    readonly record struct Pay(double Seconds, double Gold, double Experience, double Cinnabar)
    {
        /// <summary>
        /// A mean of 600 s must be beaten by more than 582 s. The comparison is strict, so zero
        /// against zero doesn't pass. Cinnabar is shown in the table but not compared.
        /// </summary>
        const double Luck = 0.97;

        public static Pay Of(ManagerSurvivalMode night) =>
            new(night.TotalTimePlay, night.goldEndGame + night.bonusGold, night.expEndGame, night.Found(TypeResourcesValue.Soul) + night.bonusSoul);

        public static Pay Mean(Pay[] all) =>
            new(all.Average(one => one.Seconds), all.Average(one => one.Gold), all.Average(one => one.Experience), all.Average(one => one.Cinnabar));

        /// <summary>At least as good as another result, apart from random deviations.</summary>
        public bool IsAtLeast(Pay other) => Seconds > Luck * other.Seconds && Gold > Luck * other.Gold && Experience > Luck * other.Experience;

        public override string ToString() => $"{Seconds:0} s, {Gold:0} gold, {Experience:0} exp., {Cinnabar:0.0} cinnabar";
    }

    /// <summary>Better equipment and power-ups must never make a match shorter or less profitable.</summary>
    [Theory, InlineData(22), InlineData(69), InlineData(197)]
    public void Better_equipment_and_power_ups_make_survival_matches_longer_and_more_profitable(int level)
    {
        if (players == 0) return;
        const float maxSeconds = 1800;
        int[] shares = [60, 100, 130];
        (string Name, bool[] Eaten)[] meals = [("no dumpling", []), ("a Hot Dumpling", [true]), ("all four", [true, true, true, true])];
        var nights = new Pay[shares.Length, meals.Length][];
        // Each cell needs its array before the parallel runs start, as they only fill in single
        // players.
        for (int i = 0; i < nights.Length; i++) nights[i / meals.Length, i % meals.Length] = new Pay[players];
        ParallelRuns.Run(nights.Length * players, i =>
        {
            var share = i / meals.Length % shares.Length;
            var meal = i % meals.Length;
            // There are 9 cells, so i = 50 gives luck 5, meal 2 and share 16 % 3 = 1. All nine
            // combinations get the same luck numbers, which makes them comparable.
            var luck = i / nights.Length;
            using var run = new SideRun(1 + luck);
            // Multiplied before it is divided: 60 / 100 alone would be 0 in whole numbers.
            var match = run.Night(0, level, SideRun.GearAt(level) * shares[share] / 100, meals[meal].Eaten);
            run.Play(match, maxSeconds);
            nights[share, meal][luck] = Pay.Of(match);
        });
        // The separator row is fixed at four columns, one for the labels and three for the meals;
        // another meal needs another column here.
        var table = new StringBuilder($"| Level {level} | {string.Join(" | ", meals.Select(meal => meal.Name))} |\n|---|---|---|---|\n");
        var means = new Pay[shares.Length, meals.Length];
        for (int share = 0; share < shares.Length; share++)
        {
            for (int meal = 0; meal < meals.Length; meal++) means[share, meal] = Pay.Mean(nights[share, meal]);
            table.Append($"| pieces at {shares[share]} % | {string.Join(" | ", meals.Select((_, meal) => means[share, meal]))} |\n");
        }
        Write(table);
        for (int share = 0; share < shares.Length; share++)
            for (int meal = 0; meal < meals.Length; meal++)
            {
                // Each cell is compared with its neighbour of weaker pieces and, below, with that
                // of fewer dumplings, so both lists must stay in ascending order.
                if (share > 0) Assert.True(means[share, meal].IsAtLeast(means[share - 1, meal]), table.ToString());
                if (meal > 0) Assert.True(means[share, meal].IsAtLeast(means[share, meal - 1]), table.ToString());
            }
    }
}
