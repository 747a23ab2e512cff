/*
 * Checks where widgets are placed and how they react to the pointer. The layout tests resize the
 * screen or a parent and compare positions with sums worked out from a 1280 by 720 page. The
 * others click, hold or rest the pointer and look at the handlers that ran and the notes that
 * appeared, and the last one follows entrance animations over a number of frames.
 */
namespace Krelo.Engine.Tests.Windows;

public sealed class WidgetsTests : WidgetTestBase
{
    [Theory]
    [InlineData(1280, 720, 1100, 100, 100, 560)]
    [InlineData(1680, 720, 1500, 100, 300, 560)]
    [InlineData(1280, 960, 1100, 100, 100, 800)]
    [InlineData(2560, 1440, 1100, 100, 100, 560)]
    public void Widgets_keep_their_distance_to_their_edges(int width, int height, float right, float left, float middle, float bottom)
    {
        var corner = root.Put<Button>("corner", new(1100, 20, 80, 60), b => b.Anchors = Edges.UpperRight);
        stage.Service<Screen>().Resize(width, height);
        // Put after the resize, while the corner was put before it. Both must end up in the right
        // place.
        var wide = root.Put<Panel>("wide", new(100, 560, 1080, 100), p => p.Anchors = Edges.Sides | Edges.Bottom);
        var inWide = wide.Put<Button>("last", new(1000, 10, 80, 60), b => b.Anchors = Edges.Right);
        var sheet = root.Put<Panel>("sheet", new(100, 200, 400, 300));
        Frames();
        float extra = stage.Service<Screen>().Size.X - 1280;
        Assert.Equal(right, Left(corner), 3);
        Assert.Equal((left, bottom, 1080 + extra), (Left(wide), Top(wide), wide.Width));
        Assert.Equal(left + 1000 + extra, Left(inWide), 3);
        Assert.Equal(middle, Left(sheet), 3);
        // Frame keeps the values the widget was given, even where the screen shows it shifted.
        Assert.Equal(new Box(100, 200, 400, 300), sheet.Frame);
        stage.Service<Screen>().Resize(1280, 720);
        Assert.Equal((1100f, 1080f, 1100f, 100f), (Left(corner), wide.Width, Left(inWide), Left(sheet)));
    }

    [Fact]
    public void Widgets_follow_a_parent_that_grows()
    {
        var sheet = root.Put<Panel>("sheet", new(400, 200, 400, 200));
        // PutOnPage takes page coordinates, not ones relative to the sheet, and PageFrame returns
        // them.
        var title = sheet.PutOnPage<Panel>("title", new(500, 170, 200, 60), p => p.Anchors = Edges.Top);
        var button = sheet.PutOnPage<Button>("ok", new(500, 372, 200, 56), p => p.Anchors = Edges.Bottom);
        Assert.Equal(new Box(500, 170, 200, 60), title.PageFrame);
        sheet.Height += 80;
        // The sheet grows by 80 around its middle, 40 up and 40 down. The title follows the top
        // edge from 170 to 130, the button the bottom edge from 372 to 412.
        Assert.Equal((130f, 412f), (Top(title), Top(button)));
    }

    [Fact]
    public void Only_the_front_widget_is_clicked()
    {
        var told = new List<string>();
        root.Put<Button>("behind", new(100, 100, 200, 100)).Clicked += () => told.Add("behind");
        var front = root.Put<Button>("front", new(200, 100, 200, 100));
        front.Clicked += () => told.Add("front");
        front.Clicked += () => told.Add("front again");
        Frames();
        Click(250, 150);
        Click(150, 150);
        front.Object.Hide();
        Click(250, 150);
        front.Object.Show();
        // A hidden or fully transparent widget lets the click through to the one behind. A
        // disabled one blocks it without running its handlers, so the last click adds nothing to
        // the list.
        front.Alpha = 0;
        Click(250, 150);
        front.Alpha = 1;
        front.IsDisabled = true;
        Click(250, 150);
        Assert.Equal(["front", "front again", "behind", "behind", "behind"], told);
        // A call from code runs both handlers even though the button is disabled: 5 + 2 = 7.
        front.Click();
        Assert.Equal(7, told.Count);
    }

