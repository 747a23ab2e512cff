/*
 * Scrolls a wrapped, row-recycling list on a seeded stage and checks which entries it shows after
 * a start, a jump, a reset and an endless scroll. The constructor builds the page and the wrap,
 * whose row callback notes the requested entries in requestedRows; Start then sets the limits and
 * runs one update, and Seen reads the result back from the labels on the stage. Entries count
 * downwards from 0, so index 3 is entry -3. The last test needs no list and checks the cell
 * positions of a bare grid.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Tests.Core;

public class ListTests : IDisposable
{
    /// <summary>
    /// Disposed after each test, as xUnit makes a new instance of the class for each case.
    /// </summary>
    readonly Stage stage = new(new() { Seed = 1 });
    readonly List<int> requestedRows = [];
    readonly BrushkinWrap<Label> wrap;
    readonly BrushkinWrapContentInfo info;

    public ListTests()
    {
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        info = page.Add<BrushkinWrapContentInfo>(i => i.grid = page.Put<RecycledList>("list", new(100, 100, 300, 500)));
        wrap = new(() => new SceneObject("row").Add<Label>(l => { l.Pivot = default; l.Size = new(300, 90); }).Object, (row, _, entry) =>
        {
            requestedRows.Add(entry);
            row.Text = entry.ToString();
        });
    }

    public void Dispose() => stage.Dispose();

    /// <summary>The visible entries, from top to bottom.</summary>
    int[] Seen() =>
        [.. stage.FindAll<Label>().Select(l => (At: l.Object.WorldPosition.Y, l.Text)).Where(l => l.At > 10
            && l.At < 599).OrderBy(l => l.At).Select(l => int.Parse(l.Text))];

    void Start(int minIndex, bool isEndless = false)
    {
        info.minIndex = minIndex;
        info.isEndless = isEndless;
        wrap.ReloadContent();                              // has no effect before Start
        Assert.Empty(requestedRows);
        wrap.Start(info);
        stage.Update();
    }

    [Fact]
    public void List_reuses_rows_and_shows_only_existing_entries()
    {
        // Ten entries, 0 to -9. Jumps to 8 and 500 both stop where -9 is the last row. The last
        // five are compared, because a row may still be partly visible above them.
        Start(minIndex: -9);
        Assert.Equal([0, -1, -2, -3, -4], Seen());
        wrap.GoToIndex(3);
        stage.Update();
        Assert.Equal([-3, -4, -5, -6, -7], Seen()[^5..]);
        foreach (int beyond in (int[])[8, 500])
        {
            wrap.GoToIndex(beyond);
            stage.Update();
            Assert.Equal([-5, -6, -7, -8, -9], Seen()[^5..]);
        }
        wrap.ResetScroll();
        stage.Update();
        Assert.Equal([0, -1, -2, -3, -4], Seen());
        Assert.All(requestedRows, entry => Assert.InRange(entry, -9, 0));
        Assert.InRange(info.grid.CreatedRows, 5, 9);
    }

    [Fact]
    public void Single_entry_is_shown_once()
    {
        Start(minIndex: 0);
        wrap.GoToIndex(4);
        info.grid.Scroll = new(0, 900);
        for (int i = 0; i < 120; i++) stage.Update();
        Assert.Equal([0], Seen());
        Assert.All(requestedRows, entry => Assert.Equal(0, entry));
    }

    [Fact]
    public void Endless_list_scrolls_in_both_directions()
    {
        // The limit of -2 no longer holds: index -40 gives entry 40, and index 40 gives entry -40.
        Start(minIndex: -2, isEndless: true);
        wrap.GoToIndex(-40);
        stage.Update();
        Assert.Equal([40, 39, 38, 37, 36], Seen()[^5..]);
        wrap.GoToIndex(40);
        stage.Update();
        Assert.Equal([-40, -41, -42, -43, -44], Seen()[^5..]);
    }

    /// <summary>
    /// With three per line, index 4 is column 1, row 1: (100, 50). A right corner negates x and a
    /// lower one y. Zero per line means one unbroken line.
    /// </summary>
    [Theory]
    [InlineData(GridCorner.UpperLeft, 3, true, 4, 100, 50)]
    [InlineData(GridCorner.UpperRight, 3, true, 4, -100, 50)]
    [InlineData(GridCorner.LowerRight, 3, false, 5, -100, -100)]
    [InlineData(GridCorner.LowerLeft, 0, true, 4, 400, 0)]
    [InlineData(GridCorner.UpperRight, 0, false, 4, 0, 200)]
    public void Grid_starts_at_the_given_corner(GridCorner corner, int perLine, bool isVertical, int index, float x, float y)
    {
        var grid = new SceneObject("grid").Add<BrushkinGrid>(g =>
        {
            g.startCorner = corner;
            g.maxPerLine = perLine;
            g.isVertical = isVertical;
            g.cell = new(100, 50);
        });
        Assert.Equal(new Vector2(x, y), grid.GetPosition(index));
    }
}
