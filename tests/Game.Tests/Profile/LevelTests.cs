/*
 * Checks the level rules on HeroLevel and LevelBase without loading a profile. Make builds a level
 * from a list of requirements and records its events in changes, while Reports records what goes
 * to the statistics. Tests clear changes after the setup, so only the step under test is compared.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Tests.Profile;

public class LevelTests : IDisposable
{
    sealed class Reports : Statistics
    {
        public readonly List<int> All = [];
        public override void LogLevelUp(int level) => All.Add(level);
    }

    readonly Stage stage = new(new() { Seed = 1 });
    readonly Reports reports = new();
    readonly List<(int New, int Old)> changes = [];

    /// <summary>
    /// The statistics are registered before any HeroLevel exists, so no report is missed.
    /// </summary>
    public LevelTests() => stage.Provide<Statistics>(reports);

    public void Dispose() => stage.Dispose();

    HeroLevel Make(params float[] needed)
    {
        // The position in the list is the level, so the first number is what level 0 needs to
        // reach level 1.
        var level = new HeroLevel([.. needed.Select(n => new DataLevel { NextExp = n })]);
        level.OnLevelChange += (_, change) => changes.Add((change.NewLevel, change.OldLevel));
        return level;
    }

    [Fact]
    public void Experience_can_raise_several_levels_at_once()
    {
        var level = Make(1, 1, 1, 100, 100, 500);
        level.SetLevel(3);
        level.ExpCurrent = 90;
        changes.Clear();
        // 90 + 250 = 340. Levels 3 and 4 cost 100 each, which leaves 140 at level 5, below the 500
        // needed there. Each step raises its own event.
        level.ModifyExp(250);
        Assert.Equal((5, 140f, 500f), (level.Lv, level.ExpCurrent, level.ExpRequired));
        Assert.Equal([(4, 3), (5, 4)], changes);
        Assert.Equal([3, 4], reports.All);
    }

    [Fact]
    public void Level_rises_only_above_the_required_experience()
    {
        var level = Make(100, 200);
        level.SetLevel(0);
        level.SetCurrentExp(100);
        // Exactly 100 of 100 isn't enough to rise, and the share is held at 0.99, so the bar
        // doesn't look full.
        Assert.Equal((0, 0.99f), (level.Lv, level.GetPercentExp()));
        level.SetCurrentExp(101);
        Assert.Equal((1, 1f), (level.Lv, level.ExpCurrent));
        level.ExpCurrent = 33;
        // 33 of 200 is 0.165, which is cut to two digits, not rounded up.
        Assert.Equal(0.16f, level.GetPercentExp());
    }

    [Fact]
    public void Experience_at_the_maximum_level_stays_below_the_limit()
    {
        var level = Make([.. Enumerable.Repeat(10f, 500)]);
        // 500 entries make 499 the highest level, and 600 is clamped to it. The displayed level is
        // one higher.
        level.SetLevel(600);
        Assert.Equal((499, 499, 500), (level.Lv, level.LevelNext, level.UILevel));
        changes.Clear();
        level.ModifyExp(1000);
        // At the top the experience is cut to one below the 10 required, so it can't trigger
        // another rise.
        Assert.Equal((499, 9f), (level.Lv, level.ExpCurrent));
        Assert.Empty(changes);
    }

    [Fact]
    public void SetLevel_raises_the_event_even_without_a_change()
    {
        // A negative level is raised to 0.
        var level = new LevelBase { LevelMax = 10, Lv = -5 };
        level.OnLevelChange += (_, change) => changes.Add((change.NewLevel, change.OldLevel));
        Assert.Equal(0, level.Lv);
        level.SetLevel(7);
        level.SetLevel(7);
        level.SetLevel(10);
        // At the maximum the level stays at 10, but the event is still raised with equal numbers,
        // so listeners must not take it as proof of a change.
        level.IncreaseCurrentLevel();
        Assert.Equal([(7, 0), (7, 7), (10, 7), (10, 10)], changes);
    }
}
