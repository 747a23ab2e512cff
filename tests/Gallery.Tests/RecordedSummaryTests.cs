/*
 * Feeds small invented summaries to Merge, Shorten and Complete, in memory and without touching
 * the recorded files. Accepted changes are passed as arguments, so the variable SEEN doesn't
 * influence the results. Several tests merge twice: what the first merge has written serves as the
 * summary for the second, which shows whether the right lines were kept.
 */
namespace Krelo.Gallery.Tests;

/// <summary>Recording one intended change must not hide others.</summary>
public class RecordedSummaryTests
{
    static readonly Dictionary<string, string[]> shop = new()
    {
        ["shop/gold"] = ["title \"Packages\", above", "price \"40\", below", "back, above left"],
        ["shop/soul"] = ["title \"Packages\", above", "price \"60\", below", "back, above left"],
        ["street"] = ["door \"Shop\", right", "back, above left"],
    };

    static (List<string> Written, string News) Compare(IEnumerable<string> before, Func<string, string> change, params string[] meant)
    {
        var (written, news) = RecordedSummary.Merge("seen.txt", before,
            shop.ToDictionary(place => place.Key, place => place.Value.Select(change).ToList()), isOnce: true, meant);
        return (written, news.IsEmpty ? "" : news.Message("seen.txt", ""));
    }

    /// <summary>
    /// Must stay below shop, because static fields are set in the order of the text and Compare
    /// reads shop. With "new", all lines are accepted into an empty summary.
    /// </summary>
    static readonly List<string> before = Compare([], line => line, "new").Written;

    static string Rename(string line) => line.Replace("Packages", "Bundles");

    [Fact]
    public void Repeated_lines_are_recorded_and_reported_once()
    {
        // Three places and five different lines: the title and "back" stand only at shop/gold,
        // which comes first.
        Assert.Equal(8, before.Count);
        Assert.Contains("1 kinds of changes in 1 places", Compare(before, Rename).News);
        var (written, news) = Compare(before, Rename, "*Bundles*");
        Assert.Equal("", news);
        Assert.Equal([" title \"Bundles\", above"], written.Except(before));
        Assert.Equal("", Compare(written, Rename).News);
    }

    [Theory]
    [InlineData("\"60\"", "\"66\"", "\"60\", -> \"66\",")]
    [InlineData("door", "wall", "wall")]
    public void Changes_beside_the_accepted_ones_are_reported(string was, string isNow, string told)
    {
        var (written, news) = Compare(before, line => Rename(line).Replace(was, isNow), "*Bundles*");
        Assert.Contains(told, news);
        Assert.DoesNotContain("Bundles", news);
        // The unaccepted change must not have been written: the summary still has the old line, so
        // without that change nothing differs.
        Assert.Equal("", Compare(written, Rename).News);
    }

    [Theory]
    [InlineData("near @5.5,0, -1310 in 7 hits", true)]
    [InlineData("near @5.3,0, -1900 in 7 hits", false)]
    [InlineData("near @5.3,0, -1254 in 7 hits, stunned 2 s", false)]
    public void Small_differences_of_measurements_are_ignored(string now, bool isNear)
    {
        // A tenth of the larger number is allowed, but at least 1: from -1254 to -1310 is 56 of
        // 131 allowed, to -1900 it is 646 of 190. Added words never match. The old line stays in
        // each case, so small differences can't add up unnoticed.
        var (written, news) = RecordedSummary.Merge("fought.txt", ["fight", " near @5.3,0, -1254 in 7 hits"],
            new Dictionary<string, List<string>> { ["fight"] = [now] }, isOnce: false, ["nothing"]);
        Assert.Equal(isNear, news.IsEmpty);
        Assert.Equal(["fight", " near @5.3,0, -1254 in 7 hits"], written);
    }

    [Fact]
    public void Only_changed_measurements_of_a_long_line_are_reported()
    {
        var parts = string.Join(", ", Enumerable.Range(10, 60).Select(i => $"part{i} {i},20"));
        // From 30 to 31 is within the tolerance of 3.1, from 44 to 4 is not, so only part44 may be
        // told.
        var (_, news) = RecordedSummary.Merge("moved.txt", ["hero", " run moves @ " + parts],
            new Dictionary<string, List<string>> { ["hero"] = ["run moves @ " + parts.Replace("part30 30,", "part30 31,").Replace("part44 44,", "part44 4,")] },
            isOnce: false, []);
        Assert.Contains("hero: run moves … part44 44,20 -> 4,20\n", news.Message("moved.txt", "") + "\n");
    }

    [Fact]
    public void Similar_places_list_only_their_differences()
    {
        string[] complete = ["duel", " back", " rules", " title", " turns", "duel-lost", " back", " lost", " title", " turns", "street", " door"];
        string[] shortened = ["duel", " back", " rules", " title", " turns", "duel-lost, like duel", " lost", " without rules", "street", " door"];
        Assert.Equal(shortened, PlaceInheritance.Shorten(complete));
        // Sorted, because Complete puts the lines taken from the model before a place's own, here
        // " lost" after " turns".
        Assert.Equal(complete.Order(), PlaceInheritance.Complete(shortened).Order());
    }
}
