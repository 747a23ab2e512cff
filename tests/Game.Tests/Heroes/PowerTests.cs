/*
 * Simulates fights at several shares of a stage's recommended power and checks the win rate at the
 * full value. For each combination PowerRun looks for the level whose battle points reach the
 * wanted power, equips the hero for it and lets the simple player fight. The results go into a
 * four-dimensional array, from which the table and the final check are made. Without a number in
 * POWER the test returns at once.
 */
using System.Text;
using Krelo.Core;
using Krelo.Gallery;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests.Heroes;

/// <summary>Checks that the recommended power of a stage is enough for every hero. POWER=3 plays each fight three times and writes a table of the results to
/// the file that POWER_TABLE names.</summary>
public class PowerTests
{
    static readonly (int Map, int Stage)[] stages = [(0, 9), (1, 6), (2, 14), (3, 9), (4, 11), (5, 14)];
    /// <summary>
    /// The check at the end uses the last share, so 1 has to stay in that place.
    /// </summary>
    static readonly float[] shares = [0.7f, 0.85f, 1];

    /// <summary>Result of a fight.</summary>
    readonly record struct RunResult(bool IsWon, int Stars, float Health);

    sealed class PowerRun(int seed) : CampaignTestBase(seed)
    {
        /// <summary>A hero with all the equipment and skills available at a level, but without charms.</summary>
        static DataPlayerInGamePlay CreateFighter(int hero, int level)
        {
            // Skills gain a step every 12 levels from level 18 on: level 30 gives (30 - 6) / 12 =
            // 2. The clamp keeps the result between 0 and 9.
            int gear = SideRun.GearAt(level), skill = Math.Clamp((level - 6) / 12, 0, 9);
            // Both lists belong together by position. At level 7 the first four nodes are open,
            // and each adds two numbers to sl: node 4 adds 400 and the skill step.
            int[] opens = [1, 2, 4, 7, 10, 10, 12, 14], nodes = [0, 1, 2, 4, 6, 10, 12, 13];
            return new() { h = hero, l = level, w = gear, a = gear, r = gear, v = gear,
                sl = [.. nodes.Where((_, i) => level >= opens[i]).SelectMany(node => (int[])[100 * node, skill])] };
        }

        public RunResult Fight(int hero, int map, int stageId, float share)
        {
            // The search below goes up from level 0 and stops at the first level that reaches this
            // power.
            float asked = StagePower.Of(TypeLevelMap.Normal, map, stageId) * share;
            int level = 0;
            while (GameManager.Instance.GetBattlePoint(CreateFighter(0, level)) < asked) level++;       // the first hero is the measure for all, with the same equipment
            var kit = CreateFighter(hero, level);
            Enter(stageId + 1, level, kit.w, map, hero, [.. kit.sl], []);
            bool won = Fight(FighterSkill.Average);
            return new(won, won ? Match.GetStar() : 0, MathF.Max(0, Hero.stat.health.GetPercent()));
        }
    }

    [Fact]
    public void Recommended_power_wins_nearly_every_fight()
    {
        if (!int.TryParse(Environment.GetEnvironmentVariable("POWER"), out int evenings)) return;
        var ends = new RunResult[shares.Length, stages.Length, UtilityGame.MAX_HERO, evenings];
        ParallelRuns.Run(ends.Length, i =>
        {
            // Splits i like a number with mixed digits, seed fastest and share slowest. With 3
            // evenings and 5 heroes, i = 100 gives seed 1, hero 3, place 0 and share 1. Every run
            // thus writes to its own cell, and no lock is needed.
            int seed = i % evenings, hero = i / evenings % UtilityGame.MAX_HERO, place = i / evenings / UtilityGame.MAX_HERO % stages.Length,
                share = i / evenings / UtilityGame.MAX_HERO / stages.Length;
            using var evening = new PowerRun(seed + 1);
            ends[share, place, hero, seed] = evening.Fight(hero, stages[place].Map, stages[place].Stage, shares[share]);
        });
        var table = new StringBuilder("Wins, and what is left of the hero\n\n| Power | Stage | Madder | Gamboge | Patina | Woad | Murex |\n|--:|--:|---|---|---|---|---|\n");
        for (int share = 0; share < shares.Length; share++)
            for (int place = 0; place < stages.Length; place++)
            {
                table.Append($"| {shares[share]:0 %} | {stages[place].Map + 1}-{stages[place].Stage + 1} |");
                for (int hero = 0; hero < UtilityGame.MAX_HERO; hero++)
                {
                    var all = Enumerable.Range(0, evenings).Select(seed => ends[share, place, hero, seed]).ToList();
                    table.Append($" {all.Count(end => end.IsWon)} of {evenings}, {all.Average(end => end.Health):0 %} |");
                }
                table.Append('\n');
            }
        if (Environment.GetEnvironmentVariable("POWER_TABLE") is { Length: > 0 } file) File.WriteAllText(file, table.ToString());
        // The array is flattened with share as the slowest index, so skipping the first two thirds
        // leaves the fights at full power. With 3 evenings and 5 heroes these are 90, of which 81
        // must be won.
        var full = ends.Cast<RunResult>().Skip(ends.Length / shares.Length * (shares.Length - 1)).ToList();
        Assert.True(full.Count(end => end.IsWon) >= 0.9f * full.Count, table.ToString());
    }
}