    [Fact]
    public void Widget_without_a_function_shows_its_hint_and_makes_no_sound()
    {
        var heard = new List<Pressable>();
        stage.Service<WidgetInput>().Clicked += heard.Add;
        var cell = root.Put<Cell>("cell", new(100, 100, 80, 80), c => c.Hint = "Straw");
        Frames();
        Click(140, 140);
        // Without a handler the click still shows the hint, but the service's Clicked event isn't
        // raised. Once a handler is added, it's raised for the same click.
        Assert.Equal((0, true), (heard.Count, stage.FindAll<Tooltip>().Any(note => note.Object.IsShown)));       // it shows its hint
        cell.Clicked += () => { };
        Click(140, 140);
        Assert.Same(cell, Assert.Single(heard));
    }

    /// <summary>Other buttons above the widget may be covered, if there is no room below it.</summary>
    [Fact]
    public void Note_at_the_lower_edge_never_covers_its_own_widget()
    {
        // The button ends at y 710 of 720, so a note has no room below it. It must end above y
        // 630, even if it covers this large cell.
        root.Put<Cell>("above", new(300, 400, 400, 220)).Clicked += () => { };
        var button = root.Put<Button>("new", new(460, 630, 80, 80));
        Frames();
        stage.Service<WidgetInput>().ShowTooltip(button, "Charms: small things");
        Frames();
        var note = Focus.ScreenBoundsOf(stage.Find<Tooltip>()!);
        Assert.True(note.Bottom <= 630, $"the note ends at {note.Bottom}");
    }

    [Fact]
    public void Note_disappears_when_a_window_opens()
    {
        var window = root.Put<Window>("window", new(300, 200, 600, 300));
        var door = root.Put<Button>("door", new(100, 400, 200, 80), b => (b.IsDisabled, b.DisabledReason) = (true, "Opens later"));
        Frames();
        Click(200, 440);
        Assert.True(stage.Find<Tooltip>() is { Object.IsShown: true });
        // Added after the first click, so that one only shows the note. The second opens the
        // window from the refusal itself, and no note may remain over it.
        door.Refused += window.Open;
        Click(200, 440);
        Assert.Null(stage.Find<Tooltip>());
    }

    [Fact]
    public void Buttons_work_while_the_game_is_paused()
    {
        stage.Clock.Scale = 0;
        int clicks = 0, longs = 0;
        var button = root.Put<Button>("ok", new(0, 0, 100, 100));
        button.Clicked += () => clicks++;
        button.LongPressed += () => longs++;
        Frames();
        Click(50, 50);
        Assert.Equal((1, 0), (clicks, longs));
        input.PressPointer();
        Frames(40);
        input.PressPointer(false);
        Frames(2);
        // Holding the button long enough raises LongPressed, and the release afterwards must not
        // count as a click too.
        Assert.Equal((1, 1), (clicks, longs));
        button.RepeatRate = 10;
        input.PressPointer();
        Frames(60);
        input.PressPointer(false);
        Frames(2);
        // With a repeat rate, holding clicks repeatedly: 5 to 8 more, on top of the one from
        // before.
        Assert.InRange(clicks, 6, 9);
    }

    [Fact]
    public void Resting_pointer_shows_no_hint()
    {
        var widgetInput = stage.Service<WidgetInput>();
        bool Said() => widgetInput.Overlay.Find("note") is { IsShown: true };
        input.MovePointer(new(50, 50));
        Frames(60);
        // The button appears under a pointer that is already at rest. Only a movement, even by 2
        // units, may bring up its hint.
        root.Put<Button>("new below it", new(0, 0, 100, 100)).Hint = "locked";
        Frames(60);
        Assert.False(Said());
        input.MovePointer(new(52, 50));
        Frames(60);
        Assert.True(Said());
    }

    [Fact]
    public void Widget_is_laid_out_when_it_gets_a_parent()
    {
        stage.Service<Screen>().Resize(1680, 720);
        var sheet = root.Put<Panel>("sheet", new(440, 200, 400, 200));
        var loose = new SceneObject("loose");
        var button = loose.Put<Button>("ok", new(20, 10, 100, 50));
        int clicks = 0;
        button.Clicked += () => clicks++;
        loose.Parent = sheet.Object;
        // The page is 400 wider, so the sheet stands at 440 + 200 = 640 and the button at 660. The
        // position is right as soon as the parent is set, without a frame.
        Assert.Equal((660f, 210f), (Left(button), Top(button)));
        Frames();
        Click(700, 230);
        Assert.Equal(1, clicks);
        button.Object.Parent = root;
        // Directly under the root the same button is shifted by half the extra width: 20 + 200 =
        // 220.
        Assert.Equal((220f, 10f), (Left(button), Top(button)));
    }

