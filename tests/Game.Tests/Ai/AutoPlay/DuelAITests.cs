/*
 * Simulates many duels and checks statistics over them: balance between heroes, duration, and how
 * far a player with limited input gets. Fight builds every pairing with every seed, runs them in
 * parallel and returns the results in the order of the jobs. The last test uses Season instead and
 * compares the wins of two kinds of player on the Ladder.
 */
using Krelo.Ai;
using Krelo.Stand;

namespace Krelo.Tests.Ai;

/// <summary>Checks whole duels between heroes of equal level. So few duels only show gross errors: after changes to a hero, an AI or a rule, measure with
/// <c>tests/Stand</c>.</summary>
[Trait("Takes", "long")]
public class DuelAITests
{
    const int Heroes = 5;

    /// <summary>Lets all heroes fight each other.</summary>
    static SimulatedDuel[] Fight(int times, HumanLimits limits, float aiSkill)
    {
        // Heroes also meet themselves, and both orders of a pair occur: 5 x 5 pairings give 100
        // duels for 4 seeds and 50 for 2.
        var jobs = (from one in Enumerable.Range(0, Heroes) from other in Enumerable.Range(0, Heroes) from seed in Enumerable.Range(1, times)
                    select (One: one, Other: other, seed)).ToArray();
        var bouts = new SimulatedDuel[jobs.Length];
        ParallelRuns.Run(jobs.Length, i => bouts[i] = SimulatedDuel.Fight(Kit.At(40), jobs[i].One, jobs[i].Other, jobs[i].seed, limits, aiSkill));
        return bouts;
    }

    [Fact]
    public void Heroes_are_balanced_and_duels_take_about_a_minute()
    {
        var bouts = Fight(4, HumanLimits.Player, 0.85f);
        // Won counts for the player's side in both groupings. In the groups by rival a low average
        // therefore means that this rival is strong.
        Assert.All(bouts.GroupBy(bout => bout.PlayerSide.Hero).Concat(bouts.GroupBy(bout => bout.RivalSide.Hero)), own =>
            Assert.InRange(own.Average(bout => bout.Won), 0.2f, 0.85f));
        Assert.InRange(bouts.Average(bout => bout.Seconds), 50, 95);
        // With 100 duels at most 10 may run out of time.
        Assert.True(bouts.Count(bout => bout.IsTimeout) <= bouts.Length / 10);
    }

    [Fact]
    public void Player_can_win_with_every_hero()
    {
        var bouts = Fight(2, HumanLimits.Player, 0.5f);
        // Only a full win counts here, and one against any of the rivals is enough.
        Assert.All(bouts.GroupBy(bout => bout.PlayerSide.Hero), own => Assert.True(own.Any(bout => bout.Won == 1), $"{own.Key}"));
        Assert.True(bouts.Average(bout => bout.Won) > 0.5f);
    }

    [Fact]
    public void Holding_one_key_wins_fewer_duels_the_more_points_a_player_has()
    {
        // PracticeOf turns points into the skill of the AI, so more points mean a stronger rival
        // for the same limits.
        float Won(HumanLimits limits, int points) => Fight(2, limits, PlayerAttackPlayerAI.PracticeOf(points)).Average(bout => bout.Won);
        Assert.InRange(Won(HumanLimits.Brawler, 1000), 0.15f, 0.75f);
        Assert.True(Won(HumanLimits.Player, 1000) > 0.8f);
        Assert.True(Won(HumanLimits.Brawler, 1120) < 0.4f);
        Assert.True(Won(HumanLimits.Brawler, 940) > Won(HumanLimits.Brawler, 1060));
    }

    [Fact]
    public void Holding_one_key_wins_fewer_fights_on_the_Ladder()
    {
        var wins = new int[2];
        ParallelRuns.Run(wins.Length, i => wins[i] = Season.Climb(Kit.At(40), hero: 1, i == 0 ? HumanLimits.Player : HumanLimits.Brawler, 1, seed: 1)[0].Wins);
        // The two ranges don't overlap, so Player must win more fights than Brawler.
        Assert.InRange(wins[0], 35, 50);
        Assert.InRange(wins[1], 5, 34);
    }
}
