/*
 * Exercises Book.Merge on text held in memory, so no file beside the tests is read or written.
 * Compare runs a small shop through a change, merges it with lines written earlier, and hands back
 * both the new text and the news. Each test then feeds that text into a second comparison to see
 * whether the record has settled. The shared record "before" is itself made by the first such
 * merge.
 */
namespace Krelo.Gallery.Tests;

/// <summary>Recording one intended change must not hide others.</summary>
public class BookTests
{
    static readonly Dictionary<string, string[]> shop = new()
    {
        ["shop/gold"] = ["title \"Packages\", above", "price \"40\", below", "back, above left"],
        ["shop/soul"] = ["title \"Packages\", above", "price \"60\", below", "back, above left"],
        ["street"] = ["door \"Shop\", right", "back, above left"],
    };

    /// <summary>
    /// Changes each line of the shop before merging; the words in "meant" play the part of the SEEN
    /// variable.
    /// </summary>
    static (List<string> Written, string News) Compare(IEnumerable<string> before, Func<string, string> change, params string[] meant)
    {
        var (written, news) = Book.Merge("seen.txt", before, shop.ToDictionary(place => place.Key, place => place.Value.Select(change).ToList()), isOnce: true, meant);
        return (written, news.IsEmpty ? "" : news.Tell("seen.txt"));
    }

    /// <summary>
    /// Must stay below "shop": static fields are set in the order of the text, and this one reads
    /// it. The word "new" accepts all lines, so the empty record is filled.
    /// </summary>
    static readonly List<string> before = Compare([], line => line, "new").Written;

    static string Rename(string line) => line.Replace("Packages", "Bundles");

    [Fact]
    public void What_many_show_is_written_down_and_told_once()
    {
        // Three places and five different lines make 8; written in full, the title and the way
        // back would repeat and make 11.
        Assert.Equal(8, before.Count);
        Assert.Contains("1 kinds of changes in 1 places", Compare(before, Rename).News);
        var (written, news) = Compare(before, Rename, "*Bundles*");
        Assert.Equal("", news);
        // The leading space comes from Merge, which moves lines in below their place.
        Assert.Equal([" title \"Bundles\", above"], written.Except(before));
        Assert.Equal("", Compare(written, Rename).News);
    }

    [Theory]
    [InlineData("\"60\"", "\"66\"", "\"60\", -> \"66\",")]
    [InlineData("door", "wall", "wall")]
    public void A_fault_beside_what_was_meant_is_told(string was, string isNow, string told)
    {
        var (written, news) = Compare(before, line => Rename(line).Replace(was, isNow), "*Bundles*");
        Assert.Contains(told, news);
        Assert.DoesNotContain("Bundles", news);
        // The fault wasn't meant, so its old line stayed in the record, and a shop without the
        // fault matches again.
        Assert.Equal("", Compare(written, Rename).News);
    }

    [Theory]
    [InlineData("near @5.5,0, -1310 in 7 hits", true)]
    [InlineData("near @5.3,0, -1900 in 7 hits", false)]
    [InlineData("near @5.3,0, -1254 in 7 hits, stunned 2 s", false)]
    public void What_was_measured_may_be_a_little_more_or_less(string now, bool isNear)
    {
        // The count of numbers after the @ must agree first: "stunned 2 s" makes six where five
        // were written, so that line can't be near.
        var (written, news) = Book.Merge("fought.txt", ["fight", " near @5.3,0, -1254 in 7 hits"], new Dictionary<string, List<string>> { ["fight"] = [now] }, false, ["nothing"]);
        Assert.Equal(isNear, news.IsEmpty);
        Assert.Equal(["fight", " near @5.3,0, -1254 in 7 hits"], written);
    }
}
