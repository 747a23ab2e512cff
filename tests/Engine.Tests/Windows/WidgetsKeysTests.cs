/*
 * Simulates key presses on small widget layouts and checks which widget has the focus afterwards.
 * A test puts widgets under the inherited root, usually runs frames and sets a starting focus,
 * then taps keys and compares FocusedName. While the focus isn't shown, the first arrow key only
 * shows it, so many tests tap a key twice to get one move. Later tests add windows, which take the
 * focus over and give it back when they close, and widgets that react to keys themselves, such as
 * text fields and sliders.
 */
namespace Krelo.Engine.Tests.Windows;

public sealed class WidgetsKeysTests : WidgetTestBase
{
    /// <summary>
    /// Looked up in the stage at each use, so both properties report the state at the moment of the
    /// assertion. FocusedName is null while no widget has the focus, which some tests expect.
    /// </summary>
    Focus Focus => stage.Service<WidgetInput>().Focus;
    string? FocusedName => Focus.Widget?.Object.Name;

    [Fact]
    public void Arrow_keys_focus_the_nearest_widget_and_Tab_follows_reading_order()
    {
        // The tops of a, b and c differ by up to 8 units, yet they must count as one row. Sorted
        // strictly by Y, c at 96 would come before a at 100 and Tab would go wrong.
        foreach (var (name, x, y) in new[] { ("a", 100, 100), ("b", 300, 104), ("c", 500, 96), ("d", 110, 300), ("e", 420, 310) })
            root.Put<Button>(name, new(x, y, 100, 50));
        Frames();
        Tap(Key.Right);                                     // the first key only shows the focus
        Assert.Equal(("a", true), (FocusedName, Focus.IsShown));
        var way = new List<string?>();
        foreach (var key in new[] { Key.Right, Key.Right, Key.Right, Key.Down, Key.Left, Key.Up, Key.Tab, Key.Tab, Key.Tab })
        {
            Tap(key);
            way.Add(FocusedName);
        }
        // Starting at a: Right leads to b and c, and the third Right stays at c because nothing
        // lies further right. Down picks e (x 420) rather than d (x 110), Left gives d, Up gives
        // a. Tab then reads a, b, c and goes on to d in the next row.
        Assert.Equal(["b", "c", "c", "e", "d", "a", "b", "c", "d"], way);
        // Shift stays down during the Tab, which turns the direction round: from d back to c.
        input.Press(Key.LeftShift);
        Tap(Key.Tab);
        Assert.Equal("c", FocusedName);
        input.MovePointer(new(5, 5));
        Frames();
        input.MovePointer(new(9, 9));
        Frames();
        Assert.False(Focus.IsShown);
    }

    [Fact]
    public void Arrow_key_leads_from_a_wide_row_to_the_column_beside_it()
    {
        // The row spans x 300 to 700 and y 200 to 240. The column ends at x 220 and covers the
        // row's whole height, so it lies to the left. The small button is close, but it begins at
        // x 310, right of the row's left edge, and must not win.
        root.Put<Button>("row", new(300, 200, 400, 40));
        root.Put<Button>("small button above", new(310, 140, 50, 40));
        root.Put<Button>("column", new(20, 150, 200, 90));
        Focus.Set(root.Children[0].Get<Button>());
        Tap(Key.Left, Key.Left);
        Assert.Equal("column", FocusedName);
    }

    [Theory]
    [InlineData(Key.Down, "far below")]                     // there may be nothing else on the page
    [InlineData(Key.Right, "back")]                         // but it doesn't leave its row
    public void Down_reaches_widgets_far_aside_but_Right_does_not(Key key, string expected)
    {
        root.Put<Button>("back", new(24, 16, 64, 52));
        // For Down the target is 812 units to the right of "back" and still has to be found. For
        // Right it begins at x 200, to the right of "back", but more than 500 units lower, so the
        // focus has to stay.
        root.Put<Button>("far below", new(key == Key.Down ? 900 : 200, 600, 100, 50));
        Frames();
        Focus.Set(root.Children[0].Get<Button>());
        Tap(key, key);
        Assert.Equal(expected, FocusedName);
    }

