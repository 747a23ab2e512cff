/*
 * Checks how lists and scroll views move and come to rest under drags, the wheel, a scroll bar and
 * calls from code. Most tests use List, which builds a recycled list whose view spans y 100 to 500
 * with rows 50 apart, so eight rows fit; the expected positions follow from these numbers. Motion
 * goes on after the input, so tests run a number of frames before they compare a resting position.
 */
namespace Krelo.Engine.Tests.Windows;

public sealed class WidgetsScrollTests : WidgetTestBase
{
    RecycledList List(int count, Action<RecycledList>? setUp = null)
    {
        var list = root.Put<RecycledList>("list", new(100, 100, 300, 400));
        list.RowStep = 50;
        list.CreateRow = kind =>
        {
            var row = new SceneObject("row " + kind);
            row.Add<Button>(b => b.Size = new(300, 46));
            return row;
        };
        // Rows are reused for other entries, so each one carries the index it was last filled
        // with. Tests read the Tag to see which entry a row shows.
        list.Fill = (row, i) => row.Tag = i.ToString();
        // Runs before Count is set, so kinds, sizes and columns are known when the first rows are
        // made.
        setUp?.Invoke(list);
        list.Count = count;
        Frames();
        return list;
    }

    [Fact]
    public void Long_list_creates_only_its_visible_rows()
    {
        var list = List(10_000);
        list.ScrollTo(5000);
        list.ScrollTo(20);
        Frames();
        // Eight rows fit, and a few more may exist for partly visible ones. Jumping to 5000 and
        // back must reuse rows instead of adding new ones.
        Assert.InRange(list.CreatedRows, 9, 12);
        Assert.Equal("20", list.RowOf(20)!.Tag);
        Assert.Equal(100, Top(list.RowOf(20)!.Get<Widget>()!), 2);
        list.ScrollTo(9_999);
        // The last row ends exactly at the view's lower edge, 100 + 400 = 500.
        Assert.Equal((500f, "9999"), (Top(list.RowOf(9_999)!.Get<Widget>()!) + 50, list.RowOf(9_999)!.Tag));
        list.Count = 3;
        // Three rows need 150 of 400 units, so the old position is given up and nothing can
        // scroll. Spare rows may remain as children but must be hidden.
        Assert.Equal((0f, false), (list.Scroll.Y, list.CanScroll));
        Assert.Null(list.RowOf(9_999));
        Assert.Equal(3, list.Content.Object.Children.Count(c => c.IsShown));
    }

    [Fact]
    public void List_supports_several_kinds_and_sizes_of_rows_and_columns()
    {
        var mixed = List(100, l => { l.KindOf = i => i % 10 == 0 ? 1 : 0; l.SizeOf = i => i % 10 == 0 ? 100 : 50; });
        mixed.ScrollTo(10);
        // Entry 0 is 100 high and entries 1 to 9 are 50 each, so entry 10 starts at 100 + 450 =
        // 550.
        Assert.Equal((550f, "row 1", "row 0"), (mixed.Scroll.Y, mixed.RowOf(10)!.Name, mixed.RowOf(11)!.Name));
        mixed.Object.Destroy();
        var bare = stage.Build(() => new SceneObject("bare").Add<RecycledList>(l =>
        {
            l.SizeOf = _ => 50;
            l.CreateRow = _ => new("row");
            l.Size = new(99, 99);
        }));
        Assert.Null(bare.RowOf(0));                        // the number of entries isn't set yet

        var shelf = List(100, l => { l.Columns = 3; l.ColumnStep = 100; });
        shelf.ScrollTo(30);
        Assert.Equal((500f, 200f, 100f), (shelf.Scroll.Y, Left(shelf.RowOf(31)!.Get<Widget>()!), Top(shelf.RowOf(31)!.Get<Widget>()!)));

        shelf.Object.Destroy();
        var endless = List(7, l => l.IsEndless = true);
        endless.Scroll = new(0, -1000);
        // An endless list also has negative entries: -1000 / 50 = -20, which Fill receives
        // unchanged.
        Assert.Equal("-20", endless.RowOf(-20)!.Tag);
    }

