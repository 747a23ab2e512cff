/*
 * Builds pages of sample widgets for the gallery, each as an exhibit whose action runs against
 * `Stage.Current`. The actions start from `Page`, which makes the root object that the widgets are
 * put on; `Kit` fills one such page with many kinds side by side, and `Question` supplies the
 * window that two exhibits open. States that need a user are reached with simulated input, either
 * at the end of the building action or, for a press, over time through `Play`. Widgets must exist,
 * and be open or focused, before that input is sent.
 */
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Every widget, alone and in windows.</summary>
static class WidgetExhibits
{
    /// <summary>
    /// The background belongs to the renderer of the current stage, not to the returned root, so a
    /// stage must be current before this is called.
    /// </summary>
    static SceneObject Page()
    {
        Renderer.Of(Stage.Current).Background = "#8fc3bd";
        var root = new SceneObject("page");
        root.Add<ScreenRoot>();
        return root;
    }

    /// <summary>
    /// The text also becomes the name of the object.
    /// </summary>
    static Label Caption(this SceneObject root, string text, float x, float y) => root.Put<Label>(text, new(x, y, 300, 26), l =>
    {
        l.Text = text;
        l.Style = new(20, Face.Display, Pigment.White, "#2a5a60", OutlineWidth: 2.6f);
    });