    [Fact]
    public void Widget_that_hardly_overlaps_is_not_straight_ahead()
    {
        // The tall button spans x 282 to 582 and y 172 to 636. "beside" shares only 28 units of
        // that width (554 to 582), too little to be below it. "below" starts at y 628, 8 units
        // above the tall button's lower edge, and must count as below all the same.
        root.Put<Button>("somebody tall", new(282, 172, 300, 464));
        root.Put<Button>("beside", new(554, 400, 200, 200));
        root.Put<Button>("below", new(402, 628, 62, 62));
        Frames();
        Focus.Set(root.Children[0].Get<Button>());
        Tap(Key.Down, Key.Down);
        Assert.Equal("below", FocusedName);
    }

    [Fact]
    public void Arrow_key_prefers_the_next_button_to_the_one_behind_both()
    {
        // The plate encloses both small buttons. Going Right from "left" must not choose it,
        // although it reaches further right than either. Up from "right" does choose it, so an
        // enclosing widget stays reachable.
        root.Put<Button>("plate", new(0, 0, 600, 200));
        foreach (var (name, x) in new[] { ("left", 100), ("right", 400) }) root.Put<Button>(name, new(x, 140, 100, 40));
        Frames();
        Focus.Set(root.Find("left")!.Get<Button>());
        Tap(Key.Right, Key.Right);
        Assert.Equal("right", FocusedName);
        Tap(Key.Up);
        Assert.Equal("plate", FocusedName);
    }

    /// <summary>A panel with a row of seven items, one button above it, and a column of lines on the right.</summary>
    [Theory]
    [InlineData("find0", Key.Up, "improve"), InlineData("find6", Key.Up, "improve"), InlineData("improve", Key.Down, "find2")]
    [InlineData("improve", Key.Right, "line4"), InlineData("line4", Key.Left, "improve")]
    public void Arrow_keys_skip_no_widget_when_they_leave_a_row(string from, Key key, string expected)
    {
        // The seven items end at 6 * 84 + 72 = 576, within the view's 608, so no scrolling
        // interferes. "improve" spans x 268 to 418 and y 350.4 to 388.4. No item at either end of
        // the row lies under it, yet Up must find it. Down prefers find2 (x 280 to 352) because
        // it's closer to the middle than find3.
        var finds = root.Put<ScrollView>("finds", new(112, 506, 608, 72), f => f.Direction = ScrollDirection.Horizontal);
        for (int i = 0; i < 7; i++) finds.Content.Put<Button>("find" + i, new(i * 84, 0, 72, 72));
        root.Put<Button>("improve", new(268, 350.4f, 150, 38));
        // line4 spans y 318 to 358 and so shares only about 8 units of height with "improve". That
        // has to be enough for Right and Left to lead from one to the other.
        for (int i = 0; i < 5; i++) root.Put<Button>("line" + i, new(748, 130 + i * 47, 420, 40));
        Frames();
        Focus.Set(root.Find(from)!.Get<Button>());
        Tap(key, key);
        Assert.Equal(expected, FocusedName);
    }

    [Fact]
    public void Arrow_keys_scroll_a_list_only_from_inside()
    {
        // The view shows y 100 to 200, while six rows reach down to about y 396. From "beside" the
        // rows below the view's edge are out of reach, so Down does nothing.
        var list = root.Put<ScrollView>("list", new(100, 100, 200, 100));
        for (int i = 0; i < 6; i++) list.Put<Button>("row" + i, new(0, i * 50, 200, 46));
        root.Put<Button>("beside", new(320, 150, 100, 46));
        Frames();
        Focus.Set(root.Find("beside")!.Get<Button>());
        Tap(Key.Down, Key.Down);
        Assert.Equal("beside", FocusedName);
        // Left enters the list at row1, which is level with "beside" at y 150. From there two
        // Downs reach row3, which lay below the visible part at the start: inside the list,
        // clipped rows can be reached.
        Tap(Key.Left, Key.Down, Key.Down);
        Assert.Equal("row3", FocusedName);
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(2)]                                         // one of its rows can be pressed
    public void List_is_scrolled_to_its_end_before_the_focus_leaves_it(int button)
    {
        var list = root.Put<ScrollView>("list", new(100, 100, 200, 200));
        // Content of 500 in a view of 200 leaves 300 units to scroll before Down may go on to
        // "below".
        list.Content.Size = new(200, 500);
        for (int i = 0; i < 10; i++)
            if (i == button) list.Content.Put<Button>("row" + i, new(0, i * 50, 200, 46));
            else list.Content.Put<Label>("row" + i, new(0, i * 50, 200, 46));
        root.Put<Button>("below", new(100, 400, 200, 50));
        Frames();
        Tap(Key.Down);
        // Without any button inside, the list itself takes the focus so that keys can scroll it.
        // With one, that row takes it instead.
        Assert.Equal(button < 0 ? "list" : "row2", FocusedName);
        // The limit of 20 keeps a focus that never arrives from looping forever; the assertion
        // then fails. The 60 frames afterwards let the scrolling come to rest before its position
        // is compared.
        for (int i = 0; i < 20 && FocusedName != "below"; i++) Tap(Key.Down);
        Frames(60);
        Assert.Equal(("below", list.MaxScroll.Y), (FocusedName, list.Scroll.Y));
    }