    [Fact]
    public void Drag_scrolls_and_does_not_click()
    {
        int clicks = 0;
        var list = List(100);
        list.RowOf(4)!.Get<Button>()!.Clicked += () => clicks++;
        // The press at y 320 hits row 4. A movement of 4 units still counts as a click and doesn't
        // scroll, while the drag of 120 below scrolls by exactly that and doesn't click.
        Drag(new(200, 320), new(200, 316), release: true);
        Assert.Equal((1, 0f), (clicks, list.Scroll.Y));
        Drag(new(200, 320), new(200, 200), release: false);
        Assert.Equal((1, 120f), (clicks, list.Scroll.Y));
        input.PressPointer(false);
        Frames(30);
        Assert.InRange(list.Scroll.Y, 200, 800);           // it continues with inertia
        Frames(200);
        Assert.False(list.IsMoving);
        Drag(new(200, 320), new(200, 200));
        list.Scroll = new(0, 300);                         // ends the inertia
        Frames(10);
        Assert.Equal(300, list.Scroll.Y);
        list.Scroll = default;
        Drag(new(200, 200), new(200, 400), release: false);
        Assert.InRange(list.Scroll.Y, -110, -20);           // it follows only half as far beyond the end
        input.PressPointer(false);
        Frames(60);
        Assert.Equal((1, 0f), (clicks, list.Scroll.Y));
    }

    [Fact]
    public void Wheel_drag_and_scroll_bar_come_to_rest_at_a_row()
    {
        // With the game clock stopped, scrolling must still move and settle.
        stage.Clock.Scale = 0;
        var list = List(100, l => l.Snap = ScrollSnap.Rows);
        var bar = root.Put<ScrollBar>("bar", new(420, 100, 16, 400), b => b.View = list);
        input.MovePointer(new(200, 200));
        input.TurnWheel(-3);
        Frames(60);
        Assert.Equal(150, list.Scroll.Y);
        Drag(new(200, 320), new(200, 289));
        Frames(90);
        Assert.Equal(0, list.Scroll.Y % 50);
        // The lower end of the bar leads to the end of the list. With five rows there is nothing
        // to scroll, so a click on the bar must leave the position at 0.
        Click(428, 499);
        Assert.Equal(list.MaxScroll.Y, list.Scroll.Y);
        list.Count = 5;
        Frames();
        Click(428, 300);
        Assert.Equal(0, list.Scroll.Y);
    }

    [Fact]
    public void Wheel_reveals_even_a_small_missing_part_of_the_last_row()
    {
        var list = List(9, l => l.Snap = ScrollSnap.Rows);
        Assert.InRange(list.MaxScroll.Y, 1, 50);
        // Makes the view taller until just 10 units are missing. One turn of the wheel must reveal
        // them, and snapping to rows must not pull the list back to 0.
        list.Height += list.MaxScroll.Y - 10;
        Frames(2);
        Assert.Equal(10, list.MaxScroll.Y);
        input.MovePointer(new(200, 200));
        input.TurnWheel(-1);
        Frames(60);
        Assert.Equal(10, list.Scroll.Y);
    }

    [Fact]
    public void Pages_come_to_rest_in_the_middle()
    {
        var view = root.Put<ScrollView>("pages", new(100, 100, 400, 200), v =>
        {
            v.Direction = ScrollDirection.Horizontal;
            v.Snap = ScrollSnap.Middle;
        });
        for (int i = 0; i < 5; i++) view.Content.Put<Panel>("page " + i, new(i * 220, 0, 200, 200));
        view.Content.Size = new(1080, 200);
        string middle = "";
        view.Centred += page => middle = page.Object.Name;
        Frames(60);
        Drag(new(300, 200), new(180, 200), frames: 20);
        Frames(90);
        Assert.Equal("page 1", middle);
        // A page of 200 in the middle of a view of 400 that starts at x 100 has its left edge at
        // 100 + 100 = 200.
        Assert.Equal(200, Left(view.Content.Object.Find("page 1")!.Get<Widget>()!), 0);
        view.CentreOn(view.Content.Object.Find("page 4")!.Get<Widget>()!);
        Frames(90);
        Assert.Equal("page 4", middle);
    }
}