    static void Kit()
    {
        var root = Page();
        // Registers the coin under the name that the label "tags" below writes as `:gold:`.
        Stage.Current.Service<Typesetter>().AddIcon("gold", Stage.Current.Service<Art>().Get("ui/coin_gold"));
        root.Caption("Buttons", 24, 12);
        // These colours are used again for the round buttons further down.
        var kinds = new (string, Colour)[] { ("Fight", Pigment.Vermilion), ("Claim", Pigment.Gold), ("Confirm", Pigment.Malachite),
            ("Details", Pigment.Indigo) };
        // Rows start at 48, 108, 168 and 228. With a height of 52 the last ends at 280, just above
        // the next caption at 292.
        for (int i = 0; i < 4; i++)
        {
            var (text, colour) = kinds[i];
            root.Put<Button>(text, new(24, 48 + i * 60, 140, 52), b => { b.Text = text; b.Colour = colour; });
            // The same text and colour again, but disabled, so that both states can be compared
            // within a row.
            root.Put<Button>(text, new(180, 48 + i * 60, 140, 52),
                b =>
                {
                    b.Text = text;
                    b.Colour = colour;
                    b.IsDisabled = true;
                    b.DisabledReason = "Not before level 10";
                });
        }
        root.Put<Button>("icon", new(336, 48, 200, 52), b =>
        {
            b.Text = "Watch";
            b.Icon = "film";
            b.Colour = Pigment.Malachite;
        });
        root.Put<Button>("back", new(336, 108, 64, 52), b => b.Icon = "back");
        // A long text without an icon, in the same 200 pixels that "Watch" has.
        root.Put<Button>("long", new(336, 168, 200, 52), b => b.Text = "Wirklich alles verkaufen");
        root.Put<Button>("close", new(492, 112, 44, 44), b => b.Shape = ButtonShape.Cross);
        root.Caption("Round, dots, toggles", 24, 292);
        var icons = new[] { "envelope", "scroll-unfurled", "shop", "cog", "trophy-cup" };
        for (int i = 0; i < icons.Length; i++)
        {
            // The closure shares the loop variable, so it relies on `Put` running it at once. Run
            // after the loop, `icons[i]` would be read at index 5 and throw.
            var round = root.Put<Button>(icons[i], new(24 + i * 82, 328, 64, 64), b =>
            {
                b.Shape = ButtonShape.Round;
                b.Icon = icons[i];
                // There are five icons but four colours, so the fifth button wraps round to the
                // first colour.
                b.Colour = kinds[i % 4].Item2;
            });
            // Covers one digit, a negative count, two digits and, for the last two buttons, zero.
            round.Dot().Count = i switch { 0 => 3, 1 => -1, 2 => 12, _ => 0 };
        }
        root.Put<Toggle>("on", new(450, 328, 64, 30), t => t.IsOn = true);
        root.Put<Toggle>("off", new(450, 366, 64, 30));
        root.Put<Toggle>("tick", new(530, 328, 30, 30), t => { t.Look = ToggleLook.Tick; t.IsOn = true; });
        root.Caption("Bars, slider, field", 24, 404);
        // The text isn't derived from the bar: 2,160 / 3,000 = 0.72 has to be kept equal by hand.
        root.Put<Bar>("health", new(24, 440, 264, 26), b => { b.Jump(0.72f); b.Text = "2,160/3,000"; });
        root.Put<Bar>("water", new(24, 476, 264, 18), b => { b.Colour = "#6db4dc"; b.Jump(0.45f); });
        root.Put<Slider>("music", new(320, 440, 240, 30), s => s.Value = 0.6f);
        root.Put<TextInput>("name", new(320, 484, 240, 44), t => t.Text = "Madder the hot");
        root.Put<TextInput>("code", new(320, 540, 240, 44), t => t.Placeholder = "Gift code");
        root.Caption("Labels", 24, 510);
        root.Put<Label>("tags", new(24, 544, 280, 70), l =>
        {
            // Mixes a coloured span, ended by `[-]`, an icon and enough words to need a second
            // line.
            l.Text = "Costs [c02a1cff]5,000[-] :gold: and wraps into lines of even width.";
            l.Style = new(18, Wrap: true);
        });
        root.Put<Label>("big", new(24, 620, 280, 60), l =>
        {
            l.Text = "1,284";
            l.Style = new(46, Face.Display, "#ffe27a", Pigment.Gore, OutlineWidth: 5, Lower: Pigment.Gold);
        });
        root.Put<Label>("small", new(180, 630, 130, 40), l =>
        {
            l.Text = "Shrinks into its box";
            l.Style = new(30, ShrinkToFit: true);
        });

        var tabs = root.Put<TabRow>("tabs", new(620, 20, 384, 60));
        // The labels come first, because `Chosen` and `Tabs[1]` refer to the tabs they create.
        tabs.Set("Weapons", "Armour", "Charms");
        tabs.Chosen = 0;
        tabs.Tabs[1].Dot().Count = 2;
        var bag = root.Put<Panel>("bag", new(604, 66, 416, 300));
        // The grid gets no size of its own. Its cells take 4 * 80 + 3 * 14 = 362 across, ending at
        // 390 of the panel's 416, and 2 * 80 + 20 = 180 down, ending at 208 above the buttons at
        // 232.
        var grid = bag.Put<Grid>("cells", new(28, 28, 0, 0), g =>
        {
            g.Columns = 4;
            g.CellSize = new(80, 80);
            g.Gap = new(14, 20);
        });
        var things = new[] { "items/materials/straw", "items/materials/goat-hair", "items/materials/roof-chip", "items/torn/torn_elite" };
        // Rarities run from 0 to 5 and start over at cell 6. Cell 1 is chosen, 2 has a count, 6 is
        // disabled, and 7 gets no picture, to show an empty cell.
        for (int i = 0; i < 8; i++)
            grid.Put<Cell>("cell", new(0, 0, 80, 80), c =>
            {
                c.Rarity = i % 6;
                c.IsChosen = i == 1;
                c.IsDisabled = i == 6;
                if (i < 7) { c.Picture = things[i % 4]; c.Count = i == 2 ? "x12" : ""; }
            });
        bag.Put<Button>("sell", new(40, 232, 150, 52), b => b.Text = "Sell");
        bag.Put<Button>("equip", new(216, 232, 160, 52), b => { b.Text = "Equip"; b.Colour = Pigment.Malachite; });

        root.Put<Panel>("list", new(604, 388, 416, 308));
        var list = root.Put<RecycledList>("rows", new(628, 412, 340, 260));
        // One group for all rows, created outside `CreateRow`; a group made inside it would hold a
        // single toggle.
        var group = new ToggleGroup();
        // Sets up only what is the same for every index. Whatever depends on the index belongs in
        // `Fill`.
        list.CreateRow = _ =>
        {
            var row = new SceneObject("row");
            row.Add<Toggle>(t =>
            {
                t.Size = new(332, 44);
                t.Look = ToggleLook.Row;
                t.Group = group;
            });
            row.Put<Label>("name", new(20, 0, 290, 44));
            return row;
        };
        // Assigns text, disabled and on state for each index, including the false values, so
        // nothing is left over if the row showed another index before. Index 4, for example, reads
        // "1-5" and is disabled.
        list.Fill = (row, i) =>
        {
            row.GetInDescendants<Label>()!.Text = $"1-{i + 1}   Unclaimed Turnips";
            row.Get<Toggle>()!.IsDisabled = i % 5 == 4;
            row.Get<Toggle>()!.IsOn = i == 2;
        };
        // Set after both callbacks, so that they are in place whenever the list asks for rows.
        list.Count = 10_000;
        // Has the top and height of the list and stands 12 pixels to the right of its edge at 968.
        root.Put<ScrollBar>("bar", new(980, 412, 16, 260), b => b.View = list);

        root.Caption("Pictures", 1048, 12);
        var fills = new[] { PictureFill.Right, PictureFill.Up, PictureFill.Clockwise, PictureFill.AntiClockwise };
        // Two by two: `i % 2` is the column and `i / 2` the row. The filled part grows from 0.35
        // to 0.65, so each direction shows a different amount.
        for (int i = 0; i < 4; i++)
            root.Put<Picture>("fill", new(1048 + i % 2 * 100, 48 + i / 2 * 100, 84, 84), p =>
            {
                p.Name = "ui/coin_gold";
                p.Fill = fills[i];
                p.Filled = 0.35f + i * 0.1f;
            });
        root.Put<Picture>("grey", new(1048, 250, 84, 84), p => { p.Name = "ui/coin_gold"; p.IsGrey = true; });
        root.Put<Picture>("flipped", new(1148, 250, 84, 84), p => { p.Name = "ui/coin_skip"; p.IsFlipped = true; });
    }