    [Fact]
    public void Enter_works_after_the_focused_widget_was_destroyed()
    {
        int presses = 0;
        var gone = root.Put<Button>("gone", new(100, 100, 100, 50));
        root.Put<Button>("other", new(300, 100, 100, 50)).Clicked += () => presses++;
        Frames();
        Tap(Key.Right);
        Assert.Equal("gone", FocusedName);
        // Destroying the focused button leaves Enter without a target. The next Enter may choose
        // "other" but not press it, because the player hasn't seen yet where the focus went.
        gone.Object.Destroy();
        Frames();
        Tap(Key.Enter);
        Assert.Equal(("other", 0), (FocusedName, presses));         // the first key only shows the focus
        Tap(Key.Enter);
        Assert.Equal(1, presses);
    }

    [Fact]
    public void Enter_buys_only_once_and_an_arrow_key_leads_back_to_the_price()
    {
        int bought = 0;
        root.Put<Button>("back", new(100, 100, 100, 50));
        var price = root.Put<Button>("price", new(300, 100, 100, 50));
        // AvoidWidget takes the focus off the price from within its own click, so a repeated Enter
        // can't buy again. Both handlers run on the same click, which is why the purchase still
        // counts.
        price.Clicked += () => Focus.AvoidWidget(price);
        price.Clicked += () => bought++;
        Frames();
        Focus.Set(price);
        Tap(Key.Enter);
        Tap(Key.Right);
        Assert.Equal((1, "price"), (bought, FocusedName));
        Focus.AvoidWidget(price);
        // While the price is avoided, Enter falls back to "back" and buys nothing, however often
        // it's pressed. An arrow key is a deliberate choice and may return to the price, as the
        // next lines do.
        Tap(Key.Enter, Key.Enter, Key.Enter);
        Assert.Equal((1, "back"), (bought, FocusedName));
        Tap(Key.Right);
        Tap(Key.Enter);
        // Right after a purchase no widget has the focus. StopAvoiding gives it back to the price
        // at once, without a frame in between.
        Assert.Equal((2, null), (bought, FocusedName));
        Focus.StopAvoiding();                                   // the purchase was cancelled
        Assert.Equal("price", FocusedName);
    }

    [Theory]
    [InlineData(Key.Right)]
    [InlineData(Key.Tab)]
    public void Next_key_focuses_the_neighbour_of_a_price_that_was_hidden_by_its_purchase(Key key)
    {
        root.Put<Button>("back", new(100, 100, 100, 50));
        var price = root.Put<Button>("price", new(300, 300, 100, 50));
        root.Put<Button>("next price", new(420, 300, 100, 50));
        // The price is avoided first and hidden afterwards, in the same click. The next key must
        // still start from where the price was: it leads to "next price" at the same height, not
        // to "back", which was put first.
        price.Clicked += () => Focus.AvoidWidget(price);
        price.Clicked += () => price.Object.Show(false);
        Frames();
        Focus.Set(price);
        Tap(Key.Enter, key);
        Assert.Equal("next price", FocusedName);
    }

