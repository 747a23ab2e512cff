namespace Krelo.Gallery.Tests;

/// <summary>Whoever means one change writes down that one, and hears of every other.</summary>
public class BookTests
{
    static readonly Dictionary<string, string[]> shop = new()
    {
        ["shop/gold"] = ["title \"Packages\" @10,20 80x30 5", "price \"40\" @10,60 30x20 5", "back @5,5 9x9 5"],
        ["shop/soul"] = ["title \"Packages\" @10,20 80x30 5", "price \"60\" @10,60 30x20 5", "back @5,5 9x9 5"],
        ["street"] = ["door \"Shop\" @90,20 80x30 5", "back @5,5 9x9 5"],
    };

    static (List<string> Written, string News) Compare(IEnumerable<string> before, Func<string, string> change, params string[] meant)
    {
        var sums = new Sums();
        var now = shop.ToDictionary(place => place.Key, place => sums.Say(place.Key, place.Value.Select(line => change($"{place.Key} {line}")[(place.Key.Length + 1)..]), 700));
        var (written, news) = Book.Merge("seen.txt", before, now, sums, meant);
        return (written, news.IsEmpty ? "" : news.Tell("seen.txt"));
    }

    static readonly List<string> before = Compare([], line => line, "new").Written;

    static string Rename(string line) => line.Replace("Packages", "Bundles").Replace("80x30", "81x30");

    [Fact]
    public void Nothing_is_told_where_only_last_digits_differ()
    {
        Assert.Equal(11, before.Count);                    // what all show is said once
        Assert.Equal("", Compare(before, line => line.Replace("@10,", "@11,")).News);
        Assert.Equal(before, Sums.PutBack(Sums.PutLast(before)));
    }

    [Fact]
    public void A_change_that_many_show_is_told_and_written_down_once()
    {
        var told = Compare(before, Rename).News;
        Assert.Contains("title \"Packages\"", told);
        Assert.Contains("-> \"Bundles\"", told);
        Assert.Contains("1 kinds of changes in 1 places", told);
        var (written, news) = Compare(before, Rename, "*Bundles*");
        Assert.Equal("", news);
        Assert.Equal("", Compare(written, Rename).News);
    }

    [Theory]
    [InlineData("\"40\"", "\"60\"", "price")]              // another place shows that price: still it is told
    [InlineData("\"60\"", "\"66\"", "price \"60\" -> \"66\"")]
    [InlineData("shop/soul back", "shop/soul front", "front")]
    [InlineData("street door \"Shop\" @90,20 80x30 5", "street price \"40\" @10,60 30x20 5", "shows otherwise what others show")]
    public void A_fault_beside_what_was_meant_is_told(string was, string isNow, string told)
    {
        string Spoil(string line) => Rename(line.Replace(was, isNow));
        var (written, news) = Compare(before, Spoil, "*Bundles*");
        Assert.Contains(told, news);
        Assert.DoesNotContain("Bundles", news);
        Assert.Contains(told, Compare(written, Spoil).News);
        Assert.Equal("", Compare(written, Rename).News);
    }

    [Fact]
    public void What_was_written_down_anew_is_met_like_that()
    {
        var now = new Dictionary<string, List<string>> { ["fight"] = ["second 30", "first 40", "third 5", "fourth 6"] };
        var written = Book.Merge("fought.txt", ["fight", " first 1", " second 2", " fourth 7"], now, null, ["new"]).Written;
        Assert.Equal(["fight", " second 30", " first 40", " third 5", " fourth 6"], written);
    }
}