    [Fact]
    public void Layers_with_the_same_order_stay_as_they_were_added()
    {
        var layers = Enumerable.Range(0, 20).Select(i => new SceneObject("layer " + i).Add<ScreenRoot>(r => r.Order = i % 2)).ToList();
        layers[3].Order = 0;
        // Changing its order puts layer 3 behind the ten even layers in the list, at the end of
        // order 0, although it was made before most of them. One more root stands ahead of them,
        // hence index 11. Layer 1 then leads those of order 1.
        Assert.Equal("layer 3", Renderer.Of(stage).Roots[11].Object.Name);
        Assert.Equal("layer 19", Renderer.Of(stage).Roots[^1].Object.Name);
        Assert.Equal("layer 1", Renderer.Of(stage).Roots[12].Object.Name);
    }

    [Fact]
    public void Buttons_are_centred_and_a_long_row_shrinks()
    {
        var window = root.Put<Window>("window", new(380, 288, 520, 136));
        var no = window.AddButton("Stay", Pigment.Indigo, () => { });
        var yes = window.AddButton("Roll it up", Pigment.Vermilion, () => { }, "roll");
        window.Open();
        Frames(20);
        // The window's middle is at 380 + 260 = 640. The row is 168 + 16 + 200 = 384 wide and so
        // starts at 640 - 192 = 448.
        Assert.Equal((448f, 396f, 168f, 632f, 200f), (Left(no), Top(no), no.Width, Left(yes), yes.Width));
        yes.Text = "Roll it all up and never look at it again";
        yes.FitWidth();
        window.Buttons.Arrange();
        Assert.Equal(396, Left(no), 0);
        // The row has become too wide and is scaled down as a whole, with 16 units left at the
        // window's edge (396 - 380).
        Assert.InRange(window.Buttons.Object.Scale.X, 0.5f, 0.95f);
        no.Object.Hide();
        yes.Width = 200;
        window.Buttons.Arrange();
        // The hidden button takes no room, so the other is centred alone at 640 - 100 = 540, and
        // the scale returns to 1.
        Assert.Equal((540f, 1f), (Left(yes), window.Buttons.Object.Scale.X));
    }

    [Fact]
    public void Grid_leaves_no_gap_for_hidden_children()
    {
        var grid = root.Put<Grid>("grid", new(100, 100, 0, 0), g =>
        {
            g.Columns = 3;
            g.CellSize = new(80, 50);
            g.Gap = new(10, 10);
            g.IsCentred = true;
        });
        var cells = Enumerable.Range(0, 6).Select(i => grid.Put<Button>("b" + i, new(0, 0, 80, 50))).ToArray();
        cells[1].Object.Hide();
        grid.Arrange();
        Assert.Equal((260f, 110f), (grid.Width, grid.Height));
        // Without cell 1, cell 2 moves up to the second column at 100 + 90 = 190. The last line
        // holds two cells, 170 of 260 wide, so it's indented by 45 and cell 4 starts at 145.
        Assert.Equal((190f, 100f, 145f, 160f), (Left(cells[2]), Top(cells[2]), Left(cells[4]), Top(cells[4])));
    }

    [Fact]
    public void Entrance_animations_wait_for_their_delay_and_end_in_the_normal_state()
    {
        var all = Enumerable.Range(0, 4).Select(i => root.Put<Label>("l" + i, new(i * 100, 0, 80, 50))).ToArray();
        all[0].HopIn();
        all[1].StampIn(0.2f);
        all[2].SlideIn(new(-24, 0), 0.2f);
        // The target doesn't fit into 32 bits, so counting must not overflow. The start value is
        // shown at once, before any frame.
        all[3].CountUp(10, 5_000_000_000, 0.4f, n => n.ToString());
        Assert.Equal("10", all[3].Text);
        Frames(10);
        // The first label has begun and overshoots its size. The delayed ones must already be
        // invisible and displaced, or they would flash up before their entrance.
        Assert.Equal((true, 0f, 0f, -24f), (all[0].Object.Scale.X > 1, all[1].Alpha, all[2].Alpha, all[2].Offset.X));
        Frames(20);
        Assert.All(all, l => Assert.Equal((1f, 1f, 0f), (l.Object.Scale.X, l.Alpha, l.Offset.X)));
        Assert.Equal("5000000000", all[3].Text);
    }
}