    [Fact]
    public void Enter_presses_nothing_else_while_the_focused_widget_fades_in()
    {
        var pressed = new List<string>();
        foreach (var name in new[] { "back", "go" }) root.Put<Button>(name, new(100, name == "back" ? 100 : 300, 100, 50)).Clicked += () => pressed.Add(name);
        var go = root.Children[1].Get<Button>()!;
        // The button is still fading in when the focus is set. Enter must not fall through to
        // "back" in the meantime, even though that one is fully visible.
        go.FadeIn(0.2f);
        Focus.Set(go);
        for (int i = 0; i < 10; i++) Tap(Key.Enter);        // an impatient player
        // Distinct allows several presses of "go", but the list must not be empty and must not
        // contain "back".
        Assert.Equal(["go"], pressed.Distinct());
    }

    /// <summary>The game makes a sound when keys move the focus.</summary>
    [Fact]
    public void Only_keys_report_that_the_focus_has_moved()
    {
        int moves = 0;
        // ToArray makes the buttons once. A lazy sequence would put new ones each time it's
        // enumerated.
        var buttons = Enumerable.Range(0, 3).Select(i => root.Put<Button>("button" + i, new(i * 200, 0, 100, 100))).ToArray();
        var focus = stage.Service<WidgetInput>().Focus;
        focus.Moved += () => moves++;
        Frames();
        focus.Set(buttons[0]);
        Tap(Key.Right, Key.Right);
        Assert.Same(buttons[1], focus.Widget);             // the first key only shows where the focus is
        Assert.Equal(1, moves);
        // Hiding the focused button moves the focus to a neighbour, but no key caused it, so Moved
        // isn't raised and the count stays at 1. Focus.Set above raised nothing either.
        buttons[1].Object.Hide();
        Frames(60);
        Assert.Same(buttons[0], focus.Widget);
        Assert.Equal(1, moves);
    }

    [Fact]
    public void Keys_do_not_reach_a_list_behind_a_window()
    {
        var list = root.Put<ScrollView>("list", new(100, 100, 300, 100));
        for (int i = 0; i < 9; i++) list.Content.Put<Button>("row " + i, new(0, i * 50, 300, 46));
        list.Content.Size = new(300, 450);
        var window = root.Put<Window>("window", new(50, 50, 600, 200));
        // The window's single button is both its first focus and the only widget the keys may
        // reach. The list lies entirely behind the window and has nine buttons that could wrongly
        // attract them.
        var only = window.FirstFocus = window.AddButton("Yes", Pigment.Indigo, () => { });
        Frames();
        window.Open();
        Frames(20);
        foreach (var key in new[] { Key.Tab, Key.Down, Key.Up, Key.Left })
        {
            // Each key is tapped twice, since the first tap may only show the focus and would hide
            // a wrong move.
            Tap(key, key);
            Assert.Same(only, stage.Service<WidgetInput>().Focus.Widget);
        }
    }

    [Fact]
    public void Arrow_key_that_was_held_before_a_window_opened_moves_nothing_in_it()
    {
        var window = root.Put<Window>("result", new(300, 200, 600, 300));
        foreach (var name in new[] { "map", "again", "next" }) window.AddButton(name, Pigment.Slate, () => { });
        input.Press(Key.Left);
        Frames();
        window.Open();
        Frames(60);
        // Presses the key again without releasing it, as a keyboard does while a key is held.
        void Repeat()
        {
            input.Press(Key.Left);
            Frames();
        }
        for (int i = 0; i < 3; i++) Repeat();
        // No first focus was set, and the focus is on the last button, "next". The repeats of the
        // key held since before the opening must leave it there.
        Assert.Equal("next", FocusedName);
        input.ReleaseAll();
        Frames();
        // After the release the key counts again: one press shows the focus, the other two lead
        // from "next" over "again" to "map".
        for (int i = 0; i < 3; i++) Repeat();              // the first one shows the focus
        Assert.Equal("map", FocusedName);
    }

