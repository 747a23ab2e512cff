/*
 * Tests the small helpers for values: the dictionary that is stored as two lists, arithmetic that
 * can't overflow, random lists, enum names, delays and replacing in lists. Where a helper replaces
 * a bad value instead of throwing, LogLines collects the messages, and the test checks both the
 * value and whether something was logged.
 */
using System.Text.Json;
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Tests.Core;

public class ValueTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Dictionary_is_stored_as_two_lists()
    {
        var map = new DictionaryOfNumberAndNumber { [1] = 5, [2] = 7 };
        // ToString reads the two lists, and these are filled only by serializing. So the same map
        // gives "Empty!" before it and "1:5&2:7" after it.
        Assert.Equal("Empty!", map.ToString());
        Assert.Equal("""{"keys":[1,2],"values":[5,7]}""", JsonSerializer.Serialize(map));
        Assert.Equal("1:5&2:7", map.ToString());
    }

    /// <summary>
    /// A repeated key keeps its last value, a key without a value is dropped, and missing lists
    /// give an empty map.
    /// </summary>
    [Theory]
    [InlineData("""{"keys":[1,1],"values":[5,6]}""", "1:6")]
    [InlineData("""{"keys":[1,2,3],"values":[5,6]}""", "1:5&2:6")]
    [InlineData("""{"keys":null}""", "")]
    public void Lists_of_different_length_are_loaded(string text, string entries) =>
        Assert.Equal(entries, string.Join("&", JsonSerializer.Deserialize<DictionaryOfNumberAndNumber>(text)!.Select(e => $"{e.Key}:{e.Value}")));

    [Fact]
    public void Checked_arithmetic_starts_at_0_and_stops_at_the_largest_number()
    {
        using var log = new LogLines();
        // A negative first number counts as 0, so -50 + 10 gives 10 and -3 * 7 gives 0. This isn't
        // logged, unlike an overflow.
        Assert.Equal(10, ValueChecking.CheckedAdd(-50, 10));
        Assert.Equal(0, ValueChecking.CheckedMulti(-3L, 7));
        Assert.Empty(log);
        Assert.Equal(int.MaxValue, ValueChecking.CheckedAdd(int.MaxValue, 1));
        Assert.Equal(long.MaxValue, ValueChecking.CheckedAdd(long.MaxValue, 1));
        Assert.Equal(long.MaxValue, ValueChecking.CheckedMulti(long.MaxValue, 2));
        Assert.Equal(3, log.Count);
        Assert.All(log, line => Assert.Contains("Arithmetic operation resulted in an overflow.", line));
    }

    [Fact]
    public void Random_list_repeats_numbers_only_if_the_range_is_too_small()
    {
        // The upper limit is excluded: three numbers out of 0 to 2 must be each of them once.
        // Their order is random, so they are sorted first. Five numbers can't all differ, so there
        // only count and range are checked.
        Assert.Equal([0, 1, 2], XMathf.GetRandomListUnique(3, 0, 3).Order());
        var many = XMathf.GetRandomListUnique(5, 0, 3);
        Assert.Equal(5, many.Count);
        Assert.All(many, n => Assert.InRange(n, 0, 2));
    }

    [Fact]
    public void Unknown_enum_name_gives_the_default_value()
    {
        using var log = new LogLines();
        // Upper and lower case don't matter, so "hard" is found without a message; "soft" gives
        // None and one line in the log.
        Assert.Equal(TypeLevelMap.Hard, XMathf.ParseEnum<TypeLevelMap>("hard"));
        Assert.Empty(log);
        Assert.Equal(TypeLevelMap.None, XMathf.ParseEnum<TypeLevelMap>("soft"));
        Assert.Single(log);
    }

    [Fact]
    public void Delay_does_not_advance_while_the_game_is_paused()
    {
        bool called = false;
        // The delay is 2 seconds, about 120 frames. The 200 paused frames would be more than
        // enough if they counted, and 121 frames after the pause suffice.
        new SceneObject("waits").Add<DataIndex>().StartDelayMethod(2, () => called = true);
        UtilityGame.PauseGame();
        for (int i = 0; i < 200; i++) stage.Update();
        Assert.False(called);
        UtilityGame.UnPauseGame();
        for (int i = 0; i < 121; i++) stage.Update();
        Assert.True(called);
    }

    [Fact]
    public void Replace_changes_the_first_match_and_ReplaceAll_all()
    {
        List<int> list = [1, 2, 1];
        // Replace returns the index of the changed element, or -1 without a match. The list is 5,
        // 2, 1 at this point, so ReplaceAll finds only the last element.
        Assert.Equal(0, list.Replace(1, 5));
        Assert.Equal(-1, list.Replace(9, 5));
        list.ReplaceAll(1, 5);
        Assert.Equal([5, 2, 5], list);
        // The cast gives null a type, without which the extension method couldn't be chosen.
        Assert.Equal("source", Assert.Throws<ArgumentNullException>(() => ((IEnumerable<int>)null!).Replace(1, 2)).ParamName);
    }
}