    /// <summary>
    /// Returns the window unopened; the caller has to call `Open`.
    /// </summary>
    static Window Question(SceneObject root)
    {
        var window = root.Put<Window>("leaving", new(380, 288, 520, 136));
        window.Title.Text = "Leaving?";
        window.Put<Label>("text", new(60, 46, 400, 26), l =>
        {
            l.Text = "Roll up the scroll? Everything is kept.";
            l.Style = new(20, Align: Align.Centre);
        });
        // Focus starts on the button that keeps everything as it is.
        window.FirstFocus = window.AddButton("Stay", Pigment.Indigo, window.Close);
        // The action is empty, as an exhibit has nothing to leave.
        window.AddButton("Roll it up", Pigment.Vermilion, () => { }, "roll");
        return window;
    }

    /// <summary>
    /// `Exhibits` finds this by reflection, so it must stay public, static and named `All`; under
    /// another name these exhibits would silently vanish from the list. Each read creates new
    /// exhibits.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        new("widgets/all", Kit),
        new("widgets/window", () =>
        {
            var root = Page();
            // Lies outside the window's rectangle, so that the page behind can be judged too.
            root.Put<Button>("behind", new(24, 24, 168, 56), b => b.Text = "Behind");
            Question(root).Open();
        }) { FrameInterval = 0.05f },
        new("widgets/focus", () =>
        {
            var root = Page();
            Question(root).Open();
            // Sent after `Open`, as the key is meant for the buttons of the window.
            Stage.Current.Service<Input>().Tap(Key.Left);
        }),
        new("widgets/entrances", () =>
        {
            var root = Page();
            // The values passed to the entrances are staggered by column: up to 0.24 for the hops
            // and 0.4 for the stamps.
            for (int i = 0; i < 5; i++)
            {
                root.Put<Cell>("hop", new(300 + i * 140, 200, 96, 96), c =>
                {
                    c.Rarity = i;
                    c.Picture = "items/materials/straw";
                }).HopIn(i * 0.06f);
                root.Put<Picture>("stamp", new(300 + i * 140, 400, 96, 96), p => p.Sprite = Paper.Star(96)).StampIn(i * 0.1f);
            }
        }) { FrameInterval = 0.05f },
        new("widgets/press", () =>
        {
            var root = Page();
            // Its centre is (640, 360), the point to which `Play` moves the pointer. Move both
            // together.
            var button = root.Put<Button>("fight", new(456, 318, 368, 84), b =>
            {
                b.Text = "FIGHT";
                b.Icon = "crossed-sabres";
                b.Colour = Pigment.Vermilion;
            });
            button.Dot().Count = 2;
        })
        {
            PictureTime = 0, FrameInterval = 0.05f,
            Play = time =>
            {
                var input = Stage.Current.Service<Input>();
                // Move, press and release happen near 0.05, 0.2 and 0.35 seconds. Ranges are used
                // because summed float times rarely hit a value exactly; with updates of 1/60
                // second, each range catches just one.
                if (time is > 0.04f and < 0.06f) input.MovePointer(new(640, 360));
                if (time is > 0.19f and < 0.21f) input.PressPointer();
                if (time is > 0.34f and < 0.36f) input.PressPointer(false);
            },
        },
        new("widgets/typing", () =>
        {
            var root = Page();
            var name = root.Put<TextInput>("name", new(480, 330, 320, 48), t => t.Text = "Gamboge the gentle");
            // Without the focus the keys below wouldn't reach the field.
            Stage.Current.Service<WidgetInput>().Focus.Set(name);
            var input = Stage.Current.Service<Input>();
            input.Tap(Key.End);
            // Both keys stay held while Left is tapped from the end, the usual way to select the
            // last word, here "gentle".
            input.Press(Key.LeftControl);
            input.Press(Key.LeftShift);
            input.Tap(Key.Left);
        }) { PictureTime = 0.2f },
        new("widgets/why", () =>
        {
            var root = Page();
            var grey = root.Put<Button>("grey", new(556, 332, 168, 56), b =>
            {
                b.Text = "Forge";
                b.IsDisabled = true;
                b.DisabledReason = "The forge opens when the third stage of Almost Village is won.";
            });
            // Clicks where the button really is, so the layout can change without touching this
            // line.
            Stage.Current.Service<Input>().Click(grey.Object.Position);
        }) { PictureTime = 0.5f },
    ];
}