    [Fact]
    public void Opening_an_open_window_again_keeps_the_focus()
    {
        var focus = stage.Service<WidgetInput>().Focus;
        var behind = root.Put<Button>("behind", new(0, 0, 100, 100));
        var window = root.Put<Window>("window", new(200, 200, 400, 200));
        var buttons = new[] { "No", "Yes" }.Select(name => window.AddButton(name, Pigment.Indigo, () => { })).ToArray();
        window.FirstFocus = buttons[0];
        Frames();
        focus.Set(behind);
        window.Open();
        Frames(20);
        focus.Set(buttons[1]);
        // The second Open comes while the window is open. It must neither jump back to "No" nor
        // forget that "behind" had the focus before, which Close restores.
        window.Open();
        Frames(2);
        Assert.Same(buttons[1], focus.Widget);
        window.Close();
        Frames(20);
        Assert.Same(behind, focus.Widget);
    }

    [Fact]
    public void Newest_window_takes_keys_and_clicks()
    {
        var told = new List<string>();
        Window Make(string name, float x)
        {
            var window = root.Put<Window>(name, new(x, 200, 400, 200));
            window.FirstFocus = window.AddButton("No", Pigment.Indigo, () => told.Add(name + " no"));
            window.AddButton("Yes", Pigment.Vermilion, () => told.Add(name + " yes"));
            window.BackPressed += window.Close;
            return window;
        }
        root.Put<Button>("behind", new(0, 0, 100, 100)).Clicked += () => told.Add("behind");
        // The windows are put in the opposite order to their opening, so the front window is
        // decided by who opened last and not by the order of the children. They stand side by
        // side, x 100 to 500 and 500 to 900, so clicks on the first one are blocked without being
        // covered.
        Window second = Make("second", 500), first = Make("first", 100);
        Frames();
        Assert.False(first.Object.IsShown);
        first.Open();
        second.Open();
        Frames(20);
        Assert.Same(second, stage.Service<WidgetInput>().FrontWindow);
        Tap(Key.Enter, Key.Right, Key.Right, Key.Enter);
        Click(50, 50);
        Click(first.Buttons.Object.Children[0].WorldPosition.X, 400);
        Assert.Equal(["second no", "second yes"], told);

        Tap(Key.Escape);
        Click(50, 50);                                      // still closing, but it blocks clicks
        Frames(10);
        Assert.False(second.Object.IsShown);
        Tap(Key.Enter);
        Assert.Equal("first no", told[^1]);
        Tap(Key.Escape, Key.Escape);
        Frames(10);
        Click(50, 50);
        Assert.Equal(["second no", "second yes", "first no", "behind"], told);
        // Closing and reopening in the middle of the animation must still end at full alpha and
        // scale, not at some value in between.
        second.Open();
        Frames(3);
        second.Close();
        second.Open();
        Frames(20);
        Assert.Equal((1f, 1f, true), (second.Alpha, second.Object.Scale.X, second.Object.IsShown));
        second.Close();
        Frames(2);
        root.Hide();                                        // hidden during the animation: it must be closed when its layer returns
        root.Show();
        Assert.Equal((false, 1f), (second.Object.IsShown, second.Alpha));
    }

    [Theory]
    [InlineData(true, "third")]                             // the player goes back
    [InlineData(false, "first")]                            // opened again: it begins with its first focus
    public void Window_that_returns_restores_its_focus(bool again, string expected)
    {
        root.Put<Button>("street", new(0, 0, 100, 50)).Clicked += () => { };
        Window list = root.Put<Window>("list", new(100, 200, 400, 200)), answer = root.Put<Window>("answer", new(100, 200, 400, 200));
        foreach (var (name, x) in new[] { ("first", 0), ("second", 110), ("third", 220) })
            list.Put<Button>(name, new(x, 50, 100, 50)).Clicked += () => { list.CloseAtOnce(); answer.Open(); };
        // Has to come after the loop, because the list has no such button before.
        list.FirstFocus = list.Object.Children[0].Get<Button>();
        answer.AddButton("I see", Pigment.Malachite, () => { answer.Close(); list.Open(); if (again) list.RestoreFocus(); });
        Focus.Set(root.Children[0].Get<Button>());
        list.Open();
        Frames(20);
        Tap(Key.Right, Key.Right, Key.Right, Key.Enter);
        Frames(20);
        Tap(Key.Enter);
        Frames(20);
        Assert.Equal(expected, FocusedName);
        list.Close();
        // Asserted without a frame: Close gives the focus back to the widget that had it before
        // the list was first opened, in spite of the answer window in between.
        Assert.Equal("street", FocusedName);
    }

