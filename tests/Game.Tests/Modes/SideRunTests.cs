using Krelo.Core;
using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Tests.Modes;

/// <summary>Side modes with different heroes: each match ends, neither too soon nor too late.</summary>
[Trait("Takes", "long")]
public class SideRunTests
{
    const float LongestNight = 1200, LongestEvening = 2400, LongestRaid = 500;

    [Theory]
    [InlineData(1, 0, 10), InlineData(2, 3, 10), InlineData(3, 4, 69), InlineData(4, 1, 197), InlineData(6, 2, 442)]
    public void Survival_lasts_six_to_twelve_minutes_with_usual_equipment(int seed, int hero, int level)
    {
        var nights = new float[3];                         // averaged, because the drops of potions are random
        ParallelRuns.Run(nights.Length, i =>
        {
            using var run = new SideRun(seed + 10 * i);
            var match = run.Night(hero, level);
            run.Play(match, LongestNight);
            nights[i] = match.TotalTimePlay / 60f;
            Assert.Equal(TypeGameOver.HealthOver, match.typeGameOver);         // not by too many enemies
        });
        Assert.InRange(nights.Average(), 5.8f, 12.5f);
    }

    /// <summary>Enemies start with the strength of the hero: he gets hurt early, but isn't defeated at once.</summary>
    [Theory]
    [InlineData(1, 0, 11), InlineData(2, 0, 64), InlineData(3, 0, 442)]
    public void Survival_is_a_challenge_from_the_first_minute(int seed, int hero, int level)
    {
        using var run = new SideRun(seed);
        var match = run.Night(hero, level);
        var fighter = run.NewFighter();
        float least = 1;
        while (match.TotalTimePlay < 90 && !match.isFinishGame)
        {
            run.RunFor(0.5f, fighter);
            least = MathF.Min(least, match.mController.stat.health.GetPercent());
        }
        Assert.InRange(least, 0.2f, 0.99f);
    }

    [Theory]
    [InlineData(1, 0, 22, 2, 9), InlineData(2, 2, 69, 7, 16), InlineData(3, 4, 197, 12, 26), InlineData(4, 1, 301, 14, 32)]
    public void Trick_mode_ends_after_a_reasonable_number_of_rounds(int seed, int hero, int level, int least, int most)
    {
        using var run = new SideRun(seed);
        var match = run.Theatre(hero, level);
        run.Play(match, LongestEvening);
        Assert.InRange(match.Round, least, most);
        Assert.Equal(match.Round, GameManager.Instance.currentDataPlayer!.roundBestTrickMode);
    }

    /// <summary>The player neither plays through a dozen easy rounds first, nor waits long for the wheels.</summary>
    [Theory]
    [InlineData(22, 1, 3), InlineData(83, 6, 11), InlineData(301, 16, 24)]
    public void Trick_mode_starts_quickly_in_a_round_that_fits_the_hero(int level, int least, int most)
    {
        using var run = new SideRun(1);
        var match = run.Theatre(0, level);
        Assert.InRange(match.Round, least, most);
        var fighter = run.NewFighter();
        int began = match.TotalTimePlay;
        while (match.listEnemies.Count == 0 && match.TotalTimePlay < 60) run.RunFor(0.1f, fighter);
        Assert.InRange(match.TotalTimePlay - began, 2, 8);
    }

    [Theory]
    [InlineData(1, 0, 0, 16), InlineData(2, 1, 1, 60), InlineData(3, 2, 3, 110), InlineData(4, 2, 4, 330)]
    public void Raid_can_be_won_at_its_required_level(int seed, int raid, int hero, int level)
    {
        using var run = new SideRun(seed);
        var match = run.Raid(raid, hero, level);
        run.Play(match, LongestRaid);
        Assert.True(match.isWinGame);
        Assert.InRange(match.TotalTimePlay, 40, match.timeToFinish - 1);
    }

    /// <summary>Raids are unlocked early on the second map. A player who has hurried has level 9 and incomplete equipment by then.</summary>
    [Fact]
    public void Most_raids_are_won_right_after_they_are_unlocked()
    {
        var won = new bool[15];
        ParallelRuns.Run(won.Length, i =>
        {
            using var run = new SideRun(1 + i);
            var match = run.Raid(i / 5, i % 5, level: 8, 6);
            run.Play(match, LongestRaid);
            won[i] = match.isWinGame;
        });
        Assert.InRange(won.Count(w => w), 10, 14);
    }
}

/// <summary>A long survival match with a hero who is never defeated, to find leaks.</summary>
[Collection("alone")]
[Trait("Takes", "long")]
public class LongestNightTests
{
    [Fact]
    public void Hour_of_survival_leaks_neither_objects_nor_memory()
    {
        using var run = new SideRun(1);
        ObjectDataManager.Instance.generalGameData.upgradeMonsterByTimeSurvival.Clear();       // otherwise even this hero would be defeated
        var match = run.Night(0, level: 301);
        var fighter = run.NewFighter();
        var things = new List<int>();
        var memory = new List<long>();
        var bytes = new List<long>();
        for (int part = 0; part < 4; part++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            run.RunFor(15 * 60, fighter);
            bytes.Add(GC.GetAllocatedBytesForCurrentThread() - before);
            things.Add(run.ComponentCount);
            memory.Add(GC.GetTotalMemory(true));
        }
        Assert.False(match.isFinishGame);
        Assert.InRange(match.TotalTimePlay, 3590, 3610);
        Assert.InRange(things[^1], 0, things[0] + 250);
        Assert.InRange(memory[^1] - memory[0], long.MinValue, 1 << 20);
        Assert.InRange(bytes[^1], 0, bytes[0] * 3 / 2);
    }
}