    [Fact]
    public void Focus_moves_beside_a_row_that_was_removed()
    {
        var window = root.Put<Window>("window", new(100, 100, 400, 500));
        window.FirstFocus = window.CloseButton;
        window.CloseButton.Clicked += window.Close;
        var rows = window.Put<Group>("rows", new(0, 50, 400, 400));
        // Rebuilds all rows, so the pressed button itself is destroyed by its own click and the
        // focus can't simply stay. Each generation remembers its own count: pressing a row of five
        // leaves row0 to row3.
        void Fill(int count)
        {
            foreach (var row in rows.Object.Children) row.Destroy();
            for (int i = 0; i < count; i++) rows.Put<Button>("row" + i, new(0, i * 60, 400, 50)).Clicked += () => Fill(count - 1);
        }
        Fill(5);
        window.Open();
        Frames(20);
        Focus.Set(rows.Object.Children[3].Get<Button>());
        Tap(Key.Up, Key.Enter);
        Assert.Null(FocusedName);                                    // a second press of the same key must do nothing
        Frames(40);
        // The focus lands on a new row close to the old place and not on the close button,
        // although that is the window's first focus.
        Assert.Equal(("row3", true), (FocusedName, Focus.IsShown));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]                                      // a window that only asks to wait
    public void Closing_a_window_below_another_keeps_the_focus_in_the_upper_one(bool isEmpty)
    {
        var behind = root.Put<Button>("behind", new(0, 0, 100, 50));
        behind.Clicked += () => { };
        Window lower = root.Put<Window>("lower", new(100, 200, 400, 200)), upper = root.Put<Window>("upper", new(100, 200, 400, 200));
        // With isEmpty the lower window gets no button and so has nothing to focus. The names are
        // set by hand to tell the two "Ok" buttons apart.
        foreach (var window in isEmpty ? [upper] : new[] { lower, upper })
            window.AddButton("Ok", Pigment.Malachite, () => { }).Object.Name = window.Object.Name + " ok";
        Focus.Set(behind);
        lower.Open();
        upper.Open();
        Frames(20);
        lower.Close();
        Frames(20);
        Assert.Equal("upper ok", FocusedName);
        // The lower window is already closed, so the focus has to go past it to "behind".
        upper.Close();
        Assert.Equal("behind", FocusedName);
    }

    [Fact]
    public void Back_key_closes_one_window_at_a_time_and_none_below_a_lesson()
    {
        Window lower = root.Put<Window>("lower", new(100, 200, 400, 200)), upper = root.Put<Window>("upper", new(100, 200, 400, 200));
        foreach (var window in new[] { lower, upper }) window.BackPressed += window.Close;
        // A separate layer of higher order whose button fills the whole screen. While it's there,
        // Escape must not reach the windows under it.
        var curtain = new SceneObject("lesson").Add<ScreenRoot>(r => r.Order = 1).Put<Button>("anywhere", new(0, 0, 1280, 720));
        lower.Open();
        upper.Open();
        Frames(20);
        Tap(Key.Escape);
        Assert.True(upper.IsOpen);
        // The panel covers the middle of the curtain, at (640, 360). The curtain must keep the
        // focus although its centre is hidden.
        curtain.Put<Panel>("on the middle of it", new(400, 200, 480, 320));
        Focus.Set(curtain);
        Tap(Key.Escape);
        Assert.Equal("anywhere", FocusedName);
        curtain.Object.Hide();
        Tap(Key.Escape, Key.Escape);                        // the second press comes while the first window is still closing
        Assert.Equal((false, false), (upper.IsOpen, lower.IsOpen));
    }

    [Fact]
    public void Focus_skips_widgets_that_do_nothing()
    {
        // Lies between "left" and "right" but has neither a click handler nor a reason to show, so
        // Right passes over it.
        root.Put<Cell>("only seen", new(200, 100, 80, 80));
        foreach (var (name, x) in new[] { ("left", 100), ("right", 300) }) root.Put<Button>(name, new(x, 100, 80, 80)).Clicked += () => { };
        // A disabled cell can take the focus as long as it has a reason to tell.
        root.Put<Cell>("says why", new(400, 100, 80, 80), c => (c.IsDisabled, c.DisabledReason) = (true, "Too young"));
        Frames();
        Tap(Key.Right, Key.Right);
        Assert.Equal("right", FocusedName);
        Tap(Key.Right);
        Assert.Equal("says why", FocusedName);
        root.Find("says why")!.Get<Cell>()!.DisabledReason = null;     // now it has no function
        Tap(Key.Left);
        Assert.Equal("right", FocusedName);
    }

    [Fact]
    public void Text_field_supports_selection_clipboard_and_limits()
    {
        var field = root.Put<TextInput>("name", new(100, 100, 300, 44), t => { t.MaxLength = 10; t.Allows = c => c != '!'; });
        string sent = "";
        field.Submitted += text => sent = text;
        Frames();
        // Nobody has clicked the field yet, so typed text must not reach it.
        input.Type("x");
        Frames();
        Assert.Equal("", field.Text);
        Click(200, 120);
        input.Type("Ma!dd\ner");
        Frames();
        // Allows rejects the exclamation mark, and the line break is dropped as well, so
        // "Ma!dd\ner" becomes "Madder".
        Assert.Equal("Madder", field.Text);
        Tap(Key.Home);
        input.Press(Key.LeftShift);
        Tap(Key.Right, Key.Right);
        input.Press(Key.LeftShift, false);
        Assert.Equal("Ma", field.Selected);
        input.Press(Key.LeftControl);
        // Ctrl+X cuts "Ma" and leaves "dder". Four pastes would make 12 characters, but MaxLength
        // is 10, so only three fit.
        Tap(Key.X, Key.End, Key.V, Key.V, Key.V, Key.V);
        input.Press(Key.LeftControl, false);
        Assert.Equal("dderMaMaMa", field.Text);
        Tap(Key.Backspace, Key.Home, Key.Delete);
        Assert.Equal("derMaMaM", field.Text);
        input.Press(Key.LeftControl);
        input.Press(Key.RightAlt);                         // AltGr, as some systems report it
        Frames();
        input.Type("@");
        input.Press(Key.RightAlt, false);
        input.Press(Key.LeftControl, false);
        Frames();
        // Ctrl together with the right Alt key must type text instead of acting as a shortcut. The
        // caret is still at the start after Home and Delete.
        Assert.Equal("@derMaMaM", field.Text);
        // An e with a combining accent, then an emoji that takes two UTF-16 units. Backspace must
        // remove each as one visible character and never leave half of it.
        field.Text = "e\u0301🐐";
        Tap(Key.Backspace);
        Assert.Equal("e\u0301", field.Text);
        Tap(Key.Backspace);
        Assert.Equal("", field.Text);
        input.Type("ok");
        Tap(Key.Enter);
        Assert.Equal(("ok", false), (sent, field.IsTyping));
    }

    [Fact]
    public void Only_one_toggle_of_a_group_is_on()
    {
        var group = new ToggleGroup();
        int changes = 0;
        group.Changed += _ => changes++;
        var toggles = Enumerable.Range(0, 3).Select(i => root.Put<Toggle>("t" + i, new(i * 100, 0, 64, 30), t => t.Group = group)).ToArray();
        toggles[0].IsOn = true;
        Frames();
        Click(230, 10);
        Click(230, 10);
        // The two changes are toggle 0 going on and the click that moves the choice to toggle 2.
        // The second click on toggle 2 neither switches it off nor reports anything.
        Assert.Equal((false, false, true, 2), (toggles[0].IsOn, toggles[1].IsOn, toggles[2].IsOn, changes));
    }

    [Fact]
    public void Slider_follows_the_pointer_and_the_arrow_keys()
    {
        var slider = root.Put<Slider>("s", new(100, 100, 230, 30), s => { s.Maximum = 10; s.Step = 1; });
        Frames();
        // The pointer ends far beyond the slider, which must stop at its maximum.
        Drag(new(115, 115), new(900, 300));
        Assert.Equal(10, slider.Value);
        Tap(Key.Left, Key.Left, Key.Left);
        // The first Left only shows the focus, the other two go down by one step each. A value set
        // from code is rounded to a step too, so 4.7 becomes 5.
        Assert.Equal(8, slider.Value);
        slider.Value = 4.7f;
        Assert.Equal(5, slider.Value);
    }
}
